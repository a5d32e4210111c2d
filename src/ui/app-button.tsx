import CircleCheck from "lucide-react-native/icons/circle-check";
import { ActivityIndicator, type PressableProps, type StyleProp, type ViewStyle } from "react-native";
import Animated, { ZoomIn } from "react-native-reanimated";
import { AnimatedPressable } from "./animated-pressable";
import { cn } from "./cn";
import { ICON_SIZE, Icon, type IconComponent } from "./icon";
import { Text } from "./text";
import { useReducedMotion } from "./theme/use-reduced-motion";
import { useTheme } from "./theme/use-theme";

const LOOK = {
  primary: { box: "bg-accent", label: "text-accent-foreground", ink: "accentForeground" },
  action: { box: "bg-action", label: "text-action-foreground", ink: "actionForeground" },
  secondary: { box: "bg-surface border border-border", label: "text-foreground", ink: "foreground" },
  outline: { box: "bg-surface border border-border", label: "text-accent", ink: "accent" },
  muted: { box: "bg-surface border border-border", label: "text-muted-foreground", ink: "mutedForeground" },
  remove: { box: "bg-surface border border-border", label: "text-danger-text", ink: "dangerText" },
  danger: { box: "bg-danger", label: "text-danger-foreground", ink: "dangerForeground" },
} as const;
/** The colours of a disabled button: grey but readable, which a faded version of its normal colours would not be. */
const OFF = {
  box: "bg-surface-secondary border border-border",
  label: "text-muted-foreground",
  ink: "mutedForeground",
} as const;

type AppButtonProps = Pick<
  PressableProps,
  "disabled" | "accessibilityLabel" | "accessibilityHint" | "testID"
> & {
  label: string;
  onPress?: () => void;
  /**
   * Use "primary" once per screen, for its next step. "danger" carries out a destructive action, while "remove" only
   * prepares one that the user still has to confirm or save. "muted" is for less important actions.
   */
  variant?: keyof typeof LOOK;
  /** "lg" for the main buttons of a screen or sheet, such as the next step in the bar at the bottom. */
  size?: "md" | "lg";
  icon?: IconComponent;
  /** Shows a spinner in place of the label, or next to `loadingLabel` if given, and ignores presses. */
  loading?: boolean;
  loadingLabel?: string;
  /** Set briefly after a success: a tick replaces the label, with `doneLabel` if given, and presses are ignored. */
  done?: boolean;
  doneLabel?: string;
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
  loadingLabel,
  done = false,
  doneLabel,
  disabled = false,
  accessibilityLabel,
  className,
  labelClassName,
  style,
  ...props
}: AppButtonProps) {
  const { colors } = useTheme();
  const reducedMotion = useReducedMotion();
  const isBusy = loading || done;
  // The pressed button keeps its colours while it is loading or done, even if it is disabled meanwhile.
  const isOff = disabled && !isBusy;
  const look = isOff ? OFF : LOOK[variant];
  const isMain = variant === "primary" || variant === "action" || variant === "danger";
  const shown = (loading && loadingLabel) || label;
  const isCovered = done || (loading && !loadingLabel);
  return (
    <AnimatedPressable
      {...props}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? shown}
      aria-busy={loading}
      disabled={disabled || isBusy}
      onPress={onPress}
      className={cn(
        "flex-row-reverse items-center justify-center gap-2 rounded-xl px-4 py-1.5",
        size === "lg" ? "min-h-[52px]" : "min-h-11",
        look.box,
        className,
        isOff && OFF.box,
      )}
      style={style}
    >
      {done ? (
        <Animated.View
          entering={reducedMotion ? undefined : POP_IN}
          className="absolute flex-row-reverse items-center gap-2"
        >
          <Icon as={CircleCheck} size={ICON_SIZE.lg} color={look.ink} />
          {doneLabel ? <Text className={cn("font-bold text-[16px]", look.label)}>{doneLabel}</Text> : null}
        </Animated.View>
      ) : loading ? (
        <ActivityIndicator
          size="small"
          color={colors[look.ink]}
          className={isCovered ? "absolute" : undefined}
        />
      ) : null}
      {icon && !isBusy ? <Icon as={icon} size={ICON_SIZE.md} color={look.ink} /> : null}
      <Text
        numberOfLines={2}
        className={cn(
          "shrink text-center",
          size === "lg" && isMain ? "font-bold text-[16px]" : "font-medium text-[14px]",
          look.label,
          labelClassName,
          isOff && OFF.label,
          // Invisible instead of removed, so that the button keeps its width.
          isCovered && "opacity-0",
        )}
      >
        {shown}
      </Text>
    </AnimatedPressable>
  );
}

const POP_IN = ZoomIn.springify().damping(14).stiffness(200);
