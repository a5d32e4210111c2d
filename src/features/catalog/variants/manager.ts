import { faCount } from "@/domain/text/fa-count";
import type { ProductFieldAccess } from "../product-form/field-access";
import { isDeactivated, type VariantDraft } from "../product-form/variant-drafts";
import {
  applyVariantBatchPrice,
  applyVariantBatchPriceInCurrency,
  type VariantBatchChange,
} from "./batch-pricing";
import {
  buildVariantItemsFromPreset,
  generateVariantCombinations,
  getPresetCurrencyId,
} from "./combinations";
import { resolvePricingInCurrency, sharedPricingOf, updateVariantPricingDefaults } from "./pricing-defaults";
import {
  getVariantCombinationIdentity,
  getVariantSelectionCount,
  getVariantSelectionDimensions,
  reconcileVariantSelection,
  sortedByJson,
} from "./selection";
import { findStockProblem } from "./stock-problem";
import type { VariantPreset, VariantSelectionDimension } from "./types";
import { validateVariantDraft } from "./validate-variants";

/** The product whose variants are managed, with the data that the product form passes to the sheet. */
export type ManagedProduct = {
  /** Missing while the product is new. */
  productId?: number;
  variants: VariantDraft[];
  /** Saved variants that were removed in the form since it was opened. */
  removed?: VariantDraft[];
  fieldAccess: ProductFieldAccess;
  currencyId?: number;
  defaultPrice?: number;
  defaultDiscountPercent?: number;
  infiniteInventory: boolean;
  allowInfiniteInventory: boolean;
  linkedPresetId?: number | null;
};

export type ManagerState = {
  variants: VariantDraft[];
  dimensions: VariantSelectionDimension[];
  /** The selection from which the variants were last built. At first, the one that matches the product's variants. */
  builtFrom: VariantSelectionDimension[];
  step: "selection" | "cards";
  /** Variants removed since the product was opened, newest first. Building their combination again restores them. */
  removed: VariantDraft[];
  preset?: VariantPreset;
  isDetached: boolean;
  /** The currency of variants without a `currencyId`. */
  currencyId?: number;
  infiniteInventory: boolean;
  isInfiniteInventoryChanged: boolean;
  error: string;
};

/** What the product form gets when the sheet is saved. */
export type VariantSave = {
  variants: VariantDraft[];
  options?: { infiniteInventory: boolean };
  detach?: { currencyId?: number; options?: { replacedPreset: true } };
  apply?: { presetId: number; currencyId?: number };
};

export type ManagerQuestion = {
  title: string;
  description: string;
  confirmLabel: string;
  outcome: ManagerOutcome;
};

export type ManagerOutcome = { state: ManagerState } | { question: ManagerQuestion } | { save: VariantSave };

export function openManager(product: ManagedProduct): ManagerState {
  const dimensions = getVariantSelectionDimensions(product.variants);
  return {
    variants: product.variants,
    dimensions,
    builtFrom: dimensions,
    step: product.variants.every(isDeactivated) ? "selection" : "cards",
    removed: product.removed ?? [],
    isDetached: false,
    currencyId: product.currencyId,
    infiniteInventory: product.infiniteInventory,
    isInfiniteInventoryChanged: false,
    error: "",
  };
}

/**
 * Returns the state for reopening a sheet that was closed with unsaved changes. The changes are discarded if the
 * product already has variants, and kept if a preset was applied. Otherwise, the selection is kept and, if the
 * product's currency is still the same, the variants too. Those that had the product's old price, or none, get its
 * current price. The same applies to the discount.
 */
export function reopenManager(
  left: ManagerState,
  before: ManagedProduct,
  product: ManagedProduct,
): ManagerState {
  const fresh = openManager(product);
  if (product.variants.length > 0) return fresh;
  if (left.preset) return { ...left, error: "" };
  // In another currency, the same numbers would be other prices, so keep only the selection.
  if (left.variants.length === 0 || before.currencyId !== product.currencyId)
    return { ...fresh, dimensions: left.dimensions };
  const variants = updateVariantPricingDefaults(left.variants, basePricingOf(before), basePricingOf(product));
  return { ...left, variants, removed: fresh.removed, error: "" };
}

const basePricingOf = ({ defaultPrice, defaultDiscountPercent }: ManagedProduct) => ({
  price: defaultPrice,
  discountPercent: defaultDiscountPercent,
});

export function buildCombinations(state: ManagerState, product: ManagedProduct): ManagerOutcome {
  if (getVariantSelectionCount(state.dimensions) === 0) return { state };
  const generated = withStockFlag(
    generateVariantCombinations(state.dimensions, pricingOfNew(state, product)),
    state,
    product,
  );
  const { items, removed: left } = reconcileVariantSelection(
    state.variants,
    generated,
    state.removed,
    state.builtFrom,
  );
  const removed = left.filter((variant) => !isDeactivated(variant));
  const built: ManagerOutcome = {
    state: {
      ...state,
      variants: [...items, ...left.filter(isDeactivated)],
      removed: [...removed, ...state.removed],
      builtFrom: state.dimensions,
      step: "cards",
      error: "",
    },
  };
  if (removed.length === 0) return built;
  return {
    question: {
      title: "حذف ترکیب‌های قبلی؟",
      description: `${faCount(removed.length)} تنوع از فهرست این محصول حذف می‌شود. قیمت و موجودی ترکیب‌های باقی‌مانده حفظ می‌شود.`,
      confirmLabel: "حذف و ساخت",
      outcome: built,
    },
  };
}

