import type { PageWindow } from "./requests/money-accounts";

/** Converts the query parameters of a request to text, and leaves out missing and empty ones. */
export function financeQuery(values: Record<string, unknown>): Record<string, string> {
  const texts = Object.entries(values).map(([name, value]) => [name, String(value ?? "").trim()]);
  return Object.fromEntries(texts.filter(([, text]) => text !== ""));
}

/** The filters of a document list, named like the service's parameters, and the page to load. */
export type DocumentFilters = Partial<Record<DocumentFilter, string>> & PageWindow;
type DocumentFilter =
  "direction" | "status" | "view" | "financialAccountId" | "accountId" | "partyId" | "q" | "from" | "to";

/** If there is a `view`, it replaces `status`, which is then not sent. */
export const documentsQuery = ({ status, ...filters }: DocumentFilters) =>
  financeQuery({ ...filters, status: filters.view ? "" : status });
