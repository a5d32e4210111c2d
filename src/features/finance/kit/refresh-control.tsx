import { RefreshControl, type RefreshControlProps } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/** Must pass on all props: on Android the scroll view also sets `children` and `style`, to render itself inside. */
export function FinanceRefreshControl(props: RefreshControlProps) {
  const { colors, isDark } = useTheme();
  const tint = isDark ? colors.link : colors.accent;
  return <RefreshControl {...props} tintColor={tint} colors={[tint]} />;
}
