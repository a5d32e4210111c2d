import { queryClient } from "@/core/query-client";
import { holdBusiness } from "@/core/session/hold-business";
import { showFailure } from "@/ui/toast";
import { orderKeys } from "../order-keys";
import { fetchOrder } from "../order-queries";
import { settlementWith } from "./order-position";

/**
 * Refetches the order, because a colleague may have recorded the same money. Returns the order as `latest`, and its
 * settlement as it would be after another payment of `amount`.
 */
export async function readSettlement(orderId: number, amount: number) {
  const business = holdBusiness();
  const latest = await fetchOrder(orderId).catch((error) => {
    showFailure(error);
    throw error;
  });
  business.assertSame();
  queryClient.setQueryData(orderKeys.detail(orderId), latest);
  return { latest, ...settlementWith(latest, amount) };
}
