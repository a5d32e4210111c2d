import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** What a reader has to know about the figures. */
export function ReportNote({ children }: { children: string }) {
  return <Text className="px-5 text-[12px] text-muted-foreground">{children}</Text>;
}

/** What the reader has to act on. */
export function ReportWarning({ children }: { children: string }) {
  return (
    <View
      accessibilityRole="alert"
      className="mx-4 flex-row-reverse items-start gap-2 rounded-2xl border border-warning bg-surface p-3"
    >
      <View className="pt-0.5">
        <Icon as={TriangleAlert} size={ICON_SIZE.sm} color="warningText" />
      </View>
      <Text className="min-w-0 flex-1 font-medium text-[13px] text-warning-text">{children}</Text>
    </View>
  );
}
