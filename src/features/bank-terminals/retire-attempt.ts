import type { TerminalAttempt } from "@/domain/terminals/attempt";
import type { PaymentGuard } from "./guard";
import type { SqliteBankTerminalJournal } from "./journal";
import type { TerminalLocalState } from "./local-state";
import { localStateKeys } from "./local-state-keys";

/**
 * Whether the attempt still reserves the terminal and may have been sent to it, whatever the attempt's state is now. If
 * so, the service has to be told that the connection is closed.
 */
export async function mayHaveBeenSent({ intent }: TerminalAttempt, state: TerminalLocalState) {
  const guard = await state.get<PaymentGuard>(localStateKeys.guard(intent.terminalId));
  return guard?.token === intent.attemptId && guard.state === "ARMED";
}

/** Closes an attempt that never reached the terminal and frees the terminal for the next payment. */
export async function retirePreparedAttempt(
  attempt: TerminalAttempt,
  journal: SqliteBankTerminalJournal,
  state: TerminalLocalState,
) {
  const { attemptId, terminalId } = attempt.intent;
  const store = async (current: TerminalAttempt | null, changes: Partial<TerminalAttempt>) => {
    const next = current && { ...current, ...changes, version: current.version + 1 };
    if (!next || !(await journal.compareAndSet(next, current.version))) {
      throw new Error("BANK_TERMINAL_JOURNAL_CONFLICT");
    }
    return next;
  };
  await store(attempt, {
    bankState: "CANCELLED",
    coordinationState: "RELEASE_PENDING",
    updatedAt: new Date().toISOString(),
  });
  await state.remove(localStateKeys.guard(terminalId), attemptId);
  const released = await store(await journal.read(attemptId), { coordinationState: "RELEASED" });
  await state.remove(localStateKeys.prepare(attemptId), attemptId);
  await state.remove(localStateKeys.cancelPrepare(attemptId), attemptId);
  return released;
}
