/*
 * Draws one row of the low-stock list as a card, whose colours, icon and figures follow from
 * `stockOfRow`. A row with nothing left to sell gets the danger look, and any other the warning
 * look. The visible text and the spoken value share the same strings, so they agree.
 */
import Building2 from "lucide-react-native/icons/building-2";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Package from "lucide-react-native/icons/package";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { CardNote, RecordCard } from "@/ui/list/record-card";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { type LowStockRow, stockOfRow } from "./rows";

type LowStockCardProps = { row: LowStockRow; attributes?: string; onPress: () => void };

export function LowStockCard({ row, attributes, onPress }: LowStockCardProps) {
  const { variant, branch } = row;
  const { onHand, reserved, minimum, sellable } = stockOfRow(row);
  // Uses sellable stock, not stock on hand: with 3 on hand and 3 reserved, nothing can be sold, so
  // the card shows danger.
  const isOut = sellable <= 0;
  const name = variant?.product?.name;
  // The default variant's SKU would add nothing to the product's name.
  const which = attributes || (variant?.isDefault ? undefined : variant?.sku?.trim());
  // Reservations can push the sellable amount below zero, which is shown as 0: 2 on hand with 5
  // reserved makes -3, but the card says 0. The line about reservations further down then explains
  // the difference from the stock on hand.
  const sellableText = `قابل فروش: ${faNumber(isOut ? 0 : sellable)} — حداقل ${faNumber(minimum)}`;
  return (
    <RecordCard
      tile={
        <View
          className={cn(
            "size-[52px] items-center justify-center rounded-2xl",
            isOut ? "bg-danger/10" : "bg-warning/20",
          )}
        >
          <Icon as={isOut ? CircleAlert : TriangleAlert} color={isOut ? "dangerText" : "warningText"} />
        </View>
      }
      title={name || "کالای بدون نام"}
      accessibilityLabel={name || "کالا"}
      accessibilityValue={spokenValue("", which, branch?.name, sellableText)}
      onPress={onPress}
    >
      {branch?.name || which ? (
        <View className="flex-row-reverse flex-wrap gap-x-3">
          {branch?.name ? <CardNote icon={Building2} text={branch.name} /> : null}
          {which ? <CardNote icon={Package} text={which} /> : null}
        </View>
      ) : null}
      <Text className={cn("font-medium text-[13px]", isOut ? "text-danger-text" : "text-warning-text")}>
        {sellableText}
      </Text>
      {reserved > 0 ? (
        <Text className="text-[12px] text-muted-foreground">
          {`${faNumber(onHand)} در انبار، ${faNumber(reserved)} رزرو سفارش‌های باز`}
        </Text>
      ) : null}
    </RecordCard>
  );
}
