/*
 * Checks which address the URL getters in `images` choose when a picture's record is incomplete,
 * damaged or holds only storage keys.
 */
import { getSquareProductImageUrl, getThumbnailUrl } from "./images";

const stored = (kind: string, object: string) => JSON.stringify({ kind, object });

test.each([
  ["the square address made for the size", { thumbUrl: "https://a/t", url: "https://a/full" }, "https://a/t"],
  [
    "the best rendition",
    { thumbUrl: "", thumbnails: [stored("m", "https://a/m"), stored("sq_m", "https://a/sq"), "{broken"] },
    "https://a/sq",
  ],
  ["a bare stored address", { thumbnails: [" https://a/s "] }, "https://a/s"],
  [
    "no key of the file store",
    { thumbnails: [stored("s", "shop/1.webp")], objectAddress: "shop/1.png" },
    null,
  ],
  ["nothing of nothing", null, null],
])("a square picture shows %s", (_, image, address) => {
  expect(getSquareProductImageUrl(image)).toBe(address);
});

test("a thumbnail that cannot be read does not hide the next one", () => {
  // Unfiltered, "cut short" would count as a bare key of kind "s", match the requested size and
  // yield null, since it is no URL.
  const thumbnails = ["cut short", stored("m", "https://a/m")];
  expect(getThumbnailUrl({ thumbnails }, "s")).toBe("https://a/m");
});
