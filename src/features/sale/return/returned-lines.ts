import type { OrderDetail, OrderReturnInfo, OrderReturnInfoLine } from "@/domain/orders/records";
import { returnStatusTransitions } from "@/domain/orders/status";
import { orderPosition } from "@/features/orders/details/order-position";
import { roundToPrecision } from "@/money/money-display";
import type { ReturnFields } from "./return-draft";

export type ReturnedLine = { item: OrderReturnInfoLine; quantity: number };

const returnedLines = (
  items: readonly OrderReturnInfoLine[],
  quantities: ReturnFields["quantities"],
): ReturnedLine[] =>
  items.map((item) => ({ item, quantity: quantities[item.id] ?? 0 })).filter(({ quantity }) => quantity > 0);

/** What came back before. */
const broughtBack = (items: readonly OrderReturnInfoLine[]): ReturnedLine[] =>
  items.map((item) => ({ item, quantity: item.returnedQuantity }));

/** What the customer has paid for the returned goods. */
const refundableAmount = (lines: readonly ReturnedLine[]): number =>
  roundToPrecision(
    lines.reduce(
      (sum, { item, quantity }) => sum + quantity * (item.refundableUnitAmount ?? item.unitPrice),
      0,
    ),
    4,
  );

/**
 * What goes back for the chosen goods: what they come to, unless the user has typed another amount. Nobody can pay the
 * fractions of weighed goods, so it has the `decimals` of its currency. As the difference of two rounded sums it adds
 * up to the whole price, in however many parts the goods come back.
 */
export function refundOf(
  items: readonly OrderReturnInfoLine[],
  { quantities, refundAmount }: Pick<ReturnFields, "quantities" | "refundAmount">,
  unpaid: number,
  decimals: number,
) {
  const lines = returnedLines(items, quantities);
  const before = broughtBack(items);
  const rounded = (goods: ReturnedLine[]) => roundToPrecision(refundableAmount(goods), decimals);
  const computed = roundToPrecision(rounded([...before, ...lines]) - rounded(before), decimals);
  const price = lines.reduce((sum, { item, quantity }) => sum + quantity * item.unitPrice, 0);
  const amount = refundAmount || computed;
  return {
    lines,
    computed,
    /** What the discounts and deductions of the invoice have taken off the price of these lines. */
    deducted: roundToPrecision(price - refundableAmount(lines), decimals),
    amount,
    isTooMuch: lines.length > 0 && refundAmount > Math.ceil(computed),
    /** What is handed to the customer once the return has settled what they owe. */
    payout: amount - unpaid,
  };
}

/** What the customer still owes for the goods that they have kept. */
export function unpaidAmount({ total, paidAmount, items }: OrderReturnInfo, order?: OrderDetail): number {
  if (total === undefined || paidAmount === undefined) return 0;
  const back = broughtBack(items);
  // Goods that came back may count as paid as well: then the order itself knows what is left.
  const unpaid = Math.max(total - refundableAmount(back) - paidAmount, order ? openDebtOf(order) : 0);
  // The price of each returned unit is rounded.
  return unpaid > back.reduce((sum, { quantity }) => sum + quantity, 0) ? unpaid : 0;
}

/** What the order asks for once the returns under way are carried out. Installments have a contract that knows. */
function openDebtOf(order: OrderDetail): number {
  const { state, remainingAmount } = orderPosition(order);
  if (state !== "NONE") return 0;
  return (order.returnRequests ?? [])
    .filter(({ status }) => returnStatusTransitions[status]?.length > 0)
    .reduce((owed, { refundAmount = 0 }) => owed - refundAmount, remainingAmount);
}

export const productNameOf = (item: OrderReturnInfoLine) => item.variant?.product?.name;

export function withQuantity(
  quantities: ReturnFields["quantities"],
  { id, returnableQuantity }: OrderReturnInfoLine,
  quantity: number,
): ReturnFields["quantities"] {
  const { [id]: _old, ...others } = quantities;
  // Steps of one from 2.3 would leave 1.2999999999999998.
  const allowed = Math.min(Math.max(0, Number(quantity.toFixed(3))), returnableQuantity);
  return allowed > 0 ? { ...others, [id]: allowed } : others;
}

export function returnProblem(lines: readonly ReturnedLine[], refundAmount: number): string | null {
  if (lines.length === 0) return "حداقل یک قلم برای مرجوعی انتخاب کنید";
  if (refundAmount < 0) return "مبلغ مرجوعی نامعتبر است";
  const tooMany = lines.find(({ item, quantity }) => quantity > item.returnableQuantity);
  return tooMany
    ? `تعداد مرجوعی برای "${productNameOf(tooMany.item) ?? "محصول"}" بیشتر از حد مجاز است`
    : null;
}
