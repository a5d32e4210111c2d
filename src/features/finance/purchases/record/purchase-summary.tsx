/*
 * Shows the computed totals of a purchase invoice as a card of label and amount rows. The totals
 * arrive ready-made as bigint values, and nothing is added up here. Each row converts its value to
 * a number just before display.
 */
import { View } from "react-native";
import type { PurchaseInvoiceTotals } from "@/domain/accounting/purchase-totals";
import { Amount } from "@/money/amount";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

export function PurchaseSummary({ totals }: { totals: PurchaseInvoiceTotals }) {
  const { subtotal, discountTotal, taxTotal, shippingTotal, grandTotal, goodsCost, goodsAmount } = totals;
  // Discount, tax and shipping appear only above zero, while the subtotal and grand total are
  // shown even at zero. The discount is stored as a positive amount and negated for display: 500n
  // appears as -500. The stock cost row appears only if the cost differs from the goods amount,
  // otherwise it would repeat a known figure.
  return (
    <View accessibilityLabel="جمع فاکتور" className="gap-2.5 rounded-2xl border border-border bg-surface p-4">
      <SummaryRow label="جمع کالاها" value={subtotal} />
      {discountTotal > 0n ? <SummaryRow label="تخفیف فاکتور" value={-discountTotal} /> : null}
      {taxTotal > 0n ? <SummaryRow label="مالیات" value={taxTotal} /> : null}
      {shippingTotal > 0n ? <SummaryRow label="حمل" value={shippingTotal} /> : null}
      <SummaryRow strong label="جمع کل (بدهی به تأمین‌کننده)" value={grandTotal} />
      {goodsCost === goodsAmount ? null : <SummaryRow muted label="بهای کالا در انبار" value={goodsCost} />}
    </View>
  );
}

type SummaryRowProps = { label: string; value: bigint; strong?: boolean; muted?: boolean };

function SummaryRow({ label, value, strong = false, muted = false }: SummaryRowProps) {
  return (
    <View className="flex-row-reverse items-center justify-between gap-3">
      <Text className={cn("shrink text-[13px]", strong && "font-medium", muted && "text-muted-foreground")}>
        {label}
      </Text>
      <Amount
        value={Number(value)}
        tone="plain"
        size={strong ? "md" : "sm"}
        weight={strong ? "bold" : "regular"}
        align="left"
        style={{ flexShrink: 0 }}
      />
    </View>
  );
}
