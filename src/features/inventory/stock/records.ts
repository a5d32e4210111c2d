import { amount, list, record, recordOrNone, text } from "@/core/http/shape";
import type { StockDocumentStatus, StockDocumentType } from "@/domain/inventory/stock-labels";

type Decimal = string | number;

export type StockDocumentLine = {
  id: string;
  lineNo: number;
  variant: { id: number; title: string };
  targetVariant?: { title: string; attributes: string | null } | null;
  /** Below zero for what went out; in a count the difference from what the system held. */
  quantity: Decimal;
  snapshotQuantity: Decimal | null;
  countedQuantity: Decimal | null;
};

export type StockDocumentSummary = {
  id: string;
  type: StockDocumentType;
  /** The server's own word for the type. */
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
  /** When a count took the quantities of the system. */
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

/** The phone makes the ids of documents: it knows the one that it has sent, whatever comes back. */
export const readIssued = (sentId: string) =>
  record({ document: recordOrNone<{ id: string }>({ id: (value) => text(value ?? sentId) }) });

export const isOpenCount = ({ type, status }: Pick<StockDocument, "type" | "status">) =>
  type === "COUNT" && (status === "DRAFT" || status === "COUNTING");
