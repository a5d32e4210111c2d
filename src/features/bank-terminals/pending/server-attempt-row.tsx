/*
 * Shows one payment attempt of the service as a card that opens its details. Amount, bank state
 * and posting state are in the pressable part, with the trace number added once there is a
 * receipt. A warning follows below if the payment may have reached the terminal and its outcome is
 * still open.
 */
import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import type { TerminalServerAttempt } from "@/domain/terminals/records";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { formatNumericDraft } from "@/domain/text/numeric-input";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { tm } from "../kit/messages";
import { terminalStateLabel } from "../kit/state-labels";
import { isUncertain } from "../payment/payment-summary";

/**
 * The warning sits outside the pressable part, so tapping it does not open the details. It depends
 * on `isUncertain`, which excludes `PREPARED`: an attempt that has not been sent gets no warning,
 * although it is not final either.
 */
export function ServerAttemptRow({ attempt }: { attempt: TerminalServerAttempt }) {
  // Only the id is passed to the details route, not the attempt itself.
  const router = useRouter();
  const { id, rialAmount, bankState, postingState, receipt } = attempt;
  // Formatted once, so that the visible amount and the screen reader's label agree.
  const amount = formatNumericDraft(rialAmount);
  return (
    <View className="rounded-2xl border border-border bg-surface">
      <AnimatedPressable
        accessibilityRole="button"
        accessibilityLabel={`جزئیات دریافت ${amount} ریال، ${terminalStateLabel(bankState)}`}
        onPress={() => router.push({ pathname: "/bank-terminals/attempt", params: { id } })}
        className="flex-row-reverse items-center gap-3 p-3"
      >
        <View className="min-w-0 flex-1 gap-0.5">
          <Text className="font-bold text-[15px]">
            {amount} <Text className="text-[12px]">ریال</Text>
          </Text>
          <Text className="text-[12px] text-muted-foreground">
            {`${terminalStateLabel(bankState)} · ${terminalStateLabel(postingState)}`}
          </Text>
          {receipt ? (
            <Text className="text-[12px] text-muted-foreground">
              {`${tm.trace}: ${convertEnglishToPersian(receipt.traceNo)}`}
            </Text>
          ) : null}
        </View>
        <Icon as={ChevronLeft} color="mutedForeground" />
      </AnimatedPressable>
      {isUncertain(bankState) ? (
        <View className="flex-row-reverse items-start gap-2 border-separator border-t p-3">
          <Icon as={TriangleAlert} size={ICON_SIZE.sm} color="warningText" />
          <Text className="flex-1 text-[12px] text-warning-text">{tm.unknown}</Text>
        </View>
      ) : null}
    </View>
  );
}
