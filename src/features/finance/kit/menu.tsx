/*
 * Builds the menus that lead from one finance screen to others. `FinanceMenuRow` draws one
 * pressable row with an icon, a title and an optional hint and badge. `FinanceMenuSection`
 * collects such rows into a titled card and overrides `separator` on the last one, so callers need
 * not know which row ends up last when some are left out.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Children, cloneElement, isValidElement, type ReactElement } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { faCount } from "@/domain/text/fa-count";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FinanceCardGroup, FinanceSection, type FinanceSectionProps } from "./section";

type FinanceMenuRowProps = {
  icon: IconComponent;
  title: string;
  /**
   * Also read out as the accessibility hint, unless `accessibilityHint` is given.
   */
  hint?: string;
  /** Number of items waiting on the screen that the row opens; hidden if 0. */
  badge?: number;
  /**
   * Stands after the number. Without it the badge shows the bare number, while screen readers hear
   * a general word for items.
   */
  badgeLabel?: string;
  /**
   * Called without the press event, so a function with optional parameters can be passed without
   * receiving the event as its first argument.
   */
  onPress: () => void;
  /**
   * Inside a `FinanceMenuSection`, the last row gets false here whatever the caller passed.
   */
  separator?: boolean;
  disabled?: boolean;
  accessibilityHint?: string;
  /**
   * Applied last, so it overrides the separator's border and the dimming of a disabled row.
   */
  style?: StyleProp<ViewStyle>;
};

/** A row that opens another finance screen. */
export function FinanceMenuRow({
  icon,
  title,
  hint,
  badge = 0,
  badgeLabel,
  onPress,
  separator = true,
  disabled = false,
  accessibilityHint = hint,
  style,
}: FinanceMenuRowProps) {
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={badge > 0 ? `${title}، ${toPersianNumber(badge)} ${badgeLabel ?? "مورد"}` : title}
      accessibilityHint={accessibilityHint}
      disabled={disabled}
      pressedScale={0.99}
      onPress={() => onPress()}
      className={cn(
        "min-h-[60px] flex-row-reverse items-center gap-3 px-3 py-2.5",
        separator && "border-separator",
      )}
      style={[separator && HAIRLINE, disabled && { opacity: 0.5 }, style]}
    >
      <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={icon} color="accentSoftForeground" />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {title}
        </Text>
        {hint ? (
          <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
            {hint}
          </Text>
        ) : null}
      </View>
      {badge > 0 ? (
        <View className="rounded-full bg-accent-soft px-2.5 py-0.5">
          <Text className="font-bold text-[12px] text-accent-soft-foreground">
            {[faCount(badge), badgeLabel].filter(Boolean).join(" ")}
          </Text>
        </View>
      ) : null}
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </AnimatedPressable>
  );
}

/** A titled card of menu rows, the last one without a separator. For rows that the user may not see, pass null. */
export function FinanceMenuSection({ children, ...section }: FinanceSectionProps) {
  // `toArray` drops null, undefined and booleans, flattens arrays and gives each element a key, so
  // the rows need none below. The filter then removes plain text. A fragment is not opened: it
  // counts as one row, and as its type is not `FinanceMenuRow`, a last row inside it keeps its
  // separator. If nothing remains, the section is rendered without a card.
  const rows = Children.toArray(children).filter((child): child is ReactElement => isValidElement(child));
  return (
    <FinanceSection {...section}>
      {rows.length > 0 ? (
        <FinanceCardGroup>
          {rows.map((row, index) =>
            index === rows.length - 1 && row.type === FinanceMenuRow
              ? cloneElement(row as ReactElement<FinanceMenuRowProps>, { separator: false })
              : row,
          )}
        </FinanceCardGroup>
      ) : null}
    </FinanceSection>
  );
}

/**
 * Only the width, the thinnest line the device can draw; the colour comes from the class
 * `border-separator`, so the two must be switched on together.
 */
const HAIRLINE = { borderBottomWidth: StyleSheet.hairlineWidth };
