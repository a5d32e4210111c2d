import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { attentionKeys } from "@/core/http/query-keys";
import { productKeys } from "@/records/products/api";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { inventoryDocumentKeys, lowStockKeys } from "./query-keys";

/** What shows the stock, or follows from it. */
const STOCK_KEYS: readonly QueryKey[] = [
  inventoryDocumentKeys.all,
  productKeys.all,
  posProductKeys.all,
  lowStockKeys.all,
  attentionKeys.attention(),
];

/** After stock has moved. Nobody waits for it: what the server has recorded must not look unfinished. */
export function refreshStock(client: QueryClient, documents: readonly QueryKey[] = []) {
  for (const queryKey of [...documents, ...STOCK_KEYS]) void client.invalidateQueries({ queryKey });
}
