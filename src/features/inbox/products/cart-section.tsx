import { View } from "react-native";
import { useLivePrices } from "@/money/live-prices";
import { usePriceFormatter } from "@/money/price-formatter";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { CartRow } from "./cart-row";
import { cartTotal } from "./cart-total";
import { type CartLine, stepLine } from "./choice";

const MOST_LETTERS = 500;

type CartSectionProps = {
  lines: readonly CartLine[];
  onChange: (lines: CartLine[]) => void;
  note: string;
  onNoteChange: (note: string) => void;
};

/** The cart that is sent to the customer as a checkout link. */
export function CartSection({ lines, onChange, note, onNoteChange }: CartSectionProps) {
  const { formatPrice, convertAmount } = usePriceFormatter();
  const { liveOf } = useLivePrices();
  const total = cartTotal(lines, convertAmount, liveOf);
  return (
    <View className="gap-2.5">
      {lines.length === 0 ? (
        <Text className="text-[13px] text-muted-foreground">محصول‌ها را از فهرست زیر به سبد اضافه کنید.</Text>
      ) : (
        <>
          {lines.map((line) => (
            <CartRow
              key={line.variant.id}
              line={line}
              onStep={(step) => onChange(stepLine(lines, line.variant.id, step))}
            />
          ))}
          <View className="flex-row-reverse flex-wrap items-center justify-between gap-x-2 px-1">
            <Text className="text-[13px] text-muted-foreground">جمع تقریبی (قیمت فروشگاه)</Text>
            <Text className="font-num-bold">{total === null ? "بدون قیمت" : formatPrice(total)}</Text>
          </View>
          <SheetInput
            value={note}
            onChangeText={onNoteChange}
            maxLength={MOST_LETTERS}
            placeholder="متن همراه لینک (اختیاری)"
            accessibilityLabel="متن همراه لینک"
          />
        </>
      )}
    </View>
  );
}
