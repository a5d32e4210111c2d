/*
 * Draws one line of a stock document as a bordered card. Amounts are first read as numbers by the
 * `line-total` module, and a null result then decides between a placeholder, a zero and leaving a
 * row out. The title comes from the product name, or a general word if there is none, with the
 * attributes and the variant's code below it.
 */
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { Text } from "@/ui/text";
import { dayText, NONE } from "../numbers";
import { codeTitleOf } from "./code-title";
import { amountOf, resolveLineTotal } from "./line-total";
import type { InventoryDocumentLine } from "./records";

type DocumentLineCardProps = { line: InventoryDocumentLine; attributes?: string; position: number };

export function DocumentLineCard({ line, attributes, position }: DocumentLineCardProps) {
  const { formatPrice } = usePriceFormatter();
  const { variant, variantId, productionDate } = line;
  // Uses `||`, so an empty `expirationDate` also falls through to `expiryDate`.
  const expiry = line.expirationDate || line.expiryDate;
  // Null means no readable price and shows `NONE`, while a price of 0 is still formatted as a
  // price. A quantity without a number is shown as 0 instead.
  const unitPrice = amountOf(line.unitPrice);
  // Null if the quantity or the price is missing, and then the total row is left out: 3 at 2000
  // gives 6000, but 3 without a price gives no row.
  const total = resolveLineTotal(line);
  const price = (amount: number) => formatPrice(amount, null, { fallback: NONE });
  return (
    <View className="gap-1.5 rounded-xl border border-border p-3">
      <View className="flex-row-reverse items-start justify-between gap-3">
        <View className="min-w-0 flex-1">
          <Text numberOfLines={2} className="font-medium">
            {variant?.product?.name ?? "محصول"}
          </Text>
          <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
            {[attributes, codeTitleOf(variant, variantId)].filter(Boolean).join(" · ")}
          </Text>
        </View>
        <Text className="text-[12px] text-muted-foreground">{`#${faNumber(position)}`}</Text>
      </View>
      <View className="flex-row-reverse flex-wrap gap-x-4 gap-y-1">
        <Text className="text-[13px]">{`تعداد: ${faNumber(amountOf(line.value) ?? 0)}`}</Text>
        <Text className="text-[13px]">{`قیمت: ${unitPrice === null ? NONE : price(unitPrice)}`}</Text>
      </View>
      {total === null ? null : <Text className="font-medium text-[13px]">{`جمع قلم: ${price(total)}`}</Text>}
      {productionDate || expiry ? (
        <View className="flex-row-reverse flex-wrap gap-x-4">
          <Text className="text-[12px] text-muted-foreground">{`تاریخ تولید: ${dayText(productionDate)}`}</Text>
          <Text className="text-[12px] text-muted-foreground">{`تاریخ انقضا: ${dayText(expiry)}`}</Text>
        </View>
      ) : null}
    </View>
  );
}
