/*
 * Shows a sheet for choosing a product's tax category and, where it applies, the national id and
 * its type. It holds no draft: each tap or keystroke goes straight to the caller through a
 * callback, and the new value comes back as a prop. The confirm button therefore only closes the
 * sheet, just as dismissing it does. The chosen category decides whether the national id section
 * is required, and an id that is already filled in keeps the section visible without that.
 */
import Check from "lucide-react-native/icons/check";
import { Pressable, View } from "react-native";
import { plainCode } from "@/domain/text/pasted";
import { cn } from "@/ui/cn";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { percentLabel } from "./percent-badge";
import type { NationalIdType } from "./save-payload";
import { getActiveTaxRatePercent, type TaxCategory } from "./tax-categories";

const NATIONAL_ID_TYPES: { value: NationalIdType; label: string }[] = [
  { value: "GOODS", label: "کالا" },
  { value: "SERVICE", label: "خدمت" },
];

type TaxBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  taxCategories: readonly TaxCategory[];
  /**
   * Null means that no category is chosen, and it selects the first option of the list.
   */
  taxCategoryId: number | null;
  onTaxCategoryIdChange: (id: number | null) => void;
  nationalId: string;
  /**
   * Gets the text after `plainCode` has processed it, not the raw input.
   */
  onNationalIdChange: (text: string) => void;
  nationalIdType: NationalIdType | null;
  /**
   * Gets null when the user taps the type that is already chosen.
   */
  onNationalIdTypeChange: (type: NationalIdType | null) => void;
};

export function TaxBottomSheet({
  isOpen,
  onOpenChange,
  taxCategories,
  taxCategoryId,
  onTaxCategoryIdChange,
  nationalId,
  onNationalIdChange,
  nationalIdType,
  onNationalIdTypeChange,
}: TaxBottomSheetProps) {
  const close = () => onOpenChange(false);
  // Falls back to false when no category is chosen, and also when the chosen id is not in
  // `taxCategories`, for instance before the list has loaded.
  const isRequired = taxCategories.find(({ id }) => id === taxCategoryId)?.requiresNationalId ?? false;
  // An id made up only of spaces counts as empty. This also keeps the section on screen after a
  // switch to a category that needs no id, so the user can still see and clear the one entered
  // before.
  const hasNationalId = nationalId.trim() !== "";
  // The type chips work as a toggle: with `GOODS` chosen, tapping it again sends null, while
  // tapping the other sends `SERVICE`. The red line asks for a type as soon as there is an id
  // without one, even if the category does not require an id. An empty id brings no such line, as
  // there is nothing to classify yet.
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      savesTyping
      title="مالیات"
      primaryLabel="تایید"
      onPrimaryPress={close}
    >
      <Text className="font-medium text-[13px] text-muted-foreground">دسته مالیاتی</Text>
      <View accessibilityRole="radiogroup" className="-mt-2 gap-2">
        <TaxOption
          title="بدون دسته مالیاتی"
          isChosen={taxCategoryId === null}
          onPress={() => onTaxCategoryIdChange(null)}
        />
        {taxCategories.map((category) => (
          <TaxOption
            key={category.id}
            title={category.title}
            note={noteOf(category)}
            isChosen={category.id === taxCategoryId}
            onPress={() => onTaxCategoryIdChange(category.id)}
          />
        ))}
      </View>
      {isRequired || hasNationalId ? (
        <View className="gap-3">
          <SheetField label="شناسه ملی کالا/خدمت">
            {isRequired ? (
              <Text className="text-[12px] text-muted-foreground">
                برای دسته مالیاتی انتخاب‌شده، ثبت شناسه ملی الزامی است.
              </Text>
            ) : null}
            <SheetInput
              {...NUMERIC_KEYBOARD_DONE_PROPS}
              value={nationalId}
              onChangeText={(text) => onNationalIdChange(plainCode(text))}
              placeholder="شناسه ملی"
              maxLength={64}
              style={{ fontFamily: FONT.num }}
            />
          </SheetField>
          <Text className="text-[13px] text-muted-foreground">نوع شناسه</Text>
          <View className="-mt-1 flex-row-reverse gap-2">
            {NATIONAL_ID_TYPES.map(({ value, label }) => (
              <TypeChip
                key={value}
                label={label}
                isChosen={value === nationalIdType}
                onPress={() => onNationalIdTypeChange(value === nationalIdType ? null : value)}
              />
            ))}
          </View>
          {hasNationalId && !nationalIdType ? (
            <Text className="text-[12px] text-danger-text">نوع شناسه (کالا یا خدمت) را انتخاب کنید.</Text>
          ) : null}
        </View>
      ) : null}
    </AppSheet>
  );
}

/**
 * Builds the small line under a category's title from its code, its tax state and, if needed, a
 * reminder that the id is required. Exemption wins over the rate, so an exempt category with an
 * active rate of 9 still reads as exempt. A missing active rate gets its own wording, while a rate
 * of 0 goes through `percentLabel` like any other number.
 */
function noteOf(category: TaxCategory): string {
  const rate = getActiveTaxRatePercent(category);
  const taxed = rate === undefined ? "بدون نرخ فعال" : percentLabel(rate);
  const parts = [category.code, category.isExempt ? "معاف" : taxed];
  if (category.requiresNationalId) parts.push("شناسه ملی الزامی");
  return parts.join(" · ");
}

/**
 * `note` is optional because the option for having no category has no code or rate to show.
 */
type TaxOptionProps = { title: string; note?: string; isChosen: boolean; onPress: () => void };

/**
 * Knows nothing of the other options. That only one is marked follows from the parent comparing
 * each category with a single `taxCategoryId`.
 */
function TaxOption({ title, note, isChosen, onPress }: TaxOptionProps) {
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isChosen}
      accessibilityLabel={title}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-14 flex-row-reverse items-center gap-3 rounded-xl border bg-surface px-4 py-2.5 active:opacity-70",
        isChosen ? "border-accent" : "border-border",
      )}
    >
      <View className="flex-1">
        <Text className="font-medium">{title}</Text>
        {note ? <Text className="font-num text-[12px] text-muted-foreground">{note}</Text> : null}
      </View>
      {isChosen ? <Icon as={Check} color="accent" /> : null}
    </Pressable>
  );
}

type TypeChipProps = { label: string; isChosen: boolean; onPress: () => void };

/**
 * Reports each tap, including one on a chip that is already chosen. The parent decides that such a
 * tap clears the choice, so skipping the call for a chosen chip would leave no way to unset the
 * type.
 */
function TypeChip({ label, isChosen, onPress }: TypeChipProps) {
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isChosen}
      accessibilityLabel={label}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-11 flex-1 items-center justify-center rounded-xl border active:opacity-70",
        isChosen ? "border-accent bg-accent" : "border-border bg-surface",
      )}
    >
      <Text className={cn("font-medium", isChosen && "text-accent-foreground")}>{label}</Text>
    </Pressable>
  );
}
