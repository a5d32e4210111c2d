/*
 * Draws a tinted box with an info icon beside a text that wraps, for remarks inside the sending
 * sheets.
 */
import Info from "lucide-react-native/icons/info";
import { View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

export function SheetNotice({ text }: { text: string }) {
  return (
    <View className="flex-row-reverse items-start gap-2.5 rounded-2xl bg-accent-soft p-3">
      <Icon as={Info} color="accentSoftForeground" />
      <Text className="flex-1 text-[13px] text-accent-soft-foreground">{text}</Text>
    </View>
  );
}
