import { isIsoDay, localDay, todayIso } from "../dates/jalali";
import { difference, sumOf } from "../money/reckon";
import { DEPOSIT_LABELS } from "./deposit-labels";
import { toFiniteNumber } from "./finite-number";
import type { OrderPaymentRow, OrderRecipient } from "./records";

export const CUSTOMER_CREDIT_PAYMENT_TYPE = "CUSTOMER_CREDIT";
/** The service's error code if an order cannot be cancelled because it still holds deposit money. */
export const DEPOSIT_SETTLEMENT_REQUIRED = "DEPOSIT_SETTLEMENT_REQUIRED";
/** Amounts that differ by no more than this, in major units, count as equal. */
export const DEPOSIT_TOLERANCE = 0.5;
export const DEFAULT_DEPOSIT_DUE_DAYS = 7;

export const DEPOSIT_DUE_PRESETS = [
  { label: "۳ روز", days: 3 },
  { label: "۱ هفته", days: 7 },
  { label: "۲ هفته", days: 14 },
  { label: "۱ ماه", days: 30 },
] as const;

export const ORDER_PAYMENT_TYPE_LABELS = {
  CHARGE: "دریافت وجه",
  REFUND: "بازگشت وجه",
  CHARGEBACK: "برگشت بانکی",
  DEPOSIT_APPLY: "از اعتبار مشتری",
  DEPOSIT_REFUND: "برگرداندن بیعانه",
  ADJUSTMENT: "اصلاح",
} as const;

/** What an order still holds: `credit` paid from the customer's credit, and `money` paid by any other method. */
export interface DepositHoldings {
  money: number;
  credit: number;
}

/** How the `money` of a cancelled order is divided: refunded, kept as customer credit, or forfeited to the shop. */
export interface DepositSplit {
  money: number;
  refund: number;
  toCredit: number;
  forfeit: number;
}

const methodTypeOf = (row: OrderPaymentRow) => row.paymentMethodTypeSnapshot ?? row.paymentMethod?.type;

const signedAmount = ({ amount, direction }: OrderPaymentRow) =>
  direction === "OUT" ? -toFiniteNumber(amount) : toFiniteNumber(amount);

export function depositOrderBalance(
  total: number,
  rows: readonly OrderPaymentRow[],
): { paid: number; remaining: number } {
  const counted = rows.filter((row) => row.status === "SUCCEEDED" && row.saleReturnId == null);
  const paid = sumOf(counted.map(signedAmount)) ?? 0;
  return { paid, remaining: Math.max(0, difference(total, paid) ?? 0) };
}

export function orderDepositHoldings(rows: readonly OrderPaymentRow[] | null | undefined): DepositHoldings {
  const money: number[] = [];
  const credit: number[] = [];
  for (const row of rows ?? []) {
    const isIncome = row.direction !== "OUT";
    // Refunds for returned goods reduce what the order holds, but money received with a return was never a deposit.
    if ((row.status ?? "SUCCEEDED") !== "SUCCEEDED" || (isIncome && row.saleReturnId != null)) continue;
    if (methodTypeOf(row) !== CUSTOMER_CREDIT_PAYMENT_TYPE) money.push(signedAmount(row));
    else if (row.type === "DEPOSIT_APPLY") credit.push(toFiniteNumber(row.amount));
    // Deposit money that was moved to the customer's credit no longer belongs to the order.
    else if (!isIncome) money.push(signedAmount(row));
  }
  const held = sumOf(money) ?? 0;
  // If more money was refunded than had been received, the difference was refunded from the credit.
  return { money: Math.max(0, held), credit: Math.max(0, sumOf([...credit, Math.min(0, held)]) ?? 0) };
}

export function holdsMoney({ money, credit }: DepositHoldings): boolean {
  return money > DEPOSIT_TOLERANCE || credit > DEPOSIT_TOLERANCE;
}

/** Positive: money still to be assigned; negative: more assigned than held. */
export function depositSplitGap({ money, refund, toCredit, forfeit }: DepositSplit): number {
  return sumOf([money, -refund, -toCredit, -forfeit]) ?? Number.NaN;
}

export function isDepositSplitBalanced(split: DepositSplit): boolean {
  return Math.abs(depositSplitGap(split)) <= DEPOSIT_TOLERANCE;
}

export function customerDisplayName(
  customer:
    | { firstName?: string | null; lastName?: string | null; mobile?: string | null }
    | null
    | undefined,
): string {
  if (!customer) return "مشتری متفرقه";
  const name = [customer.firstName, customer.lastName].filter(Boolean).join(" ").trim();
  return name || customer.mobile || "مشتری";
}

export function isInPersonOrder(order: { shipments?: readonly Partial<OrderRecipient>[] | null }): boolean {
  return !(order.shipments ?? []).some((shipment) =>
    [
      shipment.shippingAddress,
      shipment.shippingCity,
      shipment.shippingState,
      shipment.shippingPostalCode,
    ].some((part) => typeof part === "string" && part.trim()),
  );
}

export function isDepositSale(sale: {
  customerId: number | null | undefined;
  inPerson: boolean;
  paid: number;
  remaining: number;
}): boolean {
  return (
    sale.customerId != null &&
    sale.inPerson &&
    sale.paid > DEPOSIT_TOLERANCE &&
    sale.remaining > DEPOSIT_TOLERANCE
  );
}

/** The most that can be paid from the customer's credit, in whole units. */
export function creditPaymentCap(credit: {
  balance: number;
  alreadyUsed: number;
  remaining: number;
}): number {
  const unused = difference(credit.balance, credit.alreadyUsed) ?? 0;
  return Math.max(0, Math.floor(Math.min(unused, credit.remaining)));
}

/** Uses noon, so that a daylight saving change cannot shift the day. */
export function depositDueDayFromDays(days: number, from: Date = new Date()): string {
  return localDay(new Date(from.getFullYear(), from.getMonth(), from.getDate() + days, 12));
}

export function isCalendarDay(value: unknown): value is string {
  return (
    typeof value === "string" &&
    /^[0-9]{4}-[0-9]{2}-[0-9]{2}$/.test(value) &&
    localDay(calendarDayDate(value)) === value
  );
}

export function calendarDayDate(day: string): Date {
  const [year, month, date] = day.split("-").map(Number);
  return new Date(year, month - 1, date, 12);
}

/** Overdue from the day after `due`, in Tehran time. `due` arrives as midnight UTC, so only its date is used. */
export function isDepositOverdue(due: string | null | undefined, now: Date = new Date()): boolean {
  const day = due?.slice(0, 10);
  return isIsoDay(day) && day < todayIso(now);
}

export function paymentRowLabel(row: OrderPaymentRow): string {
  const isCredit = methodTypeOf(row) === CUSTOMER_CREDIT_PAYMENT_TYPE;
  const method = row.paymentMethod?.name?.trim() || (isCredit ? DEPOSIT_LABELS.customerCredit : "روش نامشخص");
  switch (row.type) {
    case "DEPOSIT_APPLY":
      return ORDER_PAYMENT_TYPE_LABELS.DEPOSIT_APPLY;
    case "DEPOSIT_REFUND":
      if (isCredit) return "انتقال به اعتبار مشتری";
      return `${ORDER_PAYMENT_TYPE_LABELS.DEPOSIT_REFUND} · ${method}`;
    case "REFUND":
    case "CHARGEBACK":
      return `${ORDER_PAYMENT_TYPE_LABELS[row.type]} · ${method}`;
    default:
      return method;
  }
}