function pricingOfNew(state: ManagerState, product: ManagedProduct) {
  if (state.preset) return {};
  const { fieldAccess, defaultPrice, defaultDiscountPercent } = product;
  // After a batch price change, the product has its old price until the sheet is saved, so use the price that the
  // variants share.
  const shared =
    fieldAccess.price && fieldAccess.discount && sharedPricingOf(state.variants, state.currencyId);
  return shared
    ? { defaultPrice: shared.price, defaultDiscountPercent: shared.discountPercent }
    : { defaultPrice, defaultDiscountPercent };
}

const withStockFlag = (variants: VariantDraft[], state: ManagerState, product: ManagedProduct) =>
  product.allowInfiniteInventory
    ? variants.map((variant) => ({ ...variant, infiniteInventory: state.infiniteInventory }))
    : variants;

export function applyPreset(
  state: ManagerState,
  product: ManagedProduct,
  preset: VariantPreset,
): ManagerOutcome {
  const mayPrice = product.fieldAccess.price;
  const fromPreset = withStockFlag(buildVariantItemsFromPreset(preset), state, product).map((variant) =>
    mayPrice ? variant : { ...variant, price: undefined, discountPercent: undefined },
  );
  const applied: ManagerOutcome = { state: withPreset(state, mayPrice ? preset : undefined, fromPreset) };
  if (state.variants.every(isDeactivated)) return applied;
  const description = mayPrice
    ? "ترکیب‌ها و قیمت‌های الگو جایگزین انتخاب فعلی می‌شوند. موجودی ترکیب‌های مشترک حفظ می‌شود."
    : "ترکیب‌های الگو جایگزین انتخاب فعلی می‌شوند؛ قیمت‌های الگو اعمال نمی‌شود. موجودی ترکیب‌های مشترک حفظ می‌شود.";
  return {
    question: { title: "جایگزینی با الگو؟", description, confirmLabel: "جایگزینی", outcome: applied },
  };
}

const hasPrices = (variants: VariantDraft[]) => variants.some(({ price }) => price !== undefined);

/**
 * Applies the variants of a preset (`fromPreset`). If they have no prices, the product's variants keep their own.
 * `preset` is undefined if the user may not change prices: then `fromPreset` has no prices, and the product is not
 * linked to the preset.
 */
function withPreset(
  state: ManagerState,
  preset: VariantPreset | undefined,
  fromPreset: VariantDraft[],
): ManagerState {
  const currencyId = (preset && getPresetCurrencyId(preset)) ?? state.currencyId;
  const afterCurrencyChange = (variants: VariantDraft[]) =>
    currencyId === state.currencyId ? variants : variants.map((one) => inCurrency(one, state.currencyId));
  const { items, removed } = reconcileVariantSelection(
    afterCurrencyChange(state.variants),
    fromPreset,
    afterCurrencyChange(state.removed),
    state.builtFrom,
  );
  const presetVariants = new Map(fromPreset.map((one) => [getVariantCombinationIdentity(one), one]));
  const variants = items.map((variant) => {
    const twin = presetVariants.get(getVariantCombinationIdentity(variant));
    if (!hasPrices(fromPreset) || !twin || variant.readOnly) return variant;
    const { price, discountPercent } = twin;
    if (price === undefined) return { ...variant, price, discountPercent };
    const priced = { ...variant, price, discountPercent, priceCleared: false };
    return variant.id === undefined ? priced : { ...priced, currencyId };
  });
  const dimensions = getVariantSelectionDimensions(fromPreset);
  return {
    ...state,
    variants,
    removed: [...removed, ...afterCurrencyChange(state.removed)],
    dimensions,
    builtFrom: dimensions,
    preset,
    isDetached: false,
    currencyId,
    step: "cards",
    error: "",
  };
}

/**
 * Adjusts a variant's price when the product's currency changes. `currencyId` is the old currency, in which a saved
 * variant keeps its price. An unsaved variant loses its price, because new variants are always saved in the product's
 * currency, in which the same number would be another price.
 */
function inCurrency(variant: VariantDraft, currencyId: number | undefined): VariantDraft {
  if (variant.readOnly) return variant;
  return variant.id === undefined
    ? { ...variant, price: undefined }
    : { ...variant, currencyId: variant.currencyId ?? currencyId };
}

