import { FULL_PRODUCT_FIELD_ACCESS } from "./field-access";
import { hasUnsavedChanges } from "./form-changes";
import { findBranchProblem, findPriceProblem, findTaxProblem } from "./form-checks";
import { buildSavePayload } from "./form-payload";
import {
  newProductValues,
  type ProductFormValues,
  valuesOfProduct,
  withBasePricing,
  withoutImage,
  withReplacedImage,
  withSharedPricing,
} from "./form-values";
import { buildInitialData } from "./initial-data";
import { hydrateVariantInventoryRow, type VariantDraft } from "./variant-drafts";

const toman = { id: 1, code: "TMN", symbol: "تومان" };
const file = (assetId: string) => ({
  assetId,
  imageType: "PRODUCT" as const,
  isActive: true,
  sortOrder: 0,
  asset: { id: assetId, url: `https://files.test/${assetId}` },
});
const product = buildInitialData(
  {
    id: 7,
    name: "قوری",
    barcode: "6260",
    barcodes: [{ value: "6260" }, { value: "99" }],
    categories: [{ id: 3, name: "سفال" }],
    prices: [{ price: "15000", discountPercent: null, active: true, currency: toman }],
    assets: [file("a"), file("b")],
    specs: [{ label: "جنس", value: "سفال" }],
    variants: [
      { id: 70, isDefault: true },
      { id: 71, systemBarcode: "2001", barcode: "2001", assets: [{ assetId: "a" }, { assetId: "b" }] },
    ],
  },
  "TMN",
);
const saved = valuesOfProduct(product, "TMN");
const context = {
  saved: product,
  furtherBarcodes: ["99", " 99", "6260"],
  fieldAccess: FULL_PRODUCT_FIELD_ACCESS,
  allowInfiniteInventory: false,
  defaultCurrencyId: 1,
  isIndependent: false,
};
const variant = (fields: Partial<VariantDraft>): VariantDraft => ({
  localId: "v",
  title: "تنوع",
  barcode: "",
  active: true,
  saleKind: "BOTH",
  ...fields,
});

test("while a base price is typed, only the variants that had the old one follow", () => {
  const variants = [15000, 12000, undefined].map((price) => variant({ price, currencyId: 2 }));
  const opened = { ...saved, variants };
  const typed = [1, 12, 120, 1200, 12000, 120000].reduce(
    (values, price) => withBasePricing(values, opened, { price }),
    opened,
  );
  expect(typed.variants).toMatchObject([
    { price: 120000 },
    { price: 12000, currencyId: 2 },
    { price: 120000, currencyId: undefined },
  ]);

  const pictured = { ...opened, variants: [variant({ price: 15000, imageAssetIds: ["edited"] })] };
  expect(withBasePricing(pictured, opened, { price: 20 }).variants).toMatchObject([
    { price: 20, imageAssetIds: ["edited"] },
  ]);
});

test.each<[string, Partial<VariantDraft>[], Partial<ProductFormValues>]>([
  ["one price and discount", [{}, {}], { price: 12000, discountPercent: 20, hasDiscount: true }],
  ["one beside a variant that was taken away", [{}, {}, { price: 9000, active: false }], { price: 12000 }],
  ["a price, though only one is sold", [{}, { active: false }], { price: 15000 }],
  ["one discount, but several prices", [{}, { price: 9000 }], { price: 15000, discountPercent: 20 }],
  ["a price in another currency", [{ currencyId: 2 }, { currencyId: 2 }], { price: 15000 }],
])("variants that were given %s", (_, given, product) => {
  const variants = given.map((fields, index) =>
    variant({ localId: `${index}`, price: 12000, discountPercent: 20, ...fields }),
  );
  const before = variants.map((one) => ({ ...one, price: 15000, discountPercent: 0 }));
  expect(withSharedPricing({ ...saved, variants }, before, 1)).toMatchObject(product);
  // If the variants were not changed, the product keeps its price, which may be newer than theirs.
  expect(withSharedPricing({ ...saved, variants }, variants, 1)).toMatchObject({ price: 15000 });
});

test("the change of a variant's stock counts from the first figure of the service", () => {
  const typed = hydrateVariantInventoryRow([{ branchId: 1, quantity: 9 }], 1, 5);
  expect(typed).toEqual([{ branchId: 1, quantity: 9, baseline: 5 }]);
  expect(hydrateVariantInventoryRow(typed, 1, 4)).toEqual(typed);
});

