/*
 * Renders the written facts of an invoice as a stack of cards: identity and buyer, lines, amounts,
 * note and history. The cards share no state; each derives what it shows from the record it is
 * given and leaves out rows that have no value. Prices pass through a formatter handed in by the
 * parent. Amounts come from two places: line amounts are computed here from the items, while the
 * sums and the payable total are read from the record.
 */
import { View } from "react-native";
import { formatJalali, formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { buyerDisplayName, buyerMobile } from "@/domain/invoices/buyer";
import {
  INVOICE_PAYMENT_TYPE_LABELS,
  INVOICE_STATUS_LABELS,
  invoiceStatusChipColor,
} from "@/domain/invoices/labels";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { computeInvoiceTotals } from "@/domain/invoices/totals";
import type { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { StatusChip } from "@/ui/list/status-chip";
import { EmptyText, InfoRow, SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { invoiceTitle } from "../invoice-title";
import { lineDescription } from "../line-description";
import { SummaryRow } from "./summary-row";

/**
 * The formatter's type is taken from the hook, which is imported as a type only. The parent calls
 * the hook and passes the same function to both cards.
 */
type FactsProps = {
  invoice: InvoiceRecord;
  formatPrice: ReturnType<typeof usePriceFormatter>["formatPrice"];
};

/**
 * Translates the colour names used for invoice statuses into the tones that StatusChip takes.
 */
const CHIP_TONES = { success: "success", danger: "danger", default: "muted" } as const;

/**
 * A status without a label still gets a chip with a fallback text, and an invoice without a buyer
 * name gets a fallback name. The day, mobile and due date disappear when they are empty.
 */
export function HeroCard({ invoice }: { invoice: InvoiceRecord }) {
  const { status, paymentType, issueDate, dueDate } = invoice;
  const mobile = buyerMobile(invoice);
  const day = formatJalali(issueDate);
  return (
    <SectionCard>
      <View>
        <Text accessibilityRole="header" className="font-num-bold text-[17px]">
          {invoiceTitle(invoice)}
        </Text>
        {day ? <Text className="font-num text-[12px] text-muted-foreground">{day}</Text> : null}
      </View>
      <View className="flex-row-reverse flex-wrap gap-2">
        <StatusChip
          tone={CHIP_TONES[invoiceStatusChipColor(status)]}
          label={INVOICE_STATUS_LABELS[status] ?? "نامشخص"}
        />
        <StatusChip tone="muted" label={INVOICE_PAYMENT_TYPE_LABELS[paymentType]} />
      </View>
      <View className="gap-2 border-t border-separator pt-3">
        <InfoRow label="خریدار" value={buyerDisplayName(invoice) ?? "مشتری متفرقه"} />
        {mobile ? <InfoRow label="موبایل" value={mobile} isCode /> : null}
        {dueDate ? <InfoRow label="سررسید" value={formatJalali(dueDate)} /> : null}
      </View>
    </SectionCard>
  );
}

export function LinesCard({ invoice, formatPrice }: FactsProps) {
  const { items } = invoice;
  // The result is read by position below, so lines must hold one entry per item in the same order.
  // The price shown is the line's base less its own discount: 600 with a discount of 50 shows 550.
  // Tax and the invoice discount do not enter into it.
  const { lines } = computeInvoiceTotals(items);
  return (
    <SectionCard title="ردیف‌های فاکتور">
      {items.length === 0 ? <EmptyText text="ردیفی ثبت نشده است" /> : null}
      {items.map((item, index) => (
        <View key={item.id} className="flex-row-reverse flex-wrap items-start gap-x-3">
          <View className="min-w-0 flex-1 basis-[140px]">
            <Text numberOfLines={2} className="font-medium leading-[21px]">
              {item.name}
            </Text>
            <Text className="font-num text-[12px] text-muted-foreground">
              {lineDescription(item, formatPrice)}
            </Text>
            {item.note ? <Text className="text-[12px] text-muted-foreground">{item.note}</Text> : null}
          </View>
          <PriceText className="mr-auto font-num-medium text-left">
            {formatPrice(lines[index].lineBase - lines[index].lineDiscount)}
          </PriceText>
        </View>
      ))}
    </SectionCard>
  );
}

/**
 * Lists what leads to the payable total, with deductions as negative amounts. The total itself is
 * not added up from these rows but taken from invoice.total.
 */
export function AmountsCard({ invoice, formatPrice }: FactsProps) {
  const { subtotal, lineDiscountTotal, invoiceDiscountAmount, taxTotal, adjustments = [] } = invoice;
  // A missing amount counts as 0 and becomes -0, which the filter below also drops because -0 !==
  // 0 is false.
  const off = (amount = 0) => -amount;
  // With a subtotal of 1000, line discounts of 100, no invoice discount, tax of 90 and a DEDUCTION
  // of 40, the rows are 1000, -100, 90 and -40. The sign carries the direction from here on.
  const amounts = [
    { label: "جمع ردیف‌ها", amount: subtotal ?? 0 },
    { label: "تخفیف ردیف‌ها", amount: off(lineDiscountTotal) },
    { label: "تخفیف فاکتور", amount: off(invoiceDiscountAmount) },
    { label: "مالیات", amount: taxTotal ?? 0 },
    ...adjustments.map(({ name, direction, amount }) => ({
      label: name,
      amount: direction === "DEDUCTION" ? off(amount) : amount,
    })),
  ];
  // The label cannot be the React key, because two adjustments may have the same name.
  const rows = amounts.map((row, key) => ({ ...row, key })).filter(({ amount }) => amount !== 0);
  // A negative amount gets its own tone. If no row is left, the separator goes too and the total
  // stands alone.
  return (
    <SectionCard>
      {rows.map(({ key, label, amount }) =>
        amount < 0 ? (
          <SummaryRow key={key} label={label} value={formatPrice(amount)} tone="in" />
        ) : (
          <SummaryRow key={key} label={label} value={formatPrice(amount)} />
        ),
      )}
      {rows.length > 0 ? <View className="h-px bg-separator" /> : null}
      <View className="flex-row-reverse items-center justify-between gap-4">
        <Text className="shrink font-bold text-[15px]">مبلغ قابل پرداخت</Text>
        <PriceText className="text-[17px] text-left">{formatPrice(invoice.total)}</PriceText>
      </View>
    </SectionCard>
  );
}

/**
 * An empty note renders nothing, so the card leaves no empty frame.
 */
export const NoteCard = ({ note }: { note?: string | null }) =>
  note ? (
    <SectionCard title="توضیحات">
      <Text className="text-[13px]">{note}</Text>
    </SectionCard>
  ) : null;

/**
 * The entries keep the order written here and are not sorted by time. A moment that has not
 * happened, such as the cancelling of a valid invoice, has no time and is filtered out.
 */
export function HistoryCard({ invoice }: { invoice: InvoiceRecord }) {
  const { createdAt, issuedAt, cancelledAt, updatedAt } = invoice;
  const entries = [
    { label: "ساخته شد", at: createdAt },
    { label: "صادر شد", at: issuedAt },
    { label: "باطل شد", at: cancelledAt },
    { label: "آخرین تغییر", at: updatedAt },
  ].filter(({ at }) => at);
  return (
    <SectionCard title="تاریخچه">
      <View className="gap-1">
        {entries.map(({ label, at }) => (
          <Text key={label} className="font-num text-[12px] text-muted-foreground">
            {`${label}: ${formatJalaliDateTime(at)}`}
          </Text>
        ))}
      </View>
    </SectionCard>
  );
}
