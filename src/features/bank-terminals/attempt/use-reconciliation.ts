import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { findBankTerminalProfile } from "@/domain/terminals/profiles";
import { writtenProofTime } from "@/domain/terminals/proof-time";
import { knownTerminalId, type ReconciliationInput } from "@/domain/terminals/reconciliation-proof";
import type { TerminalServerAttempt } from "@/domain/terminals/records";
import { validTerminalProofTimestamp } from "@/domain/terminals/refund-proof";
import { Toast } from "@/ui/toast";
import {
  assertTerminalAgrees,
  pendingMobileTerminalReconciliation,
  submitMobileTerminalReconciliation,
  syncMobileTerminalReconciliation,
} from "../context";
import { tm } from "../kit/messages";
import { useTerminalRequest } from "../kit/use-terminal-request";
import { serviceTime } from "../service-time";

const EMPTY_FORM: ReconciliationInput = {
  externalReference: "",
  reason: "",
  rrn: "",
  traceNo: "",
  lastFour: "",
  happenedAt: "",
  source: "PSP_SUPPORT",
  outcome: "SUCCEEDED",
  responseCode: "",
  terminalId: "",
};

/** The proof that this phone keeps until the service has taken it. */
export const usePendingReconciliation = (businessId: string | null, attemptId: string, native: boolean) =>
  useQuery({
    queryKey: ["bank-terminals", businessId, "pending-reconciliation", attemptId],
    queryFn: () => pendingMobileTerminalReconciliation(businessId ?? "", attemptId),
    retry: false,
    enabled: native && businessId !== null,
  });
export type PendingReconciliationQuery = ReturnType<typeof usePendingReconciliation>;

/** Where only one code approves a payment, staff need not know it. */
function approvedCodeFor({ revision }: TerminalServerAttempt) {
  const profile = findBankTerminalProfile(revision.protocolProfileId, revision.provider);
  const codes = profile?.evidencePolicy.approvedCodes ?? [];
  return codes.length === 1 ? codes[0] : "";
}

/** After a cancel the terminal prints nothing that would tell the code. Most answer with 17, as the card networks do. */
function cancelledCodeFor({ revision }: TerminalServerAttempt) {
  const profile = findBankTerminalProfile(revision.protocolProfileId, revision.provider);
  return profile?.evidencePolicy.cancelledCodes[0] ?? "17";
}

/** What the bank said of a payment. A proof that waits for the service can only be sent again as it is. */
export function useReconciliation(
  attempt: TerminalServerAttempt,
  branchId: number | undefined,
  pendingQuery: PendingReconciliationQuery,
  startedAt: string | undefined,
) {
  const { businessId } = useTerminalRequest();
  const [form, setForm] = useState(() => ({
    ...EMPTY_FORM,
    happenedAt: new Date(startedAt ?? serviceTime()).toISOString(),
  }));
  const pending = pendingQuery.data?.proof;
  const shown: ReconciliationInput = pending ? { ...EMPTY_FORM, ...pending } : form;
  const asksTerminalId = !knownTerminalId(attempt);
  const missing = [
    form.externalReference.trim() === "" && tm.reference,
    form.reason.trim().length < 5 && tm.reason,
    asksTerminalId && !form.terminalId?.trim() && tm.bankId,
    form.responseCode.trim() === "" && tm.responseCode,
  ].filter((name) => name !== false);
  const isFilled = missing.length === 0 && validTerminalProofTimestamp(writtenProofTime(form.happenedAt));

  return {
    shown,
    pending,
    asksTerminalId,
    /** The names of the fields that are still to be written. */
    missing: pending ? [] : missing,
    canSend: pendingQuery.isSuccess && (pending !== undefined || isFilled),
    edit: (change: Partial<ReconciliationInput>) => setForm({ ...form, ...change }),
    chooseOutcome: (outcome: string) => {
      const ownCode = cancelledCodeFor(attempt);
      const typed = form.responseCode === ownCode ? "" : form.responseCode.trim();
      setForm({ ...form, outcome, responseCode: typed || (outcome === "CANCELLED" ? ownCode : "") });
    },
    fillFromReceipt: () => {
      if (!attempt.receipt) return;
      const { rrn, traceNo, lastFour, happenedAt } = attempt.receipt;
      const responseCode = approvedCodeFor(attempt);
      setForm({ ...form, outcome: "SUCCEEDED", responseCode, rrn, traceNo, lastFour, happenedAt });
    },
    send: async () => {
      // If the service refuses it, it can be corrected.
      if (pending) setForm(shown);
      if (!pending) await assertTerminalAgrees(businessId ?? "", attempt, form.outcome);
      const updated = await submitMobileTerminalReconciliation(
        businessId ?? "",
        attempt,
        pending ? undefined : form,
      );
      if (businessId !== null && branchId !== undefined) {
        await syncMobileTerminalReconciliation(businessId, branchId, updated);
      }
      // The new state stands at the top of the screen, far from the button.
      Toast.show({ type: "success", text1: "موفق", text2: "نتیجه پرداخت ثبت شد" });
    },
  };
}
