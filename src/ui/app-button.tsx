import { ActivityIndicator, type PressableProps, type StyleProp, type ViewStyle } from "react-native";
import { AnimatedPressable } from "./animated-pressable";
import { cn } from "./cn";
import { ICON_SIZE, Icon, type IconComponent } from "./icon";
import { Text } from "./text";
import { useTheme } from "./theme/use-theme";

const LOOK = {
  primary: { box: "bg-accent", label: "text-accent-foreground", ink: "accentForeground" },
  secondary: {
    box: "bg-surface-secondary border border-border",
    label: "text-foreground",
    ink: "foreground",
  },
  outline: { box: "bg-surface border border-border", label: "text-accent", ink: "accent" },
  muted: { box: "bg-surface border border-border", label: "text-muted-foreground", ink: "mutedForeground" },
  remove: { box: "bg-surface border border-border", label: "text-danger-text", ink: "dangerText" },
  danger: { box: "bg-danger", label: "text-danger-foreground", ink: "dangerForeground" },
} as const;
/** Grey and still readable; a faded colour is neither. */
const OFF = {
  box: "bg-surface-secondary border border-border",
  label: "text-muted-foreground",
  ink: "mutedForeground",
} as const;

type AppButtonProps = Pick<PressableProps, "disabled" | "accessibilityLabel" | "testID"> & {
  label: string;
  onPress: () => void;
  /**
   * One primary button a screen: the next step. Danger only for what destroys; "remove" where a question comes before
   * that, "muted" for what is seldom done.
   */
  variant?: keyof typeof LOOK;
  /** "lg" for the next step in the bar at the bottom. */
  size?: "md" | "lg";
  icon?: IconComponent;
  /** Shows a spinner and ignores presses. */
  loading?: boolean;
  className?: string;
  labelClassName?: string;
  style?: StyleProp<ViewStyle>;
};

export function AppButton({
  label,
  onPress,
  variant = "primary",
  size = "md",
  icon,
  loading = false,
  disabled = false,
  accessibilityLabel = label,
  className,
  labelClassName,
  style,
  ...props
}: AppButtonProps) {
  const { colors } = useTheme();
  const isOff = disabled || loading;
  const look = isOff ? OFF : LOOK[variant];
  return (
    <AnimatedPressable
      {...props}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      aria-busy={loading}
      disabled={isOff}
      onPress={onPress}
      className={cn(
        "flex-row-reverse items-center justify-center gap-2 rounded-xl px-4",
        size === "lg" ? "min-h-[52px]" : "min-h-11",
        look.box,
        className,
        isOff && OFF.box,
      )}
      style={style}
    >
      {loading ? <ActivityIndicator size="small" color={colors[look.ink]} /> : null}
      {icon && !loading ? <Icon as={icon} size={ICON_SIZE.md} color={look.ink} /> : null}
      <Text
        numberOfLines={1}
        className={cn(
          "shrink text-center",
          size === "lg" ? "font-bold text-[16px]" : "font-medium text-[14px]",
          look.label,
          labelClassName,
          isOff && OFF.label,
        )}
      >
        {label}
      </Text>
    </AnimatedPressable>
  );
}
