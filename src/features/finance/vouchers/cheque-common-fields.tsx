/*
 * Draws the inputs for a cheque's number, due date and Sayad id, which are the same whoever writes
 * the cheque. They keep no state: value, error and disabled flag come from the caller, and edits
 * go back through callbacks.
 */
import CalendarDays from "lucide-react-native/icons/calendar-days";
import { formatJalaliLabel } from "@/domain/dates/finance-labels";
import type { IsoDay } from "@/domain/dates/jalali";
import { RecordTextGroup } from "../documents/record-text-field";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordPickerField } from "../kit/record-picker-field";

type TextFieldProps = {
  value: string;
  onChange: (text: string) => void;
  error?: string;
  disabled: boolean;
};

/**
 * The fixed props follow the spread, so a caller cannot override them. The limit of 40 matches the
 * one that `numberError` checks.
 */
export function ChequeNumberField({ onChange, ...field }: TextFieldProps & { hint?: string }) {
  return (
    <RecordTextGroup
      {...field}
      label="شمارهٔ چک"
      ltr
      onChangeText={onChange}
      placeholder="شماره چاپ‌شده روی برگ چک"
      keyboardType="numbers-and-punctuation"
      autoCorrect={false}
      maxLength={40}
    />
  );
}

type DueDateFieldProps = { dueDate: IsoDay | null; error?: string; onOpen: () => void; disabled: boolean };

/**
 * The date cannot be typed here. A press only calls `onOpen`, and the caller shows the calendar. A
 * null date leaves the choice to the user.
 */
export function DueDateField({ dueDate, error, onOpen, disabled }: DueDateFieldProps) {
  return (
    <RecordFieldGroup label="سررسید" error={error}>
      <RecordPickerField
        icon={CalendarDays}
        value={formatJalaliLabel(dueDate)}
        placeholder="انتخاب تاریخ سررسید"
        accessibilityLabel="سررسید چک"
        invalid={Boolean(error)}
        disabled={disabled}
        onPress={onOpen}
      />
    </RecordFieldGroup>
  );
}

export function SayadField({ onChange, ...field }: TextFieldProps) {
  return (
    <RecordTextGroup
      {...field}
      label="شناسهٔ صیاد (اختیاری)"
      accessibilityLabel="شناسهٔ صیاد"
      ltr
      onChangeText={onChange}
      placeholder="۱۶ رقم"
      keyboardType="number-pad"
      autoCorrect={false}
      // 16 digits, with room for the separators that people type between groups of digits.
      maxLength={24}
    />
  );
}
