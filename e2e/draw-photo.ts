import type { Page } from "@playwright/test";

/** Returns a picture file of this size in pixels, for a file chooser. */
export async function drawPhoto(page: Page, width: number, height: number) {
  const data = await page.evaluate(
    ([across, down]) => {
      const canvas = document.createElement("canvas");
      [canvas.width, canvas.height] = [across, down];
      canvas.getContext("2d")?.fillRect(0, 0, across / 2, down);
      return canvas.toDataURL("image/png").split(",")[1];
    },
    [width, height],
  );
  return { name: "photo.png", mimeType: "image/png", buffer: Buffer.from(data, "base64") };
}
