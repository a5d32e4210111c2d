import { spawn } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { getChromium } from "./get-chromium";
import { say, showProgress } from "./progress";

// Relative paths: a space in an absolute path would break the command lines below.
const tools = "node_modules/.bin";
const reports = mkdtempSync("node_modules/.reports-");
process.on("exit", () => rmSync(reports, { recursive: true }));
const unitReport = join(reports, "unit.json");
const browserReport = join(reports, "browser.json");

const total = { passed: 0, failed: 0 };
type Counts = typeof total;

/** The names of the running steps, each with its progress, such as " (3 of 10)". */
const running = new Map<string, string>();
const showRunning = () => {
  if (running.size > 0)
    showProgress(`Running: ${[...running].map(([name, through]) => name + through).join(", ")}`);
};

function report(name: string, { passed, failed }: Counts, seconds: number, output: string) {
  total.passed += passed;
  total.failed += failed;
  if (failed > 0) say(`\n✗ ${name}\n${output.replace(/^(PASS .*|\[\d+\/\d+\].*)\n/gm, "").trim()}\n`);
  else say(`✓ ${name}${passed > 1 ? `, ${passed} tests` : ""} (${seconds.toFixed(1)} s)`);
  return failed === 0;
}

/** Runs an installed tool. `count` reads its test results from a report; without it, the step counts as one test. */
function step(name: string, command: string, env: Record<string, string> = {}, count?: () => Counts) {
  const started = Date.now();
  const [tool, ...options] = command.split(" ");
  const child = spawn(join(tools, tool), options, {
    // Clears the settings of a release, which may still be set in the shell.
    env: { ...process.env, APP_VARIANT: "", EXPO_PUBLIC_API_URL: "", ...env },
    shell: process.platform === "win32",
  });
  running.set(name, "");
  let output = "";
  const keep = (chunk: Buffer) => {
    output += chunk;
    const [, done, all] = /.*\[(\d+)\/(\d+)\]/s.exec(String(chunk)) ?? [];
    if (all) running.set(name, ` (${done} of ${all})`);
  };
  child.stdout.on("data", keep);
  child.stderr.on("data", keep);
  return new Promise<boolean>((done) => {
    child.on("close", (code) => {
      running.delete(name);
      const counts = readCounts(count, code === 0);
      done(report(name, counts, (Date.now() - started) / 1000, output));
    });
  });
}

/** A tool that fails without naming a failed test, or leaves no report, counts as one failure. */
function readCounts(count: (() => Counts) | undefined, succeeded: boolean): Counts {
  try {
    const { passed, failed } = count?.() ?? { passed: succeeded ? 1 : 0, failed: 0 };
    return { passed, failed: succeeded ? failed : Math.max(failed, 1) };
  } catch {
    return { passed: 0, failed: 1 };
  }
}

const readReport = (file: string) => JSON.parse(readFileSync(file, "utf8"));

function unitCounts(): Counts {
  const { numPassedTests, numFailedTests, numRuntimeErrorTestSuites } = readReport(unitReport);
  return { passed: numPassedTests, failed: numFailedTests + numRuntimeErrorTestSuites };
}

function browserCounts(): Counts {
  const { expected, unexpected, flaky } = readReport(browserReport).stats;
  if (flaky > 0) say(`! ${flaky} of the browser tests passed only when they were run again`);
  return { passed: expected + flaky, failed: unexpected };
}

const webBuild = () =>
  step("web build", "expo export --platform web --output-dir dist-web", { EXPO_NO_TELEMETRY: "1" });

const browserTests = () =>
  step(
    "browser tests",
    "playwright test --reporter=line,json",
    { PLAYWRIGHT_JSON_OUTPUT_FILE: browserReport },
    browserCounts,
  );

async function browserIsThere() {
  running.set("getting a browser", "");
  const failure = await getChromium().then(
    () => null,
    (error: Error) => error.message,
  );
  running.delete("getting a browser");
  return failure === null || report("browser tests", { passed: 0, failed: 1 }, 0, failure);
}

async function test() {
  const watch = setInterval(showRunning, 500);
  const [hasBrowser, isBuilt] = await Promise.all([
    browserIsThere(),
    webBuild(),
    step("format, lint and import rules", "biome ci --error-on-warnings --colors=off"),
    step("types", "tsc --noEmit"),
    step(
      "unit tests",
      `jest --ci --json --outputFile=${unitReport} --reporters=default --reporters=./scripts/jest-progress.js`,
      {},
      unitCounts,
    ),
  ]);
  // The browser tests run after the unit tests. Both use all processors, so running them together would not be faster.
  if (hasBrowser && isBuilt) await browserTests();
  if (!isBuilt) say("✗ browser tests: not run, for want of a web build");
  clearInterval(watch);
  say(`\n${total.passed} passed, ${total.failed} failed`);
  process.exitCode = total.failed > 0 ? 1 : 0;
}

test();
