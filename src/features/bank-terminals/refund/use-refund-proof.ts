import { useState } from "react";
import { type TerminalRefundResolution, terminalAttemptSchema } from "@/domain/terminals/records";
import {
  normalizeRefundProof,
  type RefundProof,
  type RefundProofInput,
} from "@/domain/terminals/refund-proof";
import { getTerminalServiceAt, syncMobileTerminalReconciliation } from "../context";
import { useTerminalAction, useTerminalRequest } from "../kit/use-terminal-request";
import type { PendingRefundProof } from "../proof-queues";

export type RefundProofSource = {
  businessId: string;
  /** 0 until it is known. */
  branchId: number;
  resolution: TerminalRefundResolution;
  /** A proof that waits for the service: it can only be sent again as it is. */
  pending: PendingRefundProof | null;
  attemptId: string;
};

type RefundForm = Pick<RefundProofInput, "reference" | "happenedAt" | "outcome"> & {
  amount: number;
  unknownEventId: string;
};

function formOf(stored: RefundProof | undefined): RefundForm {
  return {
    amount: stored?.kind === "EVIDENCE" ? Number(stored.amountRial) : 0,
    unknownEventId: stored?.kind === "VERIFY" ? stored.unknownEventId : "",
    outcome: stored?.outcome ?? "CONFIRMED",
    reference: stored?.reference ?? "",
    happenedAt: stored?.happenedAt ?? new Date().toISOString(),
  };
}

function validProof(input: RefundProofInput): RefundProof | null {
  try {
    return normalizeRefundProof(input);
  } catch {
    return null;
  }
}

/** The refunds whose outcome nobody has cleared up since. */
export const unclearRefunds = ({ events }: Pick<TerminalRefundResolution, "events">) =>
  events.filter(
    ({ eventId, outcome }) =>
      outcome === "UNKNOWN" && !events.some(({ resolvesEventId }) => resolvesEventId === eventId),
  );

/** One report of money given back, or of what became of a refund that was unclear. */
export function useRefundProof({ businessId, branchId, resolution, pending, attemptId }: RefundProofSource) {
  const { request } = useTerminalRequest();
  const { busy, error, run } = useTerminalAction();
  const stored = pending?.proof;
  const [written, setTyped] = useState(() => formOf(undefined));
  const typed = stored ? formOf(stored) : written;
  const isVerifying = stored?.kind === "VERIFY" || resolution.state === "UNKNOWN";
  const otherOutcome = isVerifying ? "NOT_EXECUTED" : "UNKNOWN";
  const form = { ...typed, outcome: typed.outcome === otherOutcome ? otherOutcome : "CONFIRMED" };
  const { amount, unknownEventId, ...rest } = form;
  const proof =
    stored ??
    validProof(
      isVerifying
        ? { kind: "VERIFY", unknownEventId, ...rest }
        : { kind: "EVIDENCE", amountRial: String(amount), ...rest },
    );

  return {
    form,
    edit: (change: Partial<RefundForm>) => setTyped({ ...form, ...change }),
    isVerifying,
    isStored: stored !== undefined,
    isValid: proof !== null,
    busy,
    error,
    send: () =>
      run(async () => {
        if (!proof) return;
        // If the service refuses it, it can be corrected.
        if (stored) setTyped(typed);
        const service = await getTerminalServiceAt(businessId, branchId);
        await service.submitRefundProof(resolution.id, proof);
        // What was accepted must not go out a second time by a mere press.
        setTyped(formOf(undefined));
        // If this fails, the sale takes the end over by itself; told as a failure, the money would be reported twice.
        await request(`/terminal-payment-attempts/${attemptId}`, terminalAttemptSchema)
          .then((attempt) => syncMobileTerminalReconciliation(businessId, branchId, attempt))
          .catch(() => {});
      }),
  };
}
