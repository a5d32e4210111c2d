import { useState } from "react";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";

/**
 * The id of an invoice, a payment or a refund that a sheet will create. A retry after a failure sends the same id, so
 * that nothing is recorded twice. Call `renew` when the user has changed the payment or the refund.
 */
export function useDocumentId() {
  const [id, setId] = useState(newStockDocumentId);
  return { id, renew: () => setId(newStockDocumentId()) };
}
