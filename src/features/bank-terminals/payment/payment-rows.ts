import { terminalRialToCheckoutAmount } from "@/domain/terminals/amounts";
import type { TerminalAttempt, TerminalBankState } from "@/domain/terminals/attempt";
import type { TerminalPaymentController } from "./payment-controller";
import { isLocalAttemptOpen, isTerminalPaymentFinal, isTerminalPaymentUnknown } from "./payment-summary";

export type TerminalPaymentRow = {
  id: string;
  /** Undefined in the placeholder row, whose attempt has not been created or loaded yet. */
  state?: TerminalBankState;
  amount?: number;
  reference?: string;
  issue?: TerminalAttempt["issue"];
  unresolved: boolean;
  unknown: boolean;
  placeholder: boolean;
};

type Source = Pick<
  TerminalPaymentController,
  "workflowId" | "checkout" | "attempts" | "pending" | "busy" | "loading" | "error" | "paymentContext"
>;

/**
 * Returns one row for each attempt, combined from what the service and this phone know about it, and a placeholder row
 * while the attempt of a requested payment has not been created or loaded yet.
 */
export function terminalPaymentRows(terminal: Source, amount?: number): TerminalPaymentRow[] {
  const { attempts, pending, checkout, busy, paymentContext } = terminal;
  const rows = attempts.map<TerminalPaymentRow>(({ id, bankState, amount, receipt }) => ({
    id,
    state: bankState,
    amount: Number(amount),
    reference: receipt?.rrn,
    unresolved: !isTerminalPaymentFinal(bankState),
    unknown: isTerminalPaymentUnknown(bankState, undefined),
    placeholder: false,
  }));

  for (const local of pending) {
    const { intent, bankState, issue } = local;
    const reference = local.receipt?.rrn;
    const row = rows.find(({ id }) => id === intent.attemptId);
    const outlook = {
      issue,
      unresolved: isLocalAttemptOpen(local, row?.state),
      unknown: isTerminalPaymentUnknown(row?.state, bankState),
    };
    if (!row) {
      rows.push({
        id: intent.attemptId,
        state: bankState,
        amount: terminalRialToCheckoutAmount(intent.amountRial, checkout?.currencyCode ?? "IRR"),
        reference,
        ...outlook,
        placeholder: false,
      });
    } else if (isTerminalPaymentFinal(row.state)) {
      Object.assign(row, outlook);
    } else {
      Object.assign(row, outlook, { state: bankState, reference });
    }
  }

  const isRequested = busy && paymentContext?.amount !== undefined;
  const isBeginning = busy || terminal.loading || Boolean(terminal.workflowId) || Boolean(terminal.error);
  if (isRequested || (rows.length === 0 && isBeginning)) {
    rows.push({
      id: "current-request",
      amount: paymentContext?.amount ?? amount,
      unresolved: false,
      unknown: false,
      placeholder: true,
    });
  }
  return rows;
}

/** Returns the row that shows the progress and any error of the running or last operation. */
export const focusRow = (rows: readonly TerminalPaymentRow[], attemptId?: string) =>
  rows.find(({ placeholder }) => placeholder) ??
  rows.find(({ id }) => id === attemptId) ??
  rows.findLast(({ unresolved }) => unresolved) ??
  rows.at(-1);
