/*
 * Makes three sales with open balances by copying the first sample order and replacing its
 * identity, customer, dates, total and payments.
 */
import { addDays, todayIso } from "@/domain/dates/jalali";
import { type Order, ordersOf } from "../orders/records";
import { records } from "../shop";

/** Partly paid sales that were not recorded with the app. They are open balances, but missing from the order list. */
export const olderSalesOf = records("older-open-sales", (place): Order[] => {
  // This order only supplies the fields that `sale` doesn't set, such as the items, which are
  // therefore unrelated to the sale's total. Without any orders there are no older sales either.
  const [pattern] = ordersOf(place);
  if (!pattern) return [];
  const sale = (id: number, userId: number, total: number, paid: number, daysAgo: number): Order => {
    const createdAt = new Date(Date.now() - daysAgo * 86_400_000).toISOString();
    const payment = { id, paymentMethodId: 2, amount: paid, createdAt, type: "SALE" };
    return {
      ...pattern,
      id,
      orderNumber: String(id),
      userId,
      total,
      createdAt,
      status: "COMPLETED",
      paymentStatus: "PENDING",
      salesInvoiceId: `older-${id}`,
      payments: [{ ...payment, status: "SUCCEEDED", direction: "IN" }],
      saleReturns: [],
      depositDueDate: null,
      installmentRequestedAt: null,
    };
  };
  // Spread after the sale, these values replace `COMPLETED` and the empty due date: 33,750,000 is
  // still owed and was due three days ago.
  const atTheTill = { status: "CONFIRMED", depositDueDate: addDays(todayIso(), -3) } as const;
  return [
    { ...sale(8114, 40, 48_750_000, 15_000_000, 17), ...atTheTill },
    sale(8097, 19, 126_300_000, 52_500_000, 34),
    sale(8121, 35, 12_880_000, 10_400_000, 9),
  ];
});
