import Package from "lucide-react-native/icons/package";
import X from "lucide-react-native/icons/x";
import { memo } from "react";
import { Pressable, View } from "react-native";
import type { InvoiceDraftLine } from "@/domain/invoices/draft-lines";
import { Money } from "@/money/money";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { lineDescription } from "../line-description";

type InvoiceLineRowProps = {
  line: InvoiceDraftLine;
  lineTotal: number;
  formatPrice: (amount: number) => string;
  onEdit: (key: string) => void;
  onRemove: (key: string) => void;
};

/** Rerenders only when its own props change, because an invoice may have hundreds of lines. */
export const InvoiceLineRow = memo(function InvoiceLineRow(props: InvoiceLineRowProps) {
  const { line, lineTotal, formatPrice, onEdit, onRemove } = props;
  const description = lineDescription(line, formatPrice);
  const total = formatPrice(lineTotal);
  const shown = spokenValue("", description, total);
  return (
    <View className="flex-row-reverse items-center gap-2">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`ویرایش ردیف ${line.name}`}
        accessibilityValue={shown}
        onPress={withImpact(() => onEdit(line.key))}
        // A long amount wraps onto its own line, or it would leave no room for the name.
        className="min-w-0 flex-1 flex-row-reverse flex-wrap items-center gap-x-3 py-3 active:opacity-70"
      >
        <View className="min-w-0 flex-1 basis-[140px] gap-0.5">
          <View className="flex-row-reverse items-center gap-1.5">
            {line.variantId ? <Icon as={Package} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
            <Text numberOfLines={2} className="shrink font-medium leading-[21px]">
              {line.name}
            </Text>
          </View>
          <Text className="font-num text-[12px] text-muted-foreground">{description}</Text>
        </View>
        <Money tone="in" className="mr-auto font-num-medium text-left">
          {total}
        </Money>
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف ردیف ${line.name}`}
        accessibilityValue={shown}
        onPress={() => onRemove(line.key)}
        className="-ml-2 size-10 items-center justify-center active:opacity-60"
      >
        <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
    </View>
  );
});
