import type { SalesInvoiceWire } from "@/domain/documents/sales-invoice";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { maxAmount, minAmount } from "@/domain/money/amount";
import { type CurrencyUnit, majorToMinor, minorToMajor } from "@/domain/money/currency";
import type { SaleQuote, SalesInvoiceRecord } from "@/features/orders/sales-documents";
import type { PaymentMethod } from "@/records/payment-methods/api";
import type { CompletedSale, SaleExchange, SalePayment } from "../sale";
import {
  buildExchangePayment,
  buildExchangeReturn,
  type ExchangePaymentRow,
  type PaymentDocument,
  paymentLineMethodOf,
  toMinor,
} from "./exchange-documents";

/** How the difference is settled if the shop owes it to the customer: refunded, or kept as the customer's credit. */
export type ExchangeSettlement = { mode: "refund"; paymentMethodId: number } | { mode: "credit" };

type Sums<Amount> = {
  returnTotal: Amount;
  /** The part of `returnTotal` that pays off what the customer still owes for the original invoice. */
  toOrigin: Amount;
  saleTotal: Amount;
  /** If positive, the customer owes it to the shop; if negative, the shop owes it to the customer. */
  difference: Amount;
};

/** The amounts of an exchange. The sums are in minor units; `view` has the same sums in major units. */
export type ExchangePlan = Sums<bigint> & {
  view: Sums<number>;
  /** The part of `returnTotal` that is not the products' price, but additions such as delivery. In major units. */
  returnedAdditions: number;
  /**
   * The returned products' share of the original invoice's deductions, such as a trade-in. The customer never paid this
   * amount, so it is already deducted from `returnTotal`. In major units.
   */
  returnedDeductions: number;
  /**
   * The difference, if it comes only from rounding, as when a product is exchanged for the same one; else 0. It is left
   * out of `difference`, so that the user does not see it, and settled in cash automatically.
   */
  rounding: bigint;
};

/** Everything that the plan is calculated from, with the latest data from the service. */
export type ExchangeBasis = {
  exchange: SaleExchange;
  origin: SalesInvoiceRecord;
  quote: SaleQuote;
  unit: CurrencyUnit;
  /** The payment method for a rounding difference. Without it, that difference is treated like any other. */
  cash: PaymentMethod | undefined;
};

export function planExchange(basis: ExchangeBasis): ExchangePlan {
  const { exchange, origin, quote, unit, cash } = basis;
  if (origin.document.currency !== quote.document.currency)
    throw new Error("ارز فاکتور اصلی با ارز فروشگاه یکی نیست؛ تعویض را از پنل ثبت کنید.");
  const returned = returnOf(basis, newStockDocumentId());
  const returnTotal = totalOf(returned);
  const residual = openResidualOf(origin, unit);
  const toOrigin = minAmount(residual, returnTotal);
  const sums = sumsOf(returnTotal, toOrigin, totalOf(quote.document));
  // The net amount and the tax of each returned line are rounded separately, so each line may be off by one minor unit.
  const isRounding = cash !== undefined && absolute(sums.difference) <= exchange.lines.length;
  const rounding = isRounding ? sums.difference : 0n;
  const shown = { ...sums, difference: sums.difference - rounding };
  return {
    ...shown,
    view: inMajorUnits(shown, unit),
    returnedAdditions: majorOf(BigInt(returned.totals.additionTotal), unit),
    returnedDeductions: majorOf(BigInt(returned.totals.deductionTotal), unit),
    rounding,
  };
}

const absolute = (amount: bigint) => maxAmount(amount, -amount);

const totalOf = (invoice: SalesInvoiceWire) => BigInt(invoice.totals.total);

const sumsOf = (returnTotal: bigint, toOrigin: bigint, saleTotal: bigint): Sums<bigint> => ({
  returnTotal,
  toOrigin,
  saleTotal,
  difference: saleTotal - (returnTotal - toOrigin),
});

const majorOf = (amount: bigint, { precision }: CurrencyUnit) => Number(minorToMajor(amount, precision));

const inMajorUnits = (sums: Sums<bigint>, unit: CurrencyUnit): Sums<number> => ({
  returnTotal: majorOf(sums.returnTotal, unit),
  toOrigin: majorOf(sums.toOrigin, unit),
  saleTotal: majorOf(sums.saleTotal, unit),
  difference: majorOf(sums.difference, unit),
});

function returnOf({ exchange, origin, quote }: ExchangeBasis, exchangeGroupId: string): SalesInvoiceWire {
  const lines = exchange.lines.map((line) => {
    const returned = Number(origin.returnedByLine?.[line.lineId] ?? Number.NaN);
    return Number.isFinite(returned) ? { ...line, returnedBefore: returned } : line;
  });
  return buildExchangeReturn({
    origin: origin.document,
    lines,
    exchangeGroupId,
    issueDate: quote.issueDate,
  });
}

