/*
 * Shows the price, stock, variants and specs of a product as pressable cards that sum up the
 * present value or invite the user to enter one. The components change nothing themselves: values
 * come in as props and `onPress` leaves the editing to the parent. Each works out `isFilled` first
 * and picks its texts by it. A price or quantity of 0 may be either untouched or entered on
 * purpose, which `isSet` tells apart.
 */
import Layers from "lucide-react-native/icons/layers";
import ListTodo from "lucide-react-native/icons/list";
import Package from "lucide-react-native/icons/package";
import Tag from "lucide-react-native/icons/tag";
import { View } from "react-native";
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { faNumber } from "@/domain/text/fa-number";
import { LivePriceHint } from "@/money/live-prices";
import { roundToPrecision, useMoneyDisplay } from "@/money/money-display";
import { ProductFormSelectorCard } from "@/ui/form/product-form-selector-card";
import { Text } from "@/ui/text";
import { PercentBadge, percentLabel } from "./percent-badge";
import { normalizeSpecInputs, type SpecInput } from "./specs";

/** How many specs `SpecsSelector` shows in the product form. */
export const PROMOTED_SPEC_COUNT = 3;

type PriceSelectorProps = {
  price: number;
  discountPercent: number;
  hasDiscount: boolean;
  currencyId: number;
  label?: string;
  /**
   * Makes a price of 0 count as entered. Without it, 0 shows the invitation.
   */
  isSet?: boolean;
  onPress: () => void;
};

export function PriceSelector({
  label,
  isSet = false,
  onPress,
  price,
  discountPercent,
  hasDiscount,
  currencyId,
}: PriceSelectorProps) {
  const { format, precisionOf } = useMoneyDisplay();
  const isFilled = price > 0 || isSet;
  // An id of 0 stands for no currency and is passed on as undefined.
  const currency = currencyId || undefined;
  // A percentage left over from a discount that is switched off is ignored from here on.
  const percent = hasDiscount ? discountPercent : 0;
  const discount = percent > 0 ? `${percentLabel(percent)} تخفیف` : undefined;
  // With a label, an empty price shows the discount or no subtitle at all, rather than the general
  // invitation.
  const invitation = label ? discount : "قیمت فروش و تخفیف را مشخص کنید";
  // The price after the discount, rounded to the precision of the currency, or to whole units if
  // that is undefined. Without a discount the price stays unrounded.
  const due =
    percent > 0 ? roundToPrecision(getEffectiveUnitPrice(price, percent), precisionOf(currency) ?? 0) : price;
  // Says as plain text what `PriceBlock` shows by its layout, without the old price.
  const spokenPrice = `${format(due, currency)}${discount ? ` با ${discount}` : ""}`;
  return (
    <ProductFormSelectorCard
      icon={Tag}
      accessibilityLabel="ویرایش قیمت و تخفیف محصول"
      isFilled={isFilled}
      title={isFilled ? spokenPrice : (label ?? "قیمت و تخفیف")}
      titleContent={isFilled ? <PriceBlock {...{ price, percent, due, currency }} /> : undefined}
      subtitle={isFilled ? (label ?? "قیمت محصول") : invitation}
      onPress={onPress}
    />
  );
}

/**
 * `percent` is already 0 if the discount is off, and `due` is already reduced and rounded, so the
 * block calculates nothing.
 */
type PriceBlockProps = { price: number; percent: number; due: number; currency: number | undefined };

/**
 * The full price appears crossed out only beside a discount. The live hint is given `due`, the
 * amount after the discount.
 */
function PriceBlock({ price, percent, due, currency }: PriceBlockProps) {
  const { format, resolve } = useMoneyDisplay();
  return (
    <View className="items-end">
      <View className="flex-row-reverse flex-wrap items-center gap-2">
        {percent > 0 ? (
          <>
            <Text className="font-num text-[13px] text-muted-foreground line-through">
              {format(price, currency, { withLabel: false })}
            </Text>
            <PercentBadge percent={percent} />
          </>
        ) : null}
        <Text className="font-num-bold text-[15px] leading-[24px]">{format(due, currency)}</Text>
      </View>
      <LivePriceHint price={due} currencyCode={resolve(currency).code} />
    </View>
  );
}

type InventorySelectorProps = {
  quantity: number;
  isSet?: boolean;
  infiniteInventory?: boolean;
  unitLabel?: string;
  onPress: () => void;
};

export function InventorySelector({
  quantity,
  isSet = false,
  infiniteInventory = false,
  unitLabel,
  onPress,
}: InventorySelectorProps) {
  // Unlimited stock counts as filled whatever the quantity, and its texts below take precedence
  // over the amount.
  const isFilled = infiniteInventory || quantity > 0 || isSet;
  // A negative quantity is shown as zero, and a missing unit is dropped together with its space.
  const amount = [faNumber(Math.max(0, quantity)), unitLabel].filter(Boolean).join(" ");
  const texts = infiniteInventory
    ? { title: "موجودی نامحدود", subtitle: "فروش بدون محدودیت موجودی" }
    : isFilled
      ? { title: amount, subtitle: "موجودی محصول" }
      : { title: "موجودی", subtitle: "مقدار موجودی را وارد کنید" };
  return (
    <ProductFormSelectorCard
      {...texts}
      icon={Package}
      accessibilityLabel="ویرایش موجودی محصول"
      isFilled={isFilled}
      onPress={onPress}
    />
  );
}

export function VariantSelector({ count: variants, onPress }: { count: number; onPress: () => void }) {
  // There is no `isSet` here: a count of 0 means that no variants have been added.
  const isFilled = variants > 0;
  return (
    <ProductFormSelectorCard
      icon={Layers}
      accessibilityLabel="ویرایش تنوع‌های محصول"
      isFilled={isFilled}
      title={isFilled ? `تنوع‌ها (${faNumber(variants)})` : "تنوع‌ها"}
      subtitle={
        isFilled ? `${faNumber(variants)} تنوع ثبت شده` : "تنوع‌هایی مثل رنگ، سایز یا مدل را اضافه کنید"
      }
      onPress={onPress}
    />
  );
}

export function SpecsSelector({ specs, onPress }: { specs: readonly SpecInput[]; onPress: () => void }) {
  // The number and the list come from the normalised specs, so they can differ from the rows in
  // `specs`.
  const complete = normalizeSpecInputs(specs);
  const isFilled = complete.length > 0;
  // The title counts all normalised specs but the subtitle lists the first few: with five, it says
  // 5 and shows three.
  const promoted = complete.slice(0, PROMOTED_SPEC_COUNT);
  return (
    <ProductFormSelectorCard
      icon={ListTodo}
      accessibilityLabel="ویرایش مشخصات محصول"
      isFilled={isFilled}
      title={isFilled ? `مشخصات (${faNumber(complete.length)})` : "مشخصات"}
      subtitle={
        isFilled
          ? promoted.map(({ label, value }) => `${label}: ${value}`).join(" • ")
          : "جنس، وزن، کشور سازنده و… را ثبت کنید"
      }
      onPress={onPress}
    />
  );
}
