// Runs before anything is installed, so it uses nothing but Node: is Node new enough, is every package there and patched?
import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync, writeFileSync } from "node:fs";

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

/** npm notes what it installed in node_modules; whatever the lock file has beyond that is missing. */
function somethingIsMissing() {
  if (!existsSync(inProject("node_modules/.package-lock.json"))) return true;
  const installed = read("node_modules/.package-lock.json").packages;
  return Object.entries(read("package-lock.json").packages).some(
    ([path, { version, optional }]) => path !== "" && !optional && installed[path]?.version !== version,
  );
}

function hashOfPatches() {
  const hash = createHash("sha1");
  for (const name of readdirSync(inProject("patches")).sort())
    hash.update(name).update(readFileSync(inProject(`patches/${name}`)));
  return hash.digest("hex");
}

if (!nodeIsNewEnough()) {
  stop(
    `Parmel needs Node 20.19.4, 22.13, 24.3 or later; this is ${process.versions.node}. Get one from https://nodejs.org and try again.`,
  );
}
// A changed patch fits only on a fresh package.
const patches = hashOfPatches();
const noted = inProject("node_modules/.patches");
const isPatchedOtherwise = existsSync(noted) && readFileSync(noted, "utf8") !== patches;
if (isPatchedOtherwise || somethingIsMissing()) {
  console.log("Installing packages; the first time takes a minute or two ...");
  const way = isPatchedOtherwise ? "ci" : "install";
  const npm = spawnSync("npm", [way, "--no-audit", "--no-fund", "--loglevel=error"], {
    cwd: inProject("."),
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  if (npm.status !== 0) {
    stop("The packages could not be installed: check the network and the message above, then run it again.");
  }
}
if (!existsSync(noted)) writeFileSync(noted, patches);
