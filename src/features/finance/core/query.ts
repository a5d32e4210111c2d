import type { PageWindow } from "./requests/money-accounts";

/** The parameters of a request as texts. What is absent or empty is not sent at all. */
export function financeQuery(values: Record<string, unknown>): Record<string, string> {
  const texts = Object.entries(values).map(([name, value]) => [name, String(value ?? "").trim()]);
  return Object.fromEntries(texts.filter(([, text]) => text !== ""));
}

/** The filters of a list of documents by the service's names, and how much of it to send. */
export type DocumentFilters = Partial<Record<DocumentFilter, string>> & PageWindow;
type DocumentFilter =
  "direction" | "status" | "view" | "financialAccountId" | "accountId" | "partyId" | "q" | "from" | "to";

/** A view takes the place of the status. */
export const documentsQuery = ({ status, ...filters }: DocumentFilters) =>
  financeQuery({ ...filters, status: filters.view ? "" : status });
