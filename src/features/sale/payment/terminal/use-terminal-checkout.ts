import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useAuth } from "@/core/session/auth-store";
import { bankTerminalListSchema } from "@/domain/terminals/records";
import { listMobileTerminalWorkflows } from "@/features/bank-terminals/context";
import { tm } from "@/features/bank-terminals/kit/messages";
import {
  useTerminalAction,
  useTerminalQuery,
  useTerminalRequest,
} from "@/features/bank-terminals/kit/use-terminal-request";
import { terminalPaymentSummary } from "@/features/bank-terminals/payment/payment-summary";
import { afterRelease, endCheckout, giveUpCheckout } from "@/features/bank-terminals/payment/release-payment";
import { canTakePurchases, pickTerminal } from "@/features/bank-terminals/payment/terminal-options";
import { getBankTerminalRuntimeAvailability } from "@/features/bank-terminals/runtime";
import { getMobileTerminalService } from "@/features/bank-terminals/service";
import { isUsableHere, type TerminalCheckoutWorkflow } from "@/features/bank-terminals/service-context";
import { refetchOrderQueries } from "@/features/orders/refresh";
import { Toast } from "@/ui/toast";
import { useIsMounted } from "@/ui/use-is-mounted";
import { useSellFlowStore } from "../../store";
import { useSaleDraftClear } from "../../use-sale-draft";
import {
  readSaleCheckout,
  reasonOfFailure,
  type SaleCheckout,
  serviceOf,
  takeOverOutcome,
} from "./sale-checkout";

export type CheckoutAction = "collect" | "finalize" | "abandon";

const sale = () => useSellFlowStore.getState();

