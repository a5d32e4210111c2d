import CircleCheck from "lucide-react-native/icons/circle-check";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import Animated, { ZoomIn } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AnimatedPressable } from "./animated-pressable";
import { cn } from "./cn";
import { ICON_SIZE, Icon } from "./icon";
import { Text } from "./text";
import { useReducedMotion } from "./theme/use-reduced-motion";
import { useTheme } from "./theme/use-theme";

type OrderActionBarProps = ButtonProps & {
  /** Above the button. */
  metaLine?: string;
  /** In the button's place, when there is nothing to do next. */
  terminalLabel?: string;
  /** Told the height, so that the content can end above the bar. */
  onMeasure?: (height: number) => void;
};

type ButtonProps = {
  label?: string;
  tone?: "accent" | "danger";
  onPress?: () => void;
  isSaving?: boolean;
  isSuccess?: boolean;
  disabled?: boolean;
};

/** At the bottom of an order: its one next step. */
export function OrderActionBar({ metaLine, terminalLabel = "", onMeasure, ...button }: OrderActionBarProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  return (
    <View
      onLayout={({ nativeEvent }) => onMeasure?.(nativeEvent.layout.height)}
      className="absolute inset-x-0 bottom-0 gap-2 border-border bg-background px-4 pt-3"
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: bottomInset + 12 }}
    >
      {button.label ? (
        <>
          {metaLine ? (
            <Text numberOfLines={1} className="font-num text-center text-[12px] text-muted-foreground">
              {metaLine}
            </Text>
          ) : null}
          <StepButton {...button} />
        </>
      ) : (
        <View className="min-h-11 items-center justify-center rounded-xl bg-surface-secondary px-4">
          <Text className="text-center text-muted-foreground">{terminalLabel}</Text>
        </View>
      )}
    </View>
  );
}

function StepButton(props: ButtonProps) {
  const { label, tone, onPress, isSaving = false, isSuccess = false, disabled = false } = props;
  const isOff = disabled || isSaving || isSuccess;
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={isSaving}
      disabled={isOff}
      onPress={onPress}
      className={cn(
        "min-h-[52px] items-center justify-center rounded-xl px-4",
        tone === "danger" ? "bg-danger" : "bg-accent",
      )}
      style={disabled && { opacity: 0.5 }}
    >
      <ButtonContent label={label} isSaving={isSaving} isSuccess={isSuccess} />
    </AnimatedPressable>
  );
}

function ButtonContent({ label, isSaving, isSuccess }: ButtonProps) {
  const { colors } = useTheme();
  const reducedMotion = useReducedMotion();
  if (isSuccess) {
    return (
      <Animated.View entering={reducedMotion ? undefined : POP_IN}>
        <Icon as={CircleCheck} size={ICON_SIZE.lg} color="accentForeground" />
      </Animated.View>
    );
  }
  if (isSaving) return <ActivityIndicator size="small" color={colors.accentForeground} />;
  return (
    <Text
      numberOfLines={1}
      maxFontSizeMultiplier={1.2}
      className="font-num-bold text-center text-[16px] text-accent-foreground"
    >
      {label}
    </Text>
  );
}

const POP_IN = ZoomIn.springify().damping(14).stiffness(200);
