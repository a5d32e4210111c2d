import { View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import type { OrderReturnInfo } from "@/domain/orders/records";
import { usePriceFormatter } from "@/money/price-formatter";
import { Row } from "./row";

const STATUS_LABELS: Partial<Record<OrderReturnInfo["status"], string>> = {
  COMPLETED: "تکمیل شده",
  SHIPPED: "ارسال شده",
};

/** Summary of the order from which items are returned. */
export function OrderFacts({ info }: { info: OrderReturnInfo }) {
  const { status, createdAt, customer, total, currencyCode } = info;
  const { formatPrice } = usePriceFormatter();
  const name = customer && `${customer.firstName ?? ""} ${customer.lastName ?? ""}`.trim();
  return (
    <View className="gap-2 rounded-2xl border border-border bg-surface p-4">
      <Row label="وضعیت سفارش" value={STATUS_LABELS[status] ?? "تایید شده"} />
      <Row label="تاریخ سفارش" value={formatJalali(createdAt) || "—"} />
      <Row label="مشتری" value={name ?? "مشتری مهمان"} />
      <Row label="مبلغ کل" value={formatPrice(total, currencyCode)} />
    </View>
  );
}
