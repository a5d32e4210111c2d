import Check from "lucide-react-native/icons/check";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { ActivityIndicator, View } from "react-native";
import { AnimatedPressable } from "../animated-pressable";
import { cn } from "../cn";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { spokenValue } from "../spoken-value";
import { Text } from "../text";
import type { ThemeRole } from "../theme/theme-colors";
import { useTheme } from "../theme/use-theme";

export type ActionRow = {
  /** React key; needed if two rows can have the same label. */
  id?: string | number;
  icon: IconComponent;
  tint?: ThemeRole;
  label: string;
  hint?: string;
  destructive?: boolean;
  /** For mutually exclusive options: whether this one is selected. */
  selected?: boolean;
  disabled?: boolean;
  loading?: boolean;
  onPress: () => void;
};

/** A card with a list of actions. Skips false, null and undefined rows, so that callers can write conditions inline. */
export function ActionRows({ rows }: { rows: readonly (ActionRow | false | null | undefined)[] }) {
  return (
    <View className="overflow-hidden rounded-2xl border border-border bg-surface">
      {rows
        .filter((row) => !!row)
        .map((row, index) => (
          <View key={row.id ?? row.label}>
            {index > 0 ? <View className="mr-[60px] h-px bg-separator" /> : null}
            <Row {...row} />
          </View>
        ))}
    </View>
  );
}

function Row(row: ActionRow) {
  const { icon, label, hint, destructive, selected, disabled, loading = false, onPress } = row;
  const { colors, isDark } = useTheme();
  const isOff = disabled || loading;
  // A row that is loading, because the user pressed it, keeps its colour.
  const isGrey = disabled && !loading;
  const ink = isGrey
    ? "mutedForeground"
    : destructive
      ? "dangerText"
      : (row.tint ?? (isDark ? "link" : "accent"));
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityValue={spokenValue(label, hint)}
      aria-busy={loading}
      aria-selected={selected}
      disabled={isOff}
      onPress={onPress}
      className={cn("min-h-14 flex-row-reverse items-center gap-3 px-3 py-2", selected && "bg-accent-soft")}
    >
      <View
        className="size-9 items-center justify-center rounded-xl"
        style={{ backgroundColor: `${colors[ink]}18` }}
      >
        {loading ? (
          <ActivityIndicator size="small" color={colors[ink]} />
        ) : (
          <Icon as={icon} size={ICON_SIZE.md} color={ink} />
        )}
      </View>
      <View className="min-w-0 flex-1">
        <Text
          className={cn("font-medium", destructive && "text-danger-text", isGrey && "text-muted-foreground")}
        >
          {label}
        </Text>
        {hint ? <Text className="text-[12px] text-muted-foreground">{hint}</Text> : null}
      </View>
      {isOff ? null : (
        <Icon
          as={selected ? Check : ChevronLeft}
          size={ICON_SIZE.sm}
          color={selected ? "accent" : "mutedForeground"}
        />
      )}
    </AnimatedPressable>
  );
}
