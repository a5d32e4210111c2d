import type { TerminalAttempt } from "@/domain/terminals/attempt";
import type { BankTerminal, TerminalCheckout, TerminalServerAttempt } from "@/domain/terminals/records";
import type { TerminalPaymentSummary } from "./payment-summary";

/**
 * What the running or last operation is about: the amount that it sends, the attempt that it checks, or (`cleanup`)
 * settling the payments whose outcome is known.
 */
export type TerminalPaymentContext = { amount?: number; attemptId?: string; cleanup?: boolean };

/** The state of a sale that is being paid on card terminals, and the actions that its screens offer. */
export type TerminalPaymentController = Pick<
  TerminalPaymentSummary,
  "collected" | "remaining" | "unresolved" | "canRelease"
> & {
  workflowId?: string | null;
  checkout?: Pick<TerminalCheckout, "state" | "currencyCode"> | null;
  attempts: readonly TerminalServerAttempt[];
  /** The sale's attempts that are unresolved in this phone's journal. */
  pending: readonly TerminalAttempt[];
  busy: boolean;
  loading: boolean;
  cancelling: boolean;
  canCancel: boolean;
  /** Whether this build of the app can connect to card terminals. */
  native: boolean;
  error?: unknown;
  cleanupError?: unknown;
  notice?: string | null;
  paymentContext?: TerminalPaymentContext | null;
  terminals: {
    data?: { items: BankTerminal[] };
    isLoading: boolean;
    isError: boolean;
    refetch: () => unknown;
  };
  send: (terminal: BankTerminal, amount: number) => unknown;
  cancel: () => unknown;
  recover: (attemptId: string) => unknown;
  settleConfirmedPayments: () => unknown;
};
