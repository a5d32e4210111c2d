/*
 * Connects the sale in progress with the checkout that collects its card payments. The sale store
 * holds the checkout's id; while no operation is running, a query polls the checkout, and a
 * summary of its attempts decides which actions are possible. Actions go through one `operations`
 * object, which runs a single one at a time. When a fresh read shows a finished checkout or
 * payments to settle, an effect acts on it without the seller. Automatic, manual and recovered
 * finishes all end in `complete`, which applies the outcome to the sale, refreshes the orders and
 * calls `onComplete`.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useStore } from "zustand";
import { usePermissions } from "@/core/access/permission-checks";
import { type BankTerminal, bankTerminalListSchema } from "@/domain/terminals/records";
import { useTerminalQuery, useTerminalRequest } from "@/features/bank-terminals/kit/use-terminal-request";
import { terminalPaymentSummary } from "@/features/bank-terminals/payment/payment-summary";
import { getBankTerminalRuntimeAvailability } from "@/features/bank-terminals/runtime";
import type { TerminalCheckoutWorkflow } from "@/features/bank-terminals/service-context";
import { refetchOrderQueries } from "@/features/orders/refresh";
import { useSellFlowStore } from "../../store";
import { useSaleDraftClear } from "../../use-sale-draft";
import {
  readSaleCheckout,
  recoverAttempts,
  releaseSale,
  type SaleCheckout,
  sendToTerminal,
  serviceOf,
  settlePayments,
  stopTerminal,
  type TerminalSale,
  takeOverOutcome,
  unsettledAttempts,
} from "./sale-checkout";
import { checkoutQueryKey, createTerminalOperations } from "./terminal-operations";

const POLL_MS = 2500;

/**
 * The fields from `TerminalSale` are not used by the hook itself. They are collected in `ofSale`
 * and passed on when a payment is sent.
 */
type OrderTerminalOptions = TerminalSale & {
  branchId: number;
  /** Whether to load the terminals of the branch. */
  enabled: boolean;
  /** Called when the sale has become an order. */
  onComplete: () => void;
  /** Called when the seller has released the checkout and can edit the sale again. */
  onRelease: () => void;
};

export type OrderTerminalPayment = ReturnType<typeof useOrderTerminalPayment>;

