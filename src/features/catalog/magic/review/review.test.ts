/*
 * Follows a proposal from suggestion to changed form. `buildMagicReview` compares a suggestion
 * with a form and yields rows, `withoutLockedFields` thins them out, `applyMagicReview` writes the
 * selected ones into the form as it is by then, and `hydrateMagicInventory` sets the stock
 * baselines from what a branch holds. The cases share one small shop and one default form, and
 * override only what they need. Messages are compared literally, so rewording one in the code
 * breaks the case that expects it.
 */
import type { DraftImage } from "../../product-form/draft-images";
import type { VariantDraft } from "../../product-form/variant-drafts";
import { hydrateMagicInventory } from "../hydrate-inventory";
import { applyMagicReview } from "./apply-review";
import { buildMagicReview } from "./build-review";
import { withoutLockedFields } from "./locked-fields";
import type { MagicFormState, MagicReviewLookups, ProductMagicSuggestion } from "./types";

/**
 * The single branch matters: a new variant takes it as its own. EUR and category 4 are absent, and
 * the cases for an unknown currency and an unknown category rely on that.
 */
const lookups: MagicReviewLookups = {
  currencies: [
    { id: 1, code: "IRT", title: "تومان" },
    { id: 2, code: "USD", title: "دلار" },
  ],
  units: [{ id: 1, title: "عدد" }],
  branches: [{ id: 1, title: "مرکزی" }],
  taxCategories: [{ id: 1, title: "عمومی", requiresNationalId: true }],
  presets: [{ id: 9, title: "رنگ‌ها" }],
  categories: [{ id: 3, title: "کفش" }],
  attributeKeys: [{ id: 5, name: "رنگ" }],
};

/**
 * Has no `id`, so the check on removing the last variant ignores it; `saved` adds one. Without a
 * `currencyId`, its price counts as stated in the product's currency.
 */
const variant = (localId: string, fields: Partial<VariantDraft> = {}): VariantDraft => ({
  localId,
  title: localId,
  barcode: "",
  active: true,
  saleKind: "BOTH",
  ...fields,
});
/**
 * Sets no `sortOrder`, so a row that moves the image shows its current place as not entered.
 */
const image = (assetId: string) => ({ assetId, imageTitle: null, imageType: "PRODUCT" }) as DraftImage;
/**
 * `fields` is spread last, so passing `undefined` explicitly removes a default, as the stock cases
 * do with `inventoryBranchId`.
 */
const form = (fields: Partial<MagicFormState> = {}): MagicFormState => ({
  title: "کفش",
  price: 50_000,
  currencyId: 1,
  inventoryBranchId: 1,
  presetId: null,
  variants: [],
  specs: [{ label: "جنس", value: "چرم" }],
  images: ["a", "b", "c"].map(image),
  ...fields,
});
const build = (suggestion: ProductMagicSuggestion, state = form()) =>
  buildMagicReview(suggestion, state, lookups);
/** Applies all rows of the proposal. */
const apply = (suggestion: ProductMagicSuggestion, state = form(), now = state) => {
  // The rows are built from `state` but written into `now`. A different third argument stands for
  // edits made while the request was running.
  const review = build(suggestion, state);
  return applyMagicReview(review, review.selectedIds, now);
};

// Each case lists all rows in order, so an extra or moved row fails too. In the case of the other
// currency, 50,000 equals 50,000, yet the price row stays, because USD resolves to currency 2 and
// the form has 1.
test.each<[string, ProductMagicSuggestion, MagicFormState, string[]]>([
  ["what the form says already", { title: "کفش", price: 50_000 }, form(), []],
  [
    "the same price in another currency",
    { price: 50_000, priceCurrency: "USD" },
    form(),
    ["product:currencyId: تومان > دلار", "product:price: ۵۰٬۰۰۰ تومان > ۵۰٬۰۰۰ دلار"],
  ],
  [
    "a spec under a label that only looks different",
    { specs: [{ label: " جنس ", value: "جیر" }] },
    form(),
    ["spec:جنس: چرم > جیر"],
  ],
  [
    "a category that is gone",
    { categoryIds: [3, 4] },
    form(),
    [
      "product:categoryIds: وارد نشده > کفش، گزینه نامعتبر! یکی از دسته‌بندی‌های پیشنهادی در فروشگاه موجود نیست.",
    ],
  ],
  [
    "a variant's price under a preset",
    {
      variants: [{ operation: "edit", targetLocalId: "red", price: 7 }],
    },
    form({ presetId: 9, variants: [variant("red", { price: 5 })] }),
    [
      "variant:red:price: ۵ تومان > ۷ تومان + product:presetId",
      "product:presetId: رنگ‌ها > این محصول با تغییرهای انتخاب‌شده مستقل از الگو ذخیره می‌شود",
    ],
  ],
  [
    "a variant that the form does not have",
    {
      variants: [{ operation: "edit", targetLocalId: "blue", price: 7 }],
    },
    form(),
    [
      "variant:unmatched:0: تنوع مشخص نیست > تنوع پیشنهادی! تنوع هدف در فرم مشخص نیست؛ این تغییر را بردارید و درخواست را دقیق‌تر تکرار کنید.",
    ],
  ],
  [
    "an image past the last place",
    { imageChanges: [{ assetId: "a", sortOrder: 3 }] },
    form(),
    ["image:a:sortOrder: وارد نشده > ۴! جایگاه تصویر باید در محدوده تصاویر فعلی باشد."],
  ],
])("a proposal of %s", (_, suggestion, state, rows) => {
  // Renders a row as `id: current > proposed`, then `! error` if it has one and ` + id` for each
  // row that it requires.
  const shown = build(suggestion, state).rows.map(
    ({ id, currentLabel, proposedLabel, error, requires }) =>
      `${id}: ${currentLabel} > ${proposedLabel}${error ? `! ${error}` : ""}${requires.map((one) => ` + ${one}`)}`,
  );
  expect(shown).toEqual(rows);
});

