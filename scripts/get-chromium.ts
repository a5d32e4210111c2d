import { spawn } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { normalize } from "node:path";
import { findChromium, hasChromium } from "../e2e/chromium";

const MINUTE = 60_000;

/** Runs a command until it ends or times out. Never rejects, because the caller checks afterwards what is installed. */
const run = (command: string, options: string[], timeout: number) =>
  new Promise((done) => {
    const child = spawn(command, options, {
      stdio: "ignore",
      timeout,
      shell: process.platform === "win32",
    });
    child.on("exit", done).on("error", done);
  });

const installDebianPackage = `
  [ "$(id -u)" = 0 ] || { sudo -n true && as_root="sudo -n"; } || exit 1
  $as_root apt-get update -qq
  $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends chromium-headless-shell`;

/** Whether this is Debian, and not Ubuntu, whose Chromium packages do not contain the browser, but install a snap. */
const isDebian = () =>
  existsSync("/etc/os-release") && /^ID=debian$/m.test(readFileSync("/etc/os-release", "utf8"));

/** Returns the path of the browser for the tests. Installs one if there is none. */
export async function getChromium() {
  if (!hasChromium() && isDebian()) await run("sh", ["-c", installDebianPackage], 5 * MINUTE);
  // A relative path: on Windows a shell runs the command, and the names of the folders above may contain spaces.
  const playwright = normalize("node_modules/.bin/playwright");
  if (!hasChromium()) await run(playwright, ["install", "chromium"], 20 * MINUTE);
  return findChromium();
}
