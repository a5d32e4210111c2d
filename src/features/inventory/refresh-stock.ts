import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { attentionKeys } from "@/core/http/query-keys";
import { productKeys } from "@/records/products/api";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { inventoryDocumentKeys, lowStockKeys } from "./query-keys";

/** After stock has moved. Nobody waits for it: what the server has recorded must not look unfinished. */
export function refreshStock(client: QueryClient, documents: readonly QueryKey[]) {
  const changed: QueryKey[] = [
    ...documents,
    inventoryDocumentKeys.all,
    productKeys.all,
    posProductKeys.all,
    lowStockKeys.all,
    attentionKeys.attention(),
  ];
  for (const queryKey of changed) void client.invalidateQueries({ queryKey });
}
