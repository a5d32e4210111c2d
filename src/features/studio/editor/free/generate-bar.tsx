import Sparkles from "lucide-react-native/icons/sparkles";
import { ActivityIndicator, View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type StudioGenerateBarProps = {
  label?: string;
  disabled: boolean;
  isGenerating: boolean;
  disabledReason?: string | null;
  onPress: () => void;
  bottomInset: number;
};

/** The one next step of the free editor. */
export function StudioGenerateBar({
  label = "ایجاد تصویر",
  disabled,
  isGenerating,
  disabledReason,
  onPress,
  bottomInset,
}: StudioGenerateBarProps) {
  const { colors } = useTheme();
  const ink = disabled && !isGenerating ? colors.mutedForeground : colors.accentForeground;
  return (
    <View className="gap-1.5 bg-surface px-4 pt-2" style={{ paddingBottom: bottomInset + 10 }}>
      {disabledReason ? (
        <Text numberOfLines={1} className="text-[11px] text-muted-foreground">
          {disabledReason}
        </Text>
      ) : null}
      <AnimatedPressable
        accessibilityRole="button"
        accessibilityLabel={label}
        aria-disabled={disabled}
        aria-busy={isGenerating}
        disabled={disabled || isGenerating}
        onPress={onPress}
        className="h-[52px] flex-row-reverse items-center justify-center gap-2 rounded-xl"
        style={{
          backgroundColor: disabled ? colors.surface3 : colors.accent,
          opacity: isGenerating ? 0.85 : 1,
        }}
      >
        {isGenerating ? <ActivityIndicator size="small" color={ink} /> : <Icon as={Sparkles} color={ink} />}
        <Text className="font-bold text-[15px]" style={{ color: ink }}>
          {isGenerating ? "در حال پردازش..." : label}
        </Text>
      </AnimatedPressable>
    </View>
  );
}
