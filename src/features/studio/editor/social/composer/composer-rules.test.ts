/*
 * Checks two pure helpers of the composer: the reordering of photos and the text that describes a
 * product.
 */
import { moveImage } from "./move-image";
import { productToStudioContext } from "./product-to-studio-context";

test("a held photo goes a place to the front, the first one to the end", () => {
  // Index 0 takes the wrap-around path, so A lands behind C. Index 1 of the result then swaps C
  // with B.
  const turned = moveImage(["A", "B", "C"], 0);
  expect(turned).toEqual(["B", "C", "A"]);
  expect(moveImage(turned, 1)).toEqual(["C", "B", "A"]);
  expect(moveImage(["A"], 0)).toEqual(["A"]);
});

test("a product is described without its markup, one fact a line", () => {
  const product = {
    id: 4,
    name: "زودپز",
    description: "<p>سوپاپ دوگانه</p>",
    specs: [
      { label: "حجم", value: "۷ لیتر" },
      { label: "ساخت", value: "ایران" },
    ],
    primaryImage: null,
  };
  expect(productToStudioContext(product, "photo")).toEqual({
    productId: 4,
    name: "زودپز",
    details: "سوپاپ دوگانه\nحجم: ۷ لیتر\nساخت: ایران",
    inputAssetIds: ["photo"],
  });
  // Without a description or specifications, the details are an empty string, not undefined.
  expect(productToStudioContext({ id: 4, name: "زودپز", primaryImage: null }, "photo").details).toBe("");
});
