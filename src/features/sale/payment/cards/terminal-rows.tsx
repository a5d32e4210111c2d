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

/** The card payments of a frozen sale, and the ways out of it. */
export function TerminalRows({ step }: { step: PaymentStep }) {
  const router = useRouter();
  const { terminal, problem, formatPrice } = step;
  const { busy, unresolved, attempts, error, canRelease } = terminal;
  return (
    <View className="gap-3 px-4 py-3">
      <LockedNote text={tm.freeze} />
      <TerminalPaymentStatus terminal={terminal} formatPrice={formatPrice} />
      {/* With every payment settled, no row tells what went wrong with the order. */}
      {error && !busy && !unresolved && attempts.length > 0 ? (
        <AlertLine text={terminalErrorMessage(error)} />
      ) : null}
      {canRelease ? (
        <PaymentAction label="بازگشت به ویرایش سفارش" onPress={() => void terminal.release()} />
      ) : null}
      {/* Money that a card has paid for a sale which cannot be recorded is given back there. */}
      {(unresolved || error || (problem && !canRelease)) && !busy && canOpenHref(PENDING) ? (
        <TextLink label={tm.pending} onPress={() => router.push(PENDING)} />
      ) : null}
    </View>
  );
}
