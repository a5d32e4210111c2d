export const BRAND_COLOR_SWATCHES = [
  "#0F766E",
  "#1D4ED8",
  "#7C3AED",
  "#BE185D",
  "#DC2626",
  "#EA580C",
  "#CA8A04",
  "#15803D",
  "#0F172A",
  "#78716C",
  "#F5F5F4",
  "#FFFFFF",
] as const;

/** Returns the colour of a check mark on `color`: dark or white, whichever is easier to see. */
export function markColorOn(color: string): "#0F172A" | "#FFFFFF" {
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
  return 0.299 * red + 0.587 * green + 0.114 * blue > 160 ? "#0F172A" : "#FFFFFF";
}
