/*
 * Holds operations back until someone decides on them. `hold` stores a request together with the
 * function that carries it out, and `decide` calls that function on approval and writes the
 * outcome into the same request.
 */
import { APPROVAL_STATUS_LABELS } from "@/domain/accounting/approval-thresholds";
import type { ApprovalRequest } from "@/domain/accounting/records";
import type { Person } from "../sample/people";
import type { Books, HeldOperation } from "./books";

const nameOf = ({ firstName, lastName }: Pick<Person, "firstName" | "lastName">) =>
  `${firstName} ${lastName}`;

type Asked = Pick<
  ApprovalRequest,
  "kindLabel" | "operation" | "summary" | "amount" | "financialAccountIds"
> & {
  /** The id of the draft that the operation posts, if any. */
  documentId?: string;
};

/** Stores an operation for a manager to approve or reject. A draft that is already waiting is not stored twice. */
export function hold(
  books: Books,
  maker: Person,
  asked: Asked,
  carryOut: HeldOperation["carryOut"],
  createdAt = new Date().toISOString(),
): ApprovalRequest {
  const { documentId = null } = asked;
  // Requests without a document are never treated as duplicates, since null would otherwise match
  // null.
  const waiting = books.held.find(
    ({ request }) => request.status === "PENDING" && documentId !== null && request.documentId === documentId,
  );
  // The waiting request keeps its own `carryOut`; the one just passed in is dropped.
  if (waiting) return waiting.request;
  const request: ApprovalRequest = {
    ...asked,
    id: `approval-${books.held.length + 1}`,
    status: "PENDING",
    statusLabel: APPROVAL_STATUS_LABELS.PENDING,
    maker: { id: maker.id, name: nameOf(maker) },
    createdAt,
    decidedBy: null,
    decidedAt: null,
    decisionReason: null,
    documentId,
    result: null,
  };
  // Newest first. The id above counts the stored requests, so they must stay in the list after a
  // decision.
  books.held.unshift({ request, carryOut });
  return request;
}

export function decide(
  held: HeldOperation,
  decider: Person,
  status: "APPROVED" | "REJECTED",
  reason: string | null = null,
) {
  // Carried out before the request is marked, so if it throws, the request stays pending.
  const result = status === "APPROVED" ? held.carryOut() : null;
  Object.assign(held.request, {
    status,
    statusLabel: APPROVAL_STATUS_LABELS[status],
    decidedBy: { name: nameOf(decider) },
    decidedAt: new Date().toISOString(),
    decisionReason: reason,
    result,
  });
}
