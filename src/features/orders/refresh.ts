import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { refreshQuietly } from "@/core/query-client";
import { refreshed } from "@/core/refreshed";
import { openBalanceKeys, queryRoots } from "@/domain/orders/open-balance";
import { financeKeys } from "@/features/finance/core/keys";
import { refreshStock } from "@/features/inventory/refresh-stock";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { orderKeys } from "./order-keys";

/** After a change of an order: the lists, and the order itself when it is known which. */
export async function refetchOrderQueries(client: QueryClient, orderId?: number | null): Promise<void> {
  // What customers owe and what the shop holds have changed too; nobody waits for them.
  for (const queryKey of [openBalanceKeys.all, ...Object.values(queryRoots), financeKeys.all])
    void client.invalidateQueries({ queryKey });
  refreshStock(client);
  const keys = [
    orderKeys.lists(),
    ...(orderId && orderId > 0 ? [orderKeys.detail(orderId), orderKeys.returnInfo(orderId)] : []),
  ];
  await refreshed(keys.map((queryKey) => client.refetchQueries({ queryKey })));
}

/** What changes with the money that customers owe or have left with the shop. */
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

/** After a refusal: a colleague may have been quicker. */
export const refreshOrdersQuietly = () =>
  refreshQuietly({ predicate: ({ queryKey: [root] }) => ORDER_ROOTS.includes(root) });

export async function refreshKeys(client: QueryClient, keys = CUSTOMER_MONEY_KEYS): Promise<void> {
  void client.invalidateQueries({ queryKey: financeKeys.all });
  refreshStock(client);
  await refreshed(keys.map((queryKey) => client.invalidateQueries({ queryKey })));
}
