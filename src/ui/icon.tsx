import type { LucideIcon } from "lucide-react-native";
import { memo } from "react";
import type { ThemeColors, ThemeRole } from "./theme/theme-colors";
import { useTheme } from "./theme/use-theme";

export type IconComponent = LucideIcon;

export const ICON_SIZE = { xs: 14, sm: 16, md: 20, lg: 24, xl: 32, xxl: 40 } as const;

type IconProps = {
  /** From `lucide-react-native/icons/NAME`. */
  as: IconComponent;
  size?: number;
  /** A colour role of the theme, or a colour value such as "#fff". */
  color?: ThemeRole | (string & {});
  strokeWidth?: number;
  /** The colour inside the outline, for example of a selected star. */
  fill?: string;
};

/** Memoised, since rendering an icon's outline costs more than the rest of its button. */
export const Icon = memo(function Icon({
  as: Glyph,
  size = ICON_SIZE.md,
  color = "foreground",
  strokeWidth = 1.75,
  fill = "none",
}: IconProps) {
  const { colors } = useTheme();
  return (
    <Glyph
      size={size}
      color={colorOf(color, colors)}
      strokeWidth={strokeWidth}
      fill={colorOf(fill, colors)}
      style={KEEPS_SIZE}
    />
  );
});

// In a browser, a long text next to the icon would squeeze it.
const KEEPS_SIZE = { flexShrink: 0 };

function colorOf(color: string, colors: ThemeColors): string {
  return Object.hasOwn(colors, color) ? colors[color as ThemeRole] : color;
}
