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
  /** A stored proof that the service has not confirmed yet. It can only be sent again unchanged. */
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

/** Returns the refunds that were reported with an unknown outcome and not clarified since. */
export const unclearRefunds = ({ events }: Pick<TerminalRefundResolution, "events">) =>
  events.filter(
    ({ eventId, outcome }) =>
      outcome === "UNKNOWN" && !events.some(({ resolvesEventId }) => resolvesEventId === eventId),
  );

/** The form for reporting a refund, or for clarifying one whose outcome was unknown. */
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
        // Copy the stored proof into the form, so that the user can correct it if the service rejects it.
        if (stored) setTyped(typed);
        const service = await getTerminalServiceAt(businessId, branchId);
        await service.submitRefundProof(resolution.id, proof);
        // Clear the form, so that another tap does not report the same refund again.
        setTyped(formOf(undefined));
        // Ignore a failure here: the sale gets the result when its checkout is next read, while an error message would
        // make the user report the refund a second time.
        await request(`/terminal-payment-attempts/${attemptId}`, terminalAttemptSchema)
          .then((attempt) => syncMobileTerminalReconciliation(businessId, branchId, attempt))
          .catch(() => {});
      }),
  };
}
