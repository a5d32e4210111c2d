export const INVOICE_ADJUSTMENT_DIRECTIONS = ["ADDITION", "DEDUCTION"] as const;
export const INVOICE_ADJUSTMENT_MODES = ["FIXED", "PERCENT"] as const;
export const INVOICE_ADJUSTMENT_DIRECTION_LABELS = { ADDITION: "اضافه", DEDUCTION: "کسر" } as const;

export type InvoiceAdjustmentDirection = (typeof INVOICE_ADJUSTMENT_DIRECTIONS)[number];
export type InvoiceAdjustmentMode = (typeof INVOICE_ADJUSTMENT_MODES)[number];

export interface InvoiceAdjustmentInput {
  direction: InvoiceAdjustmentDirection;
  mode: InvoiceAdjustmentMode;
  /** An amount in major units of the business currency, or a percentage of the base. */
  value: number;
}

export interface StandardInvoiceAdjustmentType {
  /** Sent to the service, which finds or creates the business's own adjustment type for this key. */
  key: string;
  code: string;
  name: string;
}

export const STANDARD_INVOICE_ADJUSTMENT_TYPES: Readonly<
  Record<"SALE", readonly StandardInvoiceAdjustmentType[]>
> = {
  SALE: [
    { key: "COURIER", code: "COURIER", name: "هزینه پیک" },
    { key: "PACKAGING", code: "PACKAGING", name: "بسته‌بندی" },
    { key: "SERVICE", code: "SERVICE", name: "خدمات" },
  ],
};

/** Returns the amount of one adjustment. It is never negative, even if the `direction` is "DEDUCTION". */
export function computeInvoiceAdjustmentAmount(
  base: number,
  { mode, value }: InvoiceAdjustmentInput,
): number {
  if (!(value > 0)) return 0;
  if (mode === "FIXED") return value;
  // Rounds to whole units, like the service. The percentage is converted to whole hundredths first: 1.14 % of 2,500 is
  // 28.5, but in floating point 2500 * 1.14 / 100 is slightly less and would be rounded down.
  return Math.round((base * Math.round(value * 100)) / 10_000);
}

export function computeInvoiceAdjustments(
  base: number,
  adjustments: readonly InvoiceAdjustmentInput[],
): { rows: { amount: number }[]; net: number } {
  const rows = adjustments.map((adjustment) => ({
    amount: computeInvoiceAdjustmentAmount(base, adjustment),
  }));
  const net = adjustments.reduce(
    (sum, { direction }, i) => sum + (direction === "DEDUCTION" ? -rows[i].amount : rows[i].amount),
    0,
  );
  return { rows, net };
}
