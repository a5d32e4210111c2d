/*
 * Opens and keeps the one runtime through which this phone takes card payments. A runtime ties a
 * journal, a transport and an engine to one business and executor, and its record in
 * `terminalRun()` lets later calls find it. Payments and recoveries pass through a shared lock,
 * which also hands the current abort signal to the transport. Closing is refused while the journal
 * lists unresolved attempts, and only a completed close or a failed opening makes room for another
 * runtime.
 */
import type { TerminalPaymentIntent } from "@/domain/terminals/intent";
import { bankTerminalProtocols, terminalProfileStatuses } from "@/domain/terminals/protocols";
import type { TerminalCoordinator } from "./coordinator-contract";
import { TerminalPaymentEngine } from "./engine";
import {
  openBankTerminalJournal,
  type SqliteBankTerminalJournal,
  type TerminalRuntimeScope,
} from "./journal";
import { getBankTerminalNativeModule } from "./native-module";
import { assertTerminalOperationActive } from "./operation-signal";
import { serviceTime } from "./service-time";
import { terminalRun } from "./terminal-run";
import { createBankTerminalTransport } from "./transport";

/**
 * The function form is for a coordinator that needs the journal, which exists only once the
 * runtime is being opened.
 */
type CoordinatorSource = TerminalCoordinator | ((journal: SqliteBankTerminalJournal) => TerminalCoordinator);

export type RuntimeRecord = {
  scope: TerminalRuntimeScope;
  coordinator: CoordinatorSource;
  runtime: Promise<MobileBankTerminalRuntime>;
};

export function getBankTerminalRuntimeAvailability() {
  const transportAvailable = getBankTerminalNativeModule() !== null;
  return {
    transportAvailable,
    reason: transportAvailable ? null : ("NATIVE_BUILD_REQUIRED" as const),
    profiles: terminalProfileStatuses,
  };
}
export type BankTerminalRuntimeAvailability = ReturnType<typeof getBankTerminalRuntimeAvailability>;

/** Journal, sockets and engine of one business on this phone; one payment runs at a time. */
export type MobileBankTerminalRuntime = Awaited<ReturnType<typeof open>>;

/**
 * Opens the runtime. Only one can be open at a time: until it is closed, calls with the same scope and coordinator
 * return it, and all other calls fail.
 */
export function openMobileBankTerminalRuntime(
  { businessId, executorId }: TerminalRuntimeScope,
  coordinator: CoordinatorSource,
): Promise<MobileBankTerminalRuntime> {
  const run = terminalRun();
  const known = run.runtime;
  if (known) {
    const isSame =
      known.scope.businessId === businessId &&
      known.scope.executorId === executorId &&
      known.coordinator === coordinator;
    // The promise is shared even while the runtime is still opening, so simultaneous calls do not
    // open the journal twice.
    return isSame ? known.runtime : Promise.reject(new Error("BANK_TERMINAL_RUNTIME_CONTEXT_CONFLICT"));
  }
  const scope = Object.freeze({ businessId, executorId });
  const forget = () => {
    // The comparison keeps a late call from removing a newer runtime's record.
    if (run.runtime === record) run.runtime = undefined;
  };
  const record: RuntimeRecord = { scope, coordinator, runtime: open(scope, coordinator, () => forget()) };
  run.runtime = record;
  // A failed opening is forgotten, so that the next call can try again. The caller still gets the
  // error, because the original promise is returned.
  record.runtime.catch(forget);
  return record.runtime;
}

async function open(
  scope: Readonly<TerminalRuntimeScope>,
  coordinator: CoordinatorSource,
  forget: () => void,
) {
  if (!getBankTerminalRuntimeAvailability().transportAvailable) {
    throw new Error("BANK_TERMINAL_NATIVE_BUILD_REQUIRED");
  }
  const journal = await openBankTerminalJournal(scope);
  // Serves as the lock and as the source of the signal. The transport reads it through a function
  // because it is created before any payment exists.
  let payment: { signal?: AbortSignal } | undefined;
  const transport = createBankTerminalTransport(() => payment?.signal);
  const engine = new TerminalPaymentEngine({
    journal,
    transport,
    coordinator: typeof coordinator === "function" ? coordinator(journal) : coordinator,
    protocols: bankTerminalProtocols,
    runtime: { businessId: scope.businessId, platform: "android" },
    now: serviceTime,
  });

  async function guarded<T>(signal: AbortSignal | undefined, operation: () => Promise<T>) {
    // No `await` separates this check from the assignment below, so two calls cannot both get past
    // it.
    if (payment) throw new Error("BANK_TERMINAL_BUSY");
    assertTerminalOperationActive(signal);
    payment = { signal };
    // If the phone locked itself while the customer was typing the PIN, the connection to the terminal would be lost.
    const letSleep = terminalRun().phone?.stayAwake();
    try {
      return await operation();
    } finally {
      letSleep?.();
      payment = undefined;
    }
  }

  return {
    engine,
    journal,
    scope,
    collect: (intent: TerminalPaymentIntent, signal?: AbortSignal) =>
      guarded(signal, () => engine.start(intent)),
    recover: (attemptId: string, signal?: AbortSignal) => guarded(signal, () => engine.recover(attemptId)),
    close: async () => {
      // Checked before anything is closed, so a refusal leaves the runtime usable.
      const unresolved = await journal.listUnresolved();
      if (unresolved.length > 0) throw new Error("BANK_TERMINAL_UNRESOLVED_ATTEMPTS");
      await transport.closeAll();
      await journal.close();
      // Comes last, so that no second runtime can open while the sockets or the journal are still
      // in use.
      forget();
    },
  };
}
