import { getProductMagicLookupIdentity } from "./lookup-identity";
import { normalizeProduct, type ProductVariantRecord } from "./product-record";

const rial = { id: 1, code: "IRR" };
const variant = (more: Partial<ProductVariantRecord>) => ({ id: 1, systemBarcode: "SYS", ...more });

test.each([
  ["the system's own code is not the product's", { barcode: "SYS" }, {}, null, []],
  ["unless it was chosen", { primaryBarcode: " SYS " }, {}, "SYS", ["SYS"]],
  ["the variant's code goes before the product's", { barcode: "A" }, { barcode: "B" }, "A", ["A"]],
  [
    "further codes come once each",
    {
      barcode: "A",
      aliasBarcodes: [" B ", "A", "SYS"],
      barcodes: [
        { kind: "ALIAS", code: "B" },
        { kind: "OLD", code: "X" },
      ],
    },
    { barcodes: [{ value: "C" }, { value: " " }] },
    "A",
    ["A", "B", "C"],
  ],
])("%s", (_, ofVariant, ofProduct, barcode, barcodes) => {
  const product = normalizeProduct({ id: 1, name: "ماگ", variants: [variant(ofVariant)], ...ofProduct });
  expect(product.barcode).toBe(barcode);
  expect(product.barcodes.map(({ value }) => value)).toEqual(barcodes);
});

test("a product without prices has those of its default variant", () => {
  const variants = [
    variant({}),
    variant({ isDefault: true, prices: [{ id: 5, price: 10, currency: rial }] }),
  ];
  expect(normalizeProduct({ id: 1, name: "ماگ", prices: [], variants }).prices).toEqual([
    { price: 10, discountPercent: null, active: null, currency: { ...rial, symbol: "IRR" } },
  ]);
});

test.each([
  [{ barcode: "۶۲۲۱-۱", title: "ماگ" }, "barcode:6221-1"],
  [{ barcode: "622", title: "ماگ" }, null],
  [{ title: "6221 2345-6789" }, "barcode:622123456789"],
  [{ title: "622123456" }, null],
  [{ title: "ماگ 6221234567891 آبی" }, "barcode:6221234567891"],
  [{ title: "622123456789012 ماگ" }, "title:622123456789012 ماگ"],
  [{ title: "كيف  MUG" }, "title:کیف mug"],
  [{ title: "ما" }, null],
  [
    { title: "https://www.digikala.com/product/dkp-1/?ref=a#top" },
    "url:https://www.digikala.com/product/dkp-1/",
  ],
  [{ title: "https://user@digikala.com/product" }, null],
  [{ title: "https://digikala.com.example.org/product" }, null],
])("%j is looked up as %s", (product, key) => {
  expect(getProductMagicLookupIdentity(product)?.key ?? null).toBe(key);
});
