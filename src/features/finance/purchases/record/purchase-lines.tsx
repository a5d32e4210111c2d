/*
 * Lists the products of a purchase being recorded, with a button for adding more. The component
 * holds no state: items and totals come from the parent, and presses go back through
 * `onOpenPicker` and `onRemove`. For each item, `PurchaseLine` turns the typed text into figures
 * with `readLine`, while the line's amount is taken from `totals` at the same index.
 */
import Plus from "lucide-react-native/icons/plus";
import Trash2 from "lucide-react-native/icons/trash-2";
import { Keyboard, Pressable, View } from "react-native";
import type { PurchaseLineTotals } from "@/domain/accounting/purchase-totals";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { faNumber } from "@/domain/text/fa-number";
import { lineKeys } from "@/features/inventory/lines/line-changes";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { RowAmount } from "../../kit/list-row";
import { readLine } from "./purchase-form";

type PurchaseLinesProps = {
  items: readonly InventoryDocumentItem[];
  /** The totals of each line, in the order of `items`; undefined while the invoice's figures are invalid. */
  totals?: readonly PurchaseLineTotals[];
  /**
   * Receives no line: the add button and every line open the same picker.
   */
  onOpenPicker: () => void;
  onRemove: (variantId: number) => void;
  /** False while no branch is selected, because the picker shows the stock of one branch. */
  canAdd: boolean;
  disabled: boolean;
};

/** The products on the invoice. Pressing a line opens the picker, where it can be changed. */
export function PurchaseLines(props: PurchaseLinesProps) {
  const { items, totals, onOpenPicker, onRemove, canAdd, disabled } = props;
  // One variant can be on several lines, so `variantId` alone would not be a unique React key. The
  // keys are matched to the items by index.
  const keys = lineKeys(items);
  const cannotAdd = disabled || !canAdd;
  // The keyboard is dismissed first, so that it does not stay open for a form field once the
  // picker appears.
  const openPicker = () => {
    Keyboard.dismiss();
    onOpenPicker();
  };
  return (
    <View className="overflow-hidden rounded-2xl border border-border bg-surface">
      {items.map((item, index) => (
        <PurchaseLine
          key={keys[index]}
          item={item}
          net={totals?.[index]?.net}
          onEdit={openPicker}
          onRemove={() => onRemove(item.variantId)}
          disabled={disabled}
        />
      ))}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="افزودن کالا"
        disabled={cannotAdd}
        onPress={openPicker}
        className={cn(
          "min-h-12 flex-row-reverse items-center gap-2 px-3 active:opacity-70",
          cannotAdd && "opacity-55",
        )}
      >
        <Icon as={Plus} size={ICON_SIZE.sm} color="link" />
        <Text className="font-medium text-link">افزودن کالا</Text>
      </Pressable>
    </View>
  );
}

type PurchaseLineProps = {
  item: InventoryDocumentItem;
  /**
   * Undefined while the totals are missing, and the line then shows no amount. It is converted to
   * a number for display, which is exact up to 2^53 - 1.
   */
  net?: bigint;
  onEdit: () => void;
  onRemove: () => void;
  disabled: boolean;
};

function PurchaseLine({ item, net, onEdit, onRemove, disabled }: PurchaseLineProps) {
  const { productName, variantTitle } = item;
  // Both figures are NaN when their text is empty or unreadable. The price is not rounded here,
  // whereas `calculatePurchase` rounds it first: a typed 12.5 counts as 13 in the totals.
  const { quantity, unitCost } = readLine(item);
  const figures = `${faNumber(quantity)} × ${faNumber(unitCost)}`;
  // Both buttons of a line announce this value. Lines can share a product name, so the variant and
  // figures are what tell a screen reader user which one would be edited or removed.
  const heard = spokenValue(productName, variantTitle, figures);
  // The remove button sits beside the edit area, not inside it, so each has its own press target
  // and accessibility label.
  return (
    <View className="flex-row-reverse items-center border-b border-separator">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`ویرایش ${productName}`}
        accessibilityValue={heard}
        disabled={disabled}
        onPress={onEdit}
        className="min-h-[60px] min-w-0 flex-1 flex-row-reverse items-center gap-3 py-2.5 pr-3 active:opacity-70"
      >
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-medium">
            {productName}
          </Text>
          <Text className="font-num text-[12px] text-muted-foreground">
            {variantTitle ? `${figures} · ${variantTitle}` : figures}
          </Text>
        </View>
        {net === undefined ? null : <RowAmount value={Number(net)} tone="plain" size="sm" />}
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف ${productName}`}
        accessibilityValue={heard}
        disabled={disabled}
        hitSlop={8}
        onPress={withSelection(onRemove)}
        className="size-11 items-center justify-center active:opacity-70"
      >
        <Icon as={Trash2} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
    </View>
  );
}
