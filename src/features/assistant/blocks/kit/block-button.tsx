import type { ReactNode } from "react";
import { ActivityIndicator, type StyleProp, View, type ViewStyle } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

const LOOK = {
  primary: { box: "border-transparent bg-accent", ink: "accentForeground" },
  cta: { box: "border-transparent bg-action", ink: "actionForeground" },
  secondary: { box: "border-border", ink: "foreground" },
} as const;

type BlockButtonProps = {
  label: string;
  onPress: () => void;
  variant?: keyof typeof LOOK;
  disabled?: boolean;
  loading?: boolean;
  style?: StyleProp<ViewStyle>;
};

export function BlockButton({
  label,
  onPress,
  variant = "primary",
  disabled = false,
  loading = false,
  style,
}: BlockButtonProps) {
  const { colors } = useTheme();
  const { box, ink } = LOOK[variant];
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={disabled || loading}
      onPress={onPress}
      className={cn("min-h-11 items-center justify-center rounded-xl border px-2 py-1.5", box)}
      style={[SHARES_ROOM, disabled && { opacity: 0.5 }, style]}
    >
      {loading ? (
        <ActivityIndicator size="small" color={colors[ink]} />
      ) : (
        <Text className="text-center font-medium" style={{ color: colors[ink] }}>
          {label}
        </Text>
      )}
    </AnimatedPressable>
  );
}

const SHARES_ROOM: ViewStyle = { flexGrow: 1, flexBasis: 0 };
/** For a button that stands alone or among others one below the other: as wide or high as it needs. */
export const AS_IT_IS: ViewStyle = { flexGrow: 0, flexBasis: "auto" };

/** Buttons side by side, all of one width. */
export const BlockActions = ({ children }: { children: ReactNode }) => (
  <View className="flex-row-reverse gap-2">{children}</View>
);