test("all rows together change the form, and only the form that is handed back", () => {
  // The variant holds 12 in currency 2 while the product is in currency 1. The proposed IRT
  // resolves to 1, so the product needs no currency row, and the variant itself moves to currency
  // 1.
  const state = form({ variants: [variant("red", { id: 1, price: 12, currencyId: 2 })] });
  const {
    state: next,
    errors,
    destructiveLabels,
  } = apply(
    {
      title: "کفش چرم",
      variants: [
        { attributes: [{ keyName: "رنگ", value: "آبی" }], price: 70_000 },
        { operation: "edit", targetLocalId: "red", price: 60_000, priceCurrency: "IRT" },
      ],
      specs: [{ label: "جنس", value: "", operation: "remove" }],
      imageChanges: [{ assetId: "c", sortOrder: 0 }],
    },
    state,
  );
  expect(errors).toEqual([]);
  expect(destructiveLabels).toEqual(["حذف جنس: چرم"]);
  expect(next).toMatchObject({ title: "کفش چرم", specs: [] });
  // Moving `c` to place 0 pushes the others back, and they get explicit places although they had
  // none.
  expect(next.images.map(({ assetId, sortOrder }) => [assetId, sortOrder])).toEqual([
    ["c", 0],
    ["a", 1],
    ["b", 2],
  ]);
  // `keyId` 5 is found through the attribute's name in the shop's keys, and branch 1 is the new
  // variant's because the shop has no other.
  expect(next.variants).toMatchObject([
    { localId: "red", price: 60_000, currencyId: 1 },
    { title: "رنگ: آبی", price: 70_000, attributes: [{ keyId: 5 }], inventoryBranchId: 1 },
  ]);
  // The `write` functions must copy what they change: the form that was passed in still holds 12.
  expect(state.variants[0].price).toBe(12);
});

const saved = (localId: string, fields = {}) => variant(localId, { id: 1, ...fields });
// The fourth column is the form at the time of applying; undefined means that it has not changed
// since the request. In the stock case the typed 7 differs from the loaded 4, so `editedValue`
// returns 7 where it returned undefined at the request, and that counts as an edit.
test.each<[string, ProductMagicSuggestion, MagicFormState, MagicFormState | undefined, string]>([
  [
    "what the user typed meanwhile",
    { title: "کفش نو", price: 60_000 },
    form(),
    form({ title: "کفش مجلسی" }),
    "«نام محصول» پس از این پیشنهاد تغییر کرده است؛ تیک آن را بردارید یا درخواست تازه بدهید.",
  ],
  [
    "stock that the user typed once the old one had loaded",
    { inventoryQuantity: 20 },
    form(),
    form({ inventoryQuantity: 7, inventoryBaseline: 4 }),
    "«موجودی» پس از این پیشنهاد تغییر کرده است؛ تیک آن را بردارید یا درخواست تازه بدهید.",
  ],
  [
    "the last saved variant",
    { variants: [{ operation: "remove", targetLocalId: "red" }] },
    form({ variants: [saved("red")] }),
    undefined,
    "برای حذف آخرین تنوع، ابتدا یک تنوع جایگزین اضافه کنید.",
  ],
  [
    "a currency without its price",
    { currencyId: 2 },
    form(),
    undefined,
    "تغییر واحد پول به قیمت جدید نیاز دارد؛ قیمت و واحد پول را با هم انتخاب کنید.",
  ],
  [
    "a price in a currency that the shop does not have",
    { price: 5, priceCurrency: "EUR" },
    form(),
    undefined,
    "واحد پول «قیمت» مشخص نیست یا انتخاب نشده است؛ واحد پول مربوط به قیمت را هم انتخاب کنید.",
  ],
  [
    "an image that a variant shows",
    { imageChanges: [{ assetId: "a", operation: "remove" }] },
    form({ variants: [saved("red", { imageAssetIds: ["a"] })] }),
    undefined,
    "تصویر «red» حذف شده است؛ تصویر تنوع را هم اصلاح کنید.",
  ],
  [
    "a tax category without the id that it needs",
    { taxCategoryId: 1 },
    form(),
    undefined,
    "دسته مالیاتی انتخاب‌شده به شناسه ملی کالا یا خدمت نیاز دارد.",
  ],
])("nothing is applied over %s", (_, suggestion, state, now, error) => {
  const current = now ?? state;
  // Applying is all or nothing. In the first case only the title was edited meanwhile, but the
  // valid price of 60,000 is held back with it.
  expect(apply(suggestion, state, current)).toEqual({
    state: current,
    errors: [error],
    destructiveLabels: [],
  });
});

