import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path/posix";

/** The layers of the app ("rooms") from top to bottom. A file may import from its own room and those below it. */
const ROOMS = [
  "app",
  "shell",
  "features/home",
  "features/manage",
  "features/settings",
  "features/sandbox",
  "features/shop-start",
  "features/inbox",
  "features/assistant",
  "features/catalog",
  "features/studio",
  "features/sale",
  "features/parties",
  "features/orders",
  "features/invoices",
  "features/finance",
  "features/inventory",
  "features/bank-terminals",
  "features/sign-in",
  "features/updates",
  "records",
  "media",
  "money",
  "ui",
  "core",
  "domain",
];

const SOURCE = __dirname;
const IMPORT = /\b(?:from|import|require)\s*\(?\s*"((?:@\/|\.)[^"]+)"/g;

const roomOf = (path: string) => path.match(/^features\/[^/]+|^[^/]+/)?.[0] ?? "";

const files = readdirSync(SOURCE, { recursive: true, encoding: "utf8" })
  .map((path) => path.replaceAll("\\", "/"))
  .filter((path) => path.includes("/") && /\.tsx?$/.test(path));

const imports = files.flatMap((file) =>
  [...readFileSync(join(SOURCE, file), "utf8").matchAll(IMPORT)]
    .map(([, name]) => (name.startsWith("@/") ? name.slice(2) : join(dirname(file), name)))
    .map((target) => ({ file, target })),
);

test("imports go down only", () => {
  const homeless = new Set(files.map(roomOf).filter((room) => !ROOMS.includes(room)));
  // A new feature must be added to `ROOMS`.
  expect([...homeless]).toEqual([]);

  const upward = imports
    .filter(({ target }) => ROOMS.includes(roomOf(target)))
    .filter(({ file, target }) => ROOMS.indexOf(roomOf(target)) < ROOMS.indexOf(roomOf(file)))
    .map(({ file, target }) => `${file} imports ${target}`);
  expect(upward).toEqual([]);
});

test("only domain/index.ts imports the rules of the hosted service", () => {
  const importers = imports
    .filter(({ file }) => !/^domain\/(hosted-service\/|index\.ts$)|\.test\.tsx?$/.test(file))
    .filter(({ target }) => target.startsWith("domain/hosted-service/"))
    .map(({ file, target }) => `${file} imports ${target}`);
  expect(importers).toEqual([]);
});
