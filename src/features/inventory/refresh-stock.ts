import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { attentionKeys } from "@/core/http/query-keys";
import { productKeys } from "@/records/products/api";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { inventoryDocumentKeys, lowStockKeys } from "./query-keys";

const STOCK_KEYS: readonly QueryKey[] = [
  inventoryDocumentKeys.all,
  productKeys.all,
  posProductKeys.all,
  lowStockKeys.all,
  attentionKeys.attention(),
];

/**
 * After a stock change, refetches the data of `STOCK_KEYS` and of the changed `documents`. Does not wait for the
 * refetches, because a slow one would make a saved change look unsaved.
 */
export function refreshStock(client: QueryClient, documents: readonly QueryKey[] = []) {
  for (const queryKey of [...documents, ...STOCK_KEYS]) void client.invalidateQueries({ queryKey });
}
