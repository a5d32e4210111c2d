import { ActivityIndicator, View } from "react-native";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { TitledCardRow } from "../kit/titled-card";

/** Shown while the service evaluates the installment terms. */
export function WaitingRow({ text }: { text?: string }) {
  const { colors } = useTheme();
  return (
    <TitledCardRow>
      <View className="flex-row-reverse items-center justify-center gap-2.5">
        <ActivityIndicator size="small" color={colors.accent} />
        {text ? <Text className="text-[13px] text-muted-foreground">{text}</Text> : null}
      </View>
    </TitledCardRow>
  );
}
