import CircleAlert from "lucide-react-native/icons/circle-alert";
import { View } from "react-native";
import { cn } from "./cn";
import { ICON_SIZE, Icon } from "./icon";
import { useSaidAloud } from "./screen-reader";
import { Text } from "./text";

/** A warning or error with an icon. Screen readers announce it when it appears or changes. */
export function AlertLine({ text, className }: { text: string; className?: string }) {
  useSaidAloud(text);
  return (
    <View accessibilityLiveRegion="polite" className={cn("flex-row-reverse items-center gap-1.5", className)}>
      <Icon as={CircleAlert} size={ICON_SIZE.sm} color="warningText" />
      <Text className="shrink text-[12px] text-warning-text">{text}</Text>
    </View>
  );
}
