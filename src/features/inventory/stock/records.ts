import { amount, list, record, recordOrEmpty, text } from "@/core/http/shape";
import type { StockDocumentStatus, StockDocumentType } from "@/domain/inventory/stock-labels";

type Decimal = string | number;

export type StockDocumentLine = {
  id: string;
  lineNo: number;
  variant: { id: number; title: string };
  targetVariant?: { title: string; attributes: string | null } | null;
  /** Negative for outgoing stock. In a count, the counted quantity minus the system's stock. */
  quantity: Decimal;
  snapshotQuantity: Decimal | null;
  countedQuantity: Decimal | null;
};

export type StockDocumentSummary = {
  id: string;
  type: StockDocumentType;
  /** The service's label for the type. */
  typeLabel: string;
  number: number | null;
  status: StockDocumentStatus;
  docDate?: string | null;
  createdAt: string;
  branchName: string;
  targetBranchName: string | null;
  reason: string | null;
  value: Decimal | null;
  lineCount: number;
};

export type StockDocument = StockDocumentSummary & {
  /** When a count started and recorded the system's stock. Null before that, and for other documents. */
  snapshotAt: string | null;
  journalEntryNumber: number | null;
  cancelledAt: string | null;
  cancelEntryNumber: number | null;
  lines: StockDocumentLine[];
};

export const readStockDocument = record<StockDocument>({
  id: text,
  lines: list(record<StockDocumentLine>({ variant: record<StockDocumentLine["variant"]>({ id: amount }) })),
});

/**
 * Returns a function that reads the document from a reply. If the reply contains no id, the document gets `sentId`, the
 * id that the app created and sent.
 */
export const readIssued = (sentId: string) =>
  record({ document: recordOrEmpty<{ id: string }>({ id: (value) => text(value ?? sentId) }) });

export const isOpenCount = ({ type, status }: Pick<StockDocument, "type" | "status">) =>
  type === "COUNT" && (status === "DRAFT" || status === "COUNTING");
