import { Stack } from "expo-router";
import { FINANCE_RECORD_FORMS, FINANCE_SCREENS } from "@/features/finance/core/screens";
import { useRenewEachDay } from "@/features/finance/core/use-renew-each-day";
import { routeGate } from "@/shell/route-gate";
import { useTheme } from "@/ui/theme/use-theme";

/** A finance screen that a link opens has the finance home beneath it. */
export const unstable_settings = { initialRouteName: "index" };

const screenLayout = routeGate("finance");

export default function FinanceLayout() {
  const { colors } = useTheme();
  useRenewEachDay();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{
        headerShown: false,
        contentStyle: { backgroundColor: colors.background },
        animation: "slide_from_right",
      }}
    >
      {FINANCE_SCREENS.map(([name, title]) => (
        <Stack.Screen key={name} name={name} options={{ title }} />
      ))}
      {FINANCE_RECORD_FORMS.map(([name, title]) => (
        <Stack.Screen
          key={name}
          name={name}
          options={{ title, animation: "slide_from_bottom", gestureEnabled: false }}
        />
      ))}
    </Stack>
  );
}
