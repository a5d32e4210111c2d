import { View } from "react-native";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { ORDER_FILTERS, type OrderFilter, shownFilters } from "./order-list-filters";
import type { OrderListControl } from "./use-order-list-view";

type OrderFilterSheetProps = { isOpen: boolean; onClose: () => void; control: OrderListControl };

/** Each choice takes effect immediately, in the list behind the sheet. */
export function OrderFilterSheet({ isOpen, onClose, control }: OrderFilterSheetProps) {
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="فیلترهای پیشرفته سفارش"
      footer={
        <SheetFooterActions
          primaryLabel="تایید فیلترها"
          onPrimaryPress={onClose}
          secondaryLabel="پاک‌کردن"
          onSecondaryPress={() => {
            control.clearAllFilters();
            onClose();
          }}
        />
      }
    >
      {ORDER_FILTERS.map((filter) => (
        <FilterSection key={filter.name} filter={filter} control={control} />
      ))}
    </AppSheet>
  );
}

type FilterSectionProps = { filter: OrderFilter; control: OrderListControl };

function FilterSection({ filter, control }: FilterSectionProps) {
  const { name, title, options } = filter;
  const { view, setFilters, leaveReceiptQueue } = control;
  return (
    <View className="gap-2">
      <Text className="font-medium text-[13px]">{title}</Text>
      <RecordChoiceChips
        options={options}
        value={shownFilters(view)[name]}
        onChange={(value) => {
          setFilters({ [name]: value });
          // The queue of receipts would override this filter: leave the queue, so that the choice takes effect.
          if (name === "receiptFilter") leaveReceiptQueue();
        }}
        accessibilityLabel={title}
      />
    </View>
  );
}
