import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { refreshQuietly } from "@/core/query-client";
import { refreshed } from "@/core/refreshed";
import { openBalanceKeys, queryRoots } from "@/domain/orders/open-balance";
import { financeKeys } from "@/features/finance/core/keys";
import { refreshStock } from "@/features/inventory/refresh-stock";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { orderKeys } from "./order-keys";

/** Refetches what a changed order affects. Waits only for the order lists and, with an `orderId`, for that order. */
export async function refetchOrderQueries(client: QueryClient, orderId?: number | null): Promise<void> {
  // Customers' debts, the shop's accounts and its stock may have changed too, but the caller does not wait for them.
  for (const queryKey of [openBalanceKeys.all, ...Object.values(queryRoots), financeKeys.all])
    void client.invalidateQueries({ queryKey });
  refreshStock(client);
  const keys = [
    orderKeys.lists(),
    ...(orderId && orderId > 0 ? [orderKeys.detail(orderId), orderKeys.returnInfo(orderId)] : []),
  ];
  await refreshed(keys.map((queryKey) => client.refetchQueries({ queryKey })));
}

/** The queries that depend on the money that customers owe or have left with the shop. */
export const CUSTOMER_MONEY_KEYS: readonly QueryKey[] = [
  orderKeys.lists(),
  orderKeys.details(),
  openBalanceKeys.all,
  ...Object.values(queryRoots),
];

const ORDER_ROOTS: readonly unknown[] = [
  ...orderKeys.all,
  "online-orders",
  ...openBalanceKeys.all,
  ...Object.values(queryRoots).flat(),
  ...posProductKeys.all,
];

/** For when a colleague may have changed an order, for example after the service has rejected the user's change. */
export const refreshOrdersQuietly = () =>
  refreshQuietly({ predicate: ({ queryKey: [root] }) => ORDER_ROOTS.includes(root) });

export async function refreshKeys(client: QueryClient, keys = CUSTOMER_MONEY_KEYS): Promise<void> {
  void client.invalidateQueries({ queryKey: financeKeys.all });
  refreshStock(client);
  await refreshed(keys.map((queryKey) => client.invalidateQueries({ queryKey })));
}
