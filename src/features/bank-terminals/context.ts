import { NetworkRequestError } from "@/core/errors";
import { isRefused } from "@/core/http/reply";
import { useBusinessStore } from "@/core/session/business-store";
import { within } from "@/core/within";
import { isSettledBankState } from "@/domain/terminals/attempt";
import type { ReconciliationInput } from "@/domain/terminals/reconciliation-proof";
import {
  type TerminalServerAttempt,
  terminalAttemptSchema,
  terminalExecutorSchema,
} from "@/domain/terminals/records";
import { readBankTerminalCredential } from "./credential";
import { openBankTerminalJournal } from "./journal";
import { terminalErrorMessage } from "./kit/terminal-error-message";
import { openTerminalLocalState, type TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import { getBankTerminalNativeModule, newTerminalId, requireBankTerminalNativeModule } from "./native-module";
import {
  type PendingReconciliationProof,
  type PendingRefundProof,
  TerminalReconciliationQueue,
} from "./proof-queues";
import { createTerminalRequest } from "./request";
import { executorHeaders, getMobileTerminalService } from "./service";
import {
  isUnfinished,
  listWorkflows,
  type TerminalCheckoutWorkflow,
  workflowsOfCheckout,
} from "./service-context";
import { terminalRun } from "./terminal-run";

/** Blocks all terminal operations while `action` runs. Throws if an operation or another `action` is in progress. */
async function changeContext<T>(action: () => Promise<T>): Promise<T> {
  const run = terminalRun();
  if (run.isChangingContext || run.inFlight > 0) throw new Error("BANK_TERMINAL_CONTEXT_BUSY");
  run.isChangingContext = true;
  try {
    await run.service?.service.catch(() => {});
    return await action();
  } finally {
    run.isChangingContext = false;
  }
}

async function closeLiveService() {
  const run = terminalRun();
  await run.closeRuntime?.();
  run.closeRuntime = undefined;
  run.service = undefined;
}

/**
 * Opens the local state. Returns null if this phone cannot have an open card payment of these businesses: either the
 * app has no TCP sockets here, or the file cannot be opened (the disk may be full) and none of the businesses has
 * credentials, without which no payment can start.
 */
async function openStateOf(businessIds: string[]) {
  if (!getBankTerminalNativeModule()) return null;
  try {
    return await openTerminalLocalState();
  } catch (error) {
    const credentials = await Promise.all(businessIds.map(readBankTerminalCredential));
    if (credentials.some((credential) => credential !== null)) throw error;
    return null;
  }
}

/**
 * How long `forgetDeliveredProofs` may delay a sign-out or a change of business or branch on a slow network. Terminals
 * are blocked meanwhile.
 */
const PATIENCE_MS = 4000;

/**
 * Deletes stored proofs (payment results entered by staff) that the service has accepted, but whose reply was lost.
 * Otherwise they would block the sign-out, even if another phone has completed the payment in the meantime.
 */
async function forgetDeliveredProofs(state: TerminalLocalState) {
  const proofs = await state.list<PendingReconciliationProof>(localStateKeys.allReconciliationProofs);
  for (const { businessId, attemptId } of proofs) {
    const queue = await reconciliationQueue(businessId);
    await createTerminalRequest(businessId)(`/terminal-payment-attempts/${attemptId}`, terminalAttemptSchema)
      .then((attempt) => queue.forgetDelivered(attempt))
      .catch(() => {});
  }
}

/**
 * Closes the card payment service before the business or branch changes or the user signs out. Throws if there is
 * unfinished terminal work (a payment, a connection test or an undelivered proof), unless all of it belongs to the
 * business that the user is switching to.
 */
async function drainTerminalContext(targetBusinessId?: string) {
  const { businesses } = useBusinessStore.getState();
  const state = await openStateOf(businesses.map(({ businessId }) => businessId));
  if (!state) return;
  await within(PATIENCE_MS, forgetDeliveredProofs(state), () => {});
  const workflows = await state.list<TerminalCheckoutWorkflow>(localStateKeys.allWorkflows);
  const { allGuards, allRefundProofs, allReconciliationProofs } = localStateKeys;
  const blocking: { businessId: string }[] = workflows.filter(isUnfinished);
  for (const prefix of [allGuards, allRefundProofs, allReconciliationProofs]) {
    blocking.push(...(await state.list<{ businessId: string }>(prefix)));
  }
  const isWorkOfTarget =
    targetBusinessId !== undefined &&
    blocking.length > 0 &&
    blocking.every(({ businessId }) => businessId === targetBusinessId);
  if (isWorkOfTarget) {
    const live = terminalRun().service;
    if (live && live.businessId !== targetBusinessId) await closeLiveService();
    return;
  }
  const carts = await state.list(localStateKeys.allCarts);
  if (blocking.length > 0 || carts.length > 0) throw new Error("BANK_TERMINAL_UNRESOLVED_CHECKOUT");
  await closeLiveService();
}

/** Runs `action`, such as a business switch or a sign-out. Throws instead if unfinished terminal work prevents it. */
export function withTerminalContextChange<T>(
  action: () => Promise<T>,
  targetBusinessId?: string,
): Promise<T> {
  return changeContext(async () => {
    await drainTerminalContext(targetBusinessId);
    return action();
  });
}

export const assertTerminalContextCanChange = (targetBusinessId?: string) =>
  withTerminalContextChange(async () => {}, targetBusinessId);

/** Returns why unfinished terminal work prevents a switch to this business now; undefined if none does. */
export const switchRefusal = (businessId: string): Promise<string | undefined> =>
  assertTerminalContextCanChange(businessId).then(() => undefined, terminalErrorMessage);

/** Registers this phone at another branch of the business. Throws while it has unfinished terminal work. */
export function rebindMobileTerminalExecutor(businessId: string, branchId: number): Promise<void> {
  return changeContext(async () => {
    const native = requireBankTerminalNativeModule();
    const credential = await readBankTerminalCredential(businessId);
    const executorId = credential?.executorId;
    if (!executorId) throw new Error("BANK_TERMINAL_EXECUTOR_NOT_ENROLLED");
    const state = await openTerminalLocalState();
    const key = localStateKeys.executorRebind(businessId);
    const pending = await state.get<{ branchId: number }>(key);
    if (pending && pending.branchId !== branchId) throw new Error("BANK_TERMINAL_REBIND_PENDING");
    await drainTerminalContext();

    const journal = await openBankTerminalJournal({ businessId, executorId });
    const unresolved = await journal.listUnresolved().finally(() => journal.close());
    if (unresolved.length > 0) throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
    if (!(await native.confirmQuiescence())) throw new Error("BANK_TERMINAL_SOCKET_UNCONFIRMED");

    const body = { branchId, posId: null, transportClosed: true, journalDrained: true, outboxDrained: true };
    await state.claim(key, executorId, body);
    const request = createTerminalRequest(businessId, async () => executorHeaders(executorId, credential));
    const path = `/terminal-executors/${executorId}/rebind`;
    const executor = await request(path, terminalExecutorSchema, body).catch(async (error) => {
      // If the service rejects the change, the phone stays registered at its old branch, and there is nothing to retry.
      if (isRefused(error.cause)) await state.remove(key, executorId);
      throw error;
    });
    const isMoved =
      executor.id === executorId &&
      executor.installationId === credential.installationId &&
      executor.branchId === branchId &&
      executor.active;
    if (!isMoved) throw new Error("BANK_TERMINAL_EXECUTOR_PROOF_INVALID");
    await state.remove(key, executorId);
  });
}

const REGISTERED_ELSEWHERE = /EXECUTOR_CONTEXT_CONFLICT|OTHER_BRANCH|REBIND_PENDING/;

/**
 * Returns the card payment service for a branch. If the phone is registered at another branch, changes its registration
 * first, which throws while the phone has unfinished terminal work.
 */
export async function getTerminalServiceAt(businessId: string, branchId: number) {
  try {
    return await getMobileTerminalService(businessId, branchId);
  } catch (error) {
    if (!(error instanceof Error && REGISTERED_ELSEWHERE.test(error.message))) throw error;
  }
  // If the reply to an earlier change of the registration was lost, complete that change first.
  const state = await openTerminalLocalState();
  const begun = await state.get<{ branchId: number }>(localStateKeys.executorRebind(businessId));
  if (begun) await rebindMobileTerminalExecutor(businessId, begun.branchId);
  if (begun?.branchId !== branchId) await rebindMobileTerminalExecutor(businessId, branchId);
  return getMobileTerminalService(businessId, branchId);
}

/** Returns the sale that is being paid by card and therefore locks the business's cart; null if there is none. */
export async function getFrozenTerminalWorkflow(businessId: string) {
  const state = await openStateOf([businessId]);
  const cart = await state?.get<{ workflowId: string }>(localStateKeys.cart(businessId));
  if (!state || !cart) return null;
  const key = localStateKeys.workflow(businessId, cart.workflowId);
  const workflow = await state.get<TerminalCheckoutWorkflow>(key);
  if (!workflow) throw new Error("BANK_TERMINAL_WORKFLOW_MISSING");
  return workflow;
}

export async function listMobileTerminalWorkflows(businessId: string) {
  const state = await openStateOf([businessId]);
  return state ? listWorkflows({ state, businessId }) : [];
}

async function reconciliationQueue(businessId: string) {
  requireBankTerminalNativeModule();
  const state = await openTerminalLocalState();
  const request = createTerminalRequest(businessId);
  return new TerminalReconciliationQueue({ state, businessId, request, newId: newTerminalId });
}

export async function pendingMobileTerminalReconciliation(businessId: string, attemptId: string) {
  return (await reconciliationQueue(businessId)).pending(attemptId);
}

export async function pendingMobileTerminalRefund(businessId: string, resolutionId: string) {
  const state = await openTerminalLocalState();
  return state.get<PendingRefundProof>(localStateKeys.refundProof(businessId, resolutionId));
}

/** Sends the result of a payment, as entered by staff. Without `proof`, sends the stored one again. */
export async function submitMobileTerminalReconciliation(
  businessId: string,
  attempt: TerminalServerAttempt,
  proof?: ReconciliationInput,
) {
  requireBankTerminalNativeModule();
  const run = terminalRun();
  if (run.isChangingContext || useBusinessStore.getState().currentBusinessId !== businessId) {
    throw new Error("BANK_TERMINAL_CONTEXT_CONFLICT");
  }
  run.inFlight += 1;
  try {
    const queue = await reconciliationQueue(businessId);
    return await queue.submit(attempt, proof);
  } finally {
    run.inFlight -= 1;
  }
}

/**
 * Throws if staff enter a result that contradicts the one that this phone got from the terminal. If it were sent, phone
 * and service could never agree: the payment, and in some cases its sale, would stay open forever.
 */
export async function assertTerminalAgrees(
  businessId: string,
  { id, checkoutId }: TerminalServerAttempt,
  outcome: string,
) {
  const state = await openTerminalLocalState();
  const [workflow] = await workflowsOfCheckout({ state, businessId }, checkoutId);
  if (!workflow) return;
  const service = await getMobileTerminalService(businessId, workflow.request.branchId).catch((error) => {
    // Without a network, the result cannot be sent anyway. Other errors must not prevent staff from entering it.
    if (error instanceof NetworkRequestError) throw error;
    return null;
  });
  const local = (await service?.pendingAttempts())?.find(({ intent }) => intent.attemptId === id);
  const isOther = local && (local.bankState === "SUCCEEDED") !== (outcome === "SUCCEEDED");
  if (isOther && isSettledBankState(local.bankState)) {
    throw new Error("BANK_TERMINAL_CONFLICTING_BANK_EVIDENCE");
  }
}

/**
 * Updates this phone's journal and frees the terminal after staff have entered a payment's result. Does nothing if
 * another phone sent the payment.
 */
export async function syncMobileTerminalReconciliation(
  businessId: string,
  branchId: number,
  attempt: TerminalServerAttempt,
) {
  const credential = await readBankTerminalCredential(businessId);
  if (credential?.executorId !== attempt.executorId) return;
  const service = await getMobileTerminalService(businessId, branchId);
  await service.sync(attempt);
  await service.recover(attempt.id);
}
