import ChevronLeft from "lucide-react-native/icons/chevron-left";
import type { ReactNode } from "react";
import { View } from "react-native";
import { AnimatedPressable } from "../animated-pressable";
import { Icon, type IconComponent } from "../icon";
import { spokenValue } from "../spoken-value";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";

type ProductFormSelectorCardProps = {
  /** Also needed with `titleContent`, for screen readers. */
  title?: string;
  titleContent?: ReactNode;
  /** Usually the current value, or what the user can choose here. */
  subtitle?: string;
  subtitleNumberOfLines?: number;
  icon: IconComponent;
  isFilled?: boolean;
  disabled?: boolean;
  onPress: () => void;
  accessibilityLabel?: string;
};

/** A field whose value is picked in a sheet. */
export function ProductFormSelectorCard({
  title,
  titleContent,
  subtitle,
  subtitleNumberOfLines = 1,
  icon,
  isFilled = false,
  disabled = false,
  onPress,
  accessibilityLabel,
}: ProductFormSelectorCardProps) {
  const { colors } = useTheme();
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityValue={accessibilityLabel ? spokenValue(accessibilityLabel, title, subtitle) : undefined}
      disabled={disabled}
      onPress={onPress}
      className="flex-row-reverse items-center gap-3 rounded-xl border bg-surface p-3"
      style={{ borderColor: isFilled ? `${colors.success}50` : colors.border }}
    >
      <View
        className="size-10 items-center justify-center rounded-[10px]"
        style={{ backgroundColor: isFilled ? `${colors.success}15` : colors.accentSoft }}
      >
        <Icon as={icon} color={isFilled ? "success" : "accentSoftForeground"} />
      </View>
      <View className="min-w-0 flex-1 items-end">
        {titleContent ?? <Text className="font-bold text-[15px] leading-[24px]">{title}</Text>}
        {subtitle ? (
          <Text
            numberOfLines={subtitleNumberOfLines}
            className="text-[12px] leading-[18px] text-muted-foreground"
          >
            {subtitle}
          </Text>
        ) : null}
      </View>
      <Icon as={ChevronLeft} color="mutedForeground" />
    </AnimatedPressable>
  );
}
