/*
 * Lets the user pick or type the reason for turning down a receipt. The text lives with the
 * caller: the ready-made reasons and the input both report through the same callback, and the new
 * text comes back as a prop. Nothing is sent from here; the only button leads back. The caller
 * also decides when the missing-reason error shows.
 */
import { Pressable } from "react-native";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";

export const RECEIPT_REJECT_REASON_MAX = 300;
/**
 * Each text is the label, the React key and the value handed to onChange, so the entries must
 * differ. They must also have no spaces at either end, because only the typed reason is trimmed
 * before the two are compared.
 */
export const RECEIPT_REJECT_PRESETS = [
  "مبلغ رسید با مبلغ سفارش مطابقت ندارد",
  "تصویر رسید ناخوانا است",
  "این تراکنش قبلا ثبت شده است",
  "واریزی به حساب ما نرسیده است",
];

type ReceiptRejectionProps = {
  reason: string;
  /**
   * Turns on the error message and the input's invalid look together.
   */
  lacksReason: boolean;
  onChange: (reason: string) => void;
  onBack: () => void;
};

/** Asks why a receipt is rejected. The customer will read the text. */
export function ReceiptRejection({ reason, lacksReason, onChange, onBack }: ReceiptRejectionProps) {
  // No separate state records the chosen preset; it follows from the text. A preset with a space
  // typed after it still counts as selected, but one more word deselects it. Pressing a preset
  // replaces whatever was typed.
  return (
    <>
      <SheetField
        label="دلیل رد رسید *"
        error={lacksReason ? "برای رد رسید، نوشتن دلیل الزامی است" : undefined}
      >
        <Text className="text-[12px] text-muted-foreground">
          این متن برای مشتری ارسال می‌شود تا بتواند رسید درست را دوباره بفرستد.
        </Text>
        {RECEIPT_REJECT_PRESETS.map((preset) => (
          <Preset
            key={preset}
            text={preset}
            isSelected={reason.trim() === preset}
            onPress={() => onChange(preset)}
          />
        ))}
        <SheetInput
          value={reason}
          onChangeText={onChange}
          placeholder="دلیل رد را بنویسید..."
          accessibilityLabel="دلیل رد رسید"
          multiline
          invalid={lacksReason}
          style={SEVERAL_LINES}
        />
      </SheetField>
      <AppButton
        variant="secondary"
        label="بازگشت"
        accessibilityLabel="بازگشت به بررسی رسید"
        onPress={withSelection(onBack)}
      />
    </>
  );
}

type PresetProps = { text: string; isSelected: boolean; onPress: () => void };

function Preset({ text, isSelected, onPress }: PresetProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={text}
      aria-selected={isSelected}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-11 justify-center rounded-xl border px-3.5 py-2 active:opacity-80",
        isSelected ? "border-accent bg-accent-soft" : "border-border bg-surface",
      )}
    >
      <Text className={cn("text-[13px]", isSelected && "font-medium text-link")}>{text}</Text>
    </Pressable>
  );
}

/**
 * Android centres multiline text vertically by default, so textAlignVertical keeps the first line
 * at the top of the 88-point box.
 */
const SEVERAL_LINES = { minHeight: 88, textAlignVertical: "top" } as const;
