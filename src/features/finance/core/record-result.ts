import { asRecord } from "@/core/errors";

/** What recording a document comes to: it stands in the books, or it waits for a manager. */
export type FinanceRecordResult<Document = unknown> =
  | {
      status: "posted";
      message: string;
      document: Document;
      /** The server had recorded this very attempt before. */
      duplicate: boolean;
    }
  | { status: "pending_approval"; message: string; approval: unknown; replayed: unknown };

/** Whether the service had this very attempt before, and did nothing anew. */
export const isRepeat = (result: FinanceRecordResult): boolean =>
  result.status === "posted" ? result.duplicate : Boolean(result.replayed);

export function isPendingApproval(payload: unknown): boolean {
  return asRecord(payload)?.pendingApproval === true;
}

/** `documentField` names the member of the payload that holds the recorded document. */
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