/** State and actions for paying the sale in progress on the shop's card terminals. */
export function useOrderTerminalPayment({
  branchId,
  enabled,
  onComplete,
  onRelease,
  ...ofSale
}: OrderTerminalOptions) {
  const client = useQueryClient();
  const { businessId, request } = useTerminalRequest();
  const { clearDraft } = useSaleDraftClear();
  // Null while no checkout holds the sale. This id decides whether to poll and which actions make
  // sense.
  const workflowId = useSellFlowStore((sale) => sale.terminalWorkflowId);
  const isForGuest = useSellFlowStore((sale) => sale.customerId === null);
  const native = getBankTerminalRuntimeAvailability().transportAvailable;
  // A business switch unmounts the screen, so `businessId` does not change here.
  const [operations] = useState(() => createTerminalOperations(client, businessId));
  // `last` keeps the notice, error and context, which outlive the operation so that the screen can
  // still show them.
  const { isRunning, canStop, isCancelling, ...last } = useStore(operations.state);
  const busy = isRunning || isCancelling;
  const till = { businessId, branchId, request };

  const { can, unknown } = usePermissions();
  // Unknown permissions count as allowed here, so the terminals load before the permissions are
  // known.
  const mayUse = can("payments.terminals.use") || unknown;
  const terminals = useTerminalQuery(
    `/bank-terminals/runtime?branchId=${branchId}&channel=mobile`,
    bankTerminalListSchema,
    enabled && native && mayUse && branchId > 0,
  );
  const polled = useQuery({
    queryKey: [...checkoutQueryKey(businessId), workflowId],
    // `operations.read` registers the request, so that an operation that starts meanwhile waits
    // for it instead of working on the same checkout at the same time.
    queryFn: ({ signal }) => operations.read(readSaleCheckout(till, workflowId ?? "", signal)),
    enabled: native && businessId !== null && branchId > 0 && workflowId !== null && !busy,
    refetchInterval: POLL_MS,
    retry: false,
  });
  // Ignore query data once the sale has no checkout, so the summary falls back to empty lists.
  const { workflow, attempts = [], pending = [] } = (workflowId !== null && polled.data) || {};
  const checkout = workflow?.checkout;
  const summary = terminalPaymentSummary(checkout, attempts, pending);
  const isKnown = workflow !== undefined;

  const complete = async (finished: TerminalCheckoutWorkflow) => {
    // `remaining` may include money that a card has already paid while an outcome is unknown, so
    // report no debt then.
    const owed = summary.unresolved ? 0 : summary.remaining;
    // If the outcome was not taken over, stop here, so that the screen does not report a completed
    // sale.
    if (!(await takeOverOutcome(till, finished, owed, clearDraft))) return;
    await refetchOrderQueries(client, finished.checkout?.resultingOrderId);
    onComplete();
  };
  const settleConfirmedPayments = () =>
    operations.run(
      async () => {
        // The notice has to be set inside the operation, because `run` clears the previous one
        // when it starts.
        if (await settlePayments(till))
          operations.tell("پرداخت لغو شد؛ دوباره تلاش کنید یا روش پرداخت دیگری انتخاب کنید.");
      },
      { context: { cleanup: true } },
    );

  // A ref, because remembering a try must not cause a render.
  const handled = useRef({ workflowId: "", situation: "" });
  /** Completes the sale or settles its payments automatically. Each state is tried once, not at every poll. */
  const followUp = useEffectEvent(({ workflow, ...tries }: SaleCheckout) => {
    // Marked before the operation starts, so a failure is not repeated at the next poll.
    // `finalize` remains as the manual way to try again.
    if (workflow.state === "FINALIZED" && handled.current.workflowId !== workflow.id) {
      handled.current.workflowId = workflow.id;
      void operations.run(() => complete(workflow));
    }
    if (workflow.state !== "OPEN") return;
    const unsettled = unsettledAttempts(tries);
    if (!summary.canAutoRelease && unsettled.length === 0) return;
    // Two polls with the same bank and coordination states give the same string and are skipped.
    // If one of these states changes, the string differs and settling is tried again.
    const situation = JSON.stringify([
      workflow.id,
      tries.attempts.map(({ id, bankState }) => [id, bankState]),
      unsettled.map(({ intent, bankState, coordinationState }) => [
        intent.attemptId,
        bankState,
        coordinationState,
      ]),
    ]);
    if (situation === handled.current.situation) return;
    handled.current.situation = situation;
    void settleConfirmedPayments();
  });
  // Undefined during an operation or a fetch, so the follow-up acts on data that is not about to
  // be replaced.
  const settled = busy || polled.isFetching || workflowId === null ? undefined : polled.data;
  useEffect(() => {
    if (settled) followUp(settled);
  }, [settled]);

  // Errors from automatic settling go to `cleanupError`, so they are not mistaken for a failure of
  // the seller's own action.
  const isSettling = last.context?.cleanup === true;
  const readingError = workflowId === null ? null : polled.error;
  // A checkout that could not be read counts as in doubt, so the seller can still cancel it.
  const isInDoubt = summary.canRelease || summary.unresolved || !isKnown || polled.isError;
  return {
    workflowId,
    isForGuest,
    checkout,
    attempts,
    pending,
    busy,
    cancelling: isCancelling,
    notice: last.notice,
    paymentContext: last.context,
    canCancel: !isCancelling && (isRunning ? canStop : workflowId !== null && isInDoubt),
    native,
    error: isSettling ? readingError : (last.error ?? readingError),
    cleanupError: isSettling ? last.error : null,
    loading: workflowId !== null && !isKnown,
    terminals,
    collected: summary.collected,
    remaining: summary.remaining,
    unresolved: summary.unresolved,
    canAutoRelease: summary.canAutoRelease,
    // If the checkout is already finalized, `finalize` only applies the outcome to the sale, in case that failed.
    canFinalize: (summary.canFinalize || workflow?.state === "FINALIZED") && !polled.isError && !busy,
    canRelease: !busy && (!isKnown || summary.canRelease),

    send: (terminal: BankTerminal, amount: number) =>
      operations.run(({ signal }) => sendToTerminal(till, terminal, amount, ofSale, signal), {
        canStop: true,
        context: { amount },
      }),
    // The first function gives the sale back, the second asks a waiting terminal to stop. If the
    // terminal accepts, the release is skipped, because the card may still have been charged.
    cancel: () =>
      operations.cancel(
        () => releaseSale(till, onRelease),
        () => stopTerminal(till),
      ),
    release: () => operations.run(() => releaseSale(till, onRelease)),
    settleConfirmedPayments,
    recover: (attemptId?: string) =>
      operations.run(
        async ({ signal, commit }) => {
          // Without an `attemptId`, recovery is not limited to one attempt. An empty result means
          // that the checkout is not finished, so the sale stays as it is.
          const finished = await recoverAttempts(till, workflowId ?? "", attemptId, signal);
          if (!finished) return;
          // Stopping halfway through taking over the outcome could leave the sale half completed,
          // so a cancel is refused from here on.
          commit();
          await complete(finished);
        },
        { canStop: true, context: { attemptId } },
      ),
    finalize: () =>
      operations.run(async () => {
        const service = await serviceOf(till);
        // Read the state first, because an earlier reply may have been lost: if the checkout is
        // already "FINALIZED", skip `finalize` and only complete the sale.
        const found = await service.resumeCheckout(workflowId ?? "");
        if (found.state !== "FINALIZED") await service.finalize(found);
        // Read the checkout again, because `found` dates from before the order existed and may
        // lack its id.
        await complete(await service.resumeCheckout(found.id));
      }),
  };
}
