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
  /** True once this page has ended the checkout: `leave` then has nothing left to do. */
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
      // Ignored: the user can choose the terminal.
      .catch(() => {});
    return () => {
      isOpen = false;
    };
  }, [native, businessId, branchId, isBranch, userId]);

  const { remaining, ...summary } = terminalPaymentSummary(checkout, attempts, []);
  /** Also true until the current attempts are loaded: one of them may be in progress, or may already have paid. */
  const unresolved = summary.unresolved || !checkoutQuery.isSuccess || checkoutQuery.isFetching;
  // `remaining` changes once a card has paid: then drop the typed amount, which has been collected.
  const amount = typed.of === remaining ? typed.amount : String(remaining);
  const terminals = terminalQuery.data?.items;
  const terminal = pickTerminal((terminals ?? []).filter(isUsableHere), chosenId);

  // While the attempts are still loading, `remaining` may include money that has been paid since: report no debt.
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
      // While `unresolved`, the button is disabled, but its dialog may still be open: recheck for payments in doubt.
      const { data } = unresolved ? await checkoutQuery.refetch({ throwOnError: true }) : checkoutQuery;
      const latest = terminalPaymentSummary(checkout, data?.attempts ?? [], []);
      // The user confirmed `amount` earlier. Since then, another phone may have settled a payment in doubt as paid.
      if (latest.unresolved || Number(amount) > latest.remaining) {
        throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
      }
      // Preselects this terminal for the next order. If that cannot be saved, collect the money anyway.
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
  /** Warns on going back to an order, or the cashier might collect again what a card has already paid. */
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
    // Often an action's own refetch finds the checkout finished, but `run` ignores calls until that action is done.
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
     * Call this whenever the user leaves the page. For an existing order, it records what cards have paid, or else
     * releases the checkout, so that the order accepts cash again. While a payment is unresolved, it does neither.
     */
    leave: async (isGoingBack = false) => {
      if (checkout?.kind === "NEW_SALE" || isFinished || hasEnded.current) return;
      // A running action may be charging a card: wait until it has ended, then read the checkout again.
      const known = running.current || unresolved ? undefined : checkoutQuery.data;
      await running.current;
      const end = async (known?: SaleCheckout) => {
        // If the user has reopened the checkout in the meantime, they are continuing with it: do not end it.
        const isTakenOver = isOpenAgain();
        const { workflow, attempts } = known ?? (await readSaleCheckout(till, workflowId));
        const { collected, unresolved } = terminalPaymentSummary(workflow.checkout, attempts, []);
        const isOrder = workflow.request.kind === "EXISTING_ORDER" && workflow.state === "OPEN";
        if (isTakenOver || !isOrder || unresolved) return;
        await (collected > 0 ? finish(workflow) : giveUpCheckout(await serviceNow(), workflowId));
        hasEnded.current = true;
      };
      await run(async () => {
        // The payment may be recorded although the reply was lost: the second try reads the checkout again.
        const ending = endCheckout(workflowId, () => end(known).catch(() => end()));
        // Delay the warning until `ending` is done, but only for some seconds: a dead connection takes minutes to fail.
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
