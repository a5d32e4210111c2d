/*
 * Draws the date and note fields that document forms share. It keeps no state: the values come
 * from `form`, and each edit goes back through `form.change` with only the field that was edited.
 */
import { RecordDateField } from "@/ui/calendar/record-date-field";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordTextGroup } from "./record-text-field";

type DayAndNoteProps = {
  form: {
    values: { daysAgo: number; note: string };
    /**
     * Each call carries one field, so the other value is not part of the change.
     */
    change: (changes: { daysAgo: number } | { note: string }) => void;
    /**
     * Kept apart from `change`, so that the form can tell a recount by the date field from a day
     * that the user chose.
     */
    recountDays: (daysAgo: number) => void;
  };
  placeholder?: string;
  disabled: boolean;
};

/** The date and the optional note of a document. */
export function DayAndNote({ form, placeholder, disabled }: DayAndNoteProps) {
  const { daysAgo, note } = form.values;
  return (
    <>
      <RecordFieldGroup label="تاریخ">
        <RecordDateField
          daysAgo={daysAgo}
          onChange={(chosen) => form.change({ daysAgo: chosen })}
          onRecount={form.recountDays}
          disabled={disabled}
        />
      </RecordFieldGroup>
      <RecordTextGroup
        label="توضیح (اختیاری)"
        accessibilityLabel="توضیح"
        multiline
        value={note}
        onChangeText={(text) => form.change({ note: text })}
        placeholder={placeholder}
        maxLength={1000}
        disabled={disabled}
      />
    </>
  );
}
