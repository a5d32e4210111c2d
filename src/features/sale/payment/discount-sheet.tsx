/*
 * Draws a sheet with two independent parts, a list of discount codes and one manual discount, and
 * keeps no state of its own. Values arrive through props and edits go straight back through
 * callbacks, so closing the sheet has nothing to save or undo. `DiscountSheet` keeps the two props
 * for opening and closing and spreads the rest over `DiscountCodes` and `ManualDiscount`, whose
 * prop types pick their share. A typed code takes effect only through `onApply`, while the manual
 * type and value are reported as they change.
 */
import CircleX from "lucide-react-native/icons/circle-x";
import { Pressable, View } from "react-native";
import { MoneyField } from "@/money/money-field";
import { NumericField } from "@/money/numeric-field";
import { AppButton } from "@/ui/app-button";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { Ltr } from "@/ui/ltr";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField, useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import type { Sale } from "../sale";

/**
 * Taken from the sale, so that the sheet offers and reports only values the sale can store.
 */
type ManualType = Sale["manualDiscountType"];

type DiscountSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /**
   * The raw text of the field, which may hold several codes at once. Splitting it is left to the
   * owner of `onApply`.
   */
  codeInput: string;
  onChangeCodeInput: (text: string) => void;
  /**
   * Must not contain duplicates, because each code is also the React key of its chip.
   */
  appliedCodes: readonly string[];
  onRemoveCode: (code: string) => void;
  /** May be called while `isValidating` is true. */
  onApply: () => void;
  /** The sale is being priced. */
  isValidating: boolean;
  error?: string | null;
  manualType: ManualType;
  onChangeManualType: (type: ManualType) => void;
  /** An amount in the business currency or a percentage, depending on `manualType`. */
  manualValue: number;
  onChangeManualValue: (value: number) => void;
  currencyCode: string;
  /**
   * Counts as true when left out. False puts a note in place of the chips and the value field, but
   * does not change the discount stored in the sale.
   */
  manualAllowed?: boolean;
};

/** Discount codes and the seller's manual discount. Every change is stored in the sale immediately. */
export function DiscountSheet({ isOpen, onOpenChange, ...sale }: DiscountSheetProps) {
  // The sheet only ever reports false: it can ask to be closed, and the parent's flag decides
  // whether it is open.
  const close = () => onOpenChange(false);
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      savesTyping
      title="تخفیف"
      // If a code is still in the field, apply it and stay open to show the code or the error.
      footer={
        <SheetFooterActions
          primaryLabel="تایید"
          onPrimaryPress={sale.codeInput.trim() ? sale.onApply : close}
        />
      }
    >
      <DiscountCodes {...sale} />
      <View className="h-px bg-separator" />
      <ManualDiscount {...sale} />
    </AppSheet>
  );
}

type DiscountCodesProps = Pick<
  DiscountSheetProps,
  "codeInput" | "onChangeCodeInput" | "appliedCodes" | "onRemoveCode" | "onApply" | "isValidating" | "error"
>;

/**
 * The keyboard's done key and the button both call `onApply`, even with an empty field. The footer
 * button differs: with an empty field it closes the sheet instead.
 */
function DiscountCodes(props: DiscountCodesProps) {
  const { codeInput, onChangeCodeInput, appliedCodes, onRemoveCode, onApply, isValidating, error } = props;
  return (
    <View className="gap-3">
      <SheetField label="کد تخفیف">
        <SheetInput
          value={codeInput}
          onChangeText={onChangeCodeInput}
          placeholder="کد تخفیف (چند کد با فاصله یا ویرگول)"
          autoCapitalize="characters"
          autoCorrect={false}
          returnKeyType="done"
          onSubmitEditing={onApply}
        />
      </SheetField>
      {appliedCodes.length > 0 ? (
        <View className="flex-row-reverse flex-wrap gap-2">
          {appliedCodes.map((code) => (
            <AppliedCode key={code} code={code} onRemove={() => onRemoveCode(code)} />
          ))}
        </View>
      ) : null}
      <AppButton variant="outline" label="اعمال کد تخفیف" onPress={onApply} loading={isValidating} />
      {error ? (
        <Text accessibilityRole="alert" className="text-[13px] text-danger-text">
          {error}
        </Text>
      ) : null}
    </View>
  );
}

/**
 * The text shrinks and stays on one line, so a long code is cut short instead of pushing the
 * remove button out of the chip. `hitSlop` enlarges the touch area of the small icon.
 */
function AppliedCode({ code, onRemove }: { code: string; onRemove: () => void }) {
  return (
    <View className="max-w-full flex-row-reverse items-center gap-1.5 rounded-full bg-accent-soft px-3 py-1.5">
      <Ltr numberOfLines={1} className="shrink font-medium text-[13px] text-accent-soft-foreground">
        {code}
      </Ltr>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف کد ${code}`}
        hitSlop={8}
        onPress={onRemove}
      >
        <Icon as={CircleX} size={ICON_SIZE.sm} color="accentSoftForeground" />
      </Pressable>
    </View>
  );
}

/**
 * `as const` keeps the values as literal types, so a chosen chip fits `ManualType` instead of
 * being a plain string.
 */
const MANUAL_TYPES = [
  { value: "POS_CUSTOM_FIXED", label: "تخفیف مبلغی" },
  { value: "POS_CUSTOM_PERCENTAGE", label: "تخفیف درصدی" },
] as const;

type ManualDiscountProps = Pick<
  DiscountSheetProps,
  | "manualType"
  | "onChangeManualType"
  | "manualValue"
  | "onChangeManualValue"
  | "currencyCode"
  | "manualAllowed"
>;

/**
 * Shows at most one value field, depending on the type. Both fields edit the same number: 50 is an
 * amount under the fixed type and 50 percent under the other, so the owner has to reset the value
 * when the type changes.
 */
function ManualDiscount({
  manualType,
  onChangeManualType,
  manualValue,
  onChangeManualValue,
  currencyCode,
  manualAllowed = true,
}: ManualDiscountProps) {
  // Shared by both value fields. The style comes from a hook, so it is read here on every render
  // and not inside the conditions below, where the order of hooks could change.
  const field = {
    value: manualValue,
    onChangeValue: onChangeManualValue,
    InputComponent: SheetInput,
    style: useSheetNumberStyle(),
  };
  return (
    <View className="gap-3">
      <Text className="text-[13px] text-muted-foreground">تخفیف دستی</Text>
      {manualAllowed ? (
        <RecordChoiceChips
          accessibilityLabel="تخفیف دستی"
          options={MANUAL_TYPES}
          value={manualType}
          // Tapping the selected type again removes the discount.
          onChange={(type) => onChangeManualType(type === manualType ? "" : type)}
        />
      ) : (
        <LockedNote text="دسترسی تخفیف دستی ندارید؛ فقط کد تخفیف را می‌توانید وارد کنید." />
      )}
      {manualAllowed && manualType === "POS_CUSTOM_FIXED" ? (
        <MoneyField
          {...field}
          currencyCode={currencyCode}
          placeholder="مبلغ تخفیف"
          accessibilityLabel="مبلغ تخفیف"
          showWords
        />
      ) : null}
      {manualAllowed && manualType === "POS_CUSTOM_PERCENTAGE" ? (
        <NumericField
          {...field}
          mode="decimal"
          maxDecimals={2}
          max={100}
          placeholder="درصد تخفیف"
          accessibilityLabel="درصد تخفیف"
        />
      ) : null}
    </View>
  );
}
