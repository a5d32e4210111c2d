import { RefreshControl, type RefreshControlProps } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Pull-to-refresh in the app's colours. Must pass on all props, because on Android the scroll view sets `children` and
 * `style` to render itself inside the refresh control.
 */
export function FinanceRefreshControl(props: RefreshControlProps) {
  const { colors, isDark } = useTheme();
  const tint = isDark ? colors.link : colors.accent;
  return <RefreshControl {...props} tintColor={tint} colors={[tint]} />;
}
