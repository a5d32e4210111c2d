import type { TerminalAttempt } from "@/domain/terminals/attempt";
import type { BankTerminal, TerminalCheckout, TerminalServerAttempt } from "@/domain/terminals/records";
import type { TerminalPaymentSummary } from "./payment-summary";

/** What a running operation concerns: an amount being sent, an attempt being checked, or the settling. */
export type TerminalPaymentContext = { amount?: number; attemptId?: string; cleanup?: boolean };

/** A sale being paid on card terminals, as its screens see and steer it. */
export type TerminalPaymentController = Pick<
  TerminalPaymentSummary,
  "collected" | "remaining" | "unresolved" | "canRelease"
> & {
  workflowId?: string | null;
  checkout?: Pick<TerminalCheckout, "state" | "currencyCode"> | null;
  attempts: readonly TerminalServerAttempt[];
  /** The attempts that this phone has not brought to their end. */
  pending: readonly TerminalAttempt[];
  busy: boolean;
  loading: boolean;
  cancelling: boolean;
  canCancel: boolean;
  /** Whether this phone can reach card terminals at all. */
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
