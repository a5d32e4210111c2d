/*
 * Helps a product save that takes several requests: it skips steps that have succeeded, reads the
 * saved product out of a reply, and turns variant drafts into request bodies. The variant
 * functions send nothing themselves. They compare the drafts with the saved variants, or with the
 * stock a branch held, and throw when the drafts contradict each other or a needed figure is
 * missing. A caller that runs them before its first request can therefore refuse a save while
 * nothing has been written.
 */
import { asRecord } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { anything, type Read } from "@/core/http/shape";
import type { SaleKind } from "@/domain/catalog/product-record";
import type { LinkedPresetPriceMode } from "./save-payload";
import { buildVariantAttributesPayload, getVariantInventoryRows, type VariantDraft } from "./variant-drafts";

/**
 * Keys of the steps that have succeeded. A retry of the save skips them, so that it neither creates a record twice nor
 * repeats a stock change.
 */
export type CompletedSteps = Set<string>;

/**
 * Adds the key after `run` has resolved. If `run` rejects, the error reaches the caller and the
 * key stays absent, so a retry runs the step again. Calls that share a key must be awaited one
 * after another, because the key is still absent while `run` is pending.
 */
export async function runProductSaveStep(
  completed: CompletedSteps,
  key: string,
  run: () => Promise<unknown>,
): Promise<void> {
  if (completed.has(key)) return;
  await run();
  completed.add(key);
}

/** Awaits a request and returns the payload of its reply. Throws if the request failed. */
export async function sent<T = unknown>(
  request: Promise<ApiResult<unknown>>,
  read: Read<T> = anything as Read<T>,
): Promise<T> {
  return readReply(await request, "خطا در ذخیره محصول", read).payload;
}

/**
 * Keeps the current mode if the request names none or the same one. A different mode is accepted
 * while nothing has been saved. After that it throws, since a save partly written in one mode
 * cannot be finished in another.
 */
export function resolveProductSaveRetryMode(
  current: LinkedPresetPriceMode | undefined,
  requested: LinkedPresetPriceMode | undefined,
  hasProgress: boolean,
): LinkedPresetPriceMode | undefined {
  if (!requested || requested === current) return current;
  if (hasProgress) {
    throw new Error("شیوه ذخیره قیمت قبلاً انتخاب شده است. ابتدا ذخیره قبلی را تکمیل کنید.");
  }
  return requested;
}

/**
 * Attributes are keyed by name here, the shape that `buildProductVariantKey` takes.
 */
export type SavedProductRef = {
  id: number;
  variants: { id: number; isDefault: boolean; attributes: Record<string, string> }[];
};

/** Reads a saved product from a payload. If the request has created a variant, `id` is the id of that variant. */
export function readSavedProduct(payload: unknown): SavedProductRef {
  const record = asRecord(payload);
  // Accepts a payload that wraps the product in `product` as well as one that is the product
  // itself.
  const product = asRecord(record?.product) ?? record;
  const id = product?.id;
  if (typeof id !== "number" || !Number.isInteger(id) || id <= 0)
    throw new TypeError("The product has no id");
  // A missing or malformed list counts as no variants, and an entry without a numeric id is
  // dropped, whereas a product without a valid id throws.
  const variants = Array.isArray(product?.variants) ? product.variants.map(asRecord) : [];
  return {
    id,
    variants: variants.flatMap((variant) =>
      typeof variant?.id === "number"
        ? [
            {
              id: variant.id,
              isDefault: variant.isDefault === true,
              attributes: readAttributes(variant.attributes),
            },
          ]
        : [],
    ),
  };
}

/**
 * Turns entries such as `{ key: { name: "رنگ" }, value: "سبز" }` into `{ "رنگ": "سبز" }`. Entries
 * whose name or value is not a string are skipped. If a name occurs twice, the later value wins.
 */
function readAttributes(list: unknown): Record<string, string> {
  const entries = (Array.isArray(list) ? list : []).flatMap((item) => {
    const { key, value } = asRecord(item) ?? {};
    const name = asRecord(key)?.name;
    return typeof name === "string" && typeof value === "string" ? [[name, value]] : [];
  });
  return Object.fromEntries(entries);
}

