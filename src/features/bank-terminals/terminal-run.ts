import { type BankTerminalRuntime, createBankTerminalRuntime } from "./bank-terminal-runtime";
import type { TerminalLocalState } from "./local-state";
import { type TerminalPhone, thisPhone } from "./phone";
import type { RuntimeRecord } from "./runtime";
import type { LiveService } from "./service";
import { keyedTaskQueue } from "./task-queue";

/**
 * What the app holds of the card terminals in memory, from its start to its end. Everything that must outlive
 * a crash is in the journal and the local state instead.
 */
type TerminalRun = {
  phone: TerminalPhone | null;
  native: BankTerminalRuntime | null;
  /** Changes of a business's credential, one after the other. */
  credentials: ReturnType<typeof keyedTaskQueue>;
  localState?: Promise<TerminalLocalState>;
  runtime?: RuntimeRecord;
  service?: LiveService;
  closeRuntime?: () => Promise<void>;
  /** What the service's clock said, and when by this phone's uptime. */
  serviceTime?: { at: number; since: number };
  isChangingContext: boolean;
  /** Service operations and reconciliations now under way. */
  inFlight: number;
};

let current: TerminalRun | undefined;

/** Begins with nothing in memory, as after a start of the app. */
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
