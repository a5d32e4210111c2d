import Lock from "lucide-react-native/icons/lock";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "./icon";
import { Text } from "./text";

/** Explains why something is read-only, hidden or unavailable, usually because the user lacks a permission. */
export function LockedNote({ text }: { text: string }) {
  return (
    <View className="flex-row-reverse items-center gap-1">
      <Icon as={Lock} size={ICON_SIZE.xs} color="mutedForeground" />
      <Text className="flex-1 text-[12px] leading-[18px] text-muted-foreground">{text}</Text>
    </View>
  );
}
