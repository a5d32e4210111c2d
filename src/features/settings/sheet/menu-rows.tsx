/*
 * Draws the rows of the settings menu in two kinds, one that is pressed as a whole and one that
 * holds a switch. Both hand their icon and texts to `MenuRow`, which does the layout and places
 * the control it gets as children after the texts. The rows keep no state, so values, busy states
 * and handlers come from the caller.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import type { ReactNode } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { AppSwitch } from "@/ui/form/app-switch";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";

type RowProps = {
  icon: IconComponent;
  title: string;
  subtitle?: string;
  /** The colour of the title and the icon. The icon's background is a tint of it. */
  color?: ThemeRole;
  /**
   * Leaves out the divider below the row. The caller has to set it, since a row does not know its
   * place in the card.
   */
  isLast?: boolean;
};

type MenuItemProps = RowProps & {
  onPress: () => void;
  showChevron?: boolean;
  disabled?: boolean;
  /**
   * Shows a spinner in place of the chevron, even if `showChevron` is false. It does not block
   * presses, so pass `disabled` as well for that.
   */
  loading?: boolean;
};

export function MenuItem({
  onPress,
  showChevron = true,
  disabled = false,
  loading = false,
  ...row
}: MenuItemProps) {
  const { accent } = useTheme().colors;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={row.title}
      accessibilityHint={row.subtitle}
      aria-busy={loading}
      disabled={disabled}
      onPress={onPress}
      className="active:bg-surface-secondary disabled:opacity-60"
    >
      <MenuRow {...row}>
        {loading ? (
          <ActivityIndicator size="small" color={accent} />
        ) : showChevron ? (
          <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
        ) : null}
      </MenuRow>
    </Pressable>
  );
}

type MenuToggleProps = RowProps & { value: boolean; onValueChange: (value: boolean) => void };

/**
 * Only the switch reacts to touch here, not the whole row, so the switch carries the title as its
 * accessibility label. The subtitle may take two lines, against one in `MenuItem`.
 */
export function MenuToggle({ value, onValueChange, ...row }: MenuToggleProps) {
  return (
    <MenuRow {...row} subtitleLines={2}>
      <AppSwitch accessibilityLabel={row.title} isSelected={value} onSelectedChange={onValueChange} />
    </MenuRow>
  );
}

function MenuRow({
  icon,
  title,
  subtitle,
  color,
  isLast = false,
  subtitleLines = 1,
  children,
}: RowProps & { subtitleLines?: number; children: ReactNode }) {
  const { colors, isDark } = useTheme();
  // Without a `color`, only the icon is tinted, and the title keeps the default text colour.
  const ink = color ?? (isDark ? "accentSoftForeground" : "accent");
  // The suffix `1F` adds an alpha of 31 out of 255, about 12%, to the hex colour, which gives the
  // faint tint behind the icon. This works only if the theme colours passed as `color` are
  // six-digit hex strings.
  return (
    <View
      className="min-h-[60px] flex-row-reverse items-center gap-3 px-4 py-2.5"
      style={!isLast && { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.divider }}
    >
      <View
        className="size-9 items-center justify-center rounded-xl"
        style={{ backgroundColor: color ? `${colors[color]}1F` : colors.accentSoft }}
      >
        <Icon as={icon} size={18} color={ink} />
      </View>
      <View className="min-w-0 flex-1">
        <Text className="font-medium" style={color && { color: colors[color] }}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={subtitleLines} className="text-[12px] leading-[18px] text-muted-foreground">
            {subtitle}
          </Text>
        ) : null}
      </View>
      {children}
    </View>
  );
}
