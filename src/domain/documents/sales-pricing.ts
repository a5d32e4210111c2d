/*
 * Defines the wire schemas for both sides of a price calculation: the discounts, adjustments and
 * rounding that go in as `pricing`, and the rows and sums that come out as `totals`. An input row
 * that offers both an amount and a percent must use one of them, which the shared `exactlyOne`
 * refinement enforces. Result rows point back to their input by index. The schemas here look at
 * each row by itself; whether the sums agree is not tested by them.
 */
import { z } from "zod";
import { ENGINE_VERSION } from "../money/sales-totals";
import {
  amountValue,
  contractIssue,
  orNull,
  percentValue,
  positiveAmountValue,
  signedAmountValue,
  text,
  whenValid,
} from "./wire";

// The input and the results of the pricing engine. The amounts of each line are in `salesInvoiceLineSchema`.

export const SUPPORTED_ENGINE_VERSIONS: readonly number[] = [ENGINE_VERSION];
/**
 * The list holds just the engine's own `ENGINE_VERSION`, so a document with another version number
 * is refused. When that constant changes, documents with the earlier number are refused too unless
 * it is added to the list.
 */
export const engineVersionSchema = z
  .int()
  .refine((version) => SUPPORTED_ENGINE_VERSIONS.includes(version), "نسخهٔ موتور قیمت ناشناخته است.");

/**
 * Both members may be null as far as their types go, so each schema that spreads this also needs
 * `exactlyOne`.
 */
const amountOrPercent = { amount: orNull(amountValue), percent: orNull(percentValue) };

function exactlyOne(
  { amount, percent }: { amount: bigint | null; percent: bigint | null },
  context: z.RefinementCtx,
): void {
  // True if one is null and the other is not. Both empty and both filled are refused; a zero
  // counts as filled, because the test is against null.
  if ((amount === null) !== (percent === null)) return;
  contractIssue(context, "SALES_KIND_FIELDS", "دقیقاً یکی از مبلغ یا درصد باید پر باشد.");
}

export const lineDiscountSchema = z.object(amountOrPercent).superRefine(exactlyOne, whenValid);

const discountRef = orNull(text(128));

/**
 * `line` may be 0, while the `lineNo` of an invoice line starts at 1, so the two numbers must not
 * be mixed up.
 */
export const campaignDiscountSchema = z.object({
  kind: z.literal("CAMPAIGN"),
  ref: discountRef,
  lines: z
    .array(z.object({ line: z.int().min(0), amount: amountValue }))
    .max(1000)
    .default([]),
  invoice: orNull(amountValue),
  /** The campaign's maximum total discount on this sale. */
  cap: orNull(amountValue),
});
export const manualDiscountSchema = z
  .object({ kind: z.literal("MANUAL"), ref: discountRef, ...amountOrPercent })
  .superRefine(exactlyOne, whenValid);
export const pointsDiscountSchema = z.object({
  kind: z.literal("POINTS"),
  ref: discountRef,
  amount: amountValue,
});
/**
 * `kind` selects the one schema that is applied, so a faulty manual discount gets only the issues
 * of a manual discount.
 */
export const salesDiscountSchema = z.discriminatedUnion("kind", [
  campaignDiscountSchema,
  manualDiscountSchema,
  pointsDiscountSchema,
]);

const adjustmentDirection = z.enum(["ADDITION", "DEDUCTION"]);

export const salesAdjustmentSchema = z
  .object({ ref: text(64), name: text(200), direction: adjustmentDirection, ...amountOrPercent })
  .superRefine(exactlyOne, whenValid);

/**
 * A null `payableRounding` means that nothing is rounded. If it is present, its step must be above
 * zero.
 */
export const salesInvoicePricingSchema = z.object({
  discounts: z.array(salesDiscountSchema).max(50).default([]),
  adjustments: z.array(salesAdjustmentSchema).max(50).default([]),
  payableRounding: orNull(z.object({ step: positiveAmountValue })),
});

/** The index of the discount or adjustment in `pricing`; null for the row that payable rounding has added. */
const inputIndex = z.int().min(0).nullable();
/**
 * `nullable` accepts null but not a missing key, so a result row has to state that it has no ref.
 */
const resultRef = z.string().max(128).nullable();

export const salesDiscountResultSchema = z.object({
  index: inputIndex,
  kind: z.enum(["CAMPAIGN", "MANUAL", "POINTS", "PAYABLE_ROUNDING"]),
  ref: resultRef,
  lineAmount: amountValue,
  invoiceAmount: amountValue,
  amount: amountValue,
  capped: z.boolean(),
});
/**
 * `amount` has no sign and `direction` tells its effect; `signed` repeats it with the sign.
 * `percent` is null if the row has none.
 */
export const salesAdjustmentResultSchema = z.object({
  index: inputIndex,
  kind: z.enum(["INPUT", "PAYABLE_ROUNDING"]),
  direction: adjustmentDirection,
  mode: z.enum(["FIXED", "PERCENT"]),
  percent: percentValue.nullable(),
  ref: resultRef,
  amount: amountValue,
  signed: signedAmountValue,
});

/**
 * Among the sums only `adjustmentTotal` may be negative, as deductions can exceed additions. The
 * invoice's `total` must still not be.
 */
export const salesInvoiceTotalsSchema = z.object({
  // Both maximums are one more than in `pricing`, because payable rounding may add a row to each list.
  discounts: z.array(salesDiscountResultSchema).max(51).default([]),
  adjustments: z.array(salesAdjustmentResultSchema).max(51).default([]),
  payableRounding: orNull(
    z.object({
      step: positiveAmountValue,
      target: amountValue,
      amount: amountValue,
      residual: amountValue,
    }),
  ),
  listGrossTotal: amountValue,
  baseDiscountTotal: amountValue,
  grossTotal: amountValue,
  lineDiscountTotal: amountValue,
  invoiceDiscountTotal: amountValue,
  discountTotal: amountValue,
  netTotal: amountValue,
  taxTotal: amountValue,
  linesTotal: amountValue,
  additionTotal: amountValue,
  deductionTotal: amountValue,
  adjustmentTotal: signedAmountValue,
  total: amountValue,
});

export type SalesInvoiceTotalsWire = z.input<typeof salesInvoiceTotalsSchema>;
