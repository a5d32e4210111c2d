import CircleCheck from "lucide-react-native/icons/circle-check";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import Animated, { ZoomIn } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { faNumber } from "@/domain/text/fa-number";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { useTheme } from "@/ui/theme/use-theme";
import { PriceText } from "./price-text";

type OrderStickyBarProps = {
  itemCount: number;
  discountTotal: number;
  total: number;
  formatPrice: (amount: number) => string;
  onSubmit: () => void;
  isSaving?: boolean;
  isSuccess?: boolean;
  /** Why the sale cannot go on; stands in place of the totals. */
  disabledReason?: string | null;
  /** Told the height, so that the content can end above the bar. */
  onMeasure?: (height: number) => void;
  label?: string;
};

/** At the bottom of a step of the sale: what is to be paid, and the step's one button. */
export function OrderStickyBar({
  itemCount,
  discountTotal,
  total,
  formatPrice,
  onSubmit,
  isSaving = false,
  isSuccess = false,
  disabledReason,
  onMeasure,
  label = "ثبت سفارش",
}: OrderStickyBarProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const isBlocked = Boolean(disabledReason);
  const isOff = isBlocked || isSaving || isSuccess;
  const count = `${faNumber(itemCount)} قلم`;
  return (
    <View
      onLayout={({ nativeEvent }) => onMeasure?.(nativeEvent.layout.height)}
      className="absolute inset-x-0 bottom-0 flex-row-reverse items-center gap-4 border-border bg-background px-4 pt-3"
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: bottomInset + 12 }}
    >
      <View className="min-w-0 flex-1">
        {disabledReason ? (
          <Text numberOfLines={2} className="text-[13px] text-muted-foreground">
            {disabledReason}
          </Text>
        ) : (
          <>
            <PriceText className="text-[17px]" unitClassName="text-[12px]">
              {formatPrice(total)}
            </PriceText>
            <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
              {discountTotal > 0 ? `${count} · تخفیف ${formatPrice(discountTotal)}` : count}
            </Text>
          </>
        )}
      </View>
      <AnimatedPressable
        accessibilityRole="button"
        accessibilityLabel={label}
        aria-busy={isSaving}
        disabled={isOff}
        onPress={onSubmit}
        className="min-h-[52px] flex-1 items-center justify-center rounded-xl bg-accent px-4"
        style={isBlocked && { opacity: 0.5 }}
      >
        <ButtonContent label={label} isSaving={isSaving} isSuccess={isSuccess} />
      </AnimatedPressable>
    </View>
  );
}

type ButtonContentProps = { label: string; isSaving: boolean; isSuccess: boolean };

function ButtonContent({ label, isSaving, isSuccess }: ButtonContentProps) {
  const { colors } = useTheme();
  const reducedMotion = useReducedMotion();
  if (isSuccess) {
    return (
      <Animated.View entering={reducedMotion ? undefined : POP_IN}>
        <View className="flex-row-reverse items-center gap-2">
          <Icon as={CircleCheck} color="accentForeground" />
          <Text className="font-bold text-[16px] text-accent-foreground">ثبت شد</Text>
        </View>
      </Animated.View>
    );
  }
  if (isSaving) return <ActivityIndicator size="small" color={colors.accentForeground} />;
  return (
    <Text numberOfLines={1} className="font-bold text-[16px] text-center text-accent-foreground">
      {label}
    </Text>
  );
}

const POP_IN = ZoomIn.springify().damping(14).stiffness(200);
