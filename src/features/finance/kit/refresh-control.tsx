import { RefreshControl, type RefreshControlProps } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

/** The scroll view hands it more than it is given here: on Android it wraps the content. */
export function FinanceRefreshControl(props: RefreshControlProps) {
  const { colors, isDark } = useTheme();
  const tint = isDark ? colors.link : colors.accent;
  return <RefreshControl {...props} tintColor={tint} colors={[tint]} />;
}
