import { useTheme } from "@/ui/theme/use-theme";

/**
 * Classes for the buttons that float over the form. `usePillStyle` adds a border colour and a shadow, so that the
 * buttons stand out from the content that scrolls behind them.
 */
export const PILL_CLASS =
  "min-h-11 flex-row-reverse items-center gap-2 rounded-full border bg-surface px-4 active:opacity-80";

export function usePillStyle() {
  const { colors, isDark } = useTheme();
  return {
    borderColor: colors.border,
    boxShadow: isDark ? "0 4px 12px rgba(0, 0, 0, 0.5)" : "0 4px 12px rgba(0, 0, 0, 0.12)",
  };
}
