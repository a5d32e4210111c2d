import type { ConversationTagColor } from "@/domain/inbox/records";

type ChipColors = { fill: string; ink: string };

/** Background (`fill`) and text colour (`ink`) of a tag, for the light and the dark theme. */
const COLORS: Readonly<Record<ConversationTagColor, readonly [light: ChipColors, dark: ChipColors]>> = {
  gray: [
    { fill: "#ececec", ink: "#3d3d3d" },
    { fill: "#30363d", ink: "#d0d7de" },
  ],
  red: [
    { fill: "#fde2e1", ink: "#9b1c1c" },
    { fill: "#4a1d1d", ink: "#ffb4ae" },
  ],
  orange: [
    { fill: "#feead6", ink: "#9a3412" },
    { fill: "#48260f", ink: "#ffc597" },
  ],
  amber: [
    { fill: "#fdf0c8", ink: "#7c4a03" },
    { fill: "#433310", ink: "#f5d27a" },
  ],
  green: [
    { fill: "#dcf3e4", ink: "#166534" },
    { fill: "#173a24", ink: "#9be3b4" },
  ],
  teal: [
    { fill: "#d6eeec", ink: "#115e59" },
    { fill: "#123a38", ink: "#8fdcd5" },
  ],
  blue: [
    { fill: "#dde9fc", ink: "#1e40af" },
    { fill: "#1b2d52", ink: "#a9c7ff" },
  ],
  indigo: [
    { fill: "#e2e3fb", ink: "#3730a3" },
    { fill: "#262a57", ink: "#bcc0ff" },
  ],
  purple: [
    { fill: "#ede2fb", ink: "#6b21a8" },
    { fill: "#352053", ink: "#d9bcff" },
  ],
  pink: [
    { fill: "#fbe1ee", ink: "#9d174d" },
    { fill: "#4a1c33", ink: "#ffb3d4" },
  ],
};

/** Returns the colours of a gray tag if `color` is missing, or is a new one that this app does not know yet. */
export function tagColors(color: string | null | undefined, isDark: boolean): ChipColors {
  const known = color && Object.hasOwn(COLORS, color) ? (color as ConversationTagColor) : "gray";
  return COLORS[known][isDark ? 1 : 0];
}
