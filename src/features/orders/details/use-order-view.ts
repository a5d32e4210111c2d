import { useMemo } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import type { PermissionKey } from "@/domain/access/permission-records";
import type { OrderDetail } from "@/domain/orders/records";
import { usePriceFormatter } from "@/money/price-formatter";
import { orderCustomerName } from "../customer-name";
import { orderPosition } from "./order-position";

export type OrderView = ReturnType<typeof useOrderView>;

/** The order with what its screen needs: payment state, customer name, price formatter and permission check. */
export function useOrderView(order: OrderDetail) {
  const { formatPrice } = usePriceFormatter();
  const { can, unknown } = usePermissions();
  return useMemo(
    () => ({
      order,
      ...orderPosition(order),
      customerName: orderCustomerName(order),
      formatPrice: (amount?: number | null, currencyCode = order.currencyCode) =>
        formatPrice(amount, currencyCode),
      /** Whether the user has one of these permissions. True if they could not be loaded: the service then decides. */
      may: (...keys: PermissionKey[]) => unknown || keys.some(can),
    }),
    [order, formatPrice, can, unknown],
  );
}
