import { mkdirSync } from "node:fs";
import { join } from "node:path";
import { parseArgs } from "node:util";
import { chromium, type Locator, type Page } from "@playwright/test";
import { findChromium } from "../e2e/chromium";
import { writeSession } from "../e2e/session";
import { listen } from "../local-service/listen";
import { SAMPLE_USERS } from "../local-service/sample/people";
import { createService } from "../local-service/service";
import { STATES, type StateName } from "../local-service/states";
import { metroRuns, sharedPort } from "./dev-server";
import { openFrontDoor } from "./front-door";

const help = `Photographs a screen, light and dark, with a fresh sample shop of its own.

  npm run shot -- path [options]

  --click "text"         press the button or text
  --fill "label=value"   fill the field with this label or placeholder
  --wait "text"          wait until the text shows
                         (these three can be repeated and happen in the order given)
  --as USER              sign in as ${Object.keys(SAMPLE_USERS).join(", ")}
  --no-sign-in           open the screen signed out
  --state NAME           begin with one of these: ${Object.keys(STATES).join(", ")}
  --name NAME            name of the pictures (default: from the path)
  --out DIR              folder of the pictures (default: shots)
  --width N, --height N  another size than 390 x 844: a small phone, or a long page whole
  --pair                 one small picture with both, as the README has them
  --build                use the web build in dist-web, or in WEB_DIR, instead of the dev server

Without --build the app comes from the dev server of this checkout on port ${sharedPort}, or DEV_SERVER_PORT:
start it once with "npm run dev-server" and leave it running.`;

const { values, positionals, tokens } = parseArgs({
  allowPositionals: true,
  tokens: true,
  options: {
    click: { type: "string", multiple: true },
    fill: { type: "string", multiple: true },
    wait: { type: "string", multiple: true },
    as: { type: "string" },
    "no-sign-in": { type: "boolean" },
    state: { type: "string", default: "sample shop" },
    name: { type: "string" },
    out: { type: "string", default: "shots" },
    width: { type: "string", default: "390" },
    height: { type: "string", default: "844" },
    pair: { type: "boolean" },
    build: { type: "boolean" },
    help: { type: "boolean" },
  },
});

/** Ignores the screens below the current one: they stay in the page, but are hidden. */
const inFront = (found: Locator) => found.filter({ visible: true }).first();

const pairOf = (pictures: string[]) =>
  `<body style="margin: 0; display: flex">${pictures
    .map((picture) => `<img style="width: 50%" src="data:image/png;base64,${picture}">`)
    .join("")}</body>`;

async function take(page: Page, step: string, value: string) {
  if (step === "click") {
    await inFront(page.getByRole("button", { name: value }).or(page.getByText(value))).click();
  } else if (step === "fill") {
    const [label, ...rest] = value.split("=");
    await inFront(page.getByLabel(label).or(page.getByPlaceholder(label))).fill(rest.join("="));
  } else if (step === "wait") {
    await inFront(page.getByText(value)).waitFor();
  }
}

function oneOf<T extends string>(choices: Record<T, unknown>, value: string): T {
  if (Object.hasOwn(choices, value)) return value as T;
  throw new Error(`"${value}" is none of these: ${Object.keys(choices).join(", ")}.`);
}

async function main() {
  const path = positionals[0];
  if (values.help || !path) return console.log(help);
  const state: StateName = oneOf(STATES, values.state);
  const user = values.as ? oneOf(SAMPLE_USERS, values.as) : undefined;
  if (!values.build && !(await metroRuns(sharedPort))) {
    throw new Error(
      `No dev server on port ${sharedPort}: run "npm run dev-server" in the background, or use --build.`,
    );
  }
  const service = createService();
  const { port, close } = await listen(
    service,
    0,
    values.build ? (process.env.WEB_DIR ?? "dist-web") : undefined,
  );
  const door = values.build
    ? null
    : await openFrontDoor({ app: `http://localhost:${sharedPort}`, service: `http://localhost:${port}` });
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage({
      baseURL: door?.address ?? `http://localhost:${port}`,
      viewport: { width: Number(values.width), height: Number(values.height) },
      deviceScaleFactor: 2,
      colorScheme: "light",
      reducedMotion: "reduce",
      locale: "fa-IR",
      timezoneId: "Asia/Tehran",
    });
    page.setDefaultTimeout(15_000);
    // Blocks Metro's live reload: someone else's edit must not reload the page between two steps.
    await page.routeWebSocket(/\/(hot|message)\b/, () => {});
    page.on("pageerror", (error) => console.log(`page error: ${error.message}`));
    page.on(
      "console",
      (line) => line.type() === "error" && console.log(`console: ${line.text().slice(0, 500)}`),
    );
    const session = service.enter(state);
    if (!values["no-sign-in"]) await writeSession(page, user ? service.session(user) : session);
    await page.goto(path, { timeout: 120_000 });
    // At first, the development bundle neither renders anything nor sends requests, so the network would seem idle.
    await page.waitForFunction(() => document.getElementById("root")?.textContent, undefined, {
      timeout: 60_000,
    });
    await page.waitForLoadState("networkidle");
    for (const token of tokens) {
      if (token.kind === "option" && token.value) await take(page, token.name, token.value);
    }
    mkdirSync(values.out, { recursive: true });
    const name = values.name ?? (path.replace(/[^\w-]+/g, "-").replace(/^-|-$/g, "") || "home");
    const taken: string[] = [];
    for (const colorScheme of ["light", "dark"] as const) {
      await page.emulateMedia({ colorScheme });
      await page.waitForLoadState("networkidle");
      await page.waitForTimeout(300);
      const file = join(values.out, `${name}-${colorScheme}.png`);
      const picture = await page.screenshot({ path: values.pair ? undefined : file, animations: "disabled" });
      if (values.pair) taken.push(picture.toString("base64"));
      else console.log(file);
    }
    if (values.pair) {
      const file = join(values.out, `${name}.jpg`);
      const pair = await browser.newPage({ viewport: { width: 800, height: 800 } });
      await pair.setContent(pairOf(taken));
      await pair.screenshot({ path: file, quality: 72, fullPage: true });
      console.log(file);
    }
  } finally {
    await browser.close();
    door?.close();
    await close();
  }
}

main().catch((error) => {
  console.error(error.message);
  process.exit(1);
});
