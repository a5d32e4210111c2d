import { type ChildProcess, spawn } from "node:child_process";
import { join } from "node:path";

const root = join(__dirname, "..");

/** The port of this checkout's Metro server, shared by everyone who takes screenshots of the app. */
export const sharedPort = Number(process.env.DEV_SERVER_PORT ?? 8090);

/** Whether this checkout's Metro server is running on this port. */
export async function metroRuns(port: number) {
  const status = await fetch(`http://localhost:${port}/status`).catch(() => null);
  return status?.headers.get("x-react-native-project-root") === encodeURI(root);
}

/** Starts Metro, which is stopped when this process ends. */
export function startMetro(port: number, output: "inherit" | "pipe" = "inherit"): ChildProcess {
  const { CI: _stopsWatchingFiles, ...env } = process.env;
  const metro = spawn(
    process.execPath,
    [join(root, "node_modules/expo/bin/cli"), "start", "--port", String(port)],
    {
      cwd: root,
      // Without a URL, the app sends its requests to the page's own origin. APP_VARIANT would make a URL mandatory.
      env: { ...env, APP_VARIANT: "", EXPO_PUBLIC_API_URL: "", EXPO_NO_TELEMETRY: "1", EXPO_OFFLINE: "1" },
      stdio: ["ignore", output, output],
    },
  );
  process.on("exit", () => metro.kill());
  for (const signal of ["SIGINT", "SIGTERM"] as const) process.on(signal, () => process.exit(0));
  return metro;
}

if (require.main === module) {
  metroRuns(sharedPort).then((runs) => {
    if (runs) console.log(`The dev server of this checkout already runs on port ${sharedPort}.`);
    else startMetro(sharedPort);
  });
}
