// These keys have their own file, so that other features can invalidate the data without importing the request code.

export const inventoryDocumentKeys = {
  all: ["inventory-documents"] as const,
  lists: () => ["inventory-documents", "list"] as const,
  list: <Filters>(filters: Filters) => ["inventory-documents", "list", filters] as const,
  details: () => ["inventory-documents", "detail"] as const,
  detail: (id: number | null | undefined) => ["inventory-documents", "detail", id] as const,
  variantSearches: () => ["inventory-documents", "variant-search"] as const,
  variantSearch: (query: string, branchId?: number | null, limit?: number | null) =>
    ["inventory-documents", "variant-search", query, branchId ?? null, limit ?? null] as const,
};

export const stockDocumentKeys = {
  all: ["stock-documents"] as const,
  lists: () => ["stock-documents", "list"] as const,
  list: <Filters>(filters: Filters) => ["stock-documents", "list", filters] as const,
  detail: (id: string) => ["stock-documents", "detail", id] as const,
};

export const lowStockKeys = {
  all: ["inventory", "low-stock"] as const,
  list: (branchId?: number) => ["inventory", "low-stock", branchId ?? "all"] as const,
};

export const storageLocationKeys = {
  all: ["storage-locations"] as const,
  search: (branchId: number, text: string) => ["storage-locations", "search", branchId, text] as const,
  contents: (branchId: number, code: string) => ["storage-locations", "contents", branchId, code] as const,
};
