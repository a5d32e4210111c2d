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

/** The operations on a checkout, until the app has processed its outcome, and on the user's default terminal. */
export function checkoutOperations(
  context: TerminalServiceContext,
  { sync, cancel }: Pick<PaymentOperations, "sync" | "cancel">,
) {
  const { businessId, branchId, request, state, runtime, payment } = context;
  const keyOf = (workflowId: string) => localStateKeys.workflow(businessId, workflowId);
  const read = (workflowId: string) => state.get<TerminalCheckoutWorkflow>(keyOf(workflowId));
  const change = (workflowId: string, changes: Partial<TerminalCheckoutWorkflow>) =>
    state.merge<TerminalCheckoutWorkflow>(keyOf(workflowId), workflowId, changes);
  // Calls of `settleAttempts` must not overlap: a screen may load a checkout while it is being finalized, and both
  // calls would write to the journal.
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
    // For a new sale that is still open, the sale screen settles the attempts, after it has loaded them all.
    const isOrderAtRest = checkout.kind === "EXISTING_ORDER" && !payment.isRunning;
    if (isOrderAtRest || isOver) await settleInTurn(() => settleAttempts(checkout));
    if (checkout.state === "ABANDONED") await retireAbandoned(checkout);
    if (isOver || !payment.isRunning) await freeTerminals(checkout);
    // If another call finalized the checkout while this response was delayed, do not reopen it.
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
   * Settles the checkout's open attempts in this phone's journal. Otherwise, they would stay open forever after the
   * reply that ended the checkout was lost, or after staff settled a payment on another phone.
   */
  async function settleAttempts({ id, state }: TerminalCheckout) {
    const unresolved = await runtime.journal.listUnresolved();
    const open = unresolved.filter(
      ({ intent, bankState, coordinationState }) =>
        intent.checkoutId === id &&
        // In an abandoned checkout, `retireAbandoned` closes unsent attempts without asking the service.
        !(state === "ABANDONED" && bankState === "PREPARED") &&
        // While the checkout is open, there is nothing left to do for a paid attempt whose terminal is free.
        !(state === "OPEN" && isSettledBankState(bankState) && coordinationState === "RELEASED"),
    );
    if (open.length === 0) return;
    const path = `/terminal-payment-attempts?checkoutId=${id}`;
    const { items } = await request(path, terminalAttemptListSchema);
    for (const local of open) {
      const known = items.find((attempt) => attempt.id === local.intent.attemptId);
      // The service has no record of this attempt, so it was never sent to the terminal: `retireAbandoned` closes it.
      if (state === "ABANDONED" && !known) continue;
      const isSettled = await settleAttempt(local, known);
      // Throw, so that the checkout is not stored as ended. Otherwise, no screen would load it again, and the terminal
      // would stay reserved.
      if (state !== "OPEN" && !isSettled) throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
    }
  }

  /**
   * Settles an attempt as far as possible. Returns false if the attempt still reserves the terminal, but a retry may
   * free it. Until then, the next customer cannot pay on this terminal, and the user cannot sign out.
   */
  async function settleAttempt({ intent, bankState }: TerminalAttempt, known?: TerminalServerAttempt) {
    const { attemptId } = intent;
    // Cancel a payment that was never sent to the terminal, even if the service has no record of it. If the attempt is
    // already cancelled on this phone, the app exited while discarding it, before the terminal was freed.
    if (bankState === "PREPARED" || (bankState === "CANCELLED" && !known)) {
      // The operation in progress may be sending this very payment.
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
        // This error has two causes. If the service has no result yet, `recover` below sends it the terminal's result.
        // If staff have entered a result that contradicts the terminal's, only people can resolve that, so do not keep
        // the checkout open.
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
        // As in `settleAttempts`: throw, so that the checkout is not stored as ended while the terminal is reserved.
        if (coordinationState !== "RELEASED") throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
      } else await retirePreparedAttempt(attempt, runtime.journal, state);
    }
  }

  /**
   * Removes guards without an attempt, which would keep the terminal reserved. They are left behind if the app crashes,
   * or the disk is full, after the guard was stored but before the attempt was.
   */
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
