import Info from "lucide-react-native/icons/info";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type NoticeProps = { text: string; tone?: "muted" | "warning"; icon?: IconComponent };

/** A remark beside a document or its buttons. */
export function Notice({ text, tone = "muted", icon = Info }: NoticeProps) {
  const isWarning = tone === "warning";
  return (
    <View className="flex-row-reverse items-start gap-2 rounded-xl bg-surface-secondary px-3 py-2.5">
      <View className="pt-0.5">
        <Icon as={icon} size={ICON_SIZE.sm} color={isWarning ? "warningText" : "mutedForeground"} />
      </View>
      <Text
        className={cn(
          "min-w-0 flex-1 text-[13px]",
          isWarning ? "text-warning-text" : "text-muted-foreground",
        )}
      >
        {text}
      </Text>
    </View>
  );
}
