/*
 * Draws the pressable action rows of an invoice, alone or as a group in one bordered card. The
 * caller owns the state: a row shows what it is given and reports presses through `onPress`.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Fragment } from "react";
import { ActivityIndicator, View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type InvoiceActionRowProps = {
  icon: IconComponent;
  label: string;
  hint?: string;
  destructive?: boolean;
  /**
   * Dims the row and blocks presses.
   */
  disabled?: boolean;
  /**
   * Blocks presses too, but swaps the icon for a spinner and leaves the row undimmed.
   */
  loading?: boolean;
  onPress: () => void;
};

export function InvoiceActionRow({
  icon,
  label,
  hint,
  destructive = false,
  disabled = false,
  loading = false,
  onPress,
}: InvoiceActionRowProps) {
  const { colors, isDark } = useTheme();
  // Has to be a six-digit hex color, because the icon's background appends `18` to it as the
  // alpha: hex 18 is 24 of 255, about 9% opacity.
  const color = destructive ? colors.dangerText : isDark ? colors.link : colors.accent;
  const isOff = disabled || loading;
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={isOff}
      aria-busy={loading}
      disabled={isOff}
      onPress={onPress}
      className="min-h-14 flex-row-reverse items-center gap-3 px-3 py-2"
      style={disabled && { opacity: 0.45 }}
    >
      <View
        className="size-9 items-center justify-center rounded-xl"
        style={{ backgroundColor: `${color}18` }}
      >
        {loading ? <ActivityIndicator size="small" color={color} /> : <Icon as={icon} color={color} />}
      </View>
      <View className="min-w-0 flex-1">
        <Text className={cn("font-medium", destructive && "text-danger-text")}>{label}</Text>
        {hint ? <Text className="text-[12px] text-muted-foreground">{hint}</Text> : null}
      </View>
      {isOff ? null : <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />}
    </AnimatedPressable>
  );
}

/** Rows in one group; the lines between them begin at the text. */
export function InvoiceActionRows({ rows }: { rows: (InvoiceActionRowProps & { key: string })[] }) {
  // The 60 px margin of the separator is the row's padding, icon box and gap: at 4 px per spacing
  // unit, 12 + 36 + 12. Change it together with the row's classes. `key` is taken out of the row
  // because React does not pass it on as a prop.
  return (
    <View className="overflow-hidden rounded-2xl border border-border bg-surface">
      {rows.map(({ key, ...row }, index) => (
        <Fragment key={key}>
          {index > 0 ? <View className="mr-[60px] h-px bg-separator" /> : null}
          <InvoiceActionRow {...row} />
        </Fragment>
      ))}
    </View>
  );
}
