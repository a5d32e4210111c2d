/*
 * Checks the picture rules at their borderline sizes, and which address is chosen for a product's
 * thumbnail.
 */
import { checkProductImageSize, classifyAspectRatio, PRODUCT_IMAGE_LOW_RES_WARNING } from "./image-rules";
import { getProductThumbnailUrl } from "./thumbnail";

// 1080 by 1440 is 0.75: 0.05 from 4:5, but just outside the tolerance of 2:3. 1600 by 1000 is 1.6,
// which is 0.1 from 3:2 and so matches nothing.
test.each([
  [1080, 1440, "4:5"],
  [600, 1000, "9:16"],
  [1600, 1000, "CUSTOM"],
  [1000, 0, "CUSTOM"],
])("a picture of %i by %i is %s", (width, height, ratio) => {
  expect(classifyAspectRatio(width, height)).toBe(ratio);
});

test.each([
  [299, 2000, false, []],
  [600, 599, true, [PRODUCT_IMAGE_LOW_RES_WARNING]],
  [0, 500, true, []],
])("a photo of %i by %i is accepted: %s", (width, height, ok, warnings) => {
  expect(checkProductImageSize({ width, height })).toMatchObject({ ok, warnings });
});

const link = { assetId: "a", imageType: "PRODUCT" as const, isActive: true, sortOrder: 0 };

// `thumbUrl` beats `thumbnailUrls`, and kind "s" beats an earlier "m". A bare address in
// `thumbnails` is passed over for the product's own picture.
test.each([
  [{ thumbnailUrls: ["https://a/first"], thumbUrl: "https://a/square" }, "https://a/square"],
  [{ thumbnailUrls: ["https://a/first"] }, "https://a/first"],
  [
    { thumbnails: ['{"kind":"m","object":"https://a/m"}', '{"kind":"s","object":"https://a/s"}'] },
    "https://a/s",
  ],
  [{ thumbnails: ["https://a/bare"] }, "https://a/product"],
])("the picture %j shows in lists as %s", (asset, address) => {
  expect(getProductThumbnailUrl({ assets: [{ ...link, asset }], imageUrl: "https://a/product" })).toBe(
    address,
  );
});
