/*
 * Works out the base URL for requests once, while the module loads: a stored override wins over
 * the configured URL, and that over a browser page's origin. Writes read the stored state, derive
 * the new one and save it whole, leaving API_URL as it is.
 */
import { Platform } from "react-native";
import { asRecord } from "../errors";

const OVERRIDE_FILE = "dev-server-override.json";
const MAX_RECENT = 5;

type ServerOverride = { url: string | null; recent: string[] };

export const DEFAULT_API_URL = normalizeServerUrl(process.env.EXPO_PUBLIC_API_URL ?? "") ?? pageOrigin();

/** Fixed while the app runs: a newly chosen URL takes effect at the next start. */
export const API_URL = readServerOverride().url ?? DEFAULT_API_URL;

/** In a browser, a build without a configured URL uses the page's own origin. */
function pageOrigin(): string {
  return Platform.OS === "web" && typeof window !== "undefined" ? window.location.origin : "";
}

export function normalizeServerUrl(text: string): string | null {
  const address = text.trim();
  if (!address) return null;
  try {
    const url = new URL(/^https?:\/\//i.test(address) ? address : `https://${address}`);
    // Drops the query, the hash and trailing slashes, so "/api//" becomes "/api" and a path with a
    // leading slash can be appended.
    return url.hostname ? `${url.protocol}//${url.host}${url.pathname.replace(/\/+$/, "")}` : null;
  } catch {
    return null;
  }
}

/**
 * A missing or damaged file gives no override, as does the web, where overrideFile throws. Writes
 * pass that error on to their caller.
 */
export function readServerOverride(): ServerOverride {
  try {
    return parseServerOverride(overrideFile().textSync());
  } catch {
    return { url: null, recent: [] };
  }
}

export function writeServerOverride(url: string | null) {
  writeOverrideFile(chooseServer(readServerOverride(), url));
}

export function clearRecentServers() {
  writeOverrideFile({ url: readServerOverride().url, recent: [] });
}

export function parseServerOverride(text: string): ServerOverride {
  const { url, recent } = asRecord(JSON.parse(text)) ?? {};
  return {
    url: typeof url === "string" ? normalizeServerUrl(url) : null,
    recent: Array.isArray(recent) ? recent.filter((entry) => typeof entry === "string") : [],
  };
}

export function chooseServer(current: ServerOverride, url: string | null): ServerOverride {
  // Storing null instead of the default's URL lets the app follow a default that changes in a
  // later build.
  if (!url || url === DEFAULT_API_URL) return { url: null, recent: current.recent };
  const others = current.recent.filter((entry) => entry !== url);
  // With A to E as recent, choosing C gives C, A, B, D, E, and choosing F drops E.
  return { url, recent: [url, ...others].slice(0, MAX_RECENT) };
}

function overrideFile() {
  if (Platform.OS !== "web") {
    // `require`, since an asynchronous `import()` would be too late: the URL is needed while this module loads.
    const { File, Paths } = require("expo-file-system") as typeof import("expo-file-system");
    return new File(Paths.document, OVERRIDE_FILE);
  }
  throw new Error("file system unavailable");
}

function writeOverrideFile({ url, recent }: ServerOverride) {
  const file = overrideFile();
  if (!file.exists) file.create();
  file.write(JSON.stringify({ url, recent }));
}
