import { defineConfig } from "@playwright/test";
import { findChromium } from "./e2e/chromium";

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // A busy machine takes its time; what never comes fails all the same.
  timeout: 180_000,
  // The build server's neighbours can hold up a test; a fault fails it twice.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 20_000 },
  use: {
    viewport: { width: 390, height: 844 },
    locale: "fa-IR",
    timezoneId: "Asia/Tehran",
    contextOptions: { reducedMotion: "reduce" },
    launchOptions: { executablePath: findChromium() },
    screenshot: "only-on-failure",
  },
});
