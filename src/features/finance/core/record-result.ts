import { asRecord } from "@/core/errors";

/** The result of recording a document: it was posted, or it waits for a manager's approval. */
export type FinanceRecordResult<Document = unknown> =
  | {
      status: "posted";
      message: string;
      document: Document;
      /** The server had already recorded the document for an earlier request with the same idempotency key. */
      duplicate: boolean;
    }
  | { status: "pending_approval"; message: string; approval: unknown; replayed: unknown };

/** Whether the service had already handled a request with the same idempotency key, and did nothing this time. */
export const isRepeat = (result: FinanceRecordResult): boolean =>
  result.status === "posted" ? result.duplicate : Boolean(result.replayed);

export function isPendingApproval(payload: unknown): boolean {
  return asRecord(payload)?.pendingApproval === true;
}

/** `documentField` is the name of the payload's field with the recorded document. */
export function toRecordResult<Document = unknown>(
  payload: unknown,
  message: string,
  documentField: string,
): FinanceRecordResult<Document> {
  const reply = asRecord(payload) ?? {};
  return isPendingApproval(payload)
    ? { status: "pending_approval", message, approval: reply.approvalRequest, replayed: reply.replayed }
    : {
        status: "posted",
        message,
        document: reply[documentField] as Document,
        duplicate: reply.duplicate === true,
      };
}
