import { attentionKeys } from "@/core/http/query-keys";
import { productKeys } from "../../catalog/products/api";
import { inventoryDocumentKeys, lowStockKeys } from "../../inventory/query-keys";
import { posProductKeys } from "../../sale/catalogue";

/** What a purchase with its goods changes outside the finance area. */
export const STOCK_KEYS = [
  attentionKeys.attention(),
  inventoryDocumentKeys.lists(),
  lowStockKeys.all,
  productKeys.all,
  posProductKeys.all,
];
