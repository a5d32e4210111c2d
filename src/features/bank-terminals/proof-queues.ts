import { ApiError, isForbidden } from "@/core/http/reply";
import {
  proofFor,
  type ReconciliationInput,
  type ReconciliationProof,
} from "@/domain/terminals/reconciliation-proof";
import {
  type TerminalServerAttempt,
  terminalAttemptSchema,
  terminalRefundResolutionSchema,
} from "@/domain/terminals/records";
import {
  normalizeRefundProof,
  type RefundProof,
  type RefundProofInput,
} from "@/domain/terminals/refund-proof";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import type { TerminalRequest } from "./request";

type QueueParts = {
  state: TerminalLocalState;
  businessId: string;
  request: TerminalRequest;
  newId: () => Promise<string>;
};
export type PendingReconciliationProof = {
  businessId: string;
  attemptId: string;
  eventId: string;
  proof: ReconciliationProof;
};
export type PendingRefundProof = { eventId: string; proof: RefundProof; businessId: string };

/**
 * Throws if a different proof is stored. The stored proof may have reached the service, so only that one may be sent
 * again, unchanged.
 */
function assertReplays(pending: { proof: object } | null, proof: object) {
  if (pending && JSON.stringify(pending.proof) !== JSON.stringify(proof)) {
    throw new Error("BANK_TERMINAL_PENDING_PROOF_MUST_REPLAY");
  }
}

/** Not signed in, no permission, too many requests: these statuses do not tell whether an earlier try was processed. */
const TURNED_AWAY = [401, 403, 429];

/**
 * Waits for the request that sends a stored proof. If the service rejects the proof, `giveUp` deletes it, so that the
 * user can correct it. But if a retry is only turned away (see `TURNED_AWAY`), the proof is kept, because the first try
 * may have been processed. A corrected proof would then count a second time, because it has a new event id.
 */
async function deliver<T>(sending: Promise<T>, isRepeat: boolean, giveUp: () => Promise<void>): Promise<T> {
  try {
    return await sending;
  } catch (error) {
    const refusal = error instanceof Error ? error.cause : undefined;
    const isRefused = refusal instanceof ApiError && refusal.kind === "refused";
    const isTurnedAway = isRefused && (TURNED_AWAY.includes(refusal.status) || isForbidden(refusal));
    if (isRefused && !(isRepeat && isTurnedAway)) await giveUp();
    throw error;
  }
}

/**
 * Sends payment results that staff entered by hand, for example from the terminal's receipt or a bank statement. Each
 * is stored until the service has accepted or rejected it.
 */
export class TerminalReconciliationQueue {
  constructor(private readonly parts: QueueParts) {}

  key(attemptId: string) {
    return localStateKeys.reconciliationProof(this.parts.businessId, attemptId);
  }

  pending(attemptId: string) {
    return this.parts.state.get<PendingReconciliationProof>(this.key(attemptId));
  }

  async submit(attempt: TerminalServerAttempt, input?: ReconciliationInput): Promise<TerminalServerAttempt> {
    const { state, businessId, request, newId } = this.parts;
    if (attempt.businessId !== businessId) throw new Error("BANK_TERMINAL_CONTEXT_CONFLICT");
    const key = this.key(attempt.id);
    const stored = await this.pending(attempt.id);
    const proof = input ? proofFor(attempt, input) : stored?.proof;
    if (!proof) throw new Error("BANK_TERMINAL_INVALID_RECONCILIATION_PROOF");
    assertReplays(stored, proof);
    const pending = stored ?? { businessId, attemptId: attempt.id, eventId: await newId(), proof };
    if (!stored) await state.claim(key, pending.eventId, pending);

    const sending = request(`/terminal-payment-attempts/${attempt.id}/reconcile`, terminalAttemptSchema, {
      ...pending.proof,
      eventId: pending.eventId,
    });
    const reply = await deliver(sending, stored !== null, () => state.remove(key, pending.eventId));
    const isSame =
      reply.id === attempt.id &&
      reply.businessId === attempt.businessId &&
      reply.requestReference === attempt.requestReference &&
      reply.executorId === attempt.executorId &&
      reply.rialAmount === attempt.rialAmount;
    if (!isSame) throw new Error("BANK_TERMINAL_SERVER_PROOF_INVALID");
    await state.remove(key, pending.eventId);
    return reply;
  }

  /**
   * Deletes the stored proof if the service already has the same outcome and nothing to reconcile, for example because
   * only the reply was lost.
   */
  async forgetDelivered({ id, bankState, postingState }: TerminalServerAttempt) {
    const stored = await this.pending(id);
    if (stored?.proof.outcome === bankState && postingState !== "NEEDS_RECONCILIATION") {
      await this.parts.state.remove(this.key(id), stored.eventId);
    }
  }
}

/** Sends the results of refunds made outside the app. Each is stored until the service has accepted or rejected it. */
export class TerminalRefundProofQueue {
  constructor(private readonly parts: QueueParts) {}

  key(resolutionId: string) {
    return localStateKeys.refundProof(this.parts.businessId, resolutionId);
  }

  pending(resolutionId: string) {
    return this.parts.state.get<PendingRefundProof>(this.key(resolutionId));
  }

  async submit(resolutionId: string, input: RefundProofInput) {
    const { state, businessId, request, newId } = this.parts;
    const proof = normalizeRefundProof(input);
    const key = this.key(resolutionId);
    const stored = await this.pending(resolutionId);
    assertReplays(stored, proof);
    const pending = stored ?? { eventId: await newId(), proof, businessId };
    if (!stored) await state.claim(key, pending.eventId, pending);

    const { kind, ...body } = pending.proof;
    const step = kind === "VERIFY" ? "verify" : "evidence";
    const sending = request(
      `/terminal-receipt-resolutions/${resolutionId}/${step}`,
      terminalRefundResolutionSchema,
      { ...body, eventId: pending.eventId },
    );
    const reply = await deliver(sending, stored !== null, () => state.remove(key, pending.eventId));
    if (reply.id !== resolutionId) throw new Error("BANK_TERMINAL_SERVER_PROOF_INVALID");
    await state.remove(key, pending.eventId);
    return reply;
  }

  /** Deletes a stored proof whose reply was lost, if the service already lists its event. */
  async forgetDelivered(receiptId: string) {
    const { state, request } = this.parts;
    const path = `/terminal-bank-receipts/${receiptId}/refund-resolution`;
    const { id, events } = await request(path, terminalRefundResolutionSchema);
    const stored = await this.pending(id);
    if (stored && events.some(({ eventId }) => eventId === stored.eventId)) {
      await state.remove(this.key(id), stored.eventId);
    }
  }
}
