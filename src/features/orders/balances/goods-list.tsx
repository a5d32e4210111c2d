/*
 * Lists the lines of a deposit order, each with its description and its quantity, which is made a
 * finite number before it is formatted.
 */
import { View } from "react-native";
import { toFiniteNumber } from "@/domain/orders/finite-number";
import type { OpenBalanceRow } from "@/domain/orders/open-balance";
import { faNumber } from "@/domain/text/fa-number";
import { Text } from "@/ui/text";
import { FieldLabel } from "../money-sheet/fields";

/**
 * `NonNullable` is needed because a row may have no deposit order; the caller then passes an empty
 * list.
 */
type GoodsListProps = { lines: NonNullable<OpenBalanceRow["depositOrder"]>["lines"] };

/** The products that the customer picks up. */
export function GoodsList({ lines }: GoodsListProps) {
  // Without this, an order without lines would show the heading above nothing.
  if (lines.length === 0) return null;
  return (
    <>
      <FieldLabel>کالاها</FieldLabel>
      <View className="gap-1.5">
        {lines.map(({ variantId, description, quantity }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines may lack a variant id, and are never reordered
          <View key={`${variantId}:${index}`} className="flex-row-reverse items-center justify-between gap-3">
            <Text className="shrink text-[13px]">{description}</Text>
            <Text className="font-num-medium text-[13px]">{`× ${faNumber(toFiniteNumber(quantity))}`}</Text>
          </View>
        ))}
      </View>
    </>
  );
}