/** The state of one checkout on the shop's card terminals, and the actions that are possible on it. */
export function useTerminalCheckout(workflowId: string, branchId: number) {
  const router = useRouter();
  const client = useQueryClient();
  const { businessId, request } = useTerminalRequest();
  const userId = useAuth().user?.id;
  const { clearDraft } = useSaleDraftClear();
  const { busy, error, run, running } = useTerminalAction();
  const native = getBankTerminalRuntimeAvailability().transportAvailable;
  const isMounted = useIsMounted();
  /** True once this page has ended the checkout, so that `leave` has nothing left to do. */
  const hasEnded = useRef(false);
  const [chosenId, choose] = useState("");
  const [typed, setTyped] = useState({ amount: "", of: Number.NaN });

  const isBranch = branchId > 0;
  const till = { businessId, branchId, request };
  const serviceNow = () => serviceOf(till);
  const queryKey = ["bank-terminals", businessId, "workflow", workflowId];
  const checkoutQuery = useQuery({
    queryKey,
    queryFn: async () => {
      await afterRelease(workflowId);
      return readSaleCheckout(till, workflowId);
    },
    retry: false,
    // No cache: leaving the page may end the checkout, so data from an earlier visit may be outdated.
    gcTime: 0,
    enabled: native && businessId !== null && isBranch && workflowId !== "",
  });
  const { workflow, attempts = [] } = checkoutQuery.data ?? {};
  const checkout = workflow?.checkout;
  const terminalQuery = useTerminalQuery(
    `/bank-terminals/runtime?branchId=${branchId}&channel=mobile`,
    bankTerminalListSchema,
    isBranch,
  );

  useEffect(() => {
    if (!native || businessId === null || !isBranch) return;
    let isOpen = true;
    getMobileTerminalService(businessId, branchId)
      .then((service) => service.defaultTerminal(userId === undefined ? "" : String(userId)))
      .then((remembered) => {
        if (isOpen && remembered) choose((chosen) => chosen || remembered);
      })
      // Ignore errors, because the user can still choose a terminal.
      .catch(() => {});
    return () => {
      isOpen = false;
    };
  }, [native, businessId, branchId, isBranch, userId]);

  const { remaining, ...summary } = terminalPaymentSummary(checkout, attempts, []);
  /**
   * True while the outcome of a payment is unknown. Also true until the current attempts are loaded, because one of
   * them may be in progress or may have succeeded.
   */
  const unresolved = summary.unresolved || !checkoutQuery.isSuccess || checkoutQuery.isFetching;
  // `remaining` changes once a card has paid. The typed amount has then been collected, so propose the new `remaining`.
  const amount = typed.of === remaining ? typed.amount : String(remaining);
  const terminals = terminalQuery.data?.items;
  const terminal = pickTerminal((terminals ?? []).filter(isUsableHere), chosenId);

  // While `unresolved` is true, `remaining` may include money that has already been paid, so report no debt.
  const takeOver = (finished: TerminalCheckoutWorkflow) =>
    takeOverOutcome(till, finished, unresolved ? 0 : remaining, clearDraft);

  /** Records the card payments on the order, which the service first creates for a new sale. Returns the order's id. */
  const finish = async (workflow?: TerminalCheckoutWorkflow) => {
    const service = await serviceNow();
    const checkout = workflow?.checkout;
    if (!checkout) throw new Error(tm.empty);
    const order = await service.finalize(workflow);
    // This checkout was read before its order existed, so the order's id is added.
    if (checkout.kind === "NEW_SALE")
      await takeOver({ ...workflow, checkout: { ...checkout, resultingOrderId: order.id } });
    else await service.acknowledgeCompletion(workflow);
    void refetchOrderQueries(client, order.id);
    return order.id;
  };

  const steps: Record<CheckoutAction, () => Promise<void>> = {
    abandon: async () => {
      await (await serviceNow()).cancelCreation(workflowId);
      hasEnded.current = true;
      if (sale().terminalWorkflowId === workflowId) sale().freezeForTerminal(null);
      router.replace("/bank-terminals/pending");
    },
    collect: async () => {
      const service = await serviceNow();
      if (!checkout) throw new Error(tm.empty);
      if (!terminal) throw new Error(tm.branchRequired);
      // The button is disabled while `unresolved`, but its dialog may still be open, so check the attempts again.
      const { data } = unresolved ? await checkoutQuery.refetch({ throwOnError: true }) : checkoutQuery;
      const latest = terminalPaymentSummary(checkout, data?.attempts ?? [], []);
      // The user confirmed `amount` earlier. Since then, another phone may have settled a payment in doubt as paid.
      if (latest.unresolved || Number(amount) > latest.remaining) {
        throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
      }
      // Remember this terminal, to preselect it next time. If it cannot be saved, collect the money anyway.
      await service.setDefaultTerminal(String(userId), terminal).catch(() => {});
      const reason = reasonOfFailure(await service.collect(checkout, terminal, amount));
      if (reason) throw new Error(reason);
    },
    finalize: async () => {
      const orderId = String(await finish(workflow));
      hasEnded.current = true;
      router.dismissTo({ pathname: "/orders/[orderId]", params: { orderId } });
    },
  };

  const isOpenAgain = () =>
    !isMounted() && Boolean(client.getQueryCache().find({ queryKey, type: "active" }));
  /** Warns if the order's checkout is unfinished. Otherwise, the cashier might collect again what a card has paid. */
  const warnIfUnfinished = async () => {
    const known = await listMobileTerminalWorkflows(businessId ?? "");
    const { request, state } = known.find(({ id }) => id === workflowId) ?? {};
    const isLeft = request?.kind === "EXISTING_ORDER" && state !== "FINALIZED" && !isOpenAgain();
    if (isLeft) Toast.show({ type: "warning", text1: tm.collecting });
  };

  const complete = useEffectEvent((finished: TerminalCheckoutWorkflow) =>
    run(async () => {
      await takeOver(finished);
      void refetchOrderQueries(client, finished.checkout?.resultingOrderId);
    }),
  );
  const isFinished = workflow?.state === "FINALIZED";
  const waiting = isFinished && workflow.completionPending ? workflow : undefined;
  /** The order on which the payment is recorded. Known from the checkout, even if the reply to `finalize` was lost. */
  const paidOrderId = isFinished && !waiting ? checkout?.resultingOrderId : null;
  const [handled, setHandled] = useState<TerminalCheckoutWorkflow>();
  useEffect(() => {
    // Often, the refetch at the end of an action finds the checkout finished. Then wait until the action is done,
    // because `run` ignores new calls until then.
    if (!waiting || busy || waiting === handled || businessId === null) return;
    setHandled(waiting);
    complete(waiting);
  }, [waiting, busy, handled, businessId]);

  return {
    native,
    checkout,
    attempts,
    remaining,
    unresolved,
    isFinished,
    paidOrderId,
    terminals,
    terminal,
    canPurchase: native && canTakePurchases(terminal),
    choose,
    amount,
    setAmount: (amount: string) => setTyped({ amount, of: remaining }),
    busy,
    isLoading: checkoutQuery.isPending,
    error: paidOrderId ? null : (error ?? checkoutQuery.error ?? terminalQuery.error),
    perform: (action: CheckoutAction) => run(steps[action]),
    /**
     * Call this whenever the user leaves the page. For an existing order, it records what cards have paid or, if no
     * card has paid, releases the checkout, so that the order accepts cash again. While a payment is unresolved, it
     * does neither.
     */
    leave: async (isGoingBack = false) => {
      if (checkout?.kind === "NEW_SALE" || isFinished || hasEnded.current) return;
      // A running action may be charging a card, so wait until the action has ended, and then read the checkout again.
      const known = running.current || unresolved ? undefined : checkoutQuery.data;
      await running.current;
      const end = async (known?: SaleCheckout) => {
        // If the user has reopened the checkout in the meantime, they are continuing with it, so do not end it.
        const isTakenOver = isOpenAgain();
        const { workflow, attempts } = known ?? (await readSaleCheckout(till, workflowId));
        const { collected, unresolved } = terminalPaymentSummary(workflow.checkout, attempts, []);
        const isOrder = workflow.request.kind === "EXISTING_ORDER" && workflow.state === "OPEN";
        if (isTakenOver || !isOrder || unresolved) return;
        await (collected > 0 ? finish(workflow) : giveUpCheckout(await serviceNow(), workflowId));
        hasEnded.current = true;
      };
      await run(async () => {
        // The payment may be recorded although the reply was lost, so the second try reads the checkout again.
        const ending = endCheckout(workflowId, () => end(known).catch(() => end()));
        // Wait for `ending` before warning, but only for some seconds, because a dead connection takes minutes to fail.
        await afterRelease(workflowId);
        if (isGoingBack) await warnIfUnfinished();
        await ending;
      });
    },
    reload: () => {
      setHandled(undefined);
      if (native) checkoutQuery.refetch();
      if (isBranch) terminalQuery.refetch();
    },
  };
}
