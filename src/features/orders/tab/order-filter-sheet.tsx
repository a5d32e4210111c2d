import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { useOrderPages } from "../order-queries";
import { listRequest, ORDER_FILTERS, type OrderFilter, shownFilters } from "./order-list-filters";
import type { OrderListControl } from "./use-order-list-view";

type OrderFilterSheetProps = { isOpen: boolean; onClose: () => void; control: OrderListControl };

/** Each choice applies at once: the list follows behind the sheet. */
export function OrderFilterSheet({ isOpen, onClose, control }: OrderFilterSheetProps) {
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={onClose}
      title="فیلترهای پیشرفته سفارش"
      footer={<Footer control={control} onClose={onClose} />}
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
          // The queue of receipts gives way to the choice.
          if (name === "receiptFilter") leaveReceiptQueue();
        }}
        accessibilityLabel={title}
      />
    </View>
  );
}

function Footer({ control, onClose }: Omit<OrderFilterSheetProps, "isOpen">) {
  const { view, clearAllFilters } = control;
  // The list behind the sheet asks for the same.
  const request = listRequest(view, view.filters.searchQuery);
  const { data } = useOrderPages(request, { enabled: request.status?.length !== 0 });
  const found = data?.pages[0];
  const count = found ? ` (${faNumber(found.totalCount)}${found.totalCountCapped ? "+" : ""})` : "";
  return (
    <SheetFooterActions
      primaryLabel={`تایید فیلترها${count}`}
      onPrimaryPress={onClose}
      secondaryLabel="پاک‌کردن"
      onSecondaryPress={() => {
        clearAllFilters();
        onClose();
      }}
    />
  );
}
