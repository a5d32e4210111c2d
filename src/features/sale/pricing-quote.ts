/*
 * Checks the service's price answer against the cart snapshot it belongs to, and turns an accepted
 * quote into the items of an order request. Validation stops at the first mismatch and returns a
 * message for the user; only an answer that passes becomes a quote. Answered lines are matched by
 * their index and stored in snapshot order, because the order items are later built by pairing
 * both lists by position.
 */
import type { DiscountPreview, PreviewLine } from "@/domain/orders/discount-preview";
import { toFiniteNumber } from "@/domain/orders/finite-number";
import { buildSalePricingFingerprint, isId, type SalePricingLine, type SalePricingSnapshot } from "./pricing";

/** The service's prices for a snapshot of the cart, after validation. */
export interface SalePricingQuote {
  readonly fingerprint: string;
  /**
   * Kept by reference and not frozen here, unlike the quote, its preview and its lines. Changing
   * it later would break its match with the fingerprint.
   */
  readonly snapshot: SalePricingSnapshot;
  readonly preview: Readonly<DiscountPreview>;
  /** One for each line of the snapshot, in the same order. */
  readonly lines: readonly Readonly<PreviewLine>[];
}

/** An item of the order request, with the id of the price that the service applied or the cashier's own price. */
export type SaleSubmissionItem = { productId: number; variantId: number; quantity: number } & (
  | { appliedPriceId: number }
  | { unitPrice: number }
);

const INCOMPLETE = "پاسخ قیمت‌گذاری برای همه اقلام کامل نیست";
const NO_PRICE_REFERENCE = "مرجع قیمت یکی از اقلام دریافت نشد";

export function validateSalePricingQuote(answer: {
  snapshot: SalePricingSnapshot;
  fingerprint: string;
  preview: DiscountPreview;
}): { ok: true; quote: SalePricingQuote } | { ok: false; message: string } {
  const { snapshot, fingerprint, preview } = answer;
  const refuse = (message: string) => ({ ok: false, message }) as const;
  // Recomputed from the snapshot, so that prices are not accepted for a cart other than the one
  // they were requested for.
  if (buildSalePricingFingerprint(snapshot) !== fingerprint)
    return refuse("درخواست قیمت‌گذاری تغییر کرده است");
  if (!hasAcceptableTotals(preview)) return refuse("مبلغ پیش‌نمایش قیمت‌گذاری نامعتبر است");

  const { lines } = preview;
  // The answer comes from outside, so its type does not prove that `lines` is an array.
  if (!Array.isArray(lines) || lines.length !== snapshot.lines.length) return refuse(INCOMPLETE);
  // Lines with the same index collapse into one entry: indexes 0, 1 and 1 give a size of 2 for 3
  // lines, which is refused below.
  const priced = new Map<number, PreviewLine>(lines.map((line) => [line.index, line]));
  if (
    priced.size !== lines.length ||
    ![...priced.keys()].every((index) => Number.isInteger(index) && index >= 0)
  )
    return refuse("ردیف‌های پاسخ قیمت‌گذاری تکراری یا نامعتبر است");

  const quoteLines: PreviewLine[] = [];
  for (const [index, line] of snapshot.lines.entries()) {
    const answered = priced.get(index);
    if (!answered) return refuse(INCOMPLETE);
    const problem = lineProblem(line, answered);
    if (problem) return refuse(problem);
    const { variantId, quantity, unitPrice, subtotal, appliedPriceId, customerGroupId } = answered;
    // Copies only the named fields, so that other fields of the answer stay out of the quote.
    quoteLines.push(
      Object.freeze({ index, variantId, quantity, unitPrice, subtotal, appliedPriceId, customerGroupId }),
    );
  }
  const sum = quoteLines.reduce((total, { subtotal }) => total + subtotal, 0);
  if (!isSameMoney(toFiniteNumber(preview.subtotal), sum))
    return refuse("جمع اقلام پیش‌نمایش قیمت‌گذاری با ردیف‌ها یکسان نیست");

  // Freezes the caller's own preview object, not a copy.
  const quote = { fingerprint, snapshot, preview: Object.freeze(preview), lines: Object.freeze(quoteLines) };
  return { ok: true, quote: Object.freeze(quote) };
}

