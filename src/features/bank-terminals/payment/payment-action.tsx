import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

type PaymentActionProps = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  primary?: boolean;
  /** For the actions of a row; it can still be touched over 44 points. */
  compact?: boolean;
  accessibilityLabel?: string;
};

export function PaymentAction({
  label,
  onPress,
  disabled = false,
  primary = false,
  compact = false,
  accessibilityLabel = label,
}: PaymentActionProps) {
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-11 min-w-11 items-center justify-center rounded-xl border",
        compact ? "px-3" : "px-4",
        primary ? "border-accent bg-accent" : "border-border bg-surface",
      )}
      style={disabled && { opacity: 0.45 }}
    >
      <Text
        numberOfLines={1}
        className={cn(
          "font-medium text-center",
          compact && "text-[12px]",
          primary && "text-accent-foreground",
        )}
      >
        {label}
      </Text>
    </AnimatedPressable>
  );
}
