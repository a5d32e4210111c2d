import { Stack } from "expo-router";
import { useTheme } from "@/ui/theme/use-theme";

export function AssistantLayout() {
  const { colors } = useTheme();
  return (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}>
      <Stack.Screen name="index" options={{ title: "دستیار هوشمند" }} />
      <Stack.Screen name="history" options={{ title: "تاریخچه گفتگوها" }} />
      <Stack.Screen name="settings" options={{ title: "تنظیمات چت" }} />
    </Stack>
  );
}
