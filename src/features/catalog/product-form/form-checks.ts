import {
  isOperationalBranchIdValid,
  type OperationalBranchState,
} from "@/records/branches/operational-branch";
import { resolveVariantPricingDefaults } from "../variants/pricing-defaults";
import { validateVariantDraft } from "../variants/validate-variants";
import { baseDiscountOf, basePriceOf, basePricingOf, type ProductFormValues } from "./form-values";
import type { TaxCategory } from "./tax-categories";
import { hasActiveVariant } from "./variant-drafts";

/** The reason why the form cannot be saved, as a message for the user. */
export type FormProblem = { title: string; text?: string };

export function findTaxProblem(
  { taxCategoryId, nationalId, nationalIdType }: ProductFormValues,
  taxCategories: readonly TaxCategory[],
): FormProblem | undefined {
  const category = taxCategories.find(({ id }) => id === taxCategoryId);
  const hasNationalId = nationalId.trim() !== "";
  if (category?.requiresNationalId && !hasNationalId) {
    return { title: "خطا", text: "برای دسته مالیاتی انتخاب‌شده، ثبت شناسه ملی الزامی است" };
  }
  if (hasNationalId && !nationalIdType) {
    return { title: "خطا", text: "نوع شناسه ملی (کالا یا خدمت) را انتخاب کنید" };
  }
  return undefined;
}

const PRICE_MISSING = "قیمت فروش را وارد کنید";

/**
 * Finds a missing price. No request can delete a price, so a saved price that the user has cleared would silently stay
 * on the server, as would the variants' prices that were cleared with it. A discount cannot be saved without a price.
 */
export function findPriceProblem(
  values: ProductFormValues,
  saved: ProductFormValues,
): FormProblem | undefined {
  if (basePriceOf(values) !== undefined) return undefined;
  if (hasActiveVariant(values.variants)) {
    const hadPrice = (id: number | undefined) =>
      id !== undefined && saved.variants.some((one) => one.id === id && one.price !== undefined);
    const hasLostPrice = values.variants.some(
      ({ id, readOnly, price, priceCleared }) =>
        !readOnly && price === undefined && !priceCleared && hadPrice(id),
    );
    return hasLostPrice ? { title: PRICE_MISSING } : undefined;
  }
  if (basePriceOf(saved) === undefined) {
    const text = "این کالا هنوز قیمت فروش ندارد؛ تخفیف روی قیمت گذاشته می‌شود.";
    const discount = baseDiscountOf(values);
    // An unchanged discount is that of variants which have just been removed, and is not saved.
    return discount > 0 && discount !== baseDiscountOf(saved) ? { title: PRICE_MISSING, text } : undefined;
  }
  return values.preset.isCurrencyChanged
    ? { title: "قیمت را وارد کنید", text: "ارز قیمت عوض شده است؛ قیمت را به ارز تازه وارد کنید." }
    : { title: PRICE_MISSING };
}

export function findVariantsProblem(values: ProductFormValues): FormProblem | undefined {
  const text = validateVariantDraft(resolveVariantPricingDefaults(values.variants, basePricingOf(values)));
  return text ? { title: "تنوع‌ها را بررسی کنید", text } : undefined;
}

type BranchChoice = { branches: readonly { id: number }[]; state: OperationalBranchState };

/** Finds stock without a valid branch, because stock can only be saved for the branch that it was typed for. */
export function findBranchProblem(
  { stock, variants }: ProductFormValues,
  { branches, state }: BranchChoice,
): FormProblem | undefined {
  if (hasActiveVariant(variants)) return undefined;
  if (stock.every(({ branchId }) => isOperationalBranchIdValid(branches, branchId))) return undefined;
  const title = "شعبه موجودی مشخص نیست";
  if (state === "empty") return { title, text: "ابتدا یک شعبه ایجاد کنید" };
  if (state === "error") return { title, text: "دریافت شعبه‌ها ناموفق بود" };
  return { title, text: "ابتدا شعبه را برای موجودی انتخاب کنید" };
}
