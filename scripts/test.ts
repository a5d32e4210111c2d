import { spawn } from "node:child_process";
import { mkdtempSync, readFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { findChromium } from "../e2e/chromium";

const root = join(__dirname, "..");
const reports = mkdtempSync(join(tmpdir(), "parmel-test-"));
const unitReport = join(reports, "unit.json");
const browserReport = join(reports, "browser.json");

const total = { passed: 0, failed: 0 };
type Counts = typeof total;

function report(name: string, { passed, failed }: Counts, seconds: number, output: string) {
  total.passed += passed;
  total.failed += failed;
  if (failed > 0) console.log(`\n✗ ${name}\n${output.replace(/^PASS .*\n/gm, "").trim()}\n`);
  else console.log(`✓ ${name}${passed > 1 ? `, ${passed} tests` : ""} (${seconds.toFixed(1)} s)`);
  return failed === 0;
}

/** Runs one of the installed tools; `count` reads its report, without one the step itself passes or fails. */
function step(name: string, command: string, env: Record<string, string> = {}, count?: () => Counts) {
  const started = Date.now();
  const [tool, ...options] = command.split(" ");
  const child = spawn(join(root, "node_modules/.bin", tool), options, {
    cwd: root,
    env: { ...process.env, ...env },
    shell: process.platform === "win32",
  });
  let output = "";
  const keep = (chunk: Buffer) => {
    output += chunk;
  };
  child.stdout.on("data", keep);
  child.stderr.on("data", keep);
  return new Promise<boolean>((done) => {
    child.on("close", (code) => {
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
  if (flaky > 0) console.log(`! ${flaky} of the browser tests passed only when they were run again`);
  return { passed: expected + flaky, failed: unexpected };
}

const webBuild = () =>
  step("web build", "expo export --platform web --output-dir dist-web", {
    EXPO_PUBLIC_API_URL: "",
    EXPO_NO_TELEMETRY: "1",
  });

async function browserTests() {
  try {
    findChromium();
  } catch (error) {
    report("browser tests", { passed: 0, failed: 1 }, 0, (error as Error).message);
    return;
  }
  await step(
    "browser tests",
    "playwright test --reporter=dot,json",
    { PLAYWRIGHT_JSON_OUTPUT_FILE: browserReport },
    browserCounts,
  );
}

async function test() {
  const [isBuilt] = await Promise.all([
    webBuild(),
    step("format, lint and import rules", "biome ci --error-on-warnings --colors=off"),
    step("types", "tsc --noEmit"),
    step("unit tests", `jest --ci --json --outputFile=${unitReport}`, {}, unitCounts),
  ]);
  // Both need the whole machine, and take no longer one after the other.
  if (isBuilt) await browserTests();
  else console.log("✗ browser tests: not run, for want of a web build");
  console.log(`\n${total.passed} passed, ${total.failed} failed`);
  process.exitCode = total.failed > 0 ? 1 : 0;
}

test();
