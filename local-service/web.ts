import { existsSync } from "node:fs";
import { readFile } from "node:fs/promises";
import { extname, join, normalize } from "node:path";

const TYPES: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json",
  ".ico": "image/x-icon",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".svg": "image/svg+xml",
  ".ttf": "font/ttf",
  ".woff2": "font/woff2",
  ".mp3": "audio/mpeg",
  ".wav": "audio/wav",
};

/** Serves the app's web build. A path without a file extension is the route of a screen, so it gets index.html. */
export function webBuild(folder: string) {
  if (!existsSync(join(folder, "index.html"))) {
    throw new Error(
      `No web build in ${folder}: make it with "npx expo export -p web --output-dir ${folder}".`,
    );
  }
  return async (request: Request): Promise<Response> => {
    try {
      const path = normalize(decodeURIComponent(new URL(request.url).pathname));
      const file = extname(path) ? path : "/index.html";
      const headers = {
        "content-type": TYPES[extname(file)] ?? "application/octet-stream",
        // Browsers may cache scripts and assets, because the build renames them when they change, unlike index.html.
        "cache-control": file === "/index.html" ? "no-cache" : "max-age=3600",
      };
      return new Response(await readFile(join(folder, file)), { headers });
    } catch {
      return new Response("Not found", { status: 404 });
    }
  };
}
