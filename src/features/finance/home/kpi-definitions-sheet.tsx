import CircleAlert from "lucide-react-native/icons/circle-alert";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { FinanceCard } from "../core/dashboard-api";
import { FinanceSheet } from "../kit/finance-sheet";

type KpiDefinitionsSheetProps = { isOpen: boolean; onClose: () => void; items: readonly FinanceCard[] };

/** What the service counts in each figure. */
export function KpiDefinitionsSheet({ isOpen, onClose, items }: KpiDefinitionsSheetProps) {
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title="تعریف شاخص‌ها" scrolls>
      {items.map(({ key, title, definition }) => (
        <View key={key} className="gap-0.5">
          <Text className="font-bold">{title}</Text>
          <Text className="text-[13px] text-muted-foreground">{definition}</Text>
        </View>
      ))}
      <View className="flex-row-reverse items-start gap-2">
        <View className="pt-0.5">
          <Icon as={CircleAlert} size={ICON_SIZE.sm} color="mutedForeground" />
        </View>
        <Text className="min-w-0 flex-1 text-[13px] text-muted-foreground">
          مبالغ از دفاتر حسابداری فروشگاه خوانده می‌شوند؛ سندی که هنوز قطعی نشده در آن‌ها نیست.
        </Text>
      </View>
    </FinanceSheet>
  );
}
