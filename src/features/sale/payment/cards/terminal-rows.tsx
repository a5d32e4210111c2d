import { useRouter } from "expo-router";
import { View } from "react-native";
import { canOpenHref } from "@/core/access/permission-checks";
import { tm } from "@/features/bank-terminals/kit/messages";
import { terminalErrorMessage } from "@/features/bank-terminals/kit/terminal-error-message";
import { PaymentAction } from "@/features/bank-terminals/payment/payment-action";
import { TerminalPaymentStatus } from "@/features/bank-terminals/payment/terminal-payment-status";
import { AlertLine } from "@/ui/alert-line";
import { LockedNote } from "@/ui/locked-note";
import { TextLink } from "@/ui/text-link";
import type { PaymentStep } from "../use-payment-step";

const PENDING = "/bank-terminals/pending";

/** Lists the card payments of a frozen sale, with the actions that settle them or unfreeze the sale. */
export function TerminalRows({ step }: { step: PaymentStep }) {
  const router = useRouter();
  const { terminal, problem, formatPrice } = step;
  const { busy, unresolved, attempts, error, canRelease } = terminal;
  return (
    <View className="gap-3 px-4 py-3">
      <LockedNote text={tm.freeze} />
      <TerminalPaymentStatus terminal={terminal} formatPrice={formatPrice} />
      {/* Rows of settled payments do not show `error`, e.g. why the order could not be recorded, so show it here. */}
      {error && !busy && !unresolved && attempts.length > 0 ? (
        <AlertLine text={terminalErrorMessage(error)} />
      ) : null}
      {canRelease ? (
        <PaymentAction label="بازگشت به ویرایش سفارش" onPress={() => void terminal.release()} />
      ) : null}
      {/* Opens the page to settle card payments in doubt, or to refund the cards if the sale cannot be recorded. */}
      {(unresolved || error || (problem && !canRelease)) && !busy && canOpenHref(PENDING) ? (
        <TextLink label={tm.pending} onPress={() => router.push(PENDING)} />
      ) : null}
    </View>
  );
}
