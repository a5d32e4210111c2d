/*
 * Lists the priced adjustment rows with a button to add another, and leaves all changes to its
 * callbacks. It keeps no state: a press passes the row to the caller, and the result comes back as
 * new `rows`. Rows whose value is not above zero stay in the list, with a warning text and no
 * amount, so that the user can complete or remove them. `disabled` blocks adding, editing and
 * removing alike.
 */
import CirclePlus from "lucide-react-native/icons/circle-plus";
import Trash from "lucide-react-native/icons/trash-2";
import { Pressable, View } from "react-native";
import Animated, { LinearTransition } from "react-native-reanimated";
import { INVOICE_ADJUSTMENT_DIRECTION_LABELS } from "@/domain/orders/invoice-adjustments";
import { PriceText } from "@/money/price-text";
import { cn } from "@/ui/cn";
import { haptic, withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { TitledCard, TitledCardDivider, TitledCardRow } from "../kit/titled-card";
import type { PricedAdjustmentRow } from "../sale-totals";
import { percentText, signedAmount } from "./adjustment-rows";

type SaleAdjustmentsCardProps = {
  /**
   * `key` identifies a row across renders. It has to be unique and stay the same while other rows
   * are added or removed, or the layout animation would move the wrong line.
   */
  rows: readonly PricedAdjustmentRow[];
  formatPrice: (amount: number) => string;
  disabled: boolean;
  onAdd: () => void;
  onEdit: (row: PricedAdjustmentRow) => void;
  onRemove: (row: PricedAdjustmentRow) => void;
};

/** The sale's additions and deductions, such as a courier fee: amounts that do not belong to a product. */
export function SaleAdjustmentsCard({
  rows,
  formatPrice,
  disabled,
  onAdd,
  onEdit,
  onRemove,
}: SaleAdjustmentsCardProps) {
  return (
    <TitledCard title="اضافات و کسورات">
      {rows.length === 0 ? (
        <TitledCardRow>
          <Text className="text-[13px] text-muted-foreground">
            هزینه پیک، بسته‌بندی یا خدمات را جدا از کالاها به فروش اضافه کنید.
          </Text>
        </TitledCardRow>
      ) : null}
      {rows.map((row, index) => (
        <Animated.View key={row.key} layout={MOVES}>
          {index > 0 ? <TitledCardDivider /> : null}
          <AdjustmentLine
            row={row}
            formatPrice={formatPrice}
            disabled={disabled}
            onEdit={withImpact(() => onEdit(row))}
            onRemove={() => {
              haptic.warning();
              onRemove(row);
            }}
          />
        </Animated.View>
      ))}
      <TitledCardDivider />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="افزودن اضافه یا کسر"
        disabled={disabled}
        onPress={withImpact(onAdd)}
        className={cn(
          "min-h-12 flex-row-reverse items-center gap-2 px-4 active:opacity-70",
          disabled && "opacity-50",
        )}
      >
        <Icon as={CirclePlus} color="link" />
        <Text className="font-medium text-link">افزودن</Text>
      </Pressable>
    </TitledCard>
  );
}

type AdjustmentLineProps = Pick<SaleAdjustmentsCardProps, "formatPrice" | "disabled"> & {
  row: PricedAdjustmentRow;
  onEdit: () => void;
  onRemove: () => void;
};

function AdjustmentLine({ row, formatPrice, disabled, onEdit, onRemove }: AdjustmentLineProps) {
  const { name, direction, value, amount } = row;
  // Tests the entered `value`, not the calculated `amount`: a percentage above zero counts as
  // complete even where its amount comes to 0, such as 10% of an empty base.
  const isComplete = value > 0;
  const color = direction === "DEDUCTION" ? "text-money-in" : "text-foreground";
  return (
    <View className="flex-row-reverse items-center gap-2 pl-2">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`ویرایش ${name}`}
        disabled={disabled}
        onPress={onEdit}
        className="min-w-0 flex-1 flex-row-reverse items-center gap-3 py-3 pr-4 active:opacity-70"
      >
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-medium">
            {name}
          </Text>
          <Text className={cn("text-[12px]", isComplete ? "text-muted-foreground" : "text-warning-text")}>
            {metaOf(row)}
          </Text>
        </View>
        {isComplete ? (
          <PriceText className={color} unitClassName={color}>
            {signedAmount(direction, formatPrice(amount))}
          </PriceText>
        ) : null}
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف ${name}`}
        disabled={disabled}
        hitSlop={10}
        onPress={onRemove}
        className="size-9 items-center justify-center active:opacity-70"
      >
        <Icon as={Trash} color="danger" />
      </Pressable>
    </View>
  );
}

/**
 * Uses the same limit as `isComplete`, so text and colour agree. The negated comparison also
 * catches NaN, which `value <= 0` would let through. With a value of 10, a PERCENT row shows
 * `percentText(10)` followed by the direction label, and any other row shows the label alone,
 * because its price already stands beside it.
 */
function metaOf({ direction, mode, value }: PricedAdjustmentRow): string {
  if (!(value > 0)) return mode === "PERCENT" ? "درصد وارد نشده" : "مبلغ وارد نشده";
  const label = INVOICE_ADJUSTMENT_DIRECTION_LABELS[direction];
  return mode === "PERCENT" ? `${percentText(value)} ${label}` : label;
}

/**
 * Shared by all rows, so the transition is built once, when the module loads. That happens before
 * the first render, which is why the component above can use it.
 */
const MOVES = LinearTransition.duration(MOTION_TIMING.micro);
