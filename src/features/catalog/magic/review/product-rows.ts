import { fieldError, fieldLabel } from "./field-texts";
import type { ReviewDraft } from "./review-draft";
import { isSameValue } from "./same-value";
import type { MagicFormState, MagicReviewLookups, ProductFields } from "./types";

const INFORMATION = "اطلاعات محصول";
const SALE = "فروش";
const PRICING = "قیمت‌گذاری";
const STOCK = "موجودی";
const TAX = "مالیات";

const FIELDS: [field: keyof ProductFields, label: string, group: string][] = [
  ["title", "نام محصول", INFORMATION],
  ["description", "توضیحات", INFORMATION],
  ["barcode", "بارکد", INFORMATION],
  ["aliasBarcodes", "بارکدهای دیگر", INFORMATION],
  ["categoryIds", "دسته‌بندی", INFORMATION],
  ["active", "وضعیت", SALE],
  ["saleKind", "روش فروش", SALE],
  ["currencyId", "واحد پول", PRICING],
  ["price", "قیمت", PRICING],
  ["discountPercent", "تخفیف", PRICING],
  ["unitId", "واحد شمارش", STOCK],
  ["inventoryBranchId", "شعبه موجودی", STOCK],
  ["inventoryQuantity", "موجودی", STOCK],
  ["taxCategoryId", "دسته مالیاتی", TAX],
  ["nationalId", "شناسه ملی کالا یا خدمت", TAX],
  ["nationalIdType", "نوع شناسه", TAX],
];

/**
 * Returns the id of the currency with this code, or undefined if the business does not have the currency. Without a
 * code, or for the code "UNKNOWN", returns `unnamed`.
 */
export function currencyOfCode(
  code: string | null | undefined,
  { currencies }: MagicReviewLookups,
  unnamed: number | undefined,
): number | undefined {
  if (!code || code === "UNKNOWN") return unnamed;
  return currencies.find((currency) => currency.code.toUpperCase() === code)?.id;
}

/** The currency that a proposed price is stated in. */
export const resolveCurrency = (
  priceCurrency: string | null | undefined,
  currencyId: number | null | undefined,
  baseline: MagicFormState,
  lookups: MagicReviewLookups,
) => currencyOfCode(priceCurrency, lookups, currencyId ?? baseline.currencyId ?? undefined);

type Stock = { inventoryQuantity?: number | null; inventoryBaseline?: number };

/** Returns the field's value, but undefined for loaded stock: stock that loads after the request is not an edit. */
export const editedValue = <Held extends Stock, Field extends keyof Held>(held: Held, field: Field) =>
  field === "inventoryQuantity" && held.inventoryQuantity === held.inventoryBaseline
    ? undefined
    : held[field];

export function addProductRows(draft: ReviewDraft, currencyId: number | undefined) {
  for (const [field] of FIELDS) addProductRow(draft, field, currencyId);
}

export function addProductRow(
  draft: ReviewDraft,
  field: keyof ProductFields,
  priceCurrencyId: number | undefined,
) {
  const { proposal, baseline, lookups } = draft;
  const value = proposal[field];
  if (value === undefined) return;
  // The same number in another currency is a different price, and in another branch a different stock.
  const isForced =
    (field === "price" && priceCurrencyId !== baseline.currencyId) ||
    (field === "inventoryQuantity" &&
      proposal.inventoryBranchId !== undefined &&
      proposal.inventoryBranchId !== baseline.inventoryBranchId);
  if (!isForced && isSameValue(value, baseline[field])) return;

  const [, label, group] = FIELDS.find(([name]) => name === field) ?? [field, field, INFORMATION];
  const currencyId = priceCurrencyId ?? proposal.currencyId ?? baseline.currencyId;
  draft.add({
    id: `product:${field}`,
    kind: "product",
    field,
    group,
    label,
    currentLabel: fieldLabel(field, baseline[field], baseline, lookups),
    proposedLabel: fieldLabel(field, value, { ...baseline, currencyId }, lookups),
    ...(field === "price" ? { money: true, priceCurrencyId } : {}),
    error: fieldError(field, value, lookups),
    read: (state) => editedValue(state, field),
    write: (state) => ({ ...state, [field]: value }),
  });
}
