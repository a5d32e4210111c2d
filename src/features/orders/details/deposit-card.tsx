import { formatJalaliLabel } from "@/domain/dates/finance-labels";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { InfoRow, SectionCard } from "@/ui/section-card";
import type { OrderView } from "./use-order-view";
import { WarningNote } from "./warning-note";

/**
 * An order's deposit: what was paid, what is still owed and by when, or only the pickup date of a paid order, and what
 * the shop has kept.
 */
export function DepositCard({ view }: { view: OrderView }) {
  const { order, isDepositOrder, isHeld, depositOverdue, paidAmount, remainingAmount, formatPrice } = view;
  const { depositForfeitedAmount, depositForfeitReason } = order;
  return (
    <SectionCard title={DEPOSIT_LABELS.depositOrder}>
      {isDepositOrder ? (
        <>
          <InfoRow label={DEPOSIT_LABELS.paid} value={formatPrice(paidAmount)} />
          <InfoRow label={DEPOSIT_LABELS.remaining} value={formatPrice(remainingAmount)} />
          <InfoRow
            label={DEPOSIT_LABELS.dueDate}
            value={formatJalaliLabel(order.depositDueDate) || "تعیین نشده"}
          />
        </>
      ) : isHeld ? (
        <InfoRow label={OPEN_BALANCE_LABELS.dueDate} value={formatJalaliLabel(order.depositDueDate)} />
      ) : null}
      {depositOverdue ? <WarningNote text="موعد تسویه گذشته است؛ مانده را از مشتری پیگیری کنید." /> : null}
      {depositForfeitedAmount > 0 ? (
        <>
          <InfoRow label="بیعانهٔ ضبط‌شده" value={formatPrice(depositForfeitedAmount)} />
          {depositForfeitReason ? <InfoRow label="دلیل ضبط" value={depositForfeitReason} /> : null}
        </>
      ) : null}
    </SectionCard>
  );
}
