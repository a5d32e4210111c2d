/*
 * Tests how a marketplace listing is merged into the form. Each table row lays some fields over
 * the values of a new product, imports the same listing and compares only the fields that it
 * names. A separate test checks that nothing is copied when there is nothing to fill in.
 */
import type { CrawlerProduct } from "../../magic/import/api";
import { FULL_PRODUCT_FIELD_ACCESS } from "../field-access";
import { newProductValues, type ProductFormValues } from "../form-values";
import { withImportedProduct } from "./apply-import";

/**
 * The values need cleaning up: spaces around the name, a price of 2.5 that rounds to 3, a discount
 * above 100, and category hints with Arabic letter forms, a double space and capitals.
 */
const listing: CrawlerProduct = {
  name: " کتری لعابی ",
  description: "دو لیتری",
  price: 2.5,
  discountPercent: 120,
  categoryHints: ["كتري‌ و قوری", "Tea  Pot"],
  attributes: {},
  imageUrls: [],
  warnings: [],
};
/**
 * The two hints should find ids 2 and 3. Id 1 matches neither and must stay out.
 */
const categories = [
  { id: 1, name: "لوازم آشپزخانه" },
  { id: 2, name: "کتری" },
  { id: 3, name: "tea pot" },
];
const access = FULL_PRODUCT_FIELD_ACCESS;
const variant = { localId: "a", title: "سرخ", barcode: "", active: true, saleKind: "BOTH" } as const;

// The price and discount rights are separate: without the price right, the price stays 0 but the
// discount is still filled in.
test.each<[string, Partial<ProductFormValues>, typeof access, Partial<ProductFormValues>]>([
  [
    "everything into an empty form",
    {},
    access,
    {
      title: "کتری لعابی",
      description: "دو لیتری",
      price: 3,
      discountPercent: 100,
      hasDiscount: true,
      categoryIds: [2, 3],
    },
  ],
  [
    "nothing over what the user typed",
    { title: "کتری من", price: 900, categoryIds: [1] },
    access,
    { title: "کتری من", price: 900, categoryIds: [1], description: "دو لیتری" },
  ],
  ["no price without the right to it", {}, { ...access, price: false }, { price: 0, discountPercent: 100 }],
  ["no price beside variants", { variants: [variant] }, access, { price: 0, hasDiscount: false }],
])("a marketplace brings %s", (_, fields, fieldAccess, expected) => {
  const values = { ...newProductValues(), ...fields };
  expect(withImportedProduct(values, listing, { fieldAccess, categories })).toMatchObject(expected);
});

test("a listing that tells nothing new leaves the form untouched", () => {
  const values = { ...newProductValues(), title: "کتری", price: 1, description: "خوب" };
  const known = { ...listing, discountPercent: 0, categoryHints: [] };
  // `toBe` compares identity, so an equal copy would fail.
  expect(withImportedProduct(values, known, { fieldAccess: access, categories })).toBe(values);
});
