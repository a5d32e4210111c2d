import { spawn } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { normalize } from "node:path";
import { findChromium, hasChromium } from "../e2e/chromium";

const MINUTE = 60_000;

/** Runs to its end, or until its time is up; whether it worked shows in what is there afterwards. */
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

/** Ubuntu has a package of that name too, but no browser in it. */
const isDebian = () =>
  existsSync("/etc/os-release") && /^ID=debian$/m.test(readFileSync("/etc/os-release", "utf8"));

/** The browser of the tests, installed where there is none. */
export async function getChromium() {
  if (!hasChromium() && isDebian()) await run("sh", ["-c", installDebianPackage], 5 * MINUTE);
  // Without the folders above, whose names may have blanks: at Windows a shell runs it.
  const playwright = normalize("node_modules/.bin/playwright");
  if (!hasChromium()) await run(playwright, ["install", "chromium"], 20 * MINUTE);
  return findChromium();
}
