/*
 * Lets the user edit a price, its currency and its discount in a bottom sheet, with a preview of
 * the final price. The fields keep no state of their own: values come in as props and edits go out
 * through callbacks, so the preview follows once the caller passes the new values back. Both
 * inputs report invalid text to `useInvalidFields`, whose `blocked` result disables the confirm
 * button and is passed on to the caller. The currency decides the label, the format and the
 * rounding of the amounts.
 */
import { type ReactNode, useEffect } from "react";
import { View } from "react-native";
import { useProductData } from "@/core/product-data-store";
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { useReferenceRates } from "@/money/live-prices";
import { Money } from "@/money/money";
import { roundToPrecision, useMoneyDisplay } from "@/money/money-display";
import { MoneyField } from "@/money/money-field";
import { AppSwitch } from "@/ui/form/app-switch";
import { haptic } from "@/ui/haptic";
import { LockedNote } from "@/ui/locked-note";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { DiscountModeField } from "./discount-mode-field";
import { DISCOUNT_LOCKED_NOTE, PRICE_LOCKED_NOTE } from "./field-access";
import { PercentBadge } from "./percent-badge";
import { useInvalidFields } from "./use-invalid-fields";

type PriceBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /** The price before the discount. */
  price: number;
  /** Distinguishes a price of 0 from no price. */
  priceSet: boolean;
  /** Called for every valid price while the user types. */
  onPriceChange: (price: number) => void;
  /**
   * Called when the user empties the input, and also when the number does not fit a newly chosen
   * currency. The caller should then pass `priceSet` as false, or the field would show a price of
   * 0.
   */
  onPriceClear: () => void;
  /**
   * Counts only while `hasDiscount` is true; the preview ignores it otherwise.
   */
  discountPercent: number;
  onDiscountChange: (percent: number) => void;
  /**
   * Separate from the percentage, so that the switch can be on while the discount is still 0. The
   * preview shows a discount only if both are set.
   */
  hasDiscount: boolean;
  onHasDiscountChange: (hasDiscount: boolean) => void;
  /** See `DiscountModeField`. */
  percentOnly?: boolean;
  /** 0 for the business currency. */
  currencyId: number;
  /**
   * Prevents a change of currency while the price itself stays editable. A price that is not
   * editable locks the currency as well.
   */
  currencyLocked?: boolean;
  onCurrencyIdChange: (currencyId: number) => void;
  /**
   * Receives true while the price or the discount input is invalid, and is also called once after
   * mounting.
   */
  onInvalidChange?: (isInvalid: boolean) => void;
  /**
   * True by default. If false, a note below the input says that the price is locked, and
   * `priceNote` is hidden.
   */
  priceEditable?: boolean;
  /** Displayed below the price: tells the user that variants with their own prices do not change with this price. */
  priceNote?: string;
  /**
   * True by default. If false, the switch and the discount input are disabled but an existing
   * discount stays visible.
   */
  discountEditable?: boolean;
  /** If undefined, the confirm button only closes the sheet, because the caller already has every value. */
  onConfirm?: () => void;
  confirmLabel?: string;
  /**
   * Disables the confirm button, for example while the caller is saving, so that it cannot be
   * pressed twice.
   */
  confirmBusy?: boolean;
};

/**
 * Keeps the props that concern the sheet and its button, and passes all others to `PriceFields`
 * unchanged.
 */
export function PriceBottomSheet({
  isOpen,
  onOpenChange,
  onInvalidChange,
  onConfirm,
  confirmLabel = "تایید",
  confirmBusy = false,
  ...fields
}: PriceBottomSheetProps) {
  const { blocked, reporter } = useInvalidFields();
  // Runs after rendering, because a parent's state must not be set during the render of its child.
  // It also runs when the callback changes, so callers should pass a stable function.
  useEffect(() => onInvalidChange?.(blocked), [blocked, onInvalidChange]);
  const close = () => onOpenChange(false);
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      savesTyping={!onConfirm}
      title="تعیین قیمت"
      primaryLabel={confirmLabel}
      primaryDisabled={blocked || confirmBusy}
      onPrimaryPress={onConfirm ?? close}
    >
      <PriceFields {...fields} reporter={reporter} />
    </AppSheet>
  );
}

/**
 * Derived from the sheet's props, so a new field prop has to be declared only once. A new prop for
 * the sheet itself must be added to the omitted names and taken out before the `fields` rest.
 */
type PriceFieldsProps = Omit<
  PriceBottomSheetProps,
  "isOpen" | "onOpenChange" | "onInvalidChange" | "onConfirm" | "confirmLabel" | "confirmBusy"
> &
  Pick<ReturnType<typeof useInvalidFields>, "reporter">;

