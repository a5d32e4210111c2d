import type { DepositSaleSummary } from "@/features/orders/order-writes";
import { type RatedCurrency, type ReferenceRate, ratedCurrencyTitle } from "@/money/reference-rates";
import type { ReceiptAdjustment } from "./order-reply";
import type { CartLine, CompletedSale } from "./sale";
import type { PricedAdjustmentRow } from "./sale-totals";

export type RateOf = (currencyCode: string) => (RatedCurrency & { rate: ReferenceRate }) | null;

/** Returns the day's exchange rates for the foreign prices in the cart, to show them on the receipt. */
export function ratesOf(items: readonly CartLine[], rateOf: RateOf): Pick<CompletedSale, "rates"> {
  const codes = items.flatMap(({ referencePrice, priceEdited }) =>
    referencePrice && !priceEdited ? [referencePrice.currencyCode] : [],
  );
  const rates = [...new Set(codes)].flatMap((code) => {
    const currency = rateOf(code);
    if (!currency) return [];
    const { value, to, observedAt, isStale = false } = currency.rate;
    return [{ title: ratedCurrencyTitle(currency), value, to, observedAt, isStale }];
  });
  return rates.length > 0 ? { rates } : {};
}

/** Returns the adjustments as the service recorded them, or the app's own rows if the service returned none. */
export function receiptAdjustments(
  shown: readonly PricedAdjustmentRow[] = [],
  recorded: ReceiptAdjustment[] | null = null,
): Pick<CompletedSale, "adjustments"> {
  const own = shown
    .filter(({ amount }) => amount > 0)
    .map(({ name, direction, amount }) => ({ name, direction, amount }));
  const adjustments = recorded?.length ? recorded : own;
  return adjustments.length > 0 ? { adjustments } : {};
}

export function depositOf(summary: DepositSaleSummary): CompletedSale["deposit"] {
  const { salesOrderId, number, currency, paid, remaining, depositDueDate: dueDate } = summary;
  const unreserved = (summary.unreserved ?? []).map(({ productName }) => productName);
  return { salesOrderId, number, currency, paid, remaining, dueDate, unreserved };
}

/** Returns the success message for the recorded sale. */
export function titleOfSale({ exchange, deposit, installment, credit }: CompletedSale): string {
  if (exchange) return "تعویض ثبت شد";
  if (deposit) return "سفارش بیعانه‌ای ثبت شد";
  if (installment) return "فروش اقساطی ثبت شد";
  return credit && credit.remaining > 0 ? "فروش نسیه ثبت شد" : "فروش ثبت شد";
}
