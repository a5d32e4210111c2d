import Plus from "lucide-react-native/icons/plus";
import { Pressable, View } from "react-native";
import Animated, { LinearTransition } from "react-native-reanimated";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { TitledCard, TitledCardDivider } from "../../kit/titled-card";
import { useSellFlowStore } from "../../store";
import type { PaymentStep } from "../use-payment-step";
import { CreditRow } from "./credit-row";
import { PaymentRow } from "./payment-row";
import { TerminalRows } from "./terminal-rows";

/** The payments of the sale, and buttons to add more. */
export function PaymentsCard({ step, onAdd }: { step: PaymentStep; onAdd: () => void }) {
  const { payments, methods, isFrozen, isSaving, formatPrice, pricing, sums } = step;
  const removePayment = useSellFlowStore((sale) => sale.removePayment);
  const canChange = !isFrozen && !isSaving;
  const canUseCredit = !isFrozen && !step.exchange && !step.installment.active && !step.deposit;
  const isPriced = step.exchange ? step.exchangeState.plan !== null : pricing.pricingState.status === "ready";
  const disabled = isSaving || (!isFrozen && !isPriced);
  return (
    <TitledCard title="پرداخت‌ها">
      {payments.map((payment, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: payments have no id, only their position
        <Animated.View key={index} layout={MOVES}>
          {index > 0 ? <TitledCardDivider /> : null}
          <PaymentRow
            payment={payment}
            methodType={methods.find(({ id }) => id === payment.paymentMethodId)?.type}
            formatPrice={formatPrice}
            onRemove={canChange ? () => removePayment(index) : undefined}
          />
        </Animated.View>
      ))}
      {isFrozen ? <TerminalRows step={step} /> : null}
      {payments.length > 0 || isFrozen ? <TitledCardDivider /> : null}
      {canUseCredit && step.customerId !== null ? <CreditRow step={step} /> : null}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="ثبت پرداخت"
        disabled={disabled}
        onPress={withImpact(onAdd)}
        className={cn(
          "flex-row-reverse items-center gap-3 px-4 py-2.5 active:opacity-70",
          disabled && "opacity-50",
        )}
      >
        <View className="size-10 items-center justify-center rounded-xl bg-accent">
          <Icon as={Plus} color="accentForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text className="font-medium text-link">ثبت پرداخت</Text>
          <Text className="font-num text-[12px] text-muted-foreground">
            {sums.remaining > 0 ? `مانده: ${formatPrice(sums.remaining)}` : "مانده‌ای برای پرداخت نیست"}
          </Text>
        </View>
      </Pressable>
    </TitledCard>
  );
}

const MOVES = LinearTransition.duration(MOTION_TIMING.micro);