function PriceFields({
  price,
  priceSet,
  onPriceChange,
  onPriceClear,
  discountPercent,
  onDiscountChange,
  hasDiscount,
  onHasDiscountChange,
  percentOnly,
  currencyId,
  currencyLocked = false,
  onCurrencyIdChange,
  priceEditable = true,
  priceNote,
  discountEditable = true,
  reporter,
}: PriceFieldsProps) {
  const { colors } = useTheme();
  const numberStyle = useSheetNumberStyle();
  const display = useMoneyDisplay();
  const { currency, offered } = usePriceCurrencies(currencyId);
  // Falls back to the code of the business currency while the list of currencies does not contain
  // a match, for example because it is still empty.
  const code = currency?.code ?? display.business.code;
  const label = display.labelOf(code);
  const isDiscounted = hasDiscount && discountPercent > 0;
  // For the preview only; the caller gets the price and percentage, not this result. If the
  // precision of the currency is unknown, the amount is rounded to a whole number.
  const finalPrice = roundToPrecision(
    getEffectiveUnitPrice(price, discountPercent),
    display.precisionOf(code) ?? 0,
  );

  // The input works with currency codes, but the form stores ids, so the code is looked up among
  // the offered currencies first. A code that is not among them changes nothing.
  const changeCurrency = (nextCode: string) => {
    const next = offered.find((one) => one.code === nextCode);
    if (!next) return;
    // For example, 12.5 is cleared for a currency without decimals, but kept for one with two. A
    // precision of null means that it is unknown, and the number is kept.
    const precision = display.precisionOf(next.code);
    // Keep the number, but clear it if it has too many decimals for the new currency, because rounding would change it.
    if (precision !== null && roundToPrecision(price, precision) !== price) onPriceClear();
    onCurrencyIdChange(next.id);
  };

  return (
    <>
      <View className="gap-1.5">
        <MoneyField
          value={price}
          allowZero={priceSet}
          onChangeValue={onPriceChange}
          onClear={onPriceClear}
          currencyCode={code}
          currencies={offered}
          onChangeCurrencyCode={currencyLocked || !priceEditable ? undefined : changeCurrency}
          editable={priceEditable}
          showSellableHint
          showWords
          placeholder="قیمت"
          accessibilityLabel="قیمت"
          InputComponent={SheetInput}
          onInvalidChange={reporter("price")}
          style={{ ...numberStyle, color: colors.foreground }}
        />
        {priceEditable ? null : <LockedNote text={PRICE_LOCKED_NOTE} />}
        {priceEditable && priceNote ? (
          <Text className="text-[12px] text-muted-foreground">{priceNote}</Text>
        ) : null}
      </View>

      <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
        <View className="min-h-8 flex-row-reverse items-center justify-between">
          <Text className="font-medium">تخفیف</Text>
          <AppSwitch
            accessibilityLabel="تخفیف"
            isSelected={hasDiscount}
            isDisabled={!discountEditable}
            onSelectedChange={(selected) => {
              haptic.selection();
              onHasDiscountChange(selected);
            }}
          />
        </View>
        {discountEditable ? null : <LockedNote text={DISCOUNT_LOCKED_NOTE} />}
        {hasDiscount ? (
          <DiscountModeField
            value={discountPercent}
            onValueChange={onDiscountChange}
            basePrice={price}
            percentOnly={percentOnly}
            currencyLabel={label}
            currencyCode={code}
            editable={discountEditable}
            onInvalidChange={reporter("discount")}
          />
        ) : null}
      </View>

      {price > 0 ? (
        <View className="rounded-2xl border border-border bg-surface px-4">
          <PreviewRow label="قیمت اصلی">
            <Money
              selectable
              tone={isDiscounted ? "muted" : "neutral"}
              className={isDiscounted ? "font-num line-through" : "font-num-medium"}
            >
              {display.format(price, code)}
            </Money>
          </PreviewRow>
          {isDiscounted ? (
            <PreviewRow label="قیمت نهایی" isDivided>
              <PercentBadge percent={discountPercent} />
              <Money selectable tone="in" className="font-num-bold">
                {display.format(finalPrice, code)}
              </Money>
            </PreviewRow>
          ) : null}
        </View>
      ) : null}
    </>
  );
}

/**
 * Returns the currency of the price (by default the business currency) and those to choose from. Commodities such as
 * gold are offered only if the business uses reference rates, or if the price is already in that commodity.
 */
function usePriceCurrencies(currencyId: number) {
  const { currencies } = useProductData();
  const { business } = useMoneyDisplay();
  // While the rates are loading or if they failed to load, this is false, so commodities are left
  // out until the module is known to be active.
  const hasRates = useReferenceRates().data?.moduleActive === true;
  // An id that is not in the list, such as 0, selects the business currency. The result is
  // undefined if that is missing too, so callers need their own fallback.
  const currency =
    currencies.find((one) => one.id === currencyId) ?? currencies.find((one) => one.code === business.code);
  // The price's own currency passes the filter in every case; without it, the input could not
  // offer the currency that is already selected.
  return {
    currency,
    offered: currencies.filter((one) => one.type !== "COMMODITY" || hasRates || one.id === currencyId),
  };
}

/**
 * One line of the preview. The label takes the free width, which pushes the amount, and the badge
 * if there is one, to the opposite side.
 */
function PreviewRow({
  label,
  isDivided = false,
  children,
}: {
  label: string;
  /**
   * Draws a line above the row, so it is meant for rows that follow another one.
   */
  isDivided?: boolean;
  children: ReactNode;
}) {
  return (
    <View
      className={`min-h-12 flex-row-reverse items-center gap-2 ${isDivided ? "border-separator border-t" : ""}`}
    >
      <Text className="flex-1 text-muted-foreground">{label}</Text>
      {children}
    </View>
  );
}
