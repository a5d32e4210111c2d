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
import {
  afterRelease,
  endCheckout,
  releaseTerminalPayment,
} from "@/features/bank-terminals/payment/release-payment";
import { canTakePurchases, pickTerminal } from "@/features/bank-terminals/payment/terminal-options";
import { getBankTerminalRuntimeAvailability } from "@/features/bank-terminals/runtime";
import { getMobileTerminalService } from "@/features/bank-terminals/service";
import { isUsableHere, type TerminalCheckoutWorkflow } from "@/features/bank-terminals/service-context";
import { refetchOrderQueries } from "@/features/orders/refresh";
import { Toast } from "@/ui/toast";
import { useIsHere } from "@/ui/use-is-here";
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

/** One checkout on the shop's card terminals: what is known of it, and the ways forward. */
export function useTerminalCheckout(workflowId: string, branchId: number) {
  const router = useRouter();
  const client = useQueryClient();
  const { businessId, request } = useTerminalRequest();
  const userId = useAuth().user?.id;
  const { clearDraft } = useSaleDraftClear();
  const { busy, error, run, running } = useTerminalAction();
  const native = getBankTerminalRuntimeAvailability().transportAvailable;
  const isHere = useIsHere();
  /** Nothing is left to do for whoever leaves the page. */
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
    // What was known before may be on its way out.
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
      // Nothing is lost: the user chooses the terminal.
      .catch(() => {});
    return () => {
      isOpen = false;
    };
  }, [native, businessId, branchId, isBranch, userId]);

  const { remaining, ...summary } = terminalPaymentSummary(checkout, attempts, []);
  /** Until the attempts are known as they are now, one of them may be under way, or have paid. */
  const unresolved = summary.unresolved || !checkoutQuery.isSuccess || checkoutQuery.isFetching;
  // Once a card has paid, what was typed has been collected.
  const amount = typed.of === remaining ? typed.amount : String(remaining);
  const terminals = terminalQuery.data?.items;
  const terminal = pickTerminal((terminals ?? []).filter(isUsableHere), chosenId);

  // Attempts that are still being read may lack what has been paid since.
  const takeOver = (finished: TerminalCheckoutWorkflow) =>
    takeOverOutcome(till, finished, unresolved ? 0 : remaining, clearDraft);

  /** The service puts on the order what the cards have paid. */
  const finish = async (workflow?: TerminalCheckoutWorkflow) => {
    const service = await serviceNow();
    const checkout = workflow?.checkout;
    if (!checkout) throw new Error(tm.empty);
    const order = await service.finalize(workflow);
    // The checkout at hand does not know of its order yet.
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
      // The next order begins with it. Where that cannot be kept, the money is taken all the same.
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

  const isOpenAgain = () => !isHere() && Boolean(client.getQueryCache().find({ queryKey, type: "active" }));
  /** Whoever goes back to an order would take what its card has paid once more. */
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
  /** The order that the money stands on, also when the reply that told of it was lost. */
  const paidOrderId = isFinished && !waiting ? checkout?.resultingOrderId : null;
  const [handled, setHandled] = useState<TerminalCheckoutWorkflow>();
  useEffect(() => {
    // Often the reads at the end of an action bring the news: it is this one's turn when that one is done.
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
    /** An order gets what a card has paid of it, else it takes cash again, whichever way the user goes. */
    leave: async (isGoingBack = false) => {
      if (checkout?.kind === "NEW_SALE" || isFinished || hasEnded.current) return;
      // While something runs, a card may be paying: the page has to wait for it, and to read what came of it.
      const known = running.current || unresolved ? undefined : checkoutQuery.data;
      await running.current;
      const end = async (known?: SaleCheckout) => {
        // Whoever opened it again goes on with it there.
        const isTakenOver = isOpenAgain();
        const { workflow, attempts } = known ?? (await readSaleCheckout(till, workflowId));
        const { collected, unresolved } = terminalPaymentSummary(workflow.checkout, attempts, []);
        const isOrder = workflow.request.kind === "EXISTING_ORDER" && workflow.state === "OPEN";
        if (isTakenOver || !isOrder || unresolved) return;
        await (collected > 0 ? finish(workflow) : releaseTerminalPayment(await serviceNow(), workflowId));
        hasEnded.current = true;
      };
      await run(async () => {
        // The service may have recorded the payment although its reply was lost: the second run reads the checkout anew.
        const ending = endCheckout(workflowId, () => end(known).catch(() => end()));
        // Not longer: a silent line takes minutes to fail.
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