function openResidualOf({ status, openItem }: SalesInvoiceRecord, { precision }: CurrencyUnit): bigint {
  if (status !== "ISSUED" || openItem?.residual == null) return 0n;
  try {
    const residual = majorToMinor(openItem.residual, precision, { round: true });
    return maxAmount(residual, 0n);
  } catch {
    return 0n;
  }
}

type FindMethod = (id: number) => PaymentMethod | undefined;

/**
 * Converts the payments into rows of the payment document. Cash is limited to what cards and transfers leave unpaid,
 * because the rest is change. Returns null if cards and transfers alone exceed the amount due.
 */
export function moneyInRows(
  payments: readonly SalePayment[],
  due: bigint,
  { precision }: CurrencyUnit,
  methodOf: FindMethod,
): ExchangePaymentRow[] | null {
  const rows = payments.flatMap(({ paymentMethodId, amount, details }) => {
    const row = paymentRow(methodOf(paymentMethodId), toMinor(amount, precision), details);
    return row && row.amount > 0n ? [row] : [];
  });
  const exact = rows.filter(({ method }) => method !== "CASH");
  let left = due - exact.reduce((sum, { amount }) => sum + amount, 0n);
  if (left < 0n) return null;
  const cash = rows
    .filter(({ method }) => method === "CASH")
    .map((row) => {
      const amount = minAmount(row.amount, left);
      left -= amount;
      return { ...row, amount };
    });
  return [...exact, ...cash.filter(({ amount }) => amount > 0n)];
}

function paymentRow(
  method: PaymentMethod | undefined,
  amount: bigint,
  reference?: string,
): ExchangePaymentRow | null {
  const lineMethod = method && paymentLineMethodOf(method.type);
  if (!lineMethod || !method.moneyAccount) return null;
  return {
    method: lineMethod,
    moneyAccountId: String(method.moneyAccount.id),
    amount,
    reference: reference ?? null,
  };
}

/** The documents of one exchange. A retry sends the very same ones, so that the service records them once. */
export type ExchangeCommand = {
  return: SalesInvoiceWire;
  sale: SalesInvoiceWire;
  payment: PaymentDocument | null;
  settlement: ExchangeSettlement | null;
  toOrigin: bigint;
  unit: CurrencyUnit;
};

export function buildExchangeCommand(
  basis: ExchangeBasis,
  { toOrigin, rounding, ...plan }: ExchangePlan,
  payments: readonly SalePayment[],
  settlement: ExchangeSettlement | null,
  methodOf: FindMethod,
): ExchangeCommand {
  const { exchange, quote, unit, cash } = basis;
  const exchangeGroupId = newStockDocumentId();
  const returned = returnOf(basis, exchangeGroupId);
  const difference = plan.difference + rounding;
  const isMoneyIn = difference > 0n;
  const rows =
    rounding !== 0n
      ? [paymentRow(cash, absolute(rounding))].filter((row) => row !== null)
      : isMoneyIn
        ? (moneyInRows(payments, difference, unit, methodOf) ?? [])
        : refundRows(settlement, -difference, methodOf);
  const paid = rows.reduce((sum, { amount }) => sum + amount, 0n);
  const sale: SalesInvoiceWire = {
    ...quote.document,
    channel: "MOBILE",
    exchangeGroupId,
    settlementTerms: isMoneyIn && paid < difference ? "CREDIT" : "CASH",
  };
  const payment = buildExchangePayment({
    direction: isMoneyIn ? "IN" : "OUT",
    target: isMoneyIn ? sale.id : returned.id,
    branchId: exchange.branchId,
    partyId: sale.partyId,
    currency: sale.currency,
    exchangeGroupId,
    issueDate: quote.issueDate,
    rows,
  });
  return { return: returned, sale, payment, settlement, toOrigin, unit };
}

function refundRows(
  settlement: ExchangeSettlement | null,
  amount: bigint,
  methodOf: FindMethod,
): ExchangePaymentRow[] {
  const row = settlement?.mode === "refund" ? paymentRow(methodOf(settlement.paymentMethodId), amount) : null;
  return row ? [row] : [];
}

/** Returns the amounts for the receipt, from the recorded documents. */
export function summaryOfExchange(
  { unit, toOrigin, payment, ...documents }: ExchangeCommand,
  originNumber: string,
): NonNullable<CompletedSale["exchange"]> {
  const sums = sumsOf(totalOf(documents.return), toOrigin, totalOf(documents.sale));
  const { difference } = sums;
  const paid = payment ? BigInt(payment.total) : 0n;
  const isMoneyIn = difference > 0n;
  const settled = majorOf(paid, unit);
  const open = majorOf(isMoneyIn ? difference - paid : -difference - paid, unit);
  return {
    originNumber,
    ...inMajorUnits(sums, unit),
    paidIn: isMoneyIn ? settled : 0,
    paidOut: isMoneyIn ? 0 : settled,
    onAccount: isMoneyIn ? open : 0,
    keptAsCredit: isMoneyIn ? 0 : open,
  };
}