test("an emptied field is left out of a new product, and empties it in a saved one", () => {
  const blank: ProductFormValues = { ...newProductValues(), title: " قوری " };
  const fresh = buildSavePayload(blank, { ...context, saved: undefined, furtherBarcodes: [] });
  expect(JSON.parse(JSON.stringify(fresh))).toEqual({
    name: "قوری",
    active: true,
    discountPercent: 0,
    saleKind: "BOTH",
    variants: [],
  });
  expect(buildSavePayload({ ...blank, variants: [] }, { ...context, furtherBarcodes: [] })).toMatchObject({
    description: "",
    categoryIds: [],
    imageAssetIds: [],
    barcode: "",
    aliasBarcodes: [],
    taxCategoryId: null,
    specs: [],
  });
});

test("figures that the user may not change stay out of the save", () => {
  const stock = [{ branchId: 1, quantity: 5, baseline: 2 }];
  const changed = { ...saved, variants: [], price: 1, stock };
  const fieldAccess = { price: false, discount: false, stock: false, limits: false };
  expect(buildSavePayload(changed, context)).toMatchObject({
    price: 1,
    branchInventories: stock,
    aliasBarcodes: ["99"],
  });
  const locked = buildSavePayload(changed, { ...context, fieldAccess });
  expect([locked.price, locked.discountPercent, locked.branchInventories]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});

test.each<[string, Partial<ProductFormValues>, boolean]>([
  ["nothing", {}, false],
  ["blanks around the title", { title: "قوری " }, false],
  ["another order of its categories", { categoryIds: [3] }, false],
  ["a discount that is switched off", { discountPercent: 5 }, false],
  ["an emptied price", { price: 0, priceSet: false }, true],
  ["a price of nothing", { price: 0 }, true],
  ["another main picture", { images: [...saved.images].reverse() }, true],
  ["stock that was typed", { stock: [{ branchId: 1, quantity: 0 }] }, true],
])("a form with %s", (_, fields, isChanged) => {
  const state = (values: ProductFormValues) => ({ values, furtherBarcodes: ["99"] });
  expect(hasUnsavedChanges(state({ ...saved, ...fields }), state(saved), false)).toBe(isChanged);
});

test("a picture that goes, or is replaced, does so in the variants too", () => {
  expect(withoutImage(saved, "a")).toMatchObject({
    images: [{ assetId: "b", sortOrder: 0 }],
    variants: [{ barcode: "", imageAssetIds: ["b"] }],
  });
  const replacement = { previousAssetId: "a", outputAssetId: "c", outputUrl: "https://files.test/c" };
  expect(withReplacedImage(saved, replacement)).toMatchObject({
    images: [{ assetId: "c", source: "studio" }, { assetId: "b" }],
    variants: [{ imageAssetIds: ["c", "b"] }],
  });
});

test("what keeps a form from being saved", () => {
  const tax = { id: 1, title: "", code: "", isExempt: false, requiresNationalId: true };
  const taxed = { ...saved, taxCategoryId: 1, variants: [] };
  expect(findTaxProblem(taxed, [tax])?.text).toContain("شناسه ملی الزامی");
  expect(findTaxProblem({ ...taxed, nationalId: "1" }, [tax])?.text).toContain("نوع شناسه ملی");
  expect(findTaxProblem({ ...taxed, nationalId: "1", nationalIdType: "GOODS" }, [tax])).toBeUndefined();
  expect(findPriceProblem({ ...taxed, price: 0, priceSet: false }, saved)?.title).toBe(
    "قیمت فروش را وارد کنید",
  );
  const unpriced = { ...newProductValues(), hasDiscount: true, discountPercent: 10 };
  expect(findPriceProblem(unpriced, newProductValues())?.text).toContain("هنوز قیمت فروش ندارد");
  expect(findPriceProblem(unpriced, unpriced)).toBeUndefined();
  const priced = { ...saved, variants: [variant({ id: 71, price: 15000 })] };
  const emptied = withBasePricing(priced, priced, { price: 0, priceSet: false });
  expect(findPriceProblem(emptied, priced)?.title).toBe("قیمت فروش را وارد کنید");

  const inBranch = (branchId: number | null) =>
    findBranchProblem(
      { ...taxed, stock: [{ branchId, quantity: 3 }] },
      { branches: [{ id: 1 }, { id: 2 }], state: "ready" },
    )?.text;
  expect(inBranch(1)).toBeUndefined();
  expect(inBranch(null)).toContain("شعبه را برای موجودی انتخاب");
});
