import type { ThemeColors } from "@/ui/theme/theme-colors";

/** The colour of the dot that says how much an item matters. */
export function attentionTone(severity: string | undefined, colors: ThemeColors): string {
  if (severity === "critical") return colors.danger;
  return severity === "warning" ? colors.warning : colors.mutedForeground;
}
