import { type OnlineOrderMove, toScaled } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";

/** What the customer owes, or will owe once the order has its invoice. */
export function remainingToCollect({ invoice, total, advancesHeld }: OnlineOrderDetail): bigint {
  if (invoice) return toScaled(invoice.due);
  const rest = toScaled(total) - toScaled(advancesHeld);
  return rest > 0n ? rest : 0n;
}

/** Whether a courier may have collected money from the customer by the time of this step. */
export function moveMayCollect(order: OnlineOrderDetail, move: OnlineOrderMove): boolean {
  const isDelivered = move === "deliver" || (move === "reissue" && order.fulfilment === "DELIVERED");
  return isDelivered && order.cashOnDelivery && remainingToCollect(order) > 0n;
}
