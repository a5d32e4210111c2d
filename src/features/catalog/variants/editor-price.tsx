import { View } from "react-native";
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { roundToPrecision, useMoneyDisplay } from "@/money/money-display";
import { MoneyField } from "@/money/money-field";
import { LockedNote } from "@/ui/locked-note";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { DiscountModeField } from "../product-form/discount-mode-field";
import {
  DISCOUNT_LOCKED_NOTE,
  PRICE_LOCKED_NOTE,
  type ProductFieldAccess,
} from "../product-form/field-access";
import type { EditorForm } from "./editor-form";
import { EditorSection } from "./editor-section";

type EditorPriceProps = {
  form: EditorForm;
  onChange: (changes: Partial<EditorForm>) => void;
  currencyCode: string;
  fieldAccess: ProductFieldAccess;
  isReadOnly: boolean;
  reporter: (key: string) => (isInvalid: boolean) => void;
};

export function EditorPrice(props: EditorPriceProps) {
  const { form, onChange, currencyCode, fieldAccess, isReadOnly, reporter } = props;
  const { price: mayPrice, discount: mayDiscount } = fieldAccess;
  const { format, labelOf, precisionOf } = useMoneyDisplay();
  const numberStyle = useSheetNumberStyle();
  const { price, discountPercent = 0 } = form;
  const finalPrice = roundToPrecision(
    getEffectiveUnitPrice(price ?? 0, discountPercent),
    precisionOf(currencyCode) ?? 0,
  );
  return (
    <EditorSection title="قیمت">
      <MoneyField
        InputComponent={SheetInput}
        currencyCode={currencyCode}
        showSellableHint
        allowZero
        placeholder="قیمت"
        accessibilityLabel="قیمت تنوع"
        value={price}
        editable={!isReadOnly && mayPrice}
        onChangeValue={(typed) => onChange({ price: typed, priceCleared: false })}
        onClear={() => onChange({ price: undefined, priceCleared: true })}
        onInvalidChange={reporter("price")}
        style={numberStyle}
      />
      {mayPrice ? null : <LockedNote text={PRICE_LOCKED_NOTE} />}
      <DiscountModeField
        value={discountPercent}
        onValueChange={(percent) => onChange({ discountPercent: percent })}
        basePrice={price ?? 0}
        currencyLabel={labelOf(currencyCode)}
        currencyCode={currencyCode}
        editable={!isReadOnly && mayDiscount}
        onInvalidChange={reporter("discount")}
      />
      {mayDiscount ? null : <LockedNote text={DISCOUNT_LOCKED_NOTE} />}
      {price && discountPercent > 0 ? (
        <View className="flex-row-reverse items-center justify-between rounded-xl bg-surface-secondary px-3 py-2.5">
          <Text className="text-[13px] text-muted-foreground">قیمت پس از تخفیف</Text>
          <Text className="font-num-medium">{format(finalPrice, currencyCode)}</Text>
        </View>
      ) : null}
    </EditorSection>
  );
}