// Choosing a branch where the baseline had none must not count as a changed branch, so the
// selection checks compare branches only if the baseline's is defined.
describe("stock whose branch is chosen only after the proposal", () => {
  // With two branches a new variant gets none of its own, so its stock has to fall back to the
  // form's branch when it is written.
  const branches = [...lookups.branches, { id: 2, title: "ونک" }];
  // Quantity and baseline are both 4, so `editedValue` hides the quantity, and stock that loaded
  // after the request does not pass for an edit.
  const red = { inventoryBranchId: 2, inventoryQuantity: 4, inventoryBaseline: 4 };
  const stock = { inventoryQuantity: 20 };
  const edit = { variants: [{ ...stock, operation: "edit", targetLocalId: "red" }] };
  test.each<[string, ProductMagicSuggestion, Partial<MagicFormState>, Partial<MagicFormState>]>([
    ["a new product", stock, { inventoryQuantity: 0 }, { inventoryQuantity: 0 }],
    ["a saved product, whose stock then loads", stock, {}, { inventoryQuantity: 4, inventoryBaseline: 4 }],
    ["a new variant", { variants: [{ ...stock, title: "سرخ" }] }, {}, {}],
    ["a saved variant", edit, { variants: [saved("red")] }, { variants: [saved("red", red)] }],
  ])("is accepted for %s", (_, suggestion, before, now) => {
    const review = buildMagicReview(suggestion, form({ inventoryBranchId: undefined, ...before }), {
      ...lookups,
      branches,
    });
    const { state, errors } = applyMagicReview(
      review,
      review.selectedIds,
      form({ inventoryBranchId: 2, ...now }),
    );
    expect(errors).toEqual([]);
    // The product cases have no variants, so there the fallback checks the form itself.
    expect(state.variants[0] ?? state).toMatchObject({ inventoryBranchId: 2, inventoryQuantity: 20 });
  });
});

test("a locked field takes its rows and those that need them", () => {
  const review = build({ price: 7, title: "نو", variants: [{ title: "آبی", price: 8, barcode: "123" }] });
  // Locks go by field name, whatever the kind of row: "price" takes the product's price and the
  // new variant's.
  const fieldsLeft = (locked: string[]) =>
    withoutLockedFields(review, new Set(locked)).rows.map(({ field }) => field);
  expect(fieldsLeft(["price"])).toEqual(["title", "add", "barcode"]);
  // The variant's price and barcode require its "add" row, since without it there is no variant to
  // write them to.
  expect(fieldsLeft(["add"])).toEqual(["title", "price"]);
});

describe("stock that a proposal changes", () => {
  const stocked = (localId: string, inventoryQuantity: number, fields = {}) =>
    variant(localId, { inventoryBranchId: 1, inventoryQuantity, ...fields });
  // Variant 1 has two records, which must be summed: 2.5 + 1 = 3.5. Variant 3 has none.
  const held = {
    inventories: [
      { variantId: 1, quantity: 2.5 },
      { variantId: 1, quantity: 1 },
      { variantId: 2, quantity: 4 },
    ],
  };

  test("is counted from what the branch holds, which is asked for once", async () => {
    const loadBranch = jest.fn(async () => held);
    const current = form({ variants: [stocked("red", 0, { id: 1 }), stocked("kept", 6, { id: 3 })] });
    const next = form({
      variants: [
        stocked("red", 9, { id: 1 }),
        current.variants[1],
        stocked("new", 5),
        stocked("blue", 1, { id: 2 }),
      ],
    });
    const hydrated = await hydrateMagicInventory({ next, current, productId: 7, loadBranch });
    // `red` gets the sum of its records, `kept` is the same object as in `current` and stays
    // without a baseline, `new` has no `id` and starts from 0, and `blue` gets 4.
    expect(hydrated.variants.map(({ inventoryBaseline }) => inventoryBaseline)).toEqual([
      3.5,
      undefined,
      0,
      4,
    ]);
    // Several variants need branch 1, but it must be loaded a single time.
    expect(loadBranch.mock.calls).toEqual([[1]]);
  });

  test("is not touched while nobody knows its branch", async () => {
    // Branch 0 stands for no branch, so there is nothing to count the 5 from, and the call rejects
    // instead of returning a form.
    const next = form({ inventoryQuantity: 5, inventoryBranchId: 0 });
    const hydration = { next, current: form(), productId: 7, loadBranch: async () => held };
    await expect(hydrateMagicInventory(hydration)).rejects.toThrow("شعبه موجودی را مشخص کنید");
  });
});
