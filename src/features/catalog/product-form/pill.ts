import { useTheme } from "@/ui/theme/use-theme";

/** For the buttons that float over the form: they must stand out from the content that scrolls below them. */
export const PILL_CLASS =
  "min-h-11 flex-row-reverse items-center gap-2 rounded-full border bg-surface px-4 active:opacity-80";

export function usePillStyle() {
  const { colors, isDark } = useTheme();
  return {
    borderColor: colors.border,
    boxShadow: isDark ? "0 4px 12px rgba(0, 0, 0, 0.5)" : "0 4px 12px rgba(0, 0, 0, 0.12)",
  };
}
