import { View } from "react-native";
import { Text } from "@/ui/text";
import { FinanceCardGroup } from "../kit/section";

/** Shown instead of rows in a section that has none. */
export function QuietCard({ text }: { text: string }) {
  return (
    <FinanceCardGroup>
      <View className="min-h-14 justify-center px-4 py-3">
        <Text className="text-[13px] text-muted-foreground">{text}</Text>
      </View>
    </FinanceCardGroup>
  );
}
