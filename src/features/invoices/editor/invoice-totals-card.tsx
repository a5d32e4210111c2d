import Percent from "lucide-react-native/icons/percent";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import type { InvoiceTotals } from "@/domain/invoices/totals";
import { currencyDisplayLabel } from "@/domain/money/format";
import { amountInWords } from "@/domain/text/words";
import { Money } from "@/money/money";
import { usePriceFormatter } from "@/money/price-formatter";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";

type InvoiceTotalsCardProps = {
  totals: InvoiceTotals;
  /** Called to edit the discount on the whole invoice. If absent, the button for it is hidden. */
  onPressDiscount?: () => void;
  /** The current discount on the whole invoice, as text. */
  discountLabel?: string;
};

export function InvoiceTotalsCard({ totals, onPressDiscount, discountLabel }: InvoiceTotalsCardProps) {
  const { formatPrice, businessCurrencyCode: code, businessCurrencySymbol: symbol } = usePriceFormatter();
  const { subtotal, lineDiscountTotal, invoiceDiscountAmount, taxTotal, total } = totals;
  const discount = lineDiscountTotal + invoiceDiscountAmount;
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      <Row label="جمع کل">
        <Money className="font-num-medium">{formatPrice(subtotal)}</Money>
      </Row>
      <Row label="تخفیف">
        {discount > 0 ? (
          <Money tone="out" className="font-num-medium">
            {formatPrice(-discount)}
          </Money>
        ) : null}
        {onPressDiscount ? <DiscountChip label={discountLabel} onPress={onPressDiscount} /> : null}
      </Row>
      {taxTotal > 0 ? (
        <Row label="مالیات بر ارزش افزوده">
          <Money className="font-num-medium">{formatPrice(taxTotal)}</Money>
        </Row>
      ) : null}
      <View className="h-px bg-separator" />
      <Row label="قابل پرداخت" isMain>
        <Money tone="in" className="font-num-bold text-[17px]">
          {formatPrice(total)}
        </Money>
      </Row>
      {total > 0 ? (
        <Text className="text-[12px] text-muted-foreground">
          {amountInWords(total, currencyDisplayLabel({ code, symbol }))}
        </Text>
      ) : null}
    </View>
  );
}

type RowProps = { label: string; isMain?: boolean; children: ReactNode };

const Row = ({ label, isMain = false, children }: RowProps) => (
  <View className="flex-row-reverse flex-wrap items-center justify-between gap-x-4">
    <Text className={isMain ? "font-medium" : "text-[13px] text-muted-foreground"}>{label}</Text>
    <View className="shrink flex-row-reverse flex-wrap items-center justify-end gap-2">{children}</View>
  </View>
);

function DiscountChip({ label, onPress }: { label?: string; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="تخفیف کل فاکتور"
      accessibilityValue={spokenValue("", label)}
      onPress={withImpact(onPress)}
      // The touch target is taller than the visible chip.
      className="-my-2 min-h-10 justify-center active:opacity-75"
    >
      <View
        className={cn(
          "flex-row-reverse items-center gap-1 rounded-full px-2.5 py-1",
          label && "bg-accent-soft",
        )}
      >
        <Icon as={Percent} size={ICON_SIZE.xs} color={label ? "accentSoftForeground" : "accent"} />
        <Text
          className={cn("font-num-medium text-[12px]", label ? "text-accent-soft-foreground" : "text-accent")}
        >
          {label ?? "افزودن"}
        </Text>
      </View>
    </Pressable>
  );
}
