import { useState } from "react";
import { View } from "react-native";
import { DepositSheetShell } from "@/features/orders/money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetTextInput } from "@/features/orders/money-sheet/fields";
import { useOnOpen } from "@/ui/sheet/use-on-open";
import { Text } from "@/ui/text";

type CreditOverrideSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /** The service's explanation of why it rejected the sale. */
  message: string;
  isSaving: boolean;
  onConfirm: (reason: string) => void;
};

const MIN_REASON_LENGTH = 3;

/** Asks why the sale may exceed the customer's credit limit. Without a reason, the sale is not recorded. */
export function CreditOverrideSheet({ message, onConfirm, ...sheet }: CreditOverrideSheetProps) {
  const [reason, setReason] = useState("");
  useOnOpen(sheet.isOpen, () => setReason(""));
  const written = reason.trim();
  return (
    <DepositSheetShell
      {...sheet}
      title="سقف اعتبار مشتری"
      primaryLabel="ثبت با تأیید سقف"
      primaryDisabled={written.length < MIN_REASON_LENGTH}
      onPrimary={() => onConfirm(written)}
    >
      <View className="gap-1.5 rounded-2xl border border-border bg-surface p-3">
        <Text className="font-medium">{message}</Text>
        <Text className="text-[12px] text-muted-foreground">
          برای ثبت این فروش بیش از سقف، دلیل را بنویسید. فقط کاربری که مجوز «مدیریت اشخاص» دارد می‌تواند از سقف
          عبور کند و این تأیید با نام او ثبت می‌شود.
        </Text>
      </View>
      <FieldLabel>دلیل عبور از سقف *</FieldLabel>
      <SheetTextInput
        value={reason}
        onChangeText={setReason}
        placeholder="مثلاً مشتری قدیمی، تسویه تا آخر هفته"
        accessibilityLabel="دلیل عبور از سقف اعتبار"
      />
    </DepositSheetShell>
  );
}
