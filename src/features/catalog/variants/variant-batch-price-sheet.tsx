import { useState } from "react";
import { Keyboard, View } from "react-native";
import { useMoneyDisplay } from "@/money/money-display";
import { MoneyField } from "@/money/money-field";
import { AlertLine } from "@/ui/alert-line";
import { LockedNote } from "@/ui/locked-note";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { DiscountModeField } from "../product-form/discount-mode-field";
import {
  DISCOUNT_LOCKED_NOTE,
  FULL_PRODUCT_FIELD_ACCESS,
  PRICE_LOCKED_NOTE,
  type ProductFieldAccess,
} from "../product-form/field-access";
import { useInvalidFields } from "../product-form/use-invalid-fields";
import type { VariantDraft } from "../product-form/variant-drafts";
import { getCommonVariantPrice, type VariantBatchChange, validateVariantBatchPrice } from "./batch-pricing";
import { SwitchRow } from "./switch-row";

type VariantBatchPriceSheetProps = {
  isOpen: boolean;
  variants: VariantDraft[];
  currencyCode: string;
  allowInfiniteInventory?: boolean;
  onClose: () => void;
  onApply: (change: VariantBatchChange) => void;
  fieldAccess?: ProductFieldAccess;
};

type Choice = {
  hasPrice: boolean;
  price?: number;
  hasDiscount: boolean;
  discountPercent: number;
  /** Undefined until the user taps the switch. */
  infiniteInventory?: boolean;
};

const NOTHING: Choice = { hasPrice: false, hasDiscount: false, discountPercent: 0 };

/** Lets the user change the price, the discount and unlimited stock of all editable variants at once. */
export function VariantBatchPriceSheet({
  isOpen,
  variants,
  currencyCode,
  allowInfiniteInventory = false,
  onClose,
  onApply,
  fieldAccess = FULL_PRODUCT_FIELD_ACCESS,
}: VariantBatchPriceSheetProps) {
  const [choice, setChoice] = useState(NOTHING);
  const [error, setError] = useState("");
  const { labelOf } = useMoneyDisplay();
  const invalidMoney = useInvalidFields();
  const numberStyle = useSheetNumberStyle();
  const { hasPrice, price, hasDiscount, discountPercent } = choice;
  const infiniteInventory = allowInfiniteInventory ? choice.infiniteInventory : undefined;

  const editable = variants.filter((variant) => !variant.readOnly);
  const areAllInfinite = editable.length > 0 && editable.every((variant) => variant.infiniteInventory);
  const isEmpty = !hasPrice && !hasDiscount && infiniteInventory === undefined;

  const choose = (changes: Partial<Choice>) => {
    setChoice((held) => ({ ...held, ...changes }));
    setError("");
  };
  const close = () => {
    Keyboard.dismiss();
    onClose();
  };
  const apply = () => {
    const change: VariantBatchChange = {
      ...(hasPrice ? { price } : {}),
      ...(hasDiscount ? { discountPercent } : {}),
      ...(infiniteInventory === undefined ? {} : { infiniteInventory }),
    };
    const problem =
      hasPrice && price === undefined ? "قیمت را وارد کنید." : validateVariantBatchPrice(change);
    if (problem) return setError(problem);
    if (editable.length === 0) return;
    onApply(change);
    setChoice(NOTHING);
    close();
  };

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title="اعمال گروهی"
      primaryLabel="اعمال"
      primaryDisabled={editable.length === 0 || isEmpty || invalidMoney.blocked}
      onPrimaryPress={apply}
    >
      <View className="gap-2">
        <SwitchRow
          label="قیمت"
          accessibilityLabel="اعمال قیمت روی همه تنوع‌ها"
          disabled={!fieldAccess.price}
          isOn={hasPrice}
          onChange={(isOn) => choose({ hasPrice: isOn })}
        />
        {fieldAccess.price ? null : <LockedNote text={PRICE_LOCKED_NOTE} />}
        {hasPrice ? (
          <MoneyField
            InputComponent={SheetInput}
            currencyCode={currencyCode}
            allowZero
            placeholder="قیمت"
            accessibilityLabel="قیمت گروهی"
            value={price}
            onChangeValue={(typed) => choose({ price: typed })}
            onClear={() => choose({ price: undefined })}
            onInvalidChange={invalidMoney.reporter("price")}
            style={numberStyle}
          />
        ) : null}
      </View>
      <View className="gap-2">
        <SwitchRow
          label="تخفیف"
          accessibilityLabel="اعمال تخفیف روی همه تنوع‌ها"
          disabled={!fieldAccess.discount}
          isOn={hasDiscount}
          onChange={(isOn) => choose({ hasDiscount: isOn })}
        />
        {fieldAccess.discount ? null : <LockedNote text={DISCOUNT_LOCKED_NOTE} />}
        {hasDiscount ? (
          <DiscountModeField
            value={discountPercent}
            onValueChange={(percent) => choose({ discountPercent: percent })}
            basePrice={hasPrice ? (price ?? 0) : getCommonVariantPrice(variants)}
            percentOnly={!hasPrice && getCommonVariantPrice(variants) === 0}
            currencyLabel={labelOf(currencyCode)}
            currencyCode={currencyCode}
            onInvalidChange={invalidMoney.reporter("discount")}
          />
        ) : null}
      </View>
      {allowInfiniteInventory ? (
        <SwitchRow
          label="موجودی نامحدود برای همه تنوع‌ها"
          accessibilityLabel="موجودی نامحدود تنوع‌ها"
          isOn={infiniteInventory ?? areAllInfinite}
          onChange={(isOn) => choose({ infiniteInventory: isOn })}
        />
      ) : null}
      {error ? <AlertLine text={error} /> : null}
    </AppSheet>
  );
}
