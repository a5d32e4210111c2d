/*
 * Draws a small pill with the name of one customer group and, if the customer is in more groups, a
 * count of the others. Screen readers get a single label for the whole pill instead of its
 * separate texts.
 */
import { View } from "react-native";
import { faNumber, PLUS } from "@/domain/text/fa-number";
import { Text } from "@/ui/text";
import type { ThemeColors } from "@/ui/theme/theme-colors";
import { customerGroupBadgeAccessibilityLabel } from "./groups";

type CustomerGroupBadgeProps = {
  name: string;
  /**
   * The number of groups not named; at 0 the count is left out.
   */
  overflow: number;
  colors: Pick<ThemeColors, "accentSoft" | "accentSoftForeground">;
};

/**
 * Lower than the `flexShrink` of the customer's name beside the badge: otherwise a very long name would leave only a
 * sliver of the badge.
 */
const BADGE_FLEX_SHRINK = 0.2;
/**
 * Keeps the plus sign to the left of the number, also in right-to-left text.
 */
const SIGN_FIRST = { writingDirection: "ltr" } as const;

export function CustomerGroupBadge({ name, overflow, colors }: CustomerGroupBadgeProps) {
  // Spread into both texts. The count sets its own `style`, which replaces the spread one, so it
  // repeats `text.style` to keep the color.
  const text = {
    maxFontSizeMultiplier: 1.3,
    numberOfLines: 1,
    style: { color: colors.accentSoftForeground },
  };
  return (
    <View
      accessible
      accessibilityLabel={customerGroupBadgeAccessibilityLabel(name, overflow)}
      className="max-w-[170px] flex-row-reverse items-center gap-1 rounded-full px-2 py-0.5"
      style={{ backgroundColor: colors.accentSoft, flexShrink: BADGE_FLEX_SHRINK }}
    >
      <Text {...text} className="max-w-[150px] shrink font-medium text-[11px]">
        {name}
      </Text>
      {overflow > 0 ? (
        <Text {...text} className="shrink-0 font-medium text-[11px]" style={[text.style, SIGN_FIRST]}>
          {PLUS + faNumber(overflow)}
        </Text>
      ) : null}
    </View>
  );
}
