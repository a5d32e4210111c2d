/*
 * Lists the purchases of SMS credit with their status, and lets the user continue one that still
 * awaits payment. The list, the busy flag and the `resume` action come from the same `purchase`
 * object that the package choice uses, so a payment in progress locks both places.
 */
import { formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { faNumber } from "@/domain/text/fa-number";
import { Text } from "@/ui/text";
import { SettingsCard } from "../kit/card";
import type { SmsCreditPurchase } from "./credit-records";
import { ActionButton, Nothing, RetryState, Waiting } from "./credit-widgets";
import type { CreditPurchase } from "./use-credit-purchase";

/**
 * Worded for the shop's user, by the server's status. UNKNOWN asks for a check instead of
 * reporting a failure, since the money may have been paid.
 */
const STATUS_LABELS: Partial<Record<string, string>> = {
  CREATED: "در انتظار شروع پرداخت",
  REQUESTING: "در حال آماده‌سازی پرداخت",
  PENDING: "در انتظار پرداخت",
  UNKNOWN: "نیازمند بررسی پرداخت",
  CREDITED: "پرداخت تأیید شد و اعتبار اضافه شد",
  FAILED: "پرداخت ناموفق",
};

export function RecentPurchases({ purchase }: { purchase: CreditPurchase }) {
  const { purchases, isBusy, resume } = purchase;
  if (purchases.isLoading) return <Waiting />;
  // Reached once loading is over without data. A failed refetch keeps the earlier list on screen.
  if (!purchases.data) {
    return <RetryState message="دریافت خریدهای اعتبار انجام نشد" onRetry={() => void purchases.refetch()} />;
  }
  const { items } = purchases.data;
  if (items.length === 0) return <Nothing text="هنوز اعتباری خریداری نشده است." />;
  return items.map((item) => (
    <PurchaseCard key={item.id} item={item} disabled={isBusy} onResume={() => resume(item)} />
  ));
}

type PurchaseCardProps = { item: SmsCreditPurchase; disabled: boolean; onResume: () => void };

/**
 * The button needs both the PENDING status and a payment URL: a pending purchase without a URL
 * shows only its status, and so does a failed one that still has a URL.
 */
function PurchaseCard({ item, disabled, onResume }: PurchaseCardProps) {
  const { segments, totalToman, status, createdAt, paymentUrl } = item;
  return (
    <SettingsCard className="gap-1">
      <Text className="font-num-medium">{`${faNumber(segments)} پیامک · ${faNumber(totalToman)} تومان`}</Text>
      <Text
        className={status === "CREDITED" ? "text-[13px] text-success" : "text-[13px] text-muted-foreground"}
      >
        {STATUS_LABELS[status]}
      </Text>
      <Text className="font-num text-[12px] text-muted-foreground">{formatJalaliDateTime(createdAt)}</Text>
      {status === "PENDING" && paymentUrl ? (
        <ActionButton label="ادامه پرداخت" disabled={disabled} onPress={onResume} />
      ) : null}
    </SettingsCard>
  );
}
