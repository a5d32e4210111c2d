import { allocateLargestRemainder } from "../money/allocate";
import { divRoundHalfUp } from "../money/amount";
import { powerOfTen, readDecimal } from "../money/number-text";
import { lineRefusal, PurchaseTotalsError } from "./purchase-totals-error";

/** CAPITALIZE spreads the freight over the goods as part of their cost; EXPENSE books it as a cost of the period. */
export type LandedCostPolicy = "CAPITALIZE" | "EXPENSE";
export type PurchaseFigure = number | string | bigint;

export interface PurchaseTotalsLine {
  /** True for goods, which are added to stock and can get a share of the freight cost; false for services. */
  isGoods: boolean;
  quantity: PurchaseFigure;
  unitCost?: PurchaseFigure | null;
  discountAmount?: PurchaseFigure | null;
  /** In percent. */
  taxRate?: PurchaseFigure | null;
}

export interface PurchaseTotalsOptions {
  discountTotal?: PurchaseFigure | null;
  shippingTotal?: PurchaseFigure | null;
  landedCostPolicy?: LandedCostPolicy;
  /** True (the default) if the tax can be deducted from the tax on sales; if false, it is part of each line's cost. */
  vatRecoverable?: boolean;
}

export interface PurchaseLineTotals {
  net: bigint;
  invoiceDiscountShare: bigint;
  landedCostShare: bigint;
  tax: bigint;
  /** `net` plus `tax`. The line's share of the invoice discount lowers the tax, but is not deducted from this total. */
  total: bigint;
  cost: bigint;
}

export interface PurchaseInvoiceTotals {
  lines: PurchaseLineTotals[];
  subtotal: bigint;
  goodsAmount: bigint;
  serviceAmount: bigint;
  taxTotal: bigint;
  discountTotal: bigint;
  shippingTotal: bigint;
  grandTotal: bigint;
  /** The cost at which the goods are added to stock. */
  goodsCost: bigint;
  landedCostPolicy: LandedCostPolicy;
  vatRecoverable: boolean;
}

const THOUSANDTHS = 3;
/** 100 % in thousandths of a percent. */
const WHOLE = 100_000n;

export function defaultLandedCostPolicy(
  lines: readonly Pick<PurchaseTotalsLine, "isGoods">[],
): LandedCostPolicy {
  return lines.some(({ isGoods }) => isGoods) ? "CAPITALIZE" : "EXPENSE";
}

/** Calculates a purchase in whole units of its currency. Throws a `PurchaseTotalsError` for invalid figures. */
export function computePurchaseInvoiceTotals(
  lines: readonly PurchaseTotalsLine[],
  options: PurchaseTotalsOptions = {},
): PurchaseInvoiceTotals {
  const nets = lines.map(netOf);
  const rates = lines.map(taxRateOf);
  const subtotal = sum(nets);
  const { discountTotal, shippingTotal } = invoiceAmounts(options, subtotal);
  const { landedCostPolicy = defaultLandedCostPolicy(lines), vatRecoverable = true } = options;

  const discounts = allocate(discountTotal, nets);
  const bases = nets.map((net, index) => net - discounts[index]);
  const capitalized = landedCostPolicy === "CAPITALIZE" ? shippingTotal : 0n;
  const freight = allocateFreight(
    capitalized,
    bases.map((base, index) => (lines[index].isGoods ? base : 0n)),
  );

  const totals = nets.map((net, index) => {
    const tax = divRoundHalfUp(bases[index] * rates[index], WHOLE);
    return {
      net,
      invoiceDiscountShare: discounts[index],
      landedCostShare: freight[index],
      tax,
      total: net + tax,
      cost: bases[index] + freight[index] + (vatRecoverable ? 0n : tax),
    };
  });
  const goods = totals.filter((_, index) => lines[index].isGoods);
  const goodsAmount = sum(goods.map(({ net }) => net));
  const taxTotal = sum(totals.map(({ tax }) => tax));
  return {
    lines: totals,
    subtotal,
    goodsAmount,
    serviceAmount: subtotal - goodsAmount,
    taxTotal,
    discountTotal,
    shippingTotal,
    grandTotal: subtotal + taxTotal + shippingTotal - discountTotal,
    goodsCost: sum(goods.map(({ cost }) => cost)),
    landedCostPolicy,
    vatRecoverable,
  };
}

