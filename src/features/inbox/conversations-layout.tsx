import { Stack } from "expo-router";
import { useTheme } from "@/ui/theme/use-theme";

/** The navigation stack of the inbox: the conversation list, and a single conversation on top of it. */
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
