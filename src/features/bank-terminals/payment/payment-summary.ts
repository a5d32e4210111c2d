import { remainingAmount, sumOfAmounts } from "@/domain/terminals/amounts";
import { isSettledBankState, type TerminalAttempt, type TerminalBankState } from "@/domain/terminals/attempt";
import type { TerminalCheckout, TerminalServerAttempt } from "@/domain/terminals/records";

type BankState = TerminalBankState | undefined;
type ServerAttempt = Pick<TerminalServerAttempt, "id" | "bankState" | "amount">;
type LocalAttempt = Pick<TerminalAttempt, "bankState" | "coordinationState"> & {
  intent: Pick<TerminalAttempt["intent"], "attemptId">;
};

export const isTerminalPaymentFinal = (state: BankState) => state !== undefined && isSettledBankState(state);

/** Whether the payment may have been sent to the terminal and its outcome is not known yet. */
export const isUncertain = (state: BankState) =>
  state !== undefined && state !== "PREPARED" && !isSettledBankState(state);

/** Whether the card was not charged: the payment was declined or cancelled, or has not been sent yet. */
export const isWithoutMoney = (state: TerminalBankState) =>
  state === "PREPARED" || state === "DECLINED" || state === "CANCELLED";

/** Whether the outcome of an attempt is in doubt, given its state on the service and on this phone. */
export function isTerminalPaymentUnknown(server: BankState, local: BankState) {
  if (isTerminalPaymentFinal(server)) return isTerminalPaymentFinal(local) && local !== server;
  if (isTerminalPaymentFinal(local)) return false;
  return isUncertain(server) || isUncertain(local);
}

/**
 * Whether an attempt of this phone is still open: its outcome is not final or differs from the service's, or it still
 * reserves the terminal.
 */
export const isLocalAttemptOpen = (
  { bankState, coordinationState }: Pick<LocalAttempt, "bankState" | "coordinationState">,
  serverState: BankState,
) => coordinationState !== "RELEASED" || serverState !== bankState || !isTerminalPaymentFinal(bankState);

export type TerminalPaymentSummary = {
  collected: number;
  remaining: number;
  unresolved: boolean;
  canAutoRelease: boolean;
  canFinalize: boolean;
  canRelease: boolean;
};

/** Summarizes a checkout. A payment counts as collected only once the service has the bank's approval. */
export function terminalPaymentSummary(
  checkout: Pick<TerminalCheckout, "state" | "totalAmount" | "initialCollectedAmount"> | null | undefined,
  attempts: readonly ServerAttempt[],
  pending: readonly LocalAttempt[],
): TerminalPaymentSummary {
  const paid = attempts.filter(({ bankState }) => bankState === "SUCCEEDED").map(({ amount }) => amount);
  const { totalAmount = "0", initialCollectedAmount = "0" } = checkout ?? {};
  const stateOf = new Map(attempts.map(({ id, bankState }) => [id, bankState]));
  const unresolved =
    pending.some((local) => isLocalAttemptOpen(local, stateOf.get(local.intent.attemptId))) ||
    attempts.some(({ bankState }) => !isTerminalPaymentFinal(bankState));
  const states = [...attempts, ...pending].map(({ bankState }) => bankState);
  const isOpen = checkout?.state === "OPEN";
  return {
    collected: sumOfAmounts(paid),
    remaining: Math.max(0, remainingAmount(totalAmount, [initialCollectedAmount, ...paid])),
    unresolved,
    canAutoRelease:
      isOpen && states.length > 0 && states.every((state) => state === "CANCELLED" || state === "DECLINED"),
    canFinalize: isOpen && paid.length > 0 && !unresolved,
    canRelease: states.every(isWithoutMoney),
  };
}
