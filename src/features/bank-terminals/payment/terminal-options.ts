import { bankTerminalProtocols } from "@/domain/terminals/protocols";
import type { BankTerminal } from "@/domain/terminals/records";
import { isUsableHere } from "../service-context";
import type { TerminalPaymentController } from "./payment-controller";

/** The chosen terminal; where there is only one, it needs no choosing. */
export const pickTerminal = (terminals: readonly BankTerminal[], selectedId: string | null | undefined) =>
  terminals.find(({ id }) => id === selectedId) ?? (terminals.length === 1 ? terminals[0] : undefined);

/** Whether this app speaks the terminal's protocol well enough to send it an amount. */
export const canTakePurchases = (terminal: BankTerminal | undefined) =>
  bankTerminalProtocols.some(
    ({ id, capabilities }) => id === terminal?.currentRevision.protocolProfileId && capabilities.purchase,
  );

/** The terminals that take money for a payment method, and whether one of them can be sent an amount now. */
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
