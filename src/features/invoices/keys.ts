import type { InvoiceListFilters } from "@/domain/invoices/records";

/** The cache keys of invoices. Invalidating a key also invalidates all keys that start with it. */
export const invoiceKeys = {
  all: ["invoices"] as const,
  lists: () => ["invoices", "list"] as const,
  list: (filters: InvoiceListFilters) => ["invoices", "list", filters] as const,
  details: () => ["invoices", "detail"] as const,
  detail: (id: number) => ["invoices", "detail", id] as const,
  settings: () => ["invoices", "settings"] as const,
};
