import { Stack } from "expo-router";
import type { ComponentProps } from "react";
import { useTheme } from "@/ui/theme/use-theme";

const DOCUMENTS = [
  "document/invoice/[invoiceId]",
  "document/inventory/[documentId]",
  "document/order/[orderId]",
  "document/purchase/[invoiceId]",
];

/** A chat, and the documents opened from it, which slide up over it. */
export function ChatStack({ screenLayout }: Pick<ComponentProps<typeof Stack>, "screenLayout">) {
  const { colors } = useTheme();
  return (
    <Stack
      screenLayout={screenLayout}
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.background } }}
    >
      <Stack.Screen name="[chatId]" />
      {DOCUMENTS.map((name) => (
        <Stack.Screen key={name} name={name} options={{ animation: "slide_from_bottom" }} />
      ))}
    </Stack>
  );
}
