/*
 * Carries out payments, recoveries, cancellations, refund preparation, connection tests and
 * ownership transfers for bank terminals. An attempt lives in three places: the journal, the local
 * state and the service. A new payment is stored in the local state, then the journal, then
 * announced to the service, and only after that handed to the runtime, so an interruption leaves
 * enough to resume from. `collect` and `recover` exclude each other through the flag in the shared
 * `payment` object, while `cancel` stays callable during either. Steps that tell the service that
 * the transport is closed first have the native module confirm it.
 */
import { isRefused } from "@/core/http/reply";
import {
  remainingAmount,
  terminalAmountRial,
  terminalRialToCheckoutAmount,
} from "@/domain/terminals/amounts";
import { isSettledBankState, newTerminalAttempt, type TerminalAttempt } from "@/domain/terminals/attempt";
import { configurationOf, probeConfigurationOf } from "@/domain/terminals/configuration";
import {
  TerminalPaymentError,
  type TerminalPaymentIntent,
  validatePaymentIntent,
} from "@/domain/terminals/intent";
import { bankTerminalProtocols } from "@/domain/terminals/protocols";
import {
  type BankTerminal,
  bankTerminalSchema,
  type TerminalCheckout,
  type TerminalServerAttempt,
  terminalAttemptSchema,
  terminalHandoffPreviewSchema,
  terminalHandoffRedemptionSchema,
  terminalOwnershipSchema,
  terminalRefundResolutionSchema,
} from "@/domain/terminals/records";
import type { RefundProofInput } from "@/domain/terminals/refund-proof";
import {
  acceptTerminalServerFinal,
  type CancelPreparationRequest,
  cancelOnlineTerminalPreparation,
  resendRejectedReport,
  type TerminalPrepareRequest,
} from "./coordinator";
import type { PaymentGuard } from "./guard";
import type { SqliteBankTerminalJournal } from "./journal";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import {
  attemptEventId,
  checkedAttempt,
  mobileCoordinationError,
  mobileOnlineTerminalRemote,
} from "./mobile-coordinator";
import {
  newTerminalId,
  requestBankTerminalNetworkPermission,
  requireBankTerminalNativeModule,
} from "./native-module";
import { assertTerminalOperationActive } from "./operation-signal";
import { TerminalReconciliationQueue, TerminalRefundProofQueue } from "./proof-queues";
import type { TerminalRequest } from "./request";
import { mayHaveBeenSent, retirePreparedAttempt } from "./retire-attempt";
import {
  isUsableHere,
  type TerminalCheckoutWorkflow,
  type TerminalServiceContext,
  workflowsOfCheckout,
} from "./service-context";
import { terminalRun } from "./terminal-run";

/**
 * The native module is looked up at each call, so the operations can be created without it. The
 * missing module is reported only when the check runs.
 */
const confirmClosed = () => requireBankTerminalNativeModule().confirmQuiescence();

/**
 * Turns an unconfirmed close into an error. The caller can choose the code, as
 * `acknowledgeTransfer` does to report the same condition as unresolved work.
 */
async function assertSocketsClosed(code = "BANK_TERMINAL_SOCKET_UNCONFIRMED") {
  if (!(await confirmClosed())) throw new Error(code);
}

async function assertNetworkPermission() {
  if (!(await requestBankTerminalNetworkPermission())) throw new Error("LOCAL_NETWORK_PERMISSION_DENIED");
}

/** Cancels an attempt that was never sent to the terminal, both on the service and on this phone. */
export function cancelPreparedTerminalAttempt({
  local,
  staged,
  journal,
  state,
  request,
  businessId,
}: {
  local: TerminalAttempt;
  /**
   * The request body that was stored before the service was first asked. Without it, `cancel` does
   * not take this path.
   */
  staged: TerminalPrepareRequest;
  journal: SqliteBankTerminalJournal;
  state: TerminalLocalState;
  request: TerminalRequest;
  businessId: string;
}) {
  const { attemptId } = local.intent;
  return cancelOnlineTerminalPreparation({
    local,
    staged,
    journal,
    businessId,
    confirmClosed,
    remote: mobileOnlineTerminalRemote(request),
    eventId: attemptEventId,
    error: mobileCoordinationError,
    // Stored under its own key because `recover` looks for it: a cancelled attempt that still has
    // this entry goes through `cancel` again instead of being prepared anew.
    stage: (body) => state.claim(localStateKeys.cancelPrepare(attemptId), attemptId, body),
    complete: () => retirePreparedAttempt(local, journal, state),
  });
}

