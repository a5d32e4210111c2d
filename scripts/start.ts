import { spawn } from "node:child_process";
import { existsSync } from "node:fs";
import { networkInterfaces } from "node:os";
import { SAMPLE_CODE } from "../local-service/auth";
import { listen } from "../local-service/listen";
import { SAMPLE_USERS } from "../local-service/sample/people";
import { createService } from "../local-service/service";
import { metroRuns, startMetro } from "./dev-server";
import { freePort, openFrontDoor } from "./front-door";
import { say, showProgress } from "./progress";

if (existsSync(".env")) process.loadEnvFile();
const port = Number(process.env.PORT ?? 8080);
const ownAddresses = Object.values(networkInterfaces())
  .flatMap((addresses) => addresses ?? [])
  .filter(({ family }) => family === "IPv4");
const here = ["localhost", ...ownAddresses.map(({ address }) => address)].map(
  (name) => `http://${name}:${port}`,
);
const named = process.env.EXPO_PUBLIC_API_URL?.replace(/\/+$/, "") ?? "";
/**
 * The URL of the hosted service, or "" for the sample shop. The sample shop is also used if EXPO_PUBLIC_API_URL is the
 * URL of this server, as it is when the app is built for a phone.
 */
const hosted = here.includes(named) ? "" : named;

/** Throws if the hosted service's URL is invalid or does not respond, because the app could then only show errors. */
async function reachHosted() {
  if (!/^https?:\/\//.test(hosted)) {
    throw new Error(`EXPO_PUBLIC_API_URL is "${hosted}": it must begin with https:// or http://.`);
  }
  await fetch(hosted, { redirect: "manual" }).catch(({ message, cause }) => {
    const reason = cause?.message || cause?.code || message;
    throw new Error(`The service at ${hosted} (EXPO_PUBLIC_API_URL) cannot be reached: ${reason}`);
  });
}

/**
 * Makes Metro bundle the app, and shows the progress, because bundling takes a minute the first time. Returns false if
 * it fails.
 */
async function bundle(script: URL) {
  const reply = await fetch(script, { headers: { accept: "multipart/mixed" } });
  const text = new TextDecoder();
  let isSound = reply.ok;
  for await (const part of reply.body ?? []) {
    const news = text.decode(part, { stream: true });
    const [, done, total] = /"done":(\d+),"total":(\d+)/.exec(news) ?? [];
    if (total) showProgress(`Starting Parmel: ${done} of ${total} files read`);
    if (/X-Http-Status: [45]/.test(news)) isSound = false;
  }
  return isSound;
}

/** Starts Metro and waits until the app's first page is bundled, so that the browser opens on a usable screen. */
async function startApp(metroPort: number) {
  const metro = startMetro(metroPort, "pipe");
  let log = "";
  const keep = (chunk: Buffer) => {
    log += chunk;
  };
  metro.stdout?.on("data", keep);
  metro.stderr?.on("data", keep);
  showProgress("Starting Parmel: its bundler");
  while (!(await metroRuns(metroPort))) {
    if (metro.exitCode !== null) throw new Error(`Metro, the app's bundler, ended:\n${log}`);
    await new Promise((later) => setTimeout(later, 200));
  }
  const address = `http://localhost:${metroPort}`;
  const page = await (await fetch(address, { headers: { accept: "text/html" } })).text();
  const script = /<script src="([^"]+)"/.exec(page)?.[1];
  const isSound = await bundle(new URL(script ?? "/", address));
  if (!isSound) say(`The app has a fault and will show it instead of a screen:\n${log}`);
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

function aboutSampleShop() {
  const people = [SAMPLE_USERS.owner, SAMPLE_USERS.manager, SAMPLE_USERS.cashier];
  return [
    "Sign in with a user name and password, or with a mobile number and the code",
    ...people.map(
      ({ username, password, mobile }) => `  ${username?.padEnd(9)} ${password}   ${mobile}  ${SAMPLE_CODE}`,
    ),
    "",
    "Everything you change is forgotten when you stop it with Ctrl-C.",
  ];
}

function welcome(address: string) {
  // Lists this computer's addresses in all its networks, as it is unknown which of them the phone is in.
  const onNetwork = ownAddresses
    .filter(({ internal }) => !internal)
    .map((own) => `http://${own.address}:${port}`);
  return [
    "",
    `Parmel is ready:  ${address}`,
    onNetwork.length > 0 ? `On a phone:       ${onNetwork.join(" or ")}  (same network)` : "",
    "",
    ...(hosted ? [`It works with ${hosted}: everything you change there stays.`] : aboutSampleShop()),
    "",
  ].join("\n");
}

async function start() {
  if (hosted) await reachHosted();
  const service = hosted || `http://localhost:${(await listen(createService(), 0)).port}`;
  const appPort = await freePort();
  const door = await openFrontDoor({ app: `http://localhost:${appPort}`, service, port });
  await startApp(appPort);
  say(welcome(door.address));
  openBrowser(door.address);
}

start().catch((error: NodeJS.ErrnoException) => {
  // Windows reports EACCES for the ports that it reserves for itself.
  const taken = error.code === "EADDRINUSE" || error.code === "EACCES";
  console.error(
    taken
      ? `Port ${port} is in use: stop the program that holds it, or take another port with PORT=${port + 1} npm start.`
      : error.message,
  );
  process.exit(1);
});
