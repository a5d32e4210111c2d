import { attentionKeys } from "@/core/http/query-keys";
import { inventoryDocumentKeys, lowStockKeys } from "../../inventory/query-keys";

/** What a purchase with its goods changes outside the finance area. */
export const STOCK_KEYS = [
  attentionKeys.attention(),
  inventoryDocumentKeys.lists(),
  lowStockKeys.all,
  ["products"],
];
