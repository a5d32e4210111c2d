/*
 * Lets the user add a bank fee to a transfer, or take it away again. The form decides whether the
 * field is open and holds the value; the parent holds the refusal of an unacceptable entry,
 * because its record button depends on it too. Both therefore outlive the input when the field
 * closes.
 */
import Plus from "lucide-react-native/icons/plus";
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { RecordMoneyField } from "../documents/record-number-field";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordInlineChip } from "../kit/record-inline-chip";
import type { useMoneyRefusal } from "../kit/use-money-refusal";
import { HintAmount } from "./hint-amount";
import type { TransferFormState } from "./use-transfer-form";

type FeeFieldProps = {
  form: TransferFormState;
  refusal: ReturnType<typeof useMoneyRefusal>;
  error?: string;
  disabled: boolean;
};

/** The field for the bank's transfer fee. At first, only a button that opens the field is shown. */
export function FeeField({ form, refusal, error, disabled }: FeeFieldProps) {
  const { amount, fee } = form.values;
  // While closed, neither a refusal nor an error is shown here, so closing has to clear the
  // refusal.
  if (!form.isFeeOpen) {
    return (
      <View className="flex-row-reverse">
        <RecordInlineChip
          icon={Plus}
          label="کارمزد بانکی"
          accessibilityLabel="افزودن کارمزد بانکی"
          disabled={disabled}
          onPress={form.openFee}
        />
      </View>
    );
  }
  // A refusal of the typed text comes before the form's error. Once there is a fee, the hint shows
  // what leaves the source account: an amount of 1000 and a fee of 20 give 1020.
  return (
    <RecordFieldGroup
      label="کارمزد بانکی"
      error={refusal.message || error}
      hint={
        fee > 0 ? (
          <HintAmount label="جمع برداشت از مبدأ:" value={amount + fee} />
        ) : (
          "کارمزد جدا از مبلغ از حساب مبدأ کم می‌شود."
        )
      }
      labelAccessory={
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="حذف کارمزد"
          disabled={disabled}
          onPress={() => {
            haptic.selection();
            // Clears the refusal along with the field. The record button is disabled while the
            // refusal blocks, and with the input gone the user would have nothing left to correct.
            refusal.fieldProps.onRefuse(undefined);
            form.closeFee();
          }}
          className="-m-3 size-10 items-center justify-center active:opacity-70"
        >
          <Icon as={X} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      }
    >
      <RecordMoneyField
        {...refusal.fieldProps}
        value={fee}
        onChangeValue={(changed) => form.change({ fee: changed })}
        editable={!disabled}
        accessibilityLabel="کارمزد بانکی"
        invalid={Boolean(error)}
      />
    </RecordFieldGroup>
  );
}
