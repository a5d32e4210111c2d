import Mic from "lucide-react-native/icons/mic";
import Plus from "lucide-react-native/icons/plus";
import { View } from "react-native";
import type { InvoiceDraftLine } from "@/domain/invoices/draft-lines";
import type { InvoiceTotals } from "@/domain/invoices/totals";
import { AppButton } from "@/ui/app-button";
import { Text } from "@/ui/text";
import { InvoiceLineRow } from "./invoice-line-row";

type LinesCardProps = {
  lines: InvoiceDraftLine[];
  totals: InvoiceTotals;
  formatPrice: (amount: number) => string;
  onAdd: () => void;
  onSpeak: () => void;
  onEdit: (key: string) => void;
  onRemove: (key: string) => void;
};

export function LinesCard({ lines, totals, formatPrice, onAdd, onSpeak, onEdit, onRemove }: LinesCardProps) {
  return (
    <View className="gap-1 rounded-2xl border border-border bg-surface p-4">
      <Text accessibilityRole="header" className="font-bold text-[15px]">
        ردیف‌های فاکتور
      </Text>
      {lines.length === 0 ? (
        <Text className="py-2 text-[13px] text-muted-foreground">
          کالا یا خدمتی را که فروخته‌اید اضافه کنید؛ لازم نیست در فهرست کالاها باشد.
        </Text>
      ) : null}
      {lines.map((line, index) => {
        const { lineBase, lineDiscount } = totals.lines[index];
        return (
          <View key={line.key} className={index > 0 ? "border-t border-separator" : undefined}>
            <InvoiceLineRow
              line={line}
              // Without tax and the discount on the whole invoice, which are shown with the totals.
              lineTotal={lineBase - lineDiscount}
              formatPrice={formatPrice}
              onEdit={onEdit}
              onRemove={onRemove}
            />
          </View>
        );
      })}
      <View className="mt-2 flex-row-reverse gap-2">
        <AppButton variant="outline" icon={Plus} label="افزودن ردیف" onPress={onAdd} className="flex-1" />
        <AppButton
          variant="secondary"
          icon={Mic}
          label="با صدا"
          accessibilityLabel="افزودن با صدا"
          onPress={onSpeak}
        />
      </View>
    </View>
  );
}
