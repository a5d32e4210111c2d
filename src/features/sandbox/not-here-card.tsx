import X from "lucide-react-native/icons/x";
import { View } from "react-native";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Lists what does not happen in a practice copy, such as real payments and messages to customers. */
export const NotHereCard = ({ title }: { title: string }) => (
  <View className="gap-2 rounded-2xl border border-border bg-surface p-4">
    <Text className="font-bold">{title}</Text>
    {SANDBOX_COPY.notHere.map((text) => (
      <View key={text} className="flex-row-reverse items-start gap-2">
        <View className="pt-1">
          <Icon as={X} size={14} color="mutedForeground" />
        </View>
        <Text className="flex-1 text-[13px]">{text}</Text>
      </View>
    ))}
  </View>
);
