/*
 * Edits one time string through two inputs, a day picker and an hour field. The component holds no
 * copy of the value: it splits the string on every render, and a change in one input is joined
 * with the other half and handed to `onChange`. Half-typed hours therefore reach the parent too,
 * and the error shows until the whole time is valid.
 */
import { View } from "react-native";
import { addDays, daysBetween } from "@/domain/dates/jalali";
import { proofTimeAt, proofTimeParts, writtenProofTime } from "@/domain/terminals/proof-time";
import { validTerminalProofTimestamp } from "@/domain/terminals/refund-proof";
import { RecordDateField } from "@/ui/calendar/record-date-field";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { FieldLabel } from "@/ui/form/field-label";
import { tm } from "./messages";
import { TerminalField } from "./terminal-parts";

type TerminalTimeFieldProps = { value: string; onChange: (time: string) => void; disabled: boolean };

/** Day and time of a bank transaction. A prefilled time keeps its seconds until the user changes the day or time. */
export function TerminalTimeField({ value, onChange, disabled }: TerminalTimeFieldProps) {
  // The picker counts in days before today, so the day is converted both ways: 3 days ago is shown
  // as 3 and turned back into today minus 3. A day after today would give a negative count and is
  // shown as 0.
  const today = useTehranDay();
  const { day, hour } = proofTimeParts(value);
  return (
    <>
      <View className="gap-1.5">
        <FieldLabel rootClassName="self-end">{tm.time}</FieldLabel>
        <RecordDateField
          daysAgo={Math.max(0, daysBetween(day, today))}
          onChange={(daysAgo) => onChange(proofTimeAt(addDays(today, -daysAgo), hour))}
          onRecount={() => {}}
          disabled={disabled}
        />
      </View>
      <TerminalField
        label="ساعت"
        script="digits"
        textAlign="right"
        keyboardType="numbers-and-punctuation"
        maxLength={5}
        value={hour}
        editable={!disabled}
        error={
          validTerminalProofTimestamp(writtenProofTime(value)) ? undefined : "ساعت را مانند ۱۰:۱۲ وارد کنید."
        }
        onChangeText={(text) => onChange(proofTimeAt(day, text))}
      />
    </>
  );
}
