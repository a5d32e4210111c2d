// Checks that Node is new enough, and installs packages if some are missing or not patched. It runs before anything is
// installed, so it imports no packages. It avoids newer syntax such as "?.", so that an old Node can run the check.
import { spawnSync } from "node:child_process";
import { existsSync, readdirSync, readFileSync } from "node:fs";

/** Copies of the applied patches. The last step of each installation makes them, if all patches could be applied. */
const applied = "node_modules/.applied-patches";
const inProject = (path) => new URL(`../${path}`, import.meta.url);
const read = (path) => JSON.parse(readFileSync(inProject(path), "utf8"));

function stop(sentence) {
  console.error(`\n${sentence}`);
  process.exit(1);
}

function nodeIsNewEnough() {
  const [major, minor, patch] = process.versions.node.split(".").map(Number);
  if (major === 20) return minor > 19 || (minor === 19 && patch >= 4);
  if (major === 22) return minor >= 13;
  return major > 24 || (major === 24 && minor >= 3);
}

/**
 * Whether a package of the lock file is missing or has another version in npm's record of what it has installed.
 * Optional packages are ignored.
 */
function somethingIsMissing() {
  const installed = read("node_modules/.package-lock.json").packages;
  return Object.entries(read("package-lock.json").packages).some(
    ([path, { version, optional }]) =>
      path !== "" && !optional && !(path in installed && installed[path].version === version),
  );
}

/**
 * Whether the applied patches differ from those of the project, or are unknown. If so, all packages must be
 * installed again, because a patch can only be applied to a fresh package.
 */
function isPatchedOtherwise() {
  if (!existsSync(inProject(applied))) return true;
  const textsIn = (folder) =>
    readdirSync(inProject(folder)).map((name) => name + readFileSync(inProject(`${folder}/${name}`)));
  return textsIn(applied).join() !== textsIn("patches").join();
}

if (!nodeIsNewEnough()) {
  stop(
    `Parmel needs Node 20.19.4, 22.13, 24.3 or later; this is ${process.versions.node}. Get one from https://nodejs.org and try again.`,
  );
}
const npm = (...options) =>
  spawnSync("npm", options, { cwd: inProject("."), stdio: "inherit", shell: process.platform === "win32" })
    .status === 0;

const way = isPatchedOtherwise() ? "ci" : somethingIsMissing() ? "install" : null;
if (way) {
  console.log("Installing packages; the first time takes a minute or two ...");
  const isInstalled = npm(way, "--no-audit", "--no-fund", "--loglevel=error");
  // With `ignore-scripts` in its settings, npm has not applied the patches.
  if (!isInstalled || (isPatchedOtherwise() && !npm("run", "postinstall"))) {
    stop("The packages could not be installed: check the network and the message above, then run it again.");
  }
}
