/** The query keys of orders. Invalidating a key also invalidates all keys that start with it. */
export const orderKeys = {
  all: ["orders"] as const,
  lists: () => ["orders", "list"] as const,
  list: (filters = "") => ["orders", "list", filters] as const,
  details: () => ["orders", "detail"] as const,
  detail: (id: number) => ["orders", "detail", id] as const,
  returnInfo: (id: number) => ["orders", "return-info", id] as const,
  returnSearch: (text = "") => ["orders", "return-search", text] as const,
};
