import { execFile } from "node:child_process";
import { cpSync, mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";

const root = join(__dirname, "..");
const builds = mkdtempSync(join(tmpdir(), "parmel-bench-"));
process.on("exit", () => rmSync(builds, { recursive: true, force: true }));

async function build(project: string, platform: "web" | "android", name: string) {
  const folder = join(builds, name);
  const expo = join(root, "node_modules/expo/bin/cli");
  await promisify(execFile)(
    process.execPath,
    [expo, "export", "--platform", platform, "--output-dir", folder],
    {
      cwd: project,
      env: { ...process.env, APP_VARIANT: "", EXPO_PUBLIC_API_URL: "", EXPO_NO_TELEMETRY: "1" },
      maxBuffer: 1e8,
    },
  );
  return folder;
}

const once = <T>(make: () => Promise<T>) => {
  let made: Promise<T> | undefined;
  return () => {
    made ??= make();
    return made;
  };
};

export const webBuild = once(() => build(root, "web", "web"));
export const androidBuild = once(() => build(root, "android", "android"));

/**
 * Builds a nearly empty app with the same packages and configuration. If Parmel is slower than this app, the difference
 * is the cost of Parmel's own code.
 */
export const emptyAppBuild = once(() => {
  // The folder is always the same, because Metro's cache keeps the path of the empty app's screens between runs.
  const project = join(tmpdir(), "parmel-empty-app");
  rmSync(project, { recursive: true, force: true });
  mkdirSync(join(project, "src"), { recursive: true });
  for (const file of [
    "package.json",
    "app.json",
    "app.config.js",
    "babel.config.js",
    "tsconfig.json",
    "src/theme.css",
  ])
    cpSync(join(root, file), join(project, file));
  cpSync(join(root, "assets"), join(project, "assets"), { recursive: true });
  cpSync(join(root, "metro.config.js"), join(project, "metro.shared.js"));
  cpSync(join(__dirname, "empty-app"), join(project, "src/app"), { recursive: true });
  // The shared configuration expects the app's entry and the list of its screens in these two files.
  mkdirSync(join(project, "src/shell"));
  writeFileSync(join(project, "src/shell/entry.ts"), 'import "expo-router/entry";');
  writeFileSync(join(project, "src/shell/first-script.ts"), 'export const ctx = require.context("../app");');
  symlinkSync(join(root, "node_modules"), join(project, "node_modules"), "junction");
  writeFileSync(
    join(project, "metro.config.js"),
    `const config = require("./metro.shared.js");
     module.exports = { ...config, watchFolders: [...config.watchFolders, ${JSON.stringify(join(root, "node_modules"))}] };`,
  );
  return build(project, "web", "empty-web");
});
