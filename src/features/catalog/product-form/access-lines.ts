/*
 * Decides which price and stock rows a product has and what a stock row says. `accessLinesOf`
 * chooses between rows for the variants and a single one for the product, and `stockText` puts a
 * quantity, or the reason why there is none, into words. Neither keeps any state.
 */
import { defaultVariantOf, type NormalizedProduct } from "@/domain/catalog/product-record";
import { faNumber } from "@/domain/text/fa-number";
import type { OperationalBranchState } from "@/records/branches/operational-branch";
import { pickPriceRow } from "./price-plan";
import { extractVariantTitle } from "./variant-drafts";

/** Returns the rows for prices and stock: one for each variant, or one for the product if no variant is active. */
export function accessLinesOf(
  product: NormalizedProduct,
  businessCurrencyCode: string,
  mayBeInfinite: boolean,
) {
  const own = defaultVariantOf(product);
  const variants = (product.variants ?? []).filter((variant) => variant.isDefault !== true);
  // A variant without an `active` value counts as active. One active variant is enough, and then
  // the inactive ones get rows too.
  if (variants.some(({ active }) => active !== false)) {
    const lines = variants.map((variant) => ({
      variantId: variant.id,
      title: extractVariantTitle(variant.attributes).title || "تنوع",
      row: pickPriceRow(variant.prices, businessCurrencyCode),
      isInfinite: mayBeInfinite && variant.infiniteInventory === true,
    }));
    return { prices: lines, stock: lines };
  }
  // The product's own setting wins if it has one, even false; only without it does the default
  // variant decide.
  const isInfinite = mayBeInfinite && (product.infiniteInventory ?? own?.infiniteInventory) === true;
  const row = pickPriceRow(product.prices, businessCurrencyCode);
  // A price is saved under a variant's id, so without a default variant there is no price row.
  // Stock without a variant id is the product's own.
  return {
    prices: own ? [{ variantId: own.id, title: "قیمت فروش", row }] : [],
    stock: [{ variantId: undefined, title: "", isInfinite }],
  };
}

type StockView = {
  state: OperationalBranchState;
  branchId: number | null;
  hasFailed: boolean;
  quantity: number | undefined;
};

/**
 * The order matters: problems with the branch come first, as there is no stock to show without
 * one. A quantity of 0 is shown as a number; only a missing one counts as loading.
 */
export function stockText({ state, branchId, hasFailed, quantity }: StockView): string {
  if (state === "loading") return "…";
  if (state === "error") return "دریافت نشد";
  if (state === "empty") return "بدون شعبه";
  if (branchId === null) return "انتخاب شعبه";
  if (hasFailed) return "دریافت نشد";
  return quantity == null ? "…" : faNumber(quantity);
}
