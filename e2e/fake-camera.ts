import type { Page } from "@playwright/test";

/**
 * Replaces the camera, and returns a function that shows it barcodes. Must be called before the page loads, in a test
 * that grants the camera permission. Each code is sent twice, because the app only accepts a code that was read twice.
 */
export async function fakeCamera(page: Page) {
  await page.addInitScript(() => {
    globalThis.testCamera = new EventTarget();
  });
  return (...codes: string[]) =>
    page.evaluate(
      (reads) => {
        for (const data of reads)
          globalThis.testCamera?.dispatchEvent(new CustomEvent("read", { detail: { type: "ean13", data } }));
      },
      codes.flatMap((code) => [code, code]),
    );
}
