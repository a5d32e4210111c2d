import type { ThemeColors } from "@/ui/theme/theme-colors";

/** The colour of the dot that shows an item's severity. */
export function attentionTone(severity: string | undefined, colors: ThemeColors): string {
  if (severity === "critical") return colors.danger;
  return severity === "warning" ? colors.warning : colors.mutedForeground;
}
