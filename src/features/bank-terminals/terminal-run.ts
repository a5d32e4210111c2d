import { type BankTerminalRuntime, createBankTerminalRuntime } from "./bank-terminal-runtime";
import type { TerminalLocalState } from "./local-state";
import { type TerminalPhone, thisPhone } from "./phone";
import type { RuntimeRecord } from "./runtime";
import type { LiveService } from "./service";
import { keyedTaskQueue } from "./task-queue";

/**
 * The in-memory state for card terminals, which lasts until the app exits. Everything that must survive a crash is in
 * the journal and the local state instead.
 */
type TerminalRun = {
  phone: TerminalPhone | null;
  native: BankTerminalRuntime | null;
  /** Runs changes to a business's credential one at a time. */
  credentials: ReturnType<typeof keyedTaskQueue>;
  localState?: Promise<TerminalLocalState>;
  runtime?: RuntimeRecord;
  service?: LiveService;
  closeRuntime?: () => Promise<void>;
  /** The date of the service's latest reply to a write, in epoch ms, and `performance.now()` when it arrived. */
  serviceTime?: { at: number; since: number };
  isChangingContext: boolean;
  /** The number of `MobileTerminalService` operations in progress, plus payment results from staff being sent. */
  inFlight: number;
};

let current: TerminalRun | undefined;

/** Replaces the in-memory state with an empty one, as when the app starts. */
export function startTerminalRun(phone: TerminalPhone | null): TerminalRun {
  current = {
    phone,
    native: phone && createBankTerminalRuntime(phone.sockets, phone.randomBytes),
    credentials: keyedTaskQueue(),
    isChangingContext: false,
    inFlight: 0,
  };
  return current;
}

export const terminalRun = () => current ?? startTerminalRun(thisPhone());
