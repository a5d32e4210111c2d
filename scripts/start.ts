import { spawn } from "node:child_process";
import { networkInterfaces } from "node:os";
import { SAMPLE_CODE } from "../local-service/auth";
import { listen } from "../local-service/listen";
import { SAMPLE_USERS } from "../local-service/sample/people";
import { createService } from "../local-service/service";
import { metroRuns, startMetro } from "./dev-server";
import { freePort, openFrontDoor } from "./front-door";

const port = Number(process.env.PORT ?? 8080);

/** Starts Metro and waits until the app's first page is bundled, so that the browser opens on a usable screen. */
async function startApp(metroPort: number) {
  const metro = startMetro(metroPort, "pipe");
  process.on("exit", () => metro.kill());
  let log = "";
  const keep = (chunk: Buffer) => {
    log += chunk;
  };
  metro.stdout?.on("data", keep);
  metro.stderr?.on("data", keep);
  const address = `http://localhost:${metroPort}`;
  while (!(await metroRuns(metroPort))) {
    if (metro.exitCode !== null) throw new Error(`Metro, the app's bundler, ended:\n${log}`);
    await new Promise((later) => setTimeout(later, 200));
  }
  const page = await (await fetch(address, { headers: { accept: "text/html" } })).text();
  const script = /<script src="([^"]+)"/.exec(page)?.[1];
  const bundle = await fetch(new URL(script ?? "/", address));
  await bundle.text();
  if (!bundle.ok) console.error(`The app has a fault and will show it instead of a screen:\n${log}`);
  metro.stdout?.off("data", keep).pipe(process.stdout);
  metro.stderr?.off("data", keep).pipe(process.stderr);
}

function openBrowser(address: string) {
  const openers: Partial<Record<NodeJS.Platform, string[]>> = {
    darwin: ["open"],
    win32: ["cmd", "/c", "start"],
    linux: process.env.DISPLAY || process.env.WAYLAND_DISPLAY ? ["xdg-open"] : undefined,
  };
  const [command, ...options] = openers[process.platform] ?? [];
  if (!command) return;
  const opener = spawn(command, [...options, address], { stdio: "ignore", detached: true });
  opener.on("error", () => {});
  opener.unref();
}

function welcome(address: string) {
  const onNetwork = Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .find(({ family, internal }) => family === "IPv4" && !internal);
  const people = [SAMPLE_USERS.owner, SAMPLE_USERS.manager, SAMPLE_USERS.cashier];
  return [
    "",
    `Parmel is ready:  ${address}`,
    onNetwork ? `On a phone:       http://${onNetwork.address}:${port}  (same network)` : "",
    "",
    "Sign in with a user name and password, or with a mobile number and the code",
    ...people.map(
      ({ username, password, mobile }) => `  ${username?.padEnd(9)} ${password}   ${mobile}  ${SAMPLE_CODE}`,
    ),
    "",
    "Everything you change is forgotten when you stop it with Ctrl-C.",
    "",
  ].join("\n");
}

async function start() {
  const service = await listen(createService(), 0);
  const appPort = await freePort();
  const door = await openFrontDoor({ appPort, servicePort: service.port, port });
  console.log("Starting Parmel ...");
  await startApp(appPort);
  console.log(welcome(door.address));
  openBrowser(door.address);
}

for (const signal of ["SIGINT", "SIGTERM"] as const) process.on(signal, () => process.exit(0));
start().catch((error: NodeJS.ErrnoException) => {
  const taken = error.code === "EADDRINUSE";
  console.error(
    taken
      ? `Port ${port} is in use: stop the program that holds it, or take another port with PORT=${port + 1} npm start.`
      : error.message,
  );
  process.exit(1);
});
