/*
 * Draws a pressable row with an icon, a title, an optional second line, and either a chevron or a
 * spinner at the end.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { ActivityIndicator, Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";

type OptionRowProps = {
  icon: IconComponent;
  iconColor: ThemeRole;
  title: string;
  titleClassName?: string;
  meta?: string;
  onPress: () => void;
  /**
   * Blocks presses and dims the row, unless `pending` is also set: a list can disable all its rows
   * during a request and still keep the chosen one at full opacity.
   */
  disabled?: boolean;
  /** Its choice is being carried out. */
  pending?: boolean;
};

export function OptionRow({
  icon,
  iconColor,
  title,
  titleClassName,
  meta,
  onPress,
  disabled = false,
  pending = false,
}: OptionRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-busy={pending}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-14 flex-row-reverse items-center gap-3 rounded-xl border border-border bg-surface px-3 py-2 active:opacity-70",
        disabled && !pending && "opacity-50",
      )}
    >
      <Icon as={icon} color={iconColor} />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className={cn("font-medium", titleClassName)}>
          {title}
        </Text>
        {meta ? <Text className="text-[12px] text-muted-foreground">{meta}</Text> : null}
      </View>
      {pending ? (
        <ActivityIndicator size="small" color={colors.accent} />
      ) : (
        <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
      )}
    </Pressable>
  );
}
