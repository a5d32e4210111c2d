import { readdirSync, readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { androidBuild, webBuild } from "./builds";
import type { Figure } from "./figure";

function filesIn(folder: string, ending: string) {
  const names = readdirSync(folder, { recursive: true, encoding: "utf8" });
  return names.filter((name) => name.endsWith(ending)).map((name) => join(folder, name));
}

/** Measures the scripts that a browser loads first, and the bytecode of the Android app. */
export async function appSize(): Promise<Figure[]> {
  const folder = await webBuild();
  const page = readFileSync(join(folder, "index.html"), "utf8");
  const scripts = [...page.matchAll(/<script src="([^"]+)"/g)].map(([, path]) => join(folder, path));
  if (scripts.length === 0) throw new Error("The page of the web build names no script.");
  const gzipped = scripts.reduce((sum, file) => sum + gzipSync(readFileSync(file)).length, 0);
  const bytecode = filesIn(await androidBuild(), ".hbc").reduce((sum, file) => sum + statSync(file).size, 0);
  return [
    { name: "scripts of the first screen, gzipped", value: gzipped / 1000, unit: "kB" },
    { name: "phone bundle (Android bytecode)", value: bytecode / 1e6, unit: "MB" },
  ];
}
