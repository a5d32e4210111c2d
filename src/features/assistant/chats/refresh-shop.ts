import { useProductDataStore } from "@/core/product-data-store";
import { refreshQuietly } from "@/core/query-client";
import { chatKeys } from "./chat-keys";

/**
 * Refetches everything except the chats: the assistant may have changed any data of the shop. The chats are updated by
 * WebSocket events.
 */
export function refreshShop() {
  refreshQuietly({ predicate: ({ queryKey }) => queryKey[0] !== chatKeys.all[0] });
  // The product form reads categories, units and currencies from this store, not from the query cache.
  void useProductDataStore.getState().refreshData();
}
