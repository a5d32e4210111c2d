import { Stack } from "expo-router";
import { useTheme } from "@/ui/theme/use-theme";

/** The inbox: the list, and over it one conversation. */
export function ConversationsLayout() {
  const { colors } = useTheme();
  return (
    <Stack
      screenOptions={{
        headerShown: false,
        animation: "slide_from_right",
        contentStyle: { backgroundColor: colors.background },
      }}
    >
      <Stack.Screen name="index" options={{ title: "گفتگوها" }} />
      <Stack.Screen name="[conversationId]" options={{ title: "گفتگو" }} />
    </Stack>
  );
}
