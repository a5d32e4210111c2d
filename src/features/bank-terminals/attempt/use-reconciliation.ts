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

/** Loads the result that staff entered for the payment. The phone stores it until the service accepts or rejects it. */
export const usePendingReconciliation = (businessId: string | null, attemptId: string, native: boolean) =>
  useQuery({
    queryKey: ["bank-terminals", businessId, "pending-reconciliation", attemptId],
    queryFn: () => pendingMobileTerminalReconciliation(businessId ?? "", attemptId),
    retry: false,
    enabled: native && businessId !== null,
  });
export type PendingReconciliationQuery = ReturnType<typeof usePendingReconciliation>;

/** Returns the code for an approved payment if there is only one, so that staff need not know it; otherwise "". */
function approvedCodeFor({ revision }: TerminalServerAttempt) {
  const profile = findBankTerminalProfile(revision.protocolProfileId, revision.provider);
  const codes = profile?.evidencePolicy.approvedCodes ?? [];
  return codes.length === 1 ? codes[0] : "";
}

/** Returns the code for a cancelled payment, which terminals do not print. By default 17, as in card networks. */
function cancelledCodeFor({ revision }: TerminalServerAttempt) {
  const profile = findBankTerminalProfile(revision.protocolProfileId, revision.provider);
  return profile?.evidencePolicy.cancelledCodes[0] ?? "17";
}

/**
 * State of the form for a payment's result from the bank. While this phone stores an earlier result that the service
 * has neither accepted nor rejected (`pending`), staff can only send that result again, unchanged.
 */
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
    /** The labels of required fields that are empty or too short. The receipt's numbers are checked by `send`. */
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
      // Copy the pending result into the form, so that staff can correct it if the service rejects it.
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
      // Confirm with a toast, because the top of the screen, where the new state is shown, may be out of view.
      Toast.show({ type: "success", text1: "موفق", text2: "نتیجه پرداخت ثبت شد" });
    },
  };
}
