import type { Amount, Percent, Quantity } from "./amount";
import type { Money } from "./currency";

/** An `Amount` has no currency of its own: it is in the document's currency. */
export type AmountInput = Amount | Money;
/** Exactly one of `amount` and `percent` must be set. */
export type AmountOrPercent = { amount?: AmountInput | null; percent?: Percent | null };
/** Whether unit prices already include tax. */
export type TaxPricing = "EXCLUSIVE" | "INCLUSIVE";
export type AdjustmentDirection = "ADDITION" | "DEDUCTION";

export type SalesTotalsLineInput = {
  quantity: Quantity;
  listUnitPrice: AmountInput;
  unitPrice?: AmountInput | null;
  /** The discount off `listUnitPrice`, as decimal text. Used instead of `unitPrice`: only one of them may be set. */
  baseDiscountPercent?: string | null;
  taxRate: Percent;
  discounts?: readonly AmountOrPercent[];
};

export type CampaignDiscountInput = {
  kind: "CAMPAIGN";
  ref?: unknown;
  lines?: readonly { line: number; amount: AmountInput }[];
  invoice?: AmountInput | null;
  /** The maximum discount of the whole campaign. */
  cap?: AmountInput | null;
};
export type ManualDiscount = { kind: "MANUAL"; ref?: unknown } & AmountOrPercent;
export type PointsDiscountInput = { kind: "POINTS"; ref?: unknown; amount: AmountInput };
export type DiscountInput = CampaignDiscountInput | ManualDiscount | PointsDiscountInput;
export type AdjustmentInput = { direction: AdjustmentDirection; ref?: unknown } & AmountOrPercent;

export type SalesTotalsInput = {
  currency: string;
  taxPricing: TaxPricing;
  lines: readonly SalesTotalsLineInput[];
  discounts?: readonly DiscountInput[];
  adjustments?: readonly AdjustmentInput[];
  payableRounding?: { step: AmountInput } | null;
};

export type SalesTotalsLine = {
  index: number;
  quantity: Quantity;
  listUnitPrice: Amount;
  unitPrice: Amount;
  listGrossAmount: Amount;
  baseDiscountAmount: Amount;
  grossAmount: Amount;
  lineDiscount: Amount;
  invoiceDiscountShare: Amount;
  grossEx: Amount;
  discountEx: Amount;
  netAmount: Amount;
  taxRate: Percent;
  taxAmount: Amount;
  totalAmount: Amount;
  /** The line's share of each adjustment, in the order of `SalesTotals.adjustments`. */
  adjustmentShares: Amount[];
};

export type DiscountRow = {
  index: number | null;
  kind: DiscountInput["kind"] | "PAYABLE_ROUNDING";
  ref: unknown;
  lineAmount: Amount;
  invoiceAmount: Amount;
  amount: Amount;
  capped: boolean;
};

export type AdjustmentRow = {
  index: number | null;
  kind: "INPUT" | "PAYABLE_ROUNDING";
  direction: AdjustmentDirection;
  mode: "FIXED" | "PERCENT";
  percent: Percent | null;
  ref: unknown;
  amount: Amount;
  signed: Amount;
};

export type PayableRounding = { step: Amount; target: Amount; amount: Amount; residual: Amount };

export type SalesTotals = {
  engineVersion: number;
  currency: string;
  taxPricing: TaxPricing;
  lines: SalesTotalsLine[];
  discounts: DiscountRow[];
  adjustments: AdjustmentRow[];
  payableRounding: PayableRounding | null;
  listGrossTotal: Amount;
  baseDiscountTotal: Amount;
  grossTotal: Amount;
  lineDiscountTotal: Amount;
  invoiceDiscountTotal: Amount;
  discountTotal: Amount;
  netTotal: Amount;
  taxTotal: Amount;
  linesTotal: Amount;
  additionTotal: Amount;
  deductionTotal: Amount;
  adjustmentTotal: Amount;
  total: Amount;
};
