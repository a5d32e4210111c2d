import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";
import { chromium } from "@playwright/test";

/** The names to look for. The first one renders no window, which saves a fifth of the tests' work. */
const names = [
  "chromium-headless-shell",
  "chromium",
  "chromium-browser",
  "google-chrome",
  "google-chrome-stable",
  "chrome.exe",
];
const macApps = ["Google Chrome", "Chromium"].map(
  (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
);
const windowsApps = ["PROGRAMFILES", "LOCALAPPDATA"].map((folder) =>
  join(process.env[folder] ?? "", "Google/Chrome/Application/chrome.exe"),
);

function lookForChromium() {
  const onPath = (process.env.PATH ?? "")
    .split(delimiter)
    .flatMap((folder: string) => names.map((n) => join(folder, n)));
  return [...onPath, ...macApps, ...windowsApps, chromium.executablePath()].find((path) => existsSync(path));
}

/** Whether a Chromium was found or is set in CHROMIUM_PATH, so that none has to be installed. */
export const hasChromium = () => Boolean(process.env.CHROMIUM_PATH || lookForChromium());

/** Returns the path of the browser for the tests: the one in CHROMIUM_PATH, an installed one, or Playwright's own. */
export function findChromium(): string {
  const chosen = process.env.CHROMIUM_PATH;
  if (chosen && !existsSync(chosen)) throw new Error(`CHROMIUM_PATH names ${chosen}, which does not exist.`);
  const found = chosen || lookForChromium();
  if (found) return found;
  throw new Error(
    "No Chromium found. Install one (Debian: apt-get install chromium-headless-shell; anywhere: npx playwright install chromium) or name yours in CHROMIUM_PATH.",
  );
}