/** Returns a key that is equal for two variants with the same attributes, whatever their order. */
export function buildProductVariantKey(attributes: Record<string, string>): string {
  // Both `{ b: "2", a: "1" }` and `{ a: "1", b: "2" }` give `[["a","1"],["b","2"]]`. Names in a
  // record are unique, so the comparison needs no case for equal names.
  return JSON.stringify(Object.entries(attributes).sort(([one], [other]) => (one < other ? -1 : 1)));
}

export type VariantSavePayload = {
  attributes: Record<string, string>;
  barcode?: string;
  primaryBarcode?: string;
  active: boolean;
  saleKind: SaleKind;
  imageAssetIds?: string[];
  infiniteInventory?: boolean;
  price?: number;
  discountPercent?: number;
};

/**
 * Zero is a real amount and passes. NaN, infinite and negative numbers become undefined.
 */
const amountOrNone = (value: number | undefined) =>
  value !== undefined && Number.isFinite(value) && value >= 0 ? value : undefined;

/**
 * Returns null for a variant whose attributes give no payload, so the caller must check before
 * sending.
 */
export function buildProductVariantSavePayload(variant: VariantDraft): VariantSavePayload | null {
  const attributes = buildVariantAttributesPayload(variant);
  if (!attributes) return null;
  // A barcode of spaces becomes an empty string in `primaryBarcode` but undefined in `barcode`. A
  // draft without a barcode has undefined in both.
  const barcode = variant.barcode?.trim();
  const price = amountOrNone(variant.price);
  return {
    attributes,
    barcode: barcode || undefined,
    primaryBarcode: barcode,
    active: variant.active,
    saleKind: variant.saleKind,
    imageAssetIds: variant.imageAssetIds,
    infiniteInventory: variant.infiniteInventory,
    price,
    // A variant without a price may have taken the product's discount. Sending only that would make the save fail.
    discountPercent: price === undefined ? undefined : amountOrNone(variant.discountPercent),
  };
}

/**
 * `quantity` is the size of the change and is not negative; the direction is in `action`.
 * `heldBefore` is the stock from which the change was computed.
 */
export type VariantInventoryChange = StockChange & { branchId: number; heldBefore: number };
type StockChange = { quantity: number; action: "increase" | "decrease" };

/** Returns the change that turns a branch's stock from `baseline` into `quantity`. */
export function stockChange(quantity: number, baseline: number): StockChange {
  // Rounds away floating-point errors: 3 − 2.9 is not exactly 0.1.
  const change = Math.round((quantity - baseline) * 1000) / 1000;
  // From 5 to 2 gives a decrease of 3. Equal figures give a "decrease" of 0, so a caller must look
  // at the quantity before it uses the action.
  return { quantity: Math.abs(change), action: change > 0 ? "increase" : "decrease" };
}

const NO_BRANCH = "شعبه موجودی تنوع را انتخاب کنید.";

/**
 * Turns the counts typed for one variant into changes, leaving out branches whose stock stays the
 * same. For a saved variant, quantity 12 with baseline 10 gives an increase of 2; for a new one,
 * the same row gives an increase of 12.
 */
export function buildProductVariantInventoryChanges(variant: VariantDraft): VariantInventoryChange[] {
  if (variant.readOnly || variant.infiniteInventory) return [];
  if (!variant.branchInventories && variant.inventoryQuantity && !variant.inventoryBranchId) {
    throw new Error(NO_BRANCH);
  }
  const seen = new Set<number>();
  return getVariantInventoryRows(variant).flatMap(({ branchId, quantity, baseline }) => {
    // Checked before blank rows are skipped, so a branch listed twice is refused even if one of
    // its rows is blank.
    if (seen.has(branchId)) throw new Error("موجودی هر شعبه را فقط یک بار وارد کنید.");
    seen.add(branchId);
    // Undefined means that no count was typed and leaves the stock alone. A typed 0 goes on and
    // empties the branch.
    if (quantity === undefined) return [];
    if (!Number.isInteger(branchId) || branchId <= 0) throw new Error(NO_BRANCH);
    if (!Number.isFinite(quantity) || quantity < 0) throw new Error("موجودی تنوع باید عددی نامنفی باشد.");
    // A variant without an id is not saved yet and holds nothing, whatever its baseline. For a
    // saved one an unknown baseline must throw: taking it as 0 would add the whole count to the
    // stock already there.
    const held = variant.id === undefined ? 0 : baseline;
    if (held === undefined || !Number.isFinite(held)) {
      throw new Error("ابتدا موجودی فعلی شعبه را در جزئیات تنوع دریافت کنید.");
    }
    const change = stockChange(quantity, held);
    // A finite but huge quantity overflows when `stockChange` multiplies it by 1000: 1e306 becomes
    // Infinity.
    if (!Number.isFinite(change.quantity)) throw new Error("تغییر موجودی تنوع معتبر نیست.");
    return change.quantity === 0 ? [] : [{ branchId, heldBefore: held, ...change }];
  });
}

