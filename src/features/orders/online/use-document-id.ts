import { useState } from "react";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";

/**
 * The id of a document that a sheet is about to make. Tried again after a failure it stays the same, so that nothing
 * is recorded twice; `renew` it when what the document says has changed.
 */
export function useDocumentId() {
  const [id, setId] = useState(newStockDocumentId);
  return { id, renew: () => setId(newStockDocumentId()) };
}
