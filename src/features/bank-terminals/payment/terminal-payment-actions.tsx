/*
 * Turns the state of a card payment into up to three buttons: record by hand, send to the
 * terminal, and continue. The flags are worked out first, and they keep two questions apart:
 * whether a button is shown at all, and whether the send button can be pressed. Nothing is stored
 * here. Sending goes through the payment controller, while the other two buttons only call back to
 * the parent.
 */
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { Text } from "@/ui/text";
import type { TerminalPaymentController } from "./payment-controller";
import { terminalOptions } from "./terminal-options";

type TerminalPaymentActionsProps = {
  terminal: TerminalPaymentController;
  methodId: number;
  selectedId?: string | null;
  amount: number;
  amountInvalid?: boolean;
  /** Tells how the rest can be paid after this card payment. False if the amount leaves no rest. */
  restWarning: string | false;
  onManual: (amount: number) => void;
  onContinue: () => void;
};

/** Buttons to send the amount to the terminal or record it by hand, and to continue once a card has paid. */
export function TerminalPaymentActions({
  terminal,
  methodId,
  selectedId,
  amount,
  amountInvalid = false,
  restWarning,
  onManual,
  onContinue,
}: TerminalPaymentActionsProps) {
  const { can, unknown } = usePermissions();
  const { options, selected, isAvailable, isLocked } = terminalOptions(terminal, methodId, selectedId);
  const { workflowId, checkout, busy, native } = terminal;

  // Recording by hand is offered only before anything has started, so that a sum that a card may
  // already be paying is not also entered manually.
  const hasStarted = workflowId || busy || terminal.attempts.length > 0 || terminal.pending.length > 0;
  const canRecordByHand = !hasStarted && terminal.canRelease;
  // Permissions that are still unknown count as granted here, so the button does not vanish while
  // they are undetermined.
  const canSend = native && (can("payments.terminals.use") || unknown) && options.length > 0;
  // `Number.isFinite` rejects NaN and Infinity, which an unfinished input could produce.
  const isAmount = Number.isFinite(amount) && amount > 0 && !amountInvalid;
  // Without a workflow there is no checkout to exceed. After that, with 300 remaining, 300 can be
  // sent but 301 cannot, and nothing can be sent unless the checkout is open.
  const fitsCheckout = !workflowId || (checkout?.state === "OPEN" && amount <= terminal.remaining);
  const canPressSend = !isLocked && isAvailable && isAmount && fitsCheckout;
  const isPartlyPaid = terminal.collected > 0 && !terminal.unresolved && !busy;

  return (
    <View className="gap-2.5">
      {terminal.notice ? (
        <Text accessibilityLiveRegion="polite" className="text-[12px] text-muted-foreground">
          {terminal.notice}
        </Text>
      ) : null}
      {restWarning && canSend && canPressSend && !workflowId ? <AlertLine text={restWarning} /> : null}
      {canRecordByHand || canSend ? (
        <View className="flex-row-reverse gap-2.5">
          {canRecordByHand ? (
            <AppButton
              variant="secondary"
              className="flex-1"
              label={native ? "ثبت دستی" : "ثبت دستی پرداخت"}
              accessibilityLabel="ثبت دستی پرداخت"
              disabled={amountInvalid}
              onPress={() => onManual(amount)}
            />
          ) : null}
          {canSend ? (
            <AppButton
              className="flex-1"
              label="ارسال به کارتخوان"
              disabled={!canPressSend}
              onPress={() => selected && terminal.send(selected, amount)}
            />
          ) : null}
        </View>
      ) : null}
      {isPartlyPaid ? <AppButton label="ادامه" onPress={onContinue} /> : null}
    </View>
  );
}