/**
 * Optional totals may be left out, but one that is present must pass the same check as the
 * required ones.
 */
function hasAcceptableTotals(preview: DiscountPreview): boolean {
  const required = [preview.subtotal, preview.discountTotal, preview.total];
  const optional = [
    preview.itemDiscountTotal,
    preview.orderDiscountTotal,
    preview.shippingDiscountTotal,
    preview.taxAmount,
    preview.grandTotal,
  ];
  return [...required, ...optional.filter((total) => total !== undefined)].every(isAcceptableMoney);
}

/**
 * Accepts 0 and numeric text. The fallback of -1 makes unreadable values fail the comparison.
 * Blank text is refused first, since JavaScript's own conversion would turn it into 0.
 */
function isAcceptableMoney(value: unknown): boolean {
  return !(typeof value === "string" && !value.trim()) && toFiniteNumber(value, -1) >= 0;
}

function lineProblem(asked: SalePricingLine, answered: PreviewLine): string | null {
  const { quantity, unitPrice, subtotal, appliedPriceId, customerGroupId } = answered;
  if (!isId(asked.variantId) || !isId(asked.productId) || !isAboveZero(asked.quantity))
    return "یکی از اقلام درخواست قیمت‌گذاری نامعتبر است";
  if (answered.variantId !== asked.variantId || quantity !== asked.quantity)
    return "پاسخ قیمت‌گذاری با اقلام فعلی سفارش یکسان نیست";
  // The next check would refuse 0 as well, but this message tells the user where to look.
  if (unitPrice === 0) return "قیمت یکی از کالاها ۰ است؛ «سبد» را ببینید";
  if (!isAboveZero(unitPrice) || !isAboveZero(subtotal)) return "مبلغ یکی از اقلام قیمت‌گذاری نامعتبر است";
  if (!isSameMoney(subtotal, unitPrice * quantity))
    return "جمع یکی از اقلام قیمت‌گذاری با قیمت واحد یکسان نیست";
  // An automatic price is sent to the order as its id, so a line without one could not be
  // submitted.
  if (asked.mode === "AUTO" && !isId(appliedPriceId)) return NO_PRICE_REFERENCE;
  // The typed price must come back exactly, without a rounding allowance, and with no price id or
  // customer group applied.
  const isTypedPrice = unitPrice === asked.unitPrice && appliedPriceId === null && customerGroupId === null;
  if (asked.mode === "MANUAL" && !isTypedPrice) return "قیمت دستی تاییدشده با مبلغ واردشده یکسان نیست";
  if (customerGroupId !== null && !isId(customerGroupId))
    return "شناسه گروه مشتری در پاسخ قیمت‌گذاری نامعتبر است";
  return null;
}

/**
 * Does not convert text, so "5" fails here, as do NaN and Infinity.
 */
const isAboveZero = (value: number) => Number.isFinite(value) && value > 0;

/** Allows for floating-point rounding. */
function isSameMoney(a: number, b: number): boolean {
  // The fixed limit covers small amounts. From roughly 563 million, the relative part is larger:
  // for 1,000,000,000 it allows about 0.0000018.
  const rounding = 8 * Number.EPSILON * Math.max(Math.abs(a), Math.abs(b));
  return Math.abs(a - b) <= Math.max(0.000001, rounding);
}

/**
 * Sends the cashier's price for manual lines and only the price id for automatic ones. It throws
 * if a quote lacks a line or a price id, which validation rules out. The default of 0 is likewise
 * not reached for a validated manual line, whose price must be above 0.
 */
export function buildSaleSubmissionItems({ snapshot, lines }: SalePricingQuote): SaleSubmissionItem[] {
  return snapshot.lines.map(({ productId, variantId, quantity, mode, unitPrice = 0 }, index) => {
    const quoted = lines[index];
    if (!quoted) throw new Error(INCOMPLETE);
    const item = { productId, variantId, quantity };
    if (mode === "MANUAL") return { ...item, unitPrice };
    if (!isId(quoted.appliedPriceId)) throw new Error(NO_PRICE_REFERENCE);
    return { ...item, appliedPriceId: quoted.appliedPriceId };
  });
}
