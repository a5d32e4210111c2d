import { queryClient } from "@/core/query-client";
import { holdBusiness } from "@/core/session/hold-business";
import { showFailure } from "@/ui/toast";
import { orderKeys } from "../order-keys";
import { fetchOrder } from "../order-queries";
import { settlementWith } from "./order-position";

/** Refetches the order (a colleague may have recorded the same money) and returns its settlement with this payment. */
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
