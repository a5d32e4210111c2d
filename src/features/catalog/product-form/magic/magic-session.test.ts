import type { MagicFormState, MagicReviewLookups, ProductMagicSuggestion } from "../../magic/review/types";
import { newProductValues, type ProductFormValues } from "../form-values";
import type { VariantDraft } from "../variant-drafts";
import { magicStateOf, withMagicState } from "./form-state";
import { type MagicForm, MagicSession, type MagicState, NO_MAGIC } from "./magic-session";

const lookups: MagicReviewLookups = {
  currencies: [
    { id: 1, code: "TMN", title: "تومان" },
    { id: 2, code: "USD", title: "دلار" },
  ],
  units: [],
  branches: [{ id: 1, title: "مرکزی" }],
  taxCategories: [],
  presets: [],
  categories: [],
};
const variant = (fields: Partial<VariantDraft>): VariantDraft => ({
  localId: "red",
  id: 5,
  title: "سرخ",
  barcode: "",
  active: true,
  saleKind: "BOTH",
  ...fields,
});

/** A form with its session. `type` changes the form as the user can at any time, even during a request. */
function openForm(start: Partial<ProductFormValues>, suggested: ProductMagicSuggestion) {
  const held = {
    values: { ...newProductValues(), title: "شال پشمی", ...start },
    magic: NO_MAGIC as MagicState,
    beforeReply: () => {},
    beforeStock: () => {},
    reload: [] as MagicReviewLookups["presets"],
  };
  const stock = { isKnown: true, quantity: 0, branchId: 1 };
  const state = (): MagicFormState =>
    magicStateOf(
      { values: held.values, stock, defaultCurrencyId: 1 } as Parameters<typeof magicStateOf>[0],
      [],
      undefined,
    );
  const form = (): MagicForm => ({
    state: state(),
    context: { businessId: "b", mode: "edit", productId: 7, identityKey: held.values.title || null },
    readLookups: () => lookups,
    isSaving: false,
    isUploading: false,
    complete: async () => {
      held.beforeReply();
      return { suggested };
    },
    reloadPresets: async () => held.reload,
    withoutLocked: (review) => review,
    loadBranch: async () => {
      held.beforeStock();
      return { inventories: [{ variantId: 5, quantity: 3 }] };
    },
    write: (change) => {
      held.values = withMagicState(held.values, { ...change, product: undefined });
    },
  });
  const session = new MagicSession(form, (next) => {
    held.magic = next;
  });
  const type = (fields: Partial<ProductFormValues>) => {
    held.values = { ...held.values, ...fields };
  };
  return { held, session, type };
}

test("accepted proposals stand in the form, and only those", async () => {
  const { held, session } = openForm(
    {},
    { description: "گرم و سبک", price: 900_000, specs: [{ label: "جنس", value: "پشم" }] },
  );
  await session.start();
  expect(held.magic.isReviewOpen).toBe(true);
  session.select(["product:description", "product:price"]);
  await session.apply();
  expect(held.magic).toEqual(NO_MAGIC);
  expect(held.values).toMatchObject({
    title: "شال پشمی",
    description: "گرم و سبک",
    price: 900_000,
    priceSet: true,
    currencyId: 1,
    specs: [],
  });
});

test("a name that changes meanwhile makes the proposal worthless, but not the recording", async () => {
  const { held, session, type } = openForm({}, { description: "گرم" });
  held.beforeReply = () => type({ title: "شال نخی" });
  await expect(session.start("voice.m4a")).rejects.toThrow();
  expect(held.magic).toEqual({
    ...NO_MAGIC,
    notice: "نام یا بارکد تغییر کرد؛ جادو را دوباره اجرا کنید.",
  });

  held.beforeReply = () => {
    type({ title: "شال حریر" });
    throw new Error("شلوغ است");
  };
  await expect(session.start()).rejects.toThrow("شلوغ است");
  expect(held.magic.notice).toBe("نام یا بارکد تغییر کرد؛ جادو را دوباره اجرا کنید.");

  held.beforeReply = () => {
    throw new Error("شلوغ است");
  };
  await expect(session.start()).rejects.toThrow("شلوغ است");
  expect(held.magic.phase).toBe("idle");
});

test("a new product may get its name while the recording is processed", async () => {
  const { held, session, type } = openForm({ title: "" }, { price: 900_000 });
  held.beforeReply = () => type({ title: "شال نخی" });
  await session.start("voice.m4a");
  await session.apply();
  expect(held.values).toMatchObject({ title: "شال نخی", price: 900_000 });
});

const stockChange: ProductMagicSuggestion = {
  variants: [{ operation: "edit", targetLocalId: "red", inventoryQuantity: 10, barcode: "123" }],
};
const stocked = variant({
  inventoryBranchId: 1,
  inventoryQuantity: 4,
  branchInventories: [{ branchId: 1, quantity: 4, baseline: 4 }],
});

test("accepted stock counts from what the branch holds now", async () => {
  const { held, session } = openForm({ variants: [stocked] }, stockChange);
  await session.start();
  await session.apply();
  expect(held.values.variants).toMatchObject([
    { barcode: "123", branchInventories: [{ branchId: 1, quantity: 10, baseline: 3 }] },
  ]);
});

test("what is typed while the stock is read is not overwritten", async () => {
  const { held, session, type } = openForm({ variants: [stocked] }, stockChange);
  await session.start();
  const typed = { ...stocked, barcode: "777" };
  held.beforeStock = () => type({ variants: [typed] });
  await session.apply();
  expect(held.values.variants).toEqual([typed]);
  expect(held.magic.held?.errors).toEqual([
    expect.stringContaining("«بارکد» پس از این پیشنهاد تغییر کرده است"),
  ]);
});

test("a preset in another currency takes its prices along, after a question", async () => {
  const { held, session } = openForm(
    { price: 500_000, priceSet: true, variants: [variant({ id: undefined })] },
    { presetId: 9 },
  );
  held.reload = [{ id: 9, title: "رنگ‌ها", currencyId: 2, variants: [variant({ localId: "x", price: 12 })] }];
  await session.start();
  await session.apply();
  expect(held.magic.held?.destructiveLabels).toEqual([expect.stringContaining("اعمال الگوی تنوع")]);
  await session.apply({ isConfirmed: true });
  expect(held.values).toMatchObject({
    currencyId: 2,
    price: 0,
    priceSet: false,
    preset: { appliedId: 9 },
    variants: [{ localId: "x", price: 12 }],
  });
});
