/*
 * Draws a round icon button that shows a spinner in place of its icon while busy. `isBusy` does
 * not block presses by itself: a caller that wants that must pass `disabled` too.
 */
import { ActivityIndicator, Pressable } from "react-native";
import { cn } from "@/ui/cn";
import { Icon, type IconComponent } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";

type ComposeButtonProps = {
  icon: IconComponent;
  label: string;
  onPress: () => void;
  disabled?: boolean;
  /** Shows the button in the accent colour, as the primary action. */
  isMain?: boolean;
  isBusy?: boolean;
  /**
   * Fills the icon's shape with the foreground colour; it has no effect while the spinner replaces
   * the icon.
   */
  isFilled?: boolean;
};

export function ComposeButton({
  icon,
  label,
  onPress,
  disabled = false,
  isMain = false,
  isBusy = false,
  isFilled = false,
}: ComposeButtonProps) {
  // Needed for the spinner, which takes a colour value, while `Icon` is given the name of a theme
  // colour.
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      aria-busy={isBusy}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "size-10 items-center justify-center rounded-full active:opacity-60",
        isMain && "bg-accent",
      )}
      style={disabled && { opacity: 0.45 }}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={colors.accentForeground} />
      ) : (
        <Icon
          as={icon}
          color={isMain ? "accentForeground" : "foreground"}
          strokeWidth={isMain ? 2.25 : undefined}
          fill={isFilled ? "foreground" : undefined}
        />
      )}
    </Pressable>
  );
}
