import { defineConfig } from "@playwright/test";
import { findChromium } from "./e2e/chromium";

/** What Playwright switches off in Chromium; the list below takes the place of its own. */
const OFF = [
  "AvoidUnnecessaryBeforeUnloadCheckSync",
  "DestroyProfileOnBrowserClose",
  "HttpsUpgrades",
  "HttpsFirstBalancedModeAutoEnable",
  "LensOverlay",
  "MediaRouter",
  "PaintHolding",
  "SuppressFullscreenFromUnfocusedView",
  "ThirdPartyStoragePartitioning",
  "AvoidCorsURLLoaderRestartOnRedirect",
  "TcpPortRandomizationWin",
  "OptimizationHints",
  "NetworkTimeServiceQuerying",
  "AimEnabled",
  "PreconnectToSearch",
];

/** Together they halve the work of a test, most of which is the start of the app. */
const LEAN = [
  // A test is over before optimised code pays, and a debugger makes the engine read each script twice.
  "--js-flags=--no-opt --no-maglev --no-enable-lazy-source-positions",
  // The address bar that nobody sees would load two pages of its own beside each page of a test.
  `--disable-features=${[...OFF, "WebUIOmniboxPopup", "WebUIOmniboxAimPopup"]}`,
];

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  // A test spends a good part of its time waiting, and Playwright's own choice leaves half of the processors idle.
  workers: "100%",
  forbidOnly: Boolean(process.env.CI),
  // A busy machine takes its time; what never comes fails all the same.
  timeout: 180_000,
  // The build server's neighbours can hold up a test; a fault fails it twice.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 20_000 },
  use: {
    // A press that never succeeds need not hold up everybody until the test's own time is over.
    actionTimeout: 60_000,
    // Emptied between two tests. A new one would have to compile the app again.
    reuseContext: true,
    viewport: { width: 390, height: 844 },
    locale: "fa-IR",
    timezoneId: "Asia/Tehran",
    contextOptions: { reducedMotion: "reduce" },
    launchOptions: { executablePath: findChromium(), args: LEAN },
    screenshot: "only-on-failure",
  },
});