function netOf({ quantity, unitCost, discountAmount }: PurchaseTotalsLine, index: number): bigint {
  const thousandths = scaled(quantity, THOUSANDTHS);
  if (thousandths === null || thousandths <= 0n) {
    throw lineRefusal(
      "PURCHASE_LINE_QUANTITY",
      index,
      "تعداد باید بزرگ‌تر از صفر و حداکثر با سه رقم اعشار باشد.",
    );
  }
  const cost = wholeAmount(unitCost, "بهای واحد");
  const discount = wholeAmount(discountAmount, "تخفیف ردیف");
  if (cost < 0n || discount < 0n) {
    throw lineRefusal("PURCHASE_LINE_NEGATIVE", index, "مبلغ منفی پذیرفته نیست.");
  }
  const net = thousandths * cost - discount * 1000n;
  if (net < 0n) {
    throw lineRefusal("PURCHASE_LINE_DISCOUNT_EXCEEDS", index, "تخفیف از مبلغ ردیف بیشتر است.");
  }
  return divRoundHalfUp(net, 1000n);
}

function taxRateOf({ taxRate }: PurchaseTotalsLine, index: number): bigint {
  if (isBlank(taxRate)) return 0n;
  const rate = scaled(taxRate, THOUSANDTHS);
  if (rate === null || rate < 0n || rate > WHOLE) {
    throw lineRefusal("PURCHASE_LINE_TAX_RATE", index, "نرخ مالیات باید بین ۰ و ۱۰۰ باشد.");
  }
  return rate;
}

function invoiceAmounts(options: PurchaseTotalsOptions, subtotal: bigint) {
  const discountTotal = wholeAmount(options.discountTotal, "تخفیف کل");
  const shippingTotal = wholeAmount(options.shippingTotal, "حمل");
  if (discountTotal < 0n || shippingTotal < 0n) {
    throw new PurchaseTotalsError("PURCHASE_INVOICE_NEGATIVE", "تخفیف کل و حمل نمی‌توانند منفی باشند.");
  }
  if (discountTotal > subtotal) {
    throw new PurchaseTotalsError(
      "PURCHASE_INVOICE_DISCOUNT_EXCEEDS",
      "تخفیف کل از جمع ردیف‌های فاکتور بیشتر است.",
    );
  }
  return { discountTotal, shippingTotal };
}

function allocateFreight(freight: bigint, goodsBases: readonly bigint[]): bigint[] {
  if (freight > 0n && sum(goodsBases) === 0n) {
    throw new PurchaseTotalsError(
      "PURCHASE_FREIGHT_WITHOUT_GOODS",
      "هزینهٔ حمل فقط روی ردیف کالایی به بهای کالا اضافه می‌شود؛ این فاکتور ردیف کالایی با مبلغ ندارد. سیاست حمل را «هزینه» بگذارید.",
    );
  }
  return allocate(freight, goodsBases);
}

const allocate = (total: bigint, weights: readonly bigint[]) =>
  total === 0n ? weights.map(() => 0n) : allocateLargestRemainder(total, weights);

const sum = (amounts: readonly bigint[]) => amounts.reduce((total, amount) => total + amount, 0n);

type Optional = PurchaseFigure | null | undefined;
const isBlank = (value: Optional): value is null | undefined | "" =>
  value === null || value === undefined || value === "";

/** Throws for an amount with a fraction instead of rounding it. */
function wholeAmount(value: Optional, label: string): bigint {
  if (isBlank(value)) return 0n;
  const whole = scaled(value, 0);
  if (whole !== null) return whole;
  throw new PurchaseTotalsError("PURCHASE_LINE_NEGATIVE", `مبلغ «${label}» باید عدد صحیح باشد.`, { label });
}

/**
 * Returns the figure times 10^scale. Returns null if that is not an integer, or if the figure is not a number in Latin
 * digits or has a plus sign.
 * A figure in exponent notation, such as 1e-7, is first rounded to `scale` + 1 decimals.
 */
function scaled(value: PurchaseFigure, scale: number): bigint | null {
  if (typeof value === "bigint") return value * powerOfTen(scale);
  const text = String(value).trim();
  const plain = /e/i.test(text) ? Number(text).toFixed(scale + 1) : text;
  const decimal = plain.startsWith("+") ? null : readDecimal(plain);
  if (!decimal) return null;
  const excess = decimal.decimals - scale;
  if (excess <= 0) return decimal.digits * powerOfTen(-excess);
  return decimal.digits % powerOfTen(excess) === 0n ? decimal.digits / powerOfTen(excess) : null;
}
