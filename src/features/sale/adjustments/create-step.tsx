/*
 * Collects the name, direction and mode of a new adjustment type and sends them to the service.
 * The button and the keyboard's done key share `submit`, which lets one request through at a time.
 * On success the created type goes to `onCreated`; on failure a toast appears and the entered
 * values stay in place for another attempt.
 */
import { useRef, useState } from "react";
import { View } from "react-native";
import type { InvoiceAdjustmentDirection, InvoiceAdjustmentMode } from "@/domain/orders/invoice-adjustments";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { haptic, withImpact } from "@/ui/haptic";
import { SheetBody } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { type SaleAdjustmentType, useCreateSaleAdjustmentType } from "./api";

/**
 * `spoken` is the accessibility label, a full phrase because the short visible label does not say
 * what is added to or deducted from.
 */
const DIRECTIONS = [
  { value: "ADDITION", label: "اضافه", spoken: "به جمع فروش اضافه شود" },
  { value: "DEDUCTION", label: "کسر", spoken: "از جمع فروش کم شود" },
] as const;
const MODES = [
  { value: "FIXED", label: "مبلغ ثابت" },
  { value: "PERCENT", label: "درصد" },
] as const;

type CreateStepProps = { onCreated: (type: SaleAdjustmentType) => void; onBack: () => void };

/** The form for a new type of addition or deduction, which is saved for the whole shop. */
export function CreateStep({ onCreated, onBack }: CreateStepProps) {
  const [name, setName] = useState("");
  const [direction, setDirection] = useState<InvoiceAdjustmentDirection>("ADDITION");
  const [mode, setMode] = useState<InvoiceAdjustmentMode>("FIXED");
  const create = useCreateSaleAdjustmentType();
  // `create.isPending` changes only with a render, so two quick submissions could both read it as
  // false. The ref changes at once.
  const isRunning = useRef(false);

  const submit = () => {
    // The keyboard can submit while the button is disabled, so the empty name is checked here as
    // well. A name of three spaces trims to "" and sends nothing.
    if (!name.trim() || isRunning.current) return;
    isRunning.current = true;
    haptic.impact();
    create.mutate(
      { name: name.trim(), direction, mode },
      {
        // Runs after the hook's own `onSuccess`, so the list has been through its refresh step
        // before the caller receives the type. TanStack Query skips these callbacks once the
        // component has unmounted: if the user goes back during the request, `onCreated` is not
        // called.
        onSuccess: (type) => {
          haptic.success();
          onCreated(type);
        },
        onError: ({ message }) => {
          haptic.error();
          Toast.show({ type: "error", text1: "نوع جدید ساخته نشد", text2: message || "دوباره تلاش کنید" });
        },
        // Runs after success and failure alike. Without it, one refused name would block all
        // further submissions from this form.
        onSettled: () => {
          isRunning.current = false;
        },
      },
    );
  };

  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="ثبت"
          onPrimaryPress={submit}
          primaryDisabled={!name.trim()}
          isSaving={create.isPending}
          secondaryLabel="بازگشت"
          onSecondaryPress={withImpact(onBack)}
        />
      }
    >
      <SheetField label="نام">
        <SheetInput
          value={name}
          onChangeText={setName}
          placeholder="مثلاً هزینه نصب"
          accessibilityLabel="نام نوع اضافه/کسر"
          maxLength={120}
          returnKeyType="done"
          onSubmitEditing={submit}
        />
      </SheetField>
      <SheetField label="اثر روی جمع فروش">
        <View className="flex-row-reverse gap-2">
          {DIRECTIONS.map(({ value, label, spoken }) => (
            <ChoiceChip
              key={value}
              label={label}
              accessibilityLabel={spoken}
              selected={direction === value}
              onPress={() => setDirection(value)}
            />
          ))}
        </View>
      </SheetField>
      <SheetField label="مقدار">
        <View className="flex-row-reverse gap-2">
          {MODES.map(({ value, label }) => (
            <ChoiceChip key={value} label={label} selected={mode === value} onPress={() => setMode(value)} />
          ))}
        </View>
      </SheetField>
      <Text className="text-[12px] text-muted-foreground">
        در حساب پیش‌فرض اضافات یا کسورات فروش ثبت می‌شود؛ حسابش را در تنظیمات حسابداری می‌توانید عوض کنید.
      </Text>
    </SheetBody>
  );
}
