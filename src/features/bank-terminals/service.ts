/*
 * Builds one card payment service per running app and hands the same promise to each caller that
 * asks for the same business and branch. Creation goes through local state, credential, enrolment
 * and binding before the journal runtime is opened, so a refusal in those steps leaves no open
 * runtime behind. The finished operations are wrapped in a guard that reads the shared
 * `terminalRun()` state on each call. That state also holds the current service, the number of
 * calls in progress and the function that closes the runtime.
 */
import { useBusinessStore } from "@/core/session/business-store";
import { type TerminalExecutor, terminalExecutorSchema } from "@/domain/terminals/records";
import { checkoutOperations } from "./checkout-operations";
import {
  type BankTerminalCredential,
  bindBankTerminalExecutor,
  getOrCreateBankTerminalCredential,
} from "./credential";
import { openTerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";
import { createMobileCoordinator, type MobileCoordinator } from "./mobile-coordinator";
import { newTerminalId, requireBankTerminalNativeModule } from "./native-module";
import { paymentOperations } from "./operations";
import { createTerminalRequest, type TerminalRequest } from "./request";
import { openMobileBankTerminalRuntime } from "./runtime";
import type { CurrentPayment, TerminalServiceContext } from "./service-context";
import { terminalRun } from "./terminal-run";

export type MobileTerminalService = Awaited<ReturnType<typeof makeService>>;
/**
 * `service` is a promise, so the entry already exists while the service is still being created and
 * a second caller can wait for the same one.
 */
export type LiveService = {
  businessId: string;
  branchId: number;
  service: Promise<MobileTerminalService>;
};

export const executorHeaders = (executorId: string, { enrollmentSecret }: BankTerminalCredential) => ({
  "x-terminal-executor-id": executorId,
  "x-terminal-executor-token": enrollmentSecret,
});

/**
 * Returns the card payment service, which is created on first use. Only one exists at a time, so this throws if the
 * existing one is for another business or branch.
 */
export async function getMobileTerminalService(
  businessId: string,
  branchId: number,
): Promise<MobileTerminalService> {
  const run = terminalRun();
  if (run.isChangingContext) throw new Error("BANK_TERMINAL_CONTEXT_BUSY");
  if (run.service) {
    const isSame = run.service.businessId === businessId && run.service.branchId === branchId;
    if (!isSame) throw new Error("BANK_TERMINAL_EXECUTOR_CONTEXT_CONFLICT");
    return run.service.service;
  }
  // `makeService` starts to run before `live` has its value, so this may only be called later,
  // once an operation is used. An earlier call would throw.
  const isLive = () => run.service === live;
  const live: LiveService = {
    businessId,
    branchId,
    service: makeService(businessId, branchId, () => isLive()),
  };
  // There is no await between the check of `run.service` and this line, so two calls at the same
  // time cannot both create a service.
  run.service = live;
  // A failed creation frees the slot, so the next call tries again. The check keeps a late failure
  // from removing a newer service. Callers still get the error through the returned promise.
  live.service.catch(() => {
    if (isLive()) run.service = undefined;
  });
  return live.service;
}

async function makeService(businessId: string, branchId: number, isLive: () => boolean) {
  const run = terminalRun();
  const native = requireBankTerminalNativeModule();
  const state = await openTerminalLocalState();
  if (await state.get(localStateKeys.executorRebind(businessId))) {
    throw new Error("BANK_TERMINAL_REBIND_PENDING");
  }
  const credential = await getOrCreateBankTerminalCredential(businessId);
  const executor = await enrol(businessId, branchId, credential);
  // The binding comes before the branch check, so it is also made when the executor belongs to
  // another branch and the next line throws.
  await bindBankTerminalExecutor(businessId, executor.id);
  if (executor.branchId !== branchId) throw new Error("BANK_TERMINAL_OTHER_BRANCH");

  const headers = executorHeaders(executor.id, credential);
  const send = createTerminalRequest(businessId, async () => headers);
  // Shared and mutable: `request` reads `payment.signal` on each call, so a signal set after
  // creation still applies. A signal passed by the caller takes precedence.
  const payment: CurrentPayment = { isRunning: false };
  const request: TerminalRequest = (path, schema, body, method, options) =>
    send(path, schema, body, method, { signal: options?.signal ?? payment.signal });

  // Set inside the callback below. `context` copies the value once, so the callback has to run
  // before the runtime promise resolves.
  let mobileCoordinator: MobileCoordinator | undefined;
  const runtime = await openMobileBankTerminalRuntime({ businessId, executorId: executor.id }, (journal) => {
    const confirmClosed = () => native.confirmQuiescence();
    const parts = { request, state, journal, businessId, confirmClosed, newId: newTerminalId };
    mobileCoordinator = createMobileCoordinator(parts);
    return mobileCoordinator.coordinator;
  });
  run.closeRuntime = runtime.close;
  const context: TerminalServiceContext = {
    businessId,
    branchId,
    executor,
    request,
    state,
    runtime,
    mobileCoordinator,
    payment,
  };
  const payments = paymentOperations(context);
  // `checkoutOperations` gets the unwrapped `payments`, so a payment step called from a checkout
  // is neither checked nor counted a second time. `newOperationId` is wrapped too and therefore
  // returns a promise.
  const operations = {
    newOperationId: newTerminalId,
    ...checkoutOperations(context, payments),
    ...payments,
  };
  return { executor, ...inContext(operations, businessId, isLive) };
}

/**
 * Registers this phone with the hosted service as one that controls terminals in the branch, or confirms an existing
 * registration. Throws if the reply is about another phone.
 */
async function enrol(
  businessId: string,
  branchId: number,
  credential: BankTerminalCredential,
): Promise<TerminalExecutor> {
  const { installationId, enrollmentSecret, executorId } = credential;
  // The heartbeat does not send a branch, so its reply can name a different one from `branchId`;
  // `makeService` compares them afterwards.
  const executor = executorId
    ? await createTerminalRequest(businessId, async () => executorHeaders(executorId, credential))(
        "/terminal-executors/heartbeat",
        terminalExecutorSchema,
        {},
      )
    : await createTerminalRequest(businessId)("/terminal-executors", terminalExecutorSchema, {
        installationId,
        enrollmentSecret,
        platform: "android",
        branchId,
      });
  // On a first registration there is no id to compare yet, so the installation id has to match
  // instead.
  const isThisPhone =
    (executorId === undefined || executor.id === executorId) &&
    executor.installationId === installationId &&
    executor.platform === "android";
  if (!isThisPhone) throw new Error("BANK_TERMINAL_EXECUTOR_PROOF_INVALID");
  return executor;
}

type Operations = Record<string, (...args: never[]) => Promise<unknown>>;

/**
 * Wraps the operations: calls in progress are counted, and new calls throw if this service was closed, another business
 * is selected, or a sign-out or a switch of the business or branch is in progress.
 */
function inContext<T extends Operations>(operations: T, businessId: string, isLive: () => boolean): T {
  const run = terminalRun();
  const guarded = Object.entries(operations).map(([name, operation]) => [
    name,
    async (...args: never[]) => {
      // Checked only when a call starts. An operation that is already running goes on, and
      // `inFlight` shows that it has not ended.
      const isCurrent =
        !run.isChangingContext && isLive() && useBusinessStore.getState().currentBusinessId === businessId;
      if (!isCurrent) throw new Error("BANK_TERMINAL_EXECUTOR_CONTEXT_CONFLICT");
      run.inFlight += 1;
      try {
        // The `await` is needed: without it, `finally` would lower the count as soon as the
        // operation had started, not when it has ended.
        return await operation(...args);
      } finally {
        run.inFlight -= 1;
      }
    },
  ]);
  return Object.fromEntries(guarded);
}
