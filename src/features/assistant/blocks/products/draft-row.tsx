/*
 * Renders one editable product: picture, name, price and stock. It keeps no values of its own:
 * each field shows the value in `row` and reports a change through `onEdit` as an object with just
 * that field. The parent applies the edit and passes the new row back. Error marks appear only
 * once the parent sets `showErrors`, and then disappear as the fields are filled.
 */
import { Image } from "expo-image";
import Package from "lucide-react-native/icons/package";
import Trash from "lucide-react-native/icons/trash-2";
import { Pressable, View } from "react-native";
import { NumericField } from "@/money/numeric-field";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { Icon } from "@/ui/icon";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { isProductDraftComplete, type ProductDraftEdit, type ProductDraftRow } from "./product-draft-rows";

/**
 * Limits the name input only; `isProductDraftComplete` doesn't check the length.
 */
const NAME_LENGTH = 200;

type DraftRowProps = {
  row: ProductDraftRow;
  /**
   * Shown in the price field's visible label; it has no effect on the value.
   */
  currencyLabel: string;
  canRemove: boolean;
  /**
   * False until the user has tried to send, so that untouched fields aren't marked as wrong.
   */
  showErrors: boolean;
  /**
   * Takes only the changed fields. Sending the whole row could overwrite another field's newer
   * value with the rendered one.
   */
  onEdit: (edit: ProductDraftEdit) => void;
  onRemove: () => void;
};

export function DraftRow({ row, currencyLabel, canRemove, showErrors, onEdit, onRemove }: DraftRowProps) {
  const selection = useSelectionColorProps();
  // A price of 0 is marked like a missing one, because a complete row needs a price above 0. Stock
  // is never marked: it may be 0 or stay empty. The message below follows
  // `isProductDraftComplete`, the same check that stops the sheet from sending.
  return (
    <View className="gap-2.5 p-3.5">
      <View className="flex-row-reverse items-start gap-3">
        <Thumbnail address={row.imageUrl} />
        <View className="min-w-0 flex-1 gap-1">
          <SheetInput
            accessibilityLabel="نام محصول"
            placeholder="نام محصول"
            maxLength={NAME_LENGTH}
            {...selection}
            value={row.name}
            invalid={showErrors && !row.name.trim()}
            onChangeText={(name) => onEdit({ name })}
          />
          {row.categoryName ? (
            <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
              دسته: {row.categoryName}
            </Text>
          ) : null}
        </View>
        {canRemove ? (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="حذف این محصول"
            onPress={onRemove}
            className="-ml-1.5 h-11 w-10 items-center justify-center active:opacity-60"
          >
            <Icon as={Trash} size={18} color="mutedForeground" />
          </Pressable>
        ) : null}
      </View>
      <View className="flex-row-reverse gap-2.5">
        <NumberBox
          share={3}
          label={`قیمت (${currencyLabel})`}
          name="قیمت"
          value={row.price}
          invalid={showErrors && !row.price}
          onChange={(price) => onEdit({ price })}
        />
        <NumberBox
          share={2}
          label="موجودی"
          name="موجودی"
          value={row.stock}
          allowZero
          // The product's unit is not known yet, and products sold by weight need decimals.
          mode="decimal"
          onChange={(stock) => onEdit({ stock })}
        />
      </View>
      {showErrors && !isProductDraftComplete(row) ? (
        <Text accessibilityLiveRegion="polite" className="text-[12px] text-danger-text">
          نام و قیمت همهٔ محصول‌ها را وارد کن
        </Text>
      ) : null}
    </View>
  );
}

/**
 * Without an address, an icon fills the same fixed box, so the row's layout doesn't shift.
 */
const Thumbnail = ({ address }: { address?: string }) => (
  <View className="size-12 items-center justify-center overflow-hidden rounded-xl bg-surface-secondary">
    {address ? (
      <Image source={{ uri: address }} contentFit="cover" style={FILLS} />
    ) : (
      <Icon as={Package} color="mutedForeground" />
    )}
  </View>
);
/**
 * Defined once outside the component, so each render passes the same style object.
 */
const FILLS = { width: "100%", height: "100%" } as const;

type NumberBoxProps = {
  /**
   * The flex weight within the row: with 3 for price and 2 for stock, they get three fifths and
   * two fifths of the width left after the gap.
   */
  share: number;
  label: string;
  /**
   * Read by screen readers in place of `label`, which may also contain the currency.
   */
  name: string;
  /**
   * Null means an empty field, which differs from 0: an empty stock stays unknown, while 0 is an
   * entered number.
   */
  value: number | null;
  allowZero?: boolean;
  mode?: "integer" | "decimal";
  invalid?: boolean;
  onChange: (value: number | null) => void;
};

/**
 * Wraps the numeric field in the look of the sheet's other inputs. Clearing is reported as null
 * through the same `onChange`, so the caller needs one handler.
 */
function NumberBox({
  share,
  label,
  name,
  value,
  allowZero,
  mode,
  invalid = false,
  onChange,
}: NumberBoxProps) {
  const { colors } = useTheme();
  const box = useSheetNumberStyle();
  // The danger colour comes after `box` in the style, so that it wins over the usual border. When
  // `invalid` is false, the spread adds nothing.
  return (
    <View className="min-w-0 gap-1" style={{ flex: share }}>
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      <NumericField
        value={value}
        allowZero={allowZero}
        mode={mode}
        maxDecimals={3}
        onChangeValue={onChange}
        onClear={() => onChange(null)}
        accessibilityLabel={name}
        InputComponent={SheetInput}
        style={{
          ...box,
          height: 44,
          color: colors.foreground,
          ...(invalid && { borderColor: colors.danger }),
        }}
      />
    </View>
  );
}
