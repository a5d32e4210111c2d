import CircleAlert from "lucide-react-native/icons/circle-alert";
import { View } from "react-native";
import { cn } from "./cn";
import { ICON_SIZE, Icon } from "./icon";
import { useSaidAloud } from "./screen-reader";
import { Text } from "./text";

/** What is wrong with a form or one of its fields, read out when it changes. */
export function AlertLine({ text, className }: { text: string; className?: string }) {
  useSaidAloud(text);
  return (
    <View accessibilityLiveRegion="polite" className={cn("flex-row-reverse items-center gap-1.5", className)}>
      <Icon as={CircleAlert} size={ICON_SIZE.sm} color="warningText" />
      <Text className="shrink text-[12px] text-warning-text">{text}</Text>
    </View>
  );
}