export type PaymentOperations = ReturnType<typeof paymentOperations>;

/** The operations on terminals and payment attempts. Those on whole checkouts are in `checkoutOperations`. */
export function paymentOperations(context: TerminalServiceContext) {
  // `payment` must stay the same object that the context holds, because `exclusively` changes it
  // in place and `cancel` reads the signal from it.
  const { businessId, branchId, executor, request, state, runtime, payment } = context;
  const { journal } = runtime;
  const queueParts = { state, businessId, request, newId: newTerminalId };
  const refundProofs = new TerminalRefundProofQueue(queueParts);
  const reconciliations = new TerminalReconciliationQueue(queueParts);
  const attemptPath = (attemptId: string) => `/terminal-payment-attempts/${attemptId}`;
  const prepareRequestOf = (attemptId: string) =>
    state.get<TerminalPrepareRequest>(localStateKeys.prepare(attemptId));

  // Loads an attempt from this phone's journal. An attempt without an entry there is treated as
  // the work of another executor, so its callers stop before they contact the service.
  async function ownAttempt(attemptId: string) {
    const attempt = await journal.read(attemptId);
    if (!attempt) throw new Error("BANK_TERMINAL_OTHER_EXECUTOR");
    return attempt;
  }

  // Runs one operation at a time and refuses a second one instead of queuing it. Nothing is
  // awaited between testing and setting the flag, so two calls cannot both pass. An operation must
  // not call `exclusively` again, or it would find itself busy.
  async function exclusively<T>(signal: AbortSignal | undefined, operation: () => Promise<T>) {
    if (payment.isRunning) throw new Error("BANK_TERMINAL_BUSY");
    assertTerminalOperationActive(signal);
    Object.assign(payment, { isRunning: true, signal });
    try {
      // The `await` keeps the flag set until the operation has ended. Returning the bare promise
      // would run `finally` at once.
      return await operation();
    } finally {
      Object.assign(payment, { isRunning: false, signal: undefined });
    }
  }

  // Used for the first announcement and for repeats by `recover`. Both send the stored body, whose
  // idempotency key is the attempt id, so a repeat is recognisable as the same request.
  async function prepare(body: TerminalPrepareRequest, intent: TerminalPaymentIntent) {
    const prepared = await request("/terminal-payment-attempts/prepare", terminalAttemptSchema, body);
    checkedAttempt(prepared, intent, businessId);
  }

  /**
   * Throws if the customer no longer owes this amount, according to the checkout and this phone's journal. This
   * prevents a double charge from a page that was loaded before the service knew of the last payment. Payments in doubt
   * do not count as paid, because another phone may have settled them as unpaid.
   */
  async function assertStillOwed(checkout: TerminalCheckout, amountRial: number) {
    const { id, totalAmount, initialCollectedAmount, currencyCode } = checkout;
    const paid = (await journal.listUnresolved()).filter(
      ({ intent, bankState }) => intent.checkoutId === id && bankState === "SUCCEEDED",
    );
    // The new amount is counted together with the journal's successful ones, all converted from
    // rial to the checkout currency. With a total of 100 TMN, 30 collected initially and 500 rial
    // (50 TMN) in the journal, a new 200 rial leaves 0 and passes, but 300 rial leaves -10 and
    // throws.
    const parts = [amountRial, ...paid.map(({ intent }) => intent.amountRial)].map((rial) =>
      String(terminalRialToCheckoutAmount(rial, currencyCode)),
    );
    if (remainingAmount(totalAmount, [initialCollectedAmount, ...parts]) < 0) {
      throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
    }
  }

  // Takes one payment. Everything that can be refused without a trace is checked first, because
  // from the first `claim` on, each failure leaves records that must be retired or recovered.
  async function collect(
    checkout: TerminalCheckout,
    terminal: BankTerminal,
    amount: string,
    signal?: AbortSignal,
  ) {
    return exclusively(signal, async () => {
      if (!executor.active) throw new Error("BANK_TERMINAL_EXECUTOR_REVOKED");
      const revision = terminal.currentRevision;
      // No match gives undefined, and the optional chain below reports that with the same error as
      // a protocol that cannot make purchases.
      const adapter = bankTerminalProtocols.find(({ id }) => id === revision.protocolProfileId);
      const amountRial = terminalAmountRial(amount, checkout.currencyCode);
      if (!adapter?.capabilities.purchase) throw new TerminalPaymentError("PROFILE_UNAVAILABLE");
      await assertNetworkPermission();
      const isOurs = [checkout, terminal].every(
        (record) => record.businessId === businessId && record.branchId === branchId,
      );
      if (!isOurs || !isUsableHere(terminal)) throw new Error("BANK_TERMINAL_CONFIGURATION_CHANGED");
      const workflows = await workflowsOfCheckout(context, checkout.id);
      // `prepareRefund` sets this flag, so a sale whose refund has begun accepts no further card
      // payment.
      if (workflows.some(({ postingPaused }) => postingPaused)) {
        throw new Error("BANK_TERMINAL_POSTING_PAUSED");
      }
      // If the checkout was closed while a slow connection delayed this payment, no screen would show the outcome.
      if (workflows.some(({ state }) => state === "FINALIZED"))
        throw new Error("BANK_TERMINAL_CHECKOUT_CLOSED");
      await assertStillOwed(checkout, amountRial);

      // This id also becomes the request reference, the idempotency key and the token of the
      // terminal's guard, which ties all the records of one attempt together.
      const attemptId = await newTerminalId();
      const intent: TerminalPaymentIntent = {
        ...configurationOf(terminal.id, revision, executor.id),
        attemptId,
        checkoutId: checkout.id,
        paymentPartId: await newTerminalId(),
        amountRial,
        currency: "IRR",
        requestReference: attemptId,
      };
      // Validate before the terminal is reserved, because a payment that cannot be sent must not block the terminal.
      validatePaymentIntent(intent);
      adapter.assertPurchaseAllowed(intent, { businessId, platform: "android" });
      await resendRejectedReport(terminal.id);
      // Carries the amount twice: as entered in the checkout currency and converted to rial. For
      // 1234.5 TMN, `rialAmount` is "12345".
      const body: TerminalPrepareRequest = {
        attemptId,
        checkoutId: checkout.id,
        paymentPartId: intent.paymentPartId,
        bankTerminalId: terminal.id,
        executorId: executor.id,
        expectedRevision: revision.revision,
        idempotencyKey: attemptId,
        amount,
        currencyId: checkout.currencyId,
        rialAmount: String(amountRial),
      };
      const guard: PaymentGuard = {
        token: attemptId,
        terminalId: terminal.id,
        kind: "PAYMENT",
        businessId,
        checkoutId: checkout.id,
      };
      // The guard is filed under the terminal and the body under the attempt. Both come before the
      // journal entry, so an attempt found there has the body that `recover` and `cancel` need.
      // While a guard exists, `acknowledgeTransfer` refuses to give up a terminal.
      await state.claim(localStateKeys.guard(terminal.id), attemptId, guard);
      await state.claim(localStateKeys.prepare(attemptId), attemptId, body);
      const attempt = newTerminalAttempt(intent, new Date().toISOString());
      // A failed insert ends the payment before the service hears of it, since an attempt without
      // a journal entry could not be recovered here.
      if (!(await journal.insert(attempt))) throw new Error("BANK_TERMINAL_JOURNAL_CONFLICT");
      // Only a refusal retires the attempt. After other failures, such as a lost reply, the
      // service may have stored it, so the local records stay and `recover` later cancels the
      // prepared attempt.
      await prepare(body, intent).catch(async (error) => {
        // The service keeps no record of an attempt that it rejects, for example because another phone uses the
        // terminal, so the attempt only has to be closed on this phone.
        if (isRefused(error.cause)) await retirePreparedAttempt(attempt, journal, state);
        throw error;
      });
      // Last chance to stop before the runtime takes over. An abort here leaves the attempt
      // prepared, which `recover` resolves by cancelling it.
      assertTerminalOperationActive(signal);
      return runtime.collect(intent, signal);
    });
  }

  // Brings an interrupted attempt to a conclusion. One that is still prepared is cancelled rather
  // than sent, so recovery does not start a charge that had not begun.
  async function recover(attemptId: string, signal?: AbortSignal) {
    return exclusively(signal, async () => {
      const { intent, bankState } = await ownAttempt(attemptId);
      const body = await prepareRequestOf(attemptId);
      // PREPARED leads to `cancel`, and so does CANCELLED with a stored cancellation. CANCELLED
      // without one is announced again, so that the service has a record for the request below to
      // read.
      if (body && (bankState === "PREPARED" || bankState === "CANCELLED")) {
        const cancellation = await state.get<CancelPreparationRequest>(
          localStateKeys.cancelPrepare(attemptId),
        );
        if (cancellation || bankState === "PREPARED") return cancel(attemptId);
        await prepare(body, intent);
      }
      const remote = await request(attemptPath(attemptId), terminalAttemptSchema);
      checkedAttempt(remote, intent, businessId);
      // A result that the service already considers settled goes into the journal first, so the
      // runtime starts from it.
      if (isSettledBankState(remote.bankState)) await sync(remote);
      return runtime.recover(attemptId, signal);
    });
  }

  // Chooses between withdrawing an attempt that was never sent and asking the engine to stop one
  // that may have been. It does not use `exclusively`, because it has to work while `collect` is
  // running and is also called from within `recover`.
  async function cancel(attemptId: string): Promise<TerminalAttempt> {
    const local = await journal.read(attemptId);
    const staged = await prepareRequestOf(attemptId);
    // The journal's state alone is not enough: an observed bank result, a receipt or any sign of
    // sending rules out the simple withdrawal. The stored signs are read last, only if the other
    // conditions hold.
    const isUnsent =
      (local?.bankState === "PREPARED" || local?.bankState === "CANCELLED") &&
      !local.bankObservedAt &&
      !local.receipt &&
      !(await mayHaveBeenSent(local, state));
    if (local && staged && isUnsent) {
      // One run in flight is accepted. With two or more, the cancellation stops before any record
      // is changed.
      if (terminalRun().inFlight > 1) throw new Error("BANK_TERMINAL_CONTEXT_BUSY");
      return cancelPreparedTerminalAttempt({ local, staged, journal, state, request, businessId });
    }
    const requested = await runtime.engine.requestCancel(attemptId);
    // `recover` frees the terminal if the payment is settled. If its outcome is still unknown after the cancel request,
    // `recover` asks the terminal for it, or throws an error that tells the user what to do.
    const hasStopped = isSettledBankState(requested.bankState) || requested.bankState === "UNKNOWN";
    // This is the runtime's `recover`, not the function above, which would refuse as busy during a
    // payment. The signal is that of the exclusive operation under way, or undefined if there is
    // none.
    return hasStopped ? runtime.recover(attemptId, payment.signal) : requested;
  }

  /** Updates this phone's attempt with the service's final result, and deletes stored proofs that are then obsolete. */
  async function sync(remote: TerminalServerAttempt) {
    // Attempts that are not in this journal are skipped silently, unlike in `ownAttempt`, so
    // callers may pass any attempt that the service returns.
    if (!(await journal.read(remote.id))) return;
    await acceptTerminalServerFinal({
      remote,
      journal,
      businessId,
      confirmClosed,
      error: mobileCoordinationError,
    });
    // Reached only once the result has been accepted. If that throws, the stored cancellation and
    // proofs are kept.
    if (isSettledBankState(remote.bankState)) {
      await state.remove(localStateKeys.cancelPrepare(remote.id), remote.id);
      await reconciliations.forgetDelivered(remote);
      if (remote.postingState === "RESOLVED_WITHOUT_ORDER" && remote.receipt) {
        // If this fails, the proof can still be sent again from the refund screen.
        await refundProofs.forgetDelivered(remote.receipt.id).catch(() => {});
      }
    }
  }

  // Tells the service that this phone no longer talks to the terminal about the attempt. The
  // sockets are checked first because the request states that they are closed, and the event id is
  // derived from the attempt, so a repeat sends the same one.
  async function stopForReconciliation(attemptId: string) {
    const { intent } = await ownAttempt(attemptId);
    await assertSocketsClosed();
    const stopped = await request(`${attemptPath(attemptId)}/transport-stopped`, terminalAttemptSchema, {
      eventId: `${attemptId}:transport-stopped`,
      transportClosed: true,
    });
    checkedAttempt(stopped, intent, businessId);
  }

  /** Prepares the refund of a card payment whose sale is not an order yet, and keeps the sale from becoming one. */
  async function prepareRefund(attemptId: string) {
    const { intent, bankState } = await ownAttempt(attemptId);
    if (bankState !== "SUCCEEDED") throw new Error("BANK_TERMINAL_NOT_CHARGED");
    await assertSocketsClosed();
    const remote = await request(attemptPath(attemptId), terminalAttemptSchema);
    const { receipt, postingState } = checkedAttempt(remote, intent, businessId);
    // A refund without an order needs a receipt that is not yet linked to a transaction. Once the
    // sale is posted, this path is closed.
    if (!receipt || receipt.paymentTransactionId !== null || postingState === "POSTED") {
      throw new Error("BANK_TERMINAL_RECEIPT_ALREADY_POSTED");
    }
    const [workflow] = await workflowsOfCheckout(context, intent.checkoutId);
    if (workflow?.request.kind !== "NEW_SALE") throw new Error("BANK_TERMINAL_WORKFLOW_MISSING");
    // The pause is stored on the phone before the service is told, so `collect` already refuses
    // new payments for this checkout. If a later request fails, the pause remains, and calling
    // again repeats the requests with the same event id and idempotency key.
    await state.merge<TerminalCheckoutWorkflow>(
      localStateKeys.workflow(businessId, workflow.id),
      workflow.id,
      { postingPaused: true },
    );
    await request(`${attemptPath(attemptId)}/posting-quiesce`, terminalAttemptSchema, {
      eventId: `${attemptId}:posting-paused`,
      postingPaused: true,
      outboxDrained: true,
      localOrderAbsent: true,
    });
    const path = `/terminal-bank-receipts/${receipt.id}/refund-resolution`;
    return request(path, terminalRefundResolutionSchema, { idempotencyKey: `${receipt.id}:refund-prepare` });
  }

  async function probe(terminal: BankTerminal) {
    if (!executor.active) throw new Error("BANK_TERMINAL_EXECUTOR_REVOKED");
    if (terminal.businessId !== businessId || terminal.branchId !== branchId) {
      throw new Error("BANK_TERMINAL_CONTEXT_CONFLICT");
    }
    await assertNetworkPermission();
    // Read from the context at the time of the call, not when the operations are created, so a
    // coordinator that has since gone is noticed.
    if (!context.mobileCoordinator) throw new Error("BANK_TERMINAL_RUNTIME_CLOSED");
    const configuration = probeConfigurationOf(terminal.id, terminal.currentRevision, executor.id);
    return context.mobileCoordinator.probe(runtime.engine, configuration);
  }

  // Maps each handoff token to the event id of its first redemption. Trying again after a lost
  // reply thus sends the same id. The map lives in memory, one for each call of
  // `paymentOperations`.
  const redemptions = new Map<string, string>();

  async function redeemProbe(handoffToken: string) {
    const token = handoffToken.trim();
    const eventId = redemptions.get(token) ?? (await newTerminalId());
    redemptions.set(token, eventId);
    const redemption = await request("/terminal-handoffs/redeem", terminalHandoffRedemptionSchema, {
      token,
      confirmation: true,
      eventId,
    });
    // The redemption must name this phone's executor, and the terminal must still have the
    // revision that the handoff was made for. Otherwise the test would prove something about
    // another phone or configuration.
    if (redemption.executorId !== executor.id) throw new Error("BANK_TERMINAL_EXECUTOR_PROOF_INVALID");
    const terminal = await request(`/bank-terminals/${redemption.bankTerminalId}`, bankTerminalSchema);
    if (terminal.currentRevision.revision !== redemption.revision) {
      throw new Error("BANK_TERMINAL_CONFIGURATION_CHANGED");
    }
    return probe(terminal);
  }

  // Confirms that this phone lets go of a terminal. Neither list is filtered by `terminalId`, so
  // an open payment or guard of another terminal blocks the transfer as well.
  async function acknowledgeTransfer(terminalId: string, transferId: string, expectedEpoch: number) {
    const unresolved = await journal.listUnresolved();
    const guards = await state.list(localStateKeys.allGuards);
    if (unresolved.length > 0 || guards.length > 0) throw new Error("BANK_TERMINAL_UNRESOLVED");
    await assertSocketsClosed("BANK_TERMINAL_UNRESOLVED");
    await request(`/bank-terminals/${terminalId}/ownership/quiesce`, terminalOwnershipSchema, {
      transferId,
      expectedEpoch,
      transportClosed: true,
      journalDrained: true,
      outboxDrained: true,
      offlineGrantRevoked: true,
    });
  }

  return {
    collect,
    recover,
    cancel,
    sync,
    stopForReconciliation,
    prepareRefund,
    pendingRefundProof: (resolutionId: string) => refundProofs.pending(resolutionId),
    submitRefundProof: (resolutionId: string, proof: RefundProofInput) =>
      refundProofs.submit(resolutionId, proof),
    probe,
    redeemProbe,
    // Trims the token as `redeemProbe` does, so that both send the same text.
    previewProbe: (token: string) =>
      request("/terminal-handoffs/preview", terminalHandoffPreviewSchema, { token: token.trim() }),
    acknowledgeTransfer,
  };
}
