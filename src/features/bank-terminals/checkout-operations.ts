import { isSettledBankState, type TerminalAttempt } from "@/domain/terminals/attempt";
import {
  type BankTerminal,
  type TerminalCheckout,
  type TerminalServerAttempt,
  terminalAttemptListSchema,
  terminalCancelCreationResultSchema,
  terminalCheckoutSchema,
  terminalOrderResultSchema,
} from "@/domain/terminals/records";
import type { TerminalGuard } from "./guard";
import { localStateKeys } from "./local-state-keys";
import { requireBankTerminalNativeModule } from "./native-module";
import { assertTerminalOperationActive } from "./operation-signal";
import type { PaymentOperations } from "./operations";
import { isWithoutMoney } from "./payment/payment-summary";
import { mayHaveBeenSent, retirePreparedAttempt } from "./retire-attempt";
import {
  isUsableHere,
  listWorkflows,
  type TerminalCheckoutRequest,
  type TerminalCheckoutWorkflow,
  type TerminalServiceContext,
} from "./service-context";
import { taskQueue } from "./task-queue";

/** The life of a checkout, from its creation to the sale screen's receipt of the outcome. */
export function checkoutOperations(
  context: TerminalServiceContext,
  { sync, cancel }: Pick<PaymentOperations, "sync" | "cancel">,
) {
  const { businessId, branchId, request, state, runtime, payment } = context;
  const keyOf = (workflowId: string) => localStateKeys.workflow(businessId, workflowId);
  const read = (workflowId: string) => state.get<TerminalCheckoutWorkflow>(keyOf(workflowId));
  const change = (workflowId: string, changes: Partial<TerminalCheckoutWorkflow>) =>
    state.merge<TerminalCheckoutWorkflow>(keyOf(workflowId), workflowId, changes);
  // The screens read a checkout while it is being finished: both would write to the journal.
  const settleInTurn = taskQueue();
  const freeCart = (workflowId: string) => state.remove(localStateKeys.cart(businessId), workflowId);

  async function createCheckout(checkout: TerminalCheckoutRequest, signal?: AbortSignal) {
    assertTerminalOperationActive(signal);
    const id = checkout.idempotencyKey;
    const isNewSale = checkout.kind === "NEW_SALE";
    const workflow: TerminalCheckoutWorkflow = {
      id,
      businessId,
      request: checkout,
      state: "CREATING",
      completionPending: isNewSale,
    };
    const cart = { key: localStateKeys.cart(businessId), owner: id, payload: { workflowId: id } };
    await state.claimMany([{ key: keyOf(id), owner: id, payload: workflow }, ...(isNewSale ? [cart] : [])]);
    return resumeCheckout(id, signal);
  }

  async function resumeCheckout(workflowId: string, signal?: AbortSignal) {
    assertTerminalOperationActive(signal);
    const workflow = await read(workflowId);
    if (workflow?.businessId !== businessId) throw new Error("BANK_TERMINAL_WORKFLOW_MISSING");
    const known = workflow.checkout;
    const checkout = known
      ? await request(`/terminal-checkouts/${known.id}`, terminalCheckoutSchema, undefined, "GET", { signal })
      : await request("/terminal-checkouts", terminalCheckoutSchema, workflow.request, "POST", { signal });
    assertSameCheckout(checkout, workflow.request, branchId);
    const isOver = ["FINALIZED", "REFUNDED", "ABANDONED"].includes(checkout.state);
    // An open sale does so by itself, once it has read everything.
    const isOrderAtRest = checkout.kind === "EXISTING_ORDER" && !payment.isRunning;
    if (isOrderAtRest || isOver) await settleInTurn(() => settleAttempts(checkout));
    if (checkout.state === "ABANDONED") await retireAbandoned(checkout);
    if (isOver || !payment.isRunning) await freeTerminals(checkout);
    // A slow answer may come after the end.
    const latest = await read(workflowId);
    if (latest?.state === "FINALIZED" && !isOver) return latest;
    return change(workflowId, { checkout, state: isOver ? "FINALIZED" : "OPEN" });
  }

  function assertSameCheckout(checkout: TerminalCheckout, asked: TerminalCheckoutRequest, branch: number) {
    const isSame =
      checkout.businessId === businessId && checkout.branchId === branch && checkout.kind === asked.kind;
    if (!isSame) throw new Error("BANK_TERMINAL_CHECKOUT_PROOF_INVALID");
  }

  /**
   * The phone may have missed the reply that told of the end, and staff may have settled a payment on another one: its
   * own attempts would stay open for ever.
   */
  async function settleAttempts({ id, state }: TerminalCheckout) {
    const unresolved = await runtime.journal.listUnresolved();
    const open = unresolved.filter(
      ({ intent, bankState, coordinationState }) =>
        intent.checkoutId === id &&
        // Of a checkout that was given up, what never went out needs no word of the service.
        !(state === "ABANDONED" && bankState === "PREPARED") &&
        // A paid one waits for nothing but the end of its checkout.
        !(state === "OPEN" && isSettledBankState(bankState) && coordinationState === "RELEASED"),
    );
    if (open.length === 0) return;
    const path = `/terminal-payment-attempts?checkoutId=${id}`;
    const { items } = await request(path, terminalAttemptListSchema);
    for (const local of open) {
      const known = items.find((attempt) => attempt.id === local.intent.attemptId);
      const isSettled = await settleAttempt(local, known);
      // Nobody would look after the terminal once the checkout is over: the next read tries again.
      if (state !== "OPEN" && !isSettled) throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
    }
  }

  /** Tells whether the terminal is free for the next customer, and the phone for another user, as far as that can be. */
  async function settleAttempt({ intent, bankState }: TerminalAttempt, known?: TerminalServerAttempt) {
    const { attemptId } = intent;
    // The terminal never got this payment, and the service may not know it either. Cancelled on the phone but unknown
    // to the service: the app exited while it was discarding the payment, which still holds the terminal.
    if (bankState === "PREPARED" || (bankState === "CANCELLED" && !known)) {
      // By now it may be on its way.
      if (payment.isRunning) return false;
      return cancel(attemptId).then(
        () => true,
        () => false,
      );
    }
    if (!known) return true;
    const isDisputed = await sync(known).then(
      () => false,
      (error) => {
        // Staff settled it the other way than the terminal: only people can clear that up, and the phone sells on.
        if (error.message !== "BANK_TERMINAL_CONFLICTING_BANK_EVIDENCE") throw error;
        return true;
      },
    );
    if (!isSettledBankState(known.bankState) && !isSettledBankState(bankState)) return true;
    const { coordinationState } = await runtime.engine.recover(attemptId);
    return isDisputed || coordinationState === "RELEASED";
  }

  async function retireAbandoned(checkout: TerminalCheckout) {
    if (!(await requireBankTerminalNativeModule().confirmQuiescence())) {
      throw new Error("BANK_TERMINAL_SOCKET_UNCONFIRMED");
    }
    for (const attempt of await runtime.journal.listUnresolved()) {
      if (attempt.intent.checkoutId !== checkout.id) continue;
      if (!isWithoutMoney(attempt.bankState)) throw new Error("BANK_TERMINAL_CONFLICTING_SERVER_EVIDENCE");
      if (attempt.bankState === "DECLINED" || (await mayHaveBeenSent(attempt, state))) {
        const { coordinationState } = await runtime.engine.recover(attempt.intent.attemptId);
        // The next read tries again: nobody would look after the terminal once the checkout is over.
        if (coordinationState !== "RELEASED") throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
      } else await retirePreparedAttempt(attempt, runtime.journal, state);
    }
  }

  /** A crash or a full phone between the guard and the journal leaves a guard without an attempt. */
  async function freeTerminals(checkout: TerminalCheckout) {
    for (const guard of await state.list<TerminalGuard>(localStateKeys.allGuards)) {
      const { token, terminalId } = guard;
      const isOfCheckout = guard.kind === "PAYMENT" && guard.checkoutId === checkout.id;
      if (!isOfCheckout || (await runtime.journal.read(token))) continue;
      await state.remove(localStateKeys.guard(terminalId), token);
      await state.remove(localStateKeys.prepare(token), token);
    }
  }

  async function cancelCreation(workflowId: string) {
    const workflow = await read(workflowId);
    const key = localStateKeys.cancelCreation(businessId, workflowId);
    const body = { idempotencyKey: workflowId, eventId: `${workflowId}:cancel-creation` };
    await state.claim(key, workflowId, body);
    const { cancelled, checkout } = await request(
      "/terminal-checkouts/cancel-creation",
      terminalCancelCreationResultSchema,
      body,
    );
    if (cancelled && !checkout) {
      if (workflow) await change(workflowId, { state: "FINALIZED", completionPending: false });
      await freeCart(workflowId);
    } else {
      if (!workflow || !checkout) throw new Error("BANK_TERMINAL_CHECKOUT_PROOF_INVALID");
      assertSameCheckout(checkout, workflow.request, workflow.request.branchId);
      const open = await change(workflowId, { checkout, state: "OPEN" });
      await abandon(open);
      await acknowledgeCompletion(open);
    }
    await state.remove(key, workflowId);
  }

  async function abandon({ id, checkout }: TerminalCheckoutWorkflow) {
    if (!checkout) throw new Error("BANK_TERMINAL_CHECKOUT_MISSING");
    await request(`/terminal-checkouts/${checkout.id}/abandon`, terminalCheckoutSchema, {
      expectedVersion: checkout.version,
    });
    const resumed = await resumeCheckout(id);
    if (resumed.checkout?.state !== "ABANDONED") throw new Error("BANK_TERMINAL_CHECKOUT_NOT_CLOSED");
  }

  async function finalize({ id, checkout }: TerminalCheckoutWorkflow) {
    if (!checkout) throw new Error("BANK_TERMINAL_CHECKOUT_MISSING");
    if ((await read(id))?.postingPaused) throw new Error("BANK_TERMINAL_POSTING_PAUSED");
    const order = await request(`/terminal-checkouts/${checkout.id}/finalize`, terminalOrderResultSchema, {});
    if (!Number.isSafeInteger(order.id)) throw new Error("BANK_TERMINAL_ORDER_PROOF_INVALID");
    await resumeCheckout(id);
    return order;
  }

  async function acknowledgeCompletion({ id }: TerminalCheckoutWorkflow) {
    if ((await read(id))?.state !== "FINALIZED") throw new Error("BANK_TERMINAL_CHECKOUT_NOT_CLOSED");
    await freeCart(id);
    await change(id, { completionPending: false });
  }

  const isUserId = (userId: string) => /^[1-9]\d*$/.test(userId);

  async function defaultTerminal(userId: string) {
    if (!isUserId(userId)) return null;
    return state.get<string>(localStateKeys.defaultTerminal(businessId, userId, branchId));
  }

  async function setDefaultTerminal(userId: string, terminal: BankTerminal) {
    if (!isUserId(userId)) throw new Error("BANK_TERMINAL_USER_REQUIRED");
    if (!isUsableHere(terminal) || terminal.branchId !== branchId) {
      throw new Error("BANK_TERMINAL_CONFIGURATION_CHANGED");
    }
    const key = localStateKeys.defaultTerminal(businessId, userId, branchId);
    await state.claim(key, userId, terminal.id);
    await state.put(key, userId, terminal.id);
  }

  return {
    createCheckout,
    resumeCheckout,
    cancelCreation,
    abandon,
    finalize,
    acknowledgeCompletion,
    workflow: read,
    workflows: () => listWorkflows(context),
    pendingAttempts: () => runtime.journal.listUnresolved(),
    defaultTerminal,
    setDefaultTerminal,
  };
}
