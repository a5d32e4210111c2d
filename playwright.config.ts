import { defineConfig } from "@playwright/test";
import { findChromium } from "./e2e/chromium";

/** The features that Playwright disables in Chromium by default. They are repeated here, as LEAN replaces its list. */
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

/** Chromium options that halve the work of a test, most of which is the start of the app. */
const LEAN = [
  // Tests are too short for optimised code to pay off. Without the last flag, V8 would parse each script twice, because
  // Playwright controls the browser as a debugger.
  "--js-flags=--no-opt --no-maglev --no-enable-lazy-source-positions",
  // The address bar is invisible, but would load two pages of its own for each page of a test.
  `--disable-features=${[...OFF, "WebUIOmniboxPopup", "WebUIOmniboxAimPopup"]}`,
];

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  // Tests spend much of their time waiting, and Playwright's default leaves half of the processors idle.
  workers: "100%",
  forbidOnly: Boolean(process.env.CI),
  // Long enough for a busy machine. A test that waits for something that never appears fails anyway.
  timeout: 180_000,
  // Other work on the build server's machine can delay a test until it fails once. A real bug makes it fail twice.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 20_000 },
  use: {
    // A click that never succeeds should fail long before the test's own timeout.
    actionTimeout: 60_000,
    // The browser context is cleared between two tests. A new one would have to compile the app again.
    reuseContext: true,
    viewport: { width: 390, height: 844 },
    locale: "fa-IR",
    timezoneId: "Asia/Tehran",
    contextOptions: { reducedMotion: "reduce" },
    launchOptions: { executablePath: findChromium(), args: LEAN },
    screenshot: "only-on-failure",
  },
});
