/*
 * Draws the switch for leaving an unpaid rest on credit, with a due date field under it when there
 * is a rest. It keeps no state of its own: the parent holds both values and receives changes
 * through the callbacks.
 */
import { View } from "react-native";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { AppSwitch } from "@/ui/form/app-switch";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { DepositDueDateField } from "../money-sheet/deposit-due-date-field";
import { FieldLabel } from "../money-sheet/fields";

type RestOnCreditProps = {
  /**
   * Sets only the switch position. The explanation and the due date field depend on `rest`, so the
   * parent must keep the two in step.
   */
  isOn: boolean;
  onToggle: (isOn: boolean) => void;
  /** The formatted amount that will stay on the customer's account; null if there is none. */
  rest: string | null;
  /**
   * Not cleared here when the field disappears, so a day picked earlier stays with the parent
   * until the parent drops it.
   */
  dueDay: string | null;
  onDueDayChange: (day: string | null) => void;
};

/** Lets staff leave the unpaid rest on the customer's account, with an optional due date. */
export function RestOnCredit({ isOn, onToggle, rest, dueDay, onDueDayChange }: RestOnCreditProps) {
  return (
    <>
      <View className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3.5">
        <View className="min-w-0 flex-1">
          <Text className="font-medium">{OPEN_BALANCE_LABELS.restOnCredit}</Text>
          <Text className="font-num text-[12px] text-muted-foreground">
            {rest
              ? `${rest} به حساب مشتری می‌رود و سقف اعتبار او بررسی می‌شود.`
              : "اگر مشتری همهٔ مانده را نمی‌دهد، بقیه نسیه ثبت شود."}
          </Text>
        </View>
        <AppSwitch
          accessibilityLabel={OPEN_BALANCE_LABELS.restOnCredit}
          isSelected={isOn}
          onSelectedChange={(selected) => {
            haptic.selection();
            onToggle(selected);
          }}
        />
      </View>
      {rest ? (
        <>
          <FieldLabel>سررسید نسیه (اختیاری)</FieldLabel>
          <DepositDueDateField
            label="سررسید نسیه"
            value={dueDay}
            onChange={onDueDayChange}
            optional
            calendar={false}
          />
        </>
      ) : null}
    </>
  );
}
