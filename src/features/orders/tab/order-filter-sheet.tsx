import { View } from "react-native";
import { orderChannelLabels, orderStatusLabels, paymentStatusLabels } from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { useOrderPages } from "../order-queries";
import { DATE_RANGE_OPTIONS, listRequest, shownReceiptFilter } from "./order-list-filters";
import type { OrderListControl } from "./use-order-list-view";

type Option<Value extends string> = { value: Value; label: string };

const ALL = { value: "all", label: "همه" } as const;
const optionsOf = <Value extends string>(labels: Record<Value, string>): Option<Value | "all">[] => [
  ALL,
  ...(Object.keys(labels) as Value[]).map((value) => ({ value, label: labels[value] })),
];

const STATUS_OPTIONS = optionsOf(orderStatusLabels);
const PAYMENT_OPTIONS = optionsOf(paymentStatusLabels);
const CHANNEL_OPTIONS = optionsOf(orderChannelLabels);
const RETURN_OPTIONS = optionsOf({ with: "دارای مرجوعی", without: "بدون مرجوعی" });
const RECEIPT_OPTIONS = optionsOf({ pending: "در انتظار بررسی رسید" });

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
      <Filters control={control} />
    </AppSheet>
  );
}

function Filters({ control }: Pick<OrderFilterSheetProps, "control">) {
  const { view, setFilters, setReceiptFilter } = control;
  const { filters } = view;
  return (
    <>
      <FilterSection
        title="وضعیت سفارش"
        options={STATUS_OPTIONS}
        value={filters.statusFilter}
        onChange={(statusFilter) => setFilters({ statusFilter })}
      />
      <FilterSection
        title="وضعیت پرداخت"
        options={PAYMENT_OPTIONS}
        value={filters.paymentFilter}
        onChange={(paymentFilter) => setFilters({ paymentFilter })}
      />
      <FilterSection
        title="کانال سفارش"
        options={CHANNEL_OPTIONS}
        value={filters.channelFilter}
        onChange={(channelFilter) => setFilters({ channelFilter })}
      />
      <FilterSection
        title="وضعیت مرجوعی"
        options={RETURN_OPTIONS}
        value={filters.returnFilter}
        onChange={(returnFilter) => setFilters({ returnFilter })}
      />
      <FilterSection
        title="رسید پرداخت"
        options={RECEIPT_OPTIONS}
        value={shownReceiptFilter(view)}
        onChange={setReceiptFilter}
      />
      <FilterSection
        title="بازه زمانی"
        options={DATE_RANGE_OPTIONS}
        value={filters.dateRangeFilter}
        onChange={(dateRangeFilter) => setFilters({ dateRangeFilter })}
      />
    </>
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

type FilterSectionProps<Value extends string> = {
  title: string;
  options: readonly Option<Value>[];
  value: Value;
  onChange: (value: Value) => void;
};

function FilterSection<Value extends string>(props: FilterSectionProps<Value>) {
  const { title, ...choice } = props;
  return (
    <View className="gap-2">
      <Text className="font-medium text-[13px]">{title}</Text>
      <RecordChoiceChips {...choice} accessibilityLabel={title} />
    </View>
  );
}
