import CircleCheck from "lucide-react-native/icons/circle-check";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Whether both sides of the books agree, in words. */
export function BalanceCheck({ balanced, text }: { balanced: boolean; text: string }) {
  return (
    <View className="flex-row-reverse items-start gap-1.5 px-4">
      <View className="pt-0.5">
        <Icon
          as={balanced ? CircleCheck : TriangleAlert}
          size={ICON_SIZE.sm}
          color={balanced ? "success" : "warningText"}
        />
      </View>
      <Text
        className={cn(
          "min-w-0 flex-1 font-medium text-[12px]",
          balanced ? "text-success" : "text-warning-text",
        )}
      >
        {text}
      </Text>
    </View>
  );
}
