import { Pressable } from "react-native";
import { cn } from "./cn";
import { ICON_SIZE, Icon, type IconComponent } from "./icon";
import { Text } from "./text";

type TextLinkProps = {
  label: string;
  onPress: () => void;
  accessibilityLabel?: string;
  disabled?: boolean;
  icon?: IconComponent;
  /** "plain" is for links that go back, cancel or discard something. */
  tone?: "accent" | "plain";
  className?: string;
};

/** A secondary action, shown as a text link. */
export function TextLink({
  label,
  onPress,
  accessibilityLabel = label,
  disabled = false,
  icon,
  tone = "accent",
  className,
}: TextLinkProps) {
  // A disabled link is grey, not faded, because faded text would be unreadable.
  const isMuted = disabled || tone === "plain";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-11 flex-row-reverse items-center justify-center gap-1.5 self-center px-4 active:opacity-70",
        className,
      )}
    >
      {icon ? <Icon as={icon} size={ICON_SIZE.sm} color={isMuted ? "mutedForeground" : "accent"} /> : null}
      <Text className={cn("font-medium", isMuted ? "text-muted-foreground" : "text-accent")}>{label}</Text>
    </Pressable>
  );
}
