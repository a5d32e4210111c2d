/*
 * Lets the user tag drawer cash with a till shift or state that it belongs between two shifts. The
 * form supplies the shifts, the day and the current choice, and a press sends the new choice back
 * through `change`. Shifts that cannot be chosen stay visible but disabled, and the hint gives the
 * reasons.
 */
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { recordErrorMessage } from "../core/record-outcome";
import { RecordFieldGroup } from "../kit/record-field-group";
import { RecordInlineChip } from "../kit/record-inline-chip";
import { BETWEEN_SHIFTS, isShiftEligible, SHIFT_TAG_WARNING, tillShiftLabel } from "./till-shift-choice";
import type { TransferFormState } from "./use-transfer-form";

type ShiftFieldProps = { form: TransferFormState; error?: string; disabled: boolean };

/** Asks which shift the cash belongs to. Only for a transfer from or to a till's cash drawer. */
export function ShiftField({ form, error, disabled }: ShiftFieldProps) {
  const { shifts, shiftId, day, values, change } = form;
  const isBetweenShifts = values.chosenShift === BETWEEN_SHIFTS;
  // An unavailable shift gets a value made of its `posId` and opening time, which only has to
  // identify the chip: being disabled, it is not meant to reach `change`. "Between shifts" comes
  // last and is there even if no shift could be read.
  const options = [
    ...shifts.shifts.map((shift) => ({
      value: shift.shiftId,
      label: tillShiftLabel(shift),
      disabled: !isShiftEligible(shift, day),
    })),
    ...shifts.unavailable.map((shift) => ({
      value: `${shift.posId} ${shift.openedAt}`,
      label: tillShiftLabel(shift),
      disabled: true,
    })),
    { value: BETWEEN_SHIFTS, label: "بین دو شیفت" },
  ];
  // A failed read matters only while a shift is still wanted, so the message goes away once the
  // user picks "between shifts". The retry button stays as long as the error does.
  const failure =
    shifts.error && !isBetweenShifts
      ? `${recordErrorMessage(shifts.error, "شیفت‌های باز صندوق خوانده نشد.")} دوباره تلاش کنید یا «بین دو شیفت» را بزنید.`
      : null;
  return (
    <RecordFieldGroup
      label="کدام شیفت؟"
      error={error ?? failure}
      hint={hintOf(form)}
      labelAccessory={
        shifts.error ? (
          <RecordInlineChip
            label="تلاش دوباره"
            accessibilityLabel="خواندن دوبارهٔ شیفت‌های باز صندوق"
            disabled={disabled}
            onPress={shifts.retry}
          />
        ) : null
      }
    >
      <RecordChoiceChips
        accessibilityLabel="شیفت صندوق فروش"
        options={options}
        value={shiftId === null ? BETWEEN_SHIFTS : shiftId}
        onChange={(chosenShift) => change({ chosenShift })}
        disabled={disabled || shifts.isLoading}
      />
    </RecordFieldGroup>
  );
}

/**
 * Builds one line for each fact: the state of the choice, the shifts opened too late, the
 * unavailable ones, a note if both accounts are drawers, and the fixed warning.
 */
function hintOf({ shifts, shiftId, day, drawerCount }: TransferFormState): string {
  // The hint says why a shift is disabled, because the shift's one-line chip has no room for the reason.
  const late = shifts.shifts.filter((shift) => !isShiftEligible(shift, day));
  // Parts that do not apply are false or empty, and `filter(Boolean)` drops them before joining,
  // so they leave no blank lines.
  return [
    stateText({ shifts, shiftId, day }),
    ...late.map((shift) => `${tillShiftLabel(shift)}: پس از تاریخ این انتقال باز شده`),
    ...shifts.unavailable.map((shift) => `${tillShiftLabel(shift)}: ${shift.reason}`),
    drawerCount > 1 &&
      "هر دو حساب کشوی صندوق فروش‌اند؛ فقط شیفتی که اینجا انتخاب می‌کنید برچسب می‌خورد و کشوی دیگر بی‌شیفت می‌ماند.",
    SHIFT_TAG_WARNING,
  ]
    .filter(Boolean)
    .join("\n");
}

/**
 * The order of the checks matters: loading hides the rest, and a choice already made comes before
 * advice on making one.
 */
function stateText({ shifts, shiftId, day }: Pick<TransferFormState, "shifts" | "shiftId" | "day">) {
  if (shifts.isLoading) return "در حال خواندن شیفت‌های باز صندوق…";
  if (shiftId) return "وجه در نقد همین شیفت شمرده می‌شود و در شمارش پایان آن دیده می‌شود.";
  // Null means "between shifts", which the chips show as selected. Undefined means that nothing is
  // chosen yet and falls through to the next check.
  if (shiftId === null) return "وجه در ماندهٔ کشو می‌ماند و در نقد هیچ شیفتی شمرده نمی‌شود.";
  // Says that no shift fits only if `known` is set, so a list that was not read is not taken for
  // an empty one. An empty known list does count as having no eligible shift.
  return shifts.known && !shifts.known.some((shift) => isShiftEligible(shift, day))
    ? "شیفتی که بشود این وجه را به آن نسبت داد نیست؛ «بین دو شیفت» را بزنید."
    : "";
}