/**
 * Refuses the save while an editable, saved variant has lost its own price and has no finite price
 * in its place. A price of undefined counts as missing here too.
 */
export function assertVariantPriceClearsResolved(variants: readonly VariantDraft[]): void {
  const isOpen = ({ readOnly, id, priceCleared, price }: VariantDraft) =>
    !readOnly && id !== undefined && priceCleared && !Number.isFinite(price);
  if (variants.some(isOpen)) {
    throw new Error("برای حذف قیمت اختصاصی تنوع، ابتدا قیمت پایه محصول را وارد کنید.");
  }
}

/** Returns the ids of active variants that the user has removed. They will be deactivated, never deleted. */
export function removedProductVariantIds(
  saved: readonly VariantDraft[],
  drafts: readonly VariantDraft[] | undefined,
): number[] {
  // Undefined drafts mean that nothing was removed. An empty list, by contrast, removes each saved
  // variant that is active and editable.
  if (!drafts) return [];
  const kept = new Set(drafts.map((draft) => draft.id));
  return saved.flatMap(({ id, active, readOnly }) =>
    id !== undefined && active && !readOnly && !kept.has(id) ? [id] : [],
  );
}

/**
 * A field is present if it has to change; an absent one stays as saved.
 */
export type VariantAvailabilityUpdate = { id: number; active?: boolean; saleKind?: SaleKind };

export function buildProductVariantAvailabilityUpdates(
  saved: readonly VariantDraft[],
  drafts: readonly VariantDraft[] | undefined,
): VariantAvailabilityUpdate[] {
  if (!drafts) return [];
  const removed = new Set(removedProductVariantIds(saved, drafts));
  const activeKinds = new Set<SaleKind>();
  const updates = saved.flatMap((variant) => {
    const { id } = variant;
    if (id === undefined) return [];
    const draft = drafts.find((one) => one.id === id);
    // A read-only flag on either side keeps the saved state. A removed variant has no draft and
    // falls back to its saved state too, but `removed` then makes it inactive.
    const wanted = variant.readOnly || draft?.readOnly ? variant : (draft ?? variant);
    const active = !removed.has(id) && wanted.active;
    const saleKind = wanted.saleKind ?? "BOTH";
    // Unchanged variants are collected as well, because an edited variant can clash with one that
    // was not touched.
    if (active) activeKinds.add(saleKind);
    const changes = {
      ...(active === variant.active ? {} : { active }),
      ...(saleKind === (variant.saleKind ?? "BOTH") ? {} : { saleKind }),
    };
    return Object.keys(changes).length > 0 ? [{ id, ...changes }] : [];
  });
  for (const draft of drafts) {
    // New variants need no update but take part in the clash check. Those without an attributes
    // payload are left out, as `buildProductVariantSavePayload` returns null for them.
    if (draft.id === undefined && !draft.readOnly && draft.active && buildVariantAttributesPayload(draft)) {
      activeKinds.add(draft.saleKind ?? "BOTH");
    }
  }
  // "BOTH" goes with either kind, so only these two together are a conflict.
  if (activeKinds.has("IN_PERSON_ONLY") && activeKinds.has("ONLINE_ONLY")) {
    throw new Error("تنوع‌های فعال یک محصول نمی‌توانند هم‌زمان «فقط حضوری» و «فقط آنلاین» باشند.");
  }
  return updates;
}
