/*
 * Lists the title and definition of the cards it receives in a scrolling sheet and closes with a
 * fixed remark on which documents the amounts cover. It keeps no state, so the parent decides when
 * it is open and which cards it explains.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { View } from "react-native";
import { Text } from "@/ui/text";
import type { FinanceCard } from "../core/dashboard-api";
import { FinanceSheet } from "../kit/finance-sheet";
import { Remark } from "../kit/notice";

/**
 * The keys of `items` must be unique because they become React keys. An empty list leaves just the
 * remark.
 */
type KpiDefinitionsSheetProps = { isOpen: boolean; onClose: () => void; items: readonly FinanceCard[] };

/** Explains what the service includes in each key figure. */
export function KpiDefinitionsSheet({ isOpen, onClose, items }: KpiDefinitionsSheetProps) {
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title="تعریف شاخص‌ها" scrolls>
      {items.map(({ key, title, definition }) => (
        <View key={key} className="gap-0.5">
          <Text className="font-bold">{title}</Text>
          <Text className="text-[13px] text-muted-foreground">{definition}</Text>
        </View>
      ))}
      <Remark
        icon={CircleAlert}
        text="مبالغ از دفاتر حسابداری فروشگاه خوانده می‌شوند؛ سندی که هنوز قطعی نشده در آن‌ها نیست."
      />
    </FinanceSheet>
  );
}
