import { attentionKeys } from "@/core/http/query-keys";
import { inventoryDocumentKeys, lowStockKeys } from "@/features/inventory/query-keys";
import { productKeys } from "@/records/products/api";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";

/** What a purchase with its goods changes outside the finance area. */
export const STOCK_KEYS = [
  attentionKeys.attention(),
  inventoryDocumentKeys.lists(),
  lowStockKeys.all,
  productKeys.all,
  posProductKeys.all,
];
