import { RefreshControl, type RefreshControlProps } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/** Passes on all props: on Android it wraps the scroll view, which adds `children` and `style` to them. */
export function FinanceRefreshControl(props: RefreshControlProps) {
  const { colors, isDark } = useTheme();
  const tint = isDark ? colors.link : colors.accent;
  return <RefreshControl {...props} tintColor={tint} colors={[tint]} />;
}