export function applyBatch(
  state: ManagerState,
  change: VariantBatchChange,
  currencyCodeOf: (currencyId: number | undefined) => string,
): ManagerState {
  const { variants, skipped } = applyVariantBatchPriceInCurrency(
    state.variants,
    change,
    currencyCodeOf(state.currencyId),
    (variant) => currencyCodeOf(variant.currencyId ?? state.currencyId),
  );
  const { infiniteInventory } = change;
  const error =
    skipped > 0
      ? `قیمت گروهی روی ${faCount(skipped)} تنوع اعمال نشد؛ ارز آن‌ها با ارز قیمت گروهی فرق دارد.`
      : "";
  if (infiniteInventory === undefined) return { ...state, variants, error };
  return {
    ...state,
    variants,
    error,
    removed: applyVariantBatchPrice(state.removed, { infiniteInventory }),
    infiniteInventory,
    isInfiniteInventoryChanged: true,
  };
}

export function removeVariant(state: ManagerState, variant: VariantDraft): ManagerOutcome {
  return {
    question: {
      title: "حذف تنوع؟",
      description: `«${variant.title}» از این محصول حذف می‌شود.`,
      confirmLabel: "حذف",
      outcome: {
        state: {
          ...state,
          variants: state.variants.filter((one) => one.localId !== variant.localId),
          removed: [variant, ...state.removed],
        },
      },
    },
  };
}

export const withVariant = (variants: VariantDraft[], changed: VariantDraft): VariantDraft[] =>
  variants.map((one) => (one.localId === changed.localId ? changed : one));

/** Returns an error to show, a question if the product would leave its preset, or the changes for the product form. */
export function saveVariants(
  state: ManagerState,
  product: ManagedProduct,
  branches: readonly { id: number }[],
): ManagerOutcome {
  const defaults = state.preset ? {} : basePricingOf(product);
  const variants = resolvePricingInCurrency(state.variants, defaults, state.currencyId);
  const refuse = (error: string) => ({ state: { ...state, error } });

  const cleared = variants.find((variant) => variant.priceCleared && !variant.readOnly);
  if (cleared) {
    return refuse(`برای پاک‌کردن قیمت «${cleared.title}»، ابتدا قیمت پایه محصول را تعیین کنید.`);
  }
  const problem = validateVariantDraft(variants);
  if (problem) return refuse(problem);
  const stockProblem = findStockProblem(variants, branches);
  if (stockProblem) return refuse(stockProblem);

  const save = (isDetaching: boolean): ManagerOutcome => ({
    save: {
      variants,
      options:
        product.allowInfiniteInventory && state.isInfiniteInventoryChanged
          ? { infiniteInventory: state.infiniteInventory }
          : undefined,
      ...presetChange(state, isDetaching),
    },
  });
  if (state.isDetached || !hasLeftPreset(state, product)) return save(state.isDetached);
  if (!product.fieldAccess.price) {
    return refuse(
      "این محصول به الگوی تنوع متصل است و ترکیب‌هایش از الگو می‌آید؛ جدا کردن آن از الگو برای شما فعال نیست.",
    );
  }
  return {
    question: {
      title: "ذخیره مستقل از الگو؟",
      description:
        "ترکیب‌ها یا قیمت‌ها با الگو متفاوت‌اند. این محصول مستقل ذخیره می‌شود و تغییرات بعدی الگو روی آن اعمال نمی‌شود.",
      confirmLabel: "ذخیره مستقل",
      outcome: save(true),
    },
  };
}

function presetChange({ preset, currencyId }: ManagerState, isDetaching: boolean) {
  const presetCurrencyId = preset && getPresetCurrencyId(preset);
  if (isDetaching) {
    const options = presetCurrencyId === undefined ? undefined : { replacedPreset: true as const };
    return { detach: { currencyId, options } };
  }
  return preset ? { apply: { presetId: preset.id, currencyId: presetCurrencyId } } : {};
}

function hasLeftPreset({ variants, preset }: ManagerState, product: ManagedProduct): boolean {
  if (preset) {
    const fromPreset = buildVariantItemsFromPreset(preset);
    return !haveSameCombinations(variants, fromPreset, hasPrices(fromPreset));
  }
  if (!product.linkedPresetId) return false;
  // Ignore variants that were inactive when the sheet was opened and are still inactive or were removed, because the
  // product can lose them without leaving its preset.
  const gone = new Set(product.variants.filter(({ active }) => !active).map(({ localId }) => localId));
  const [now, before] = [variants, product.variants].map((list) =>
    list.filter(({ active, localId }) => active || !gone.has(localId)),
  );
  return !haveSameCombinations(now, before, product.productId === undefined);
}

function haveSameCombinations(a: VariantDraft[], b: VariantDraft[], withPrices: boolean): boolean {
  const textOf = (variants: VariantDraft[]) =>
    JSON.stringify(
      sortedByJson(
        variants.map((one) => [
          getVariantCombinationIdentity(one),
          ...(withPrices ? [one.price ?? null, one.discountPercent ?? null] : []),
        ]),
      ),
    );
  return textOf(a) === textOf(b);
}
