/*
 * Maps a status tone to a background and a text color, and draws a small rounded label with them.
 * `TONES` names theme roles rather than colors, and `useChipTone` resolves them against the
 * current theme, so chips follow a switch between light and dark.
 */
import { View } from "react-native";
import { cn } from "../cn";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { Text } from "../text";
import { SOFT_ALPHA, type ThemeRole } from "../theme/theme-colors";
import { useTheme } from "../theme/use-theme";

/** "faint" is the neutral tone for statuses that no other tone fits, such as unknown ones. */
export type ChipTone = "muted" | "faint" | "accent" | "success" | "warning" | "danger";

/**
 * `isTint` marks a fill role that is a full-strength color and has to be made translucent; "faint"
 * and "success" use one role for both fill and ink, so without it the label would be invisible.
 */
const TONES: Record<ChipTone, { fill: ThemeRole; ink: ThemeRole; isTint?: boolean }> = {
  muted: { fill: "surface3", ink: "foreground" },
  faint: { fill: "mutedForeground", ink: "mutedForeground", isTint: true },
  accent: { fill: "accentSoft", ink: "accentSoftForeground" },
  success: { fill: "success", ink: "success", isTint: true },
  warning: { fill: "warning", ink: "warningText", isTint: true },
  danger: { fill: "danger", ink: "dangerText", isTint: true },
};

export function useChipTone(tone: ChipTone): { fill: string; ink: string } {
  const { colors, isDark } = useTheme();
  const { fill, ink, isTint } = TONES[tone];
  // The alpha is appended as text to the color, so the fill roles marked `isTint` must be
  // six-digit hex colors.
  return {
    fill: isTint ? `${colors[fill]}${isDark ? SOFT_ALPHA.dark : SOFT_ALPHA.light}` : colors[fill],
    ink: colors[ink],
  };
}

type StatusChipProps = { tone: ChipTone; label: string; icon?: IconComponent; className?: string };

/** A short label on a record, such as its status or type. */
export function StatusChip({ tone, label, icon, className }: StatusChipProps) {
  const { fill, ink } = useChipTone(tone);
  // Enlarged system text grows to at most 1.3 times, from 12 to 15.6 points, and a long label
  // wraps to a second line before it is cut off.
  return (
    <View
      className={cn("max-w-full flex-row-reverse items-center gap-1 rounded-full px-2 py-1", className)}
      style={{ backgroundColor: fill }}
    >
      {icon ? <Icon as={icon} size={ICON_SIZE.xs} color={ink} /> : null}
      <Text
        maxFontSizeMultiplier={1.3}
        numberOfLines={2}
        className="shrink font-num-medium text-[12px] leading-[18px]"
        style={{ color: ink }}
      >
        {label}
      </Text>
    </View>
  );
}
