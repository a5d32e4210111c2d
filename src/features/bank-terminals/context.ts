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

/** Runs the action while no terminal work runs and none can begin. */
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
 * Null when no card payment of these businesses can be open on this phone. On a full one the file cannot be read, but
 * without a key to the service none was ever begun.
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

/** A slow network keeps neither the user nor the terminals for longer. */
const PATIENCE_MS = 4000;

/** Another phone may have gone on with a payment after the reply to this one's proof was lost. */
async function forgetDeliveredProofs(state: TerminalLocalState) {
  const proofs = await state.list<PendingReconciliationProof>(localStateKeys.allReconciliationProofs);
  for (const { businessId, attemptId } of proofs) {
    const queue = await reconciliationQueue(businessId);
    await createTerminalRequest(businessId)(`/terminal-payment-attempts/${attemptId}`, terminalAttemptSchema)
      .then((attempt) => queue.forgetDelivered(attempt))
      .catch(() => {});
  }
}

/** Refuses while money may be under way, except for a change to the very business whose work is open. */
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

/** The way to another business or to a sign-out. */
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

/** Why the user cannot go to another business now, if it is a card payment that keeps them. */
export const switchRefusal = (businessId: string): Promise<string | undefined> =>
  assertTerminalContextCanChange(businessId).then(() => undefined, terminalErrorMessage);

/** Moves this phone to another branch of the business. */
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
      // Refused, the phone stays where it was.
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

const STANDS_ELSEWHERE = /EXECUTOR_CONTEXT_CONFLICT|OTHER_BRANCH|REBIND_PENDING/;

/** The service for card payments in a branch. A phone that stands in another one moves, if nothing is open on it. */
export async function getTerminalServiceAt(businessId: string, branchId: number) {
  try {
    return await getMobileTerminalService(businessId, branchId);
  } catch (error) {
    if (!(error instanceof Error && STANDS_ELSEWHERE.test(error.message))) throw error;
  }
  // A move that went unanswered is ended first.
  const state = await openTerminalLocalState();
  const begun = await state.get<{ branchId: number }>(localStateKeys.executorRebind(businessId));
  if (begun) await rebindMobileTerminalExecutor(businessId, begun.branchId);
  if (begun?.branchId !== branchId) await rebindMobileTerminalExecutor(businessId, branchId);
  return getMobileTerminalService(businessId, branchId);
}

/** The terminal sale that holds the business's cart, if there is one. */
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

/** Without a proof, the one that waits is sent again. */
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

/** What the terminal has told this phone for certain, nobody may settle the other way: both would stay open for ever. */
export async function assertTerminalAgrees(
  businessId: string,
  { id, checkoutId }: TerminalServerAttempt,
  outcome: string,
) {
  const state = await openTerminalLocalState();
  const [workflow] = await workflowsOfCheckout({ state, businessId }, checkoutId);
  if (!workflow) return;
  const service = await getMobileTerminalService(businessId, workflow.request.branchId).catch((error) => {
    // Without a network nothing can be settled anyway; for any other reason, nobody is kept from it.
    if (error instanceof NetworkRequestError) throw error;
    return null;
  });
  const local = (await service?.pendingAttempts())?.find(({ intent }) => intent.attemptId === id);
  const isOther = local && (local.bankState === "SUCCEEDED") !== (outcome === "SUCCEEDED");
  if (isOther && isSettledBankState(local.bankState)) {
    throw new Error("BANK_TERMINAL_CONFLICTING_BANK_EVIDENCE");
  }
}

/** Brings the journal up to date after a reconciliation, when the attempt was this phone's. */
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
