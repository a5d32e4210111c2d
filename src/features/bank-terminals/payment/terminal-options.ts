import { bankTerminalProtocols } from "@/domain/terminals/protocols";
import type { BankTerminal } from "@/domain/terminals/records";
import { isUsableHere } from "../service-context";
import type { TerminalPaymentController } from "./payment-controller";

/** Returns the selected terminal. If there is only one, it does not have to be selected. */
export const pickTerminal = (terminals: readonly BankTerminal[], selectedId: string | null | undefined) =>
  terminals.find(({ id }) => id === selectedId) ?? (terminals.length === 1 ? terminals[0] : undefined);

/** Whether the app can send amounts to this terminal, which depends on the terminal's protocol. */
export const canTakePurchases = (terminal: BankTerminal | undefined) =>
  bankTerminalProtocols.some(
    ({ id, capabilities }) => id === terminal?.currentRevision.protocolProfileId && capabilities.purchase,
  );

/**
 * Returns the usable terminals of a payment method and the selected one. `isAvailable`: the app can send amounts to the
 * selected terminal. `isLocked`: no amount can be sent now, because an operation is running, the checkout is loading or
 * an earlier payment is unresolved.
 */
export function terminalOptions(
  { terminals, busy, loading, unresolved }: TerminalPaymentController,
  methodId: number,
  selectedId: string | null | undefined,
) {
  const options = (terminals.data?.items ?? []).filter(
    (terminal) => isUsableHere(terminal) && terminal.paymentMethodId === methodId,
  );
  const selected = pickTerminal(options, selectedId);
  return {
    options,
    selected,
    isAvailable: canTakePurchases(selected),
    isLocked: busy || loading || unresolved,
  };
}
