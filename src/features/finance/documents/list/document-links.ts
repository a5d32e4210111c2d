/*
 * Maps documents and document types to routes: one function opens an existing document, the other
 * the form for a new one. Expenses and transfers have their own routes, while receipts and
 * payments share the voucher routes.
 */
import type { Href } from "expo-router";
import { FINANCE_ROUTES, recordTransferHref, recordVoucherHref } from "../../core/routes";
import type { DocumentRow } from "../document-row";
import type { DocumentType } from "../document-types";

export function documentHref({ type, id }: Pick<DocumentRow, "type" | "id">): Href {
  if (type === "EXPENSE") return FINANCE_ROUTES.expense(id) as Href;
  return (type === "TRANSFER" ? FINANCE_ROUTES.transfer(id) : FINANCE_ROUTES.voucher(id)) as Href;
}

/** Returns the route of the form that records a document of this type. */
export function recordHref(type: DocumentType) {
  if (type === "EXPENSE") return FINANCE_ROUTES.recordExpense;
  return type === "TRANSFER" ? recordTransferHref() : recordVoucherHref(type);
}
