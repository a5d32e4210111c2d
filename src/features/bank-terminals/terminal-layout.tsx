/*
 * Sets up the navigation stack for the card terminal routes and takes its background colour from
 * the theme. The caller's `screenLayout` is handed to the stack unchanged. Options on a single
 * screen override the shared `screenOptions`, which is how five of the seven routes turn the
 * header off.
 */
import { Stack } from "expo-router";
import type { ComponentProps } from "react";
import { useTheme } from "@/ui/theme/use-theme";
import { tm } from "./kit/messages";
import { TerminalScreenHeader } from "./kit/terminal-page";

/** The stack of the card terminal screens. Only `refund` and `attempt` use its header. */
export function TerminalLayout({ screenLayout }: Pick<ComponentProps<typeof Stack>, "screenLayout">) {
  const { colors } = useTheme();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{
        // The empty string covers a screen that shows this header without setting a title.
        header: ({ options }) => <TerminalScreenHeader title={options.title ?? ""} />,
        contentStyle: { backgroundColor: colors.background },
      }}
    >
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="detail" options={{ headerShown: false }} />
      <Stack.Screen name="pending" options={{ headerShown: false }} />
      <Stack.Screen name="refund" options={{ title: tm.refundExternal }} />
      <Stack.Screen name="attempt" options={{ title: tm.history }} />
      <Stack.Screen name="edit" options={{ headerShown: false }} />
      <Stack.Screen name="checkout" options={{ headerShown: false }} />
    </Stack>
  );
}
