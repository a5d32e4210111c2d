/*
 * Moves a cheque's due date to a later day in two steps. The calendar, opened by the parent,
 * stores the picked day in `newDay`; that opens the confirm sheet, which sends the change. Both
 * outcomes are reported outside the sheet, and `newDay` is then cleared.
 */
import { useState } from "react";
import { isForbidden } from "@/core/http/reply";
import type { ChequeRecord } from "@/domain/accounting/records";
import { formatJalaliLabel, toDate, toIsoDay } from "@/domain/dates/finance-labels";
import { addDays, formatJalaliDay, type IsoDay } from "@/domain/dates/jalali";
import { JalaliCalendarSheet } from "@/ui/calendar/jalali-calendar-sheet";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { recordErrorMessage } from "../../core/record-outcome";
import { showActionError, showActionSuccess } from "../../kit/action-outcome";
import { ConfirmSheet } from "../../kit/confirm-sheet";
import { useChequeExtendDueDate } from "./api";
import { chequeIdentityLine } from "./cheque-identity";

type ChequeExtensionProps = { cheque: ChequeRecord; isOpen: boolean; onClose: () => void };

/** Extends the due date: the user picks a later day in the calendar, then confirms it. */
export function ChequeExtension({ cheque, isOpen, onClose }: ChequeExtensionProps) {
  const extension = useChequeExtendDueDate();
  // Both the picked day and the open state of the confirm sheet: null keeps that sheet closed.
  const [newDay, setNewDay] = useState<IsoDay | null>(null);
  const { id: chequeId, dueDate } = cheque;

  const { submit: extend, isSubmitting } = useSubmitOnce(async (day: IsoDay) => {
    try {
      const { cheque: extended, duplicate } = await extension.mutateAsync({ chequeId, dueDate: day });
      showActionSuccess(
        duplicate ? "این تمدید قبلاً ثبت شده بود" : "سررسید چک تمدید شد",
        `سررسید تازه: ${formatJalaliLabel(extended.dueDate)}`,
      );
    } catch (error) {
      showExtensionError(error);
    }
    // Runs after success and after failure. The confirm sheet is given no error to show, so it
    // closes either way, and a new attempt starts from the calendar.
    setNewDay(null);
  });
  const due = toDate(dueDate);
  // A due date that cannot be formatted appears as a dash, so the sentence in the confirm sheet
  // still reads.
  const from = formatJalaliLabel(dueDate) || "—";
  const to = newDay && formatJalaliDay(newDay);
  // The earliest day on offer is the one after the current due date: for 2024-03-10 it is
  // 2024-03-11. Without a readable due date there is no lower limit.
  return (
    <>
      <JalaliCalendarSheet
        mode="single"
        isOpen={isOpen}
        onClose={onClose}
        title="سررسید تازه"
        confirmLabel="ادامه"
        minDate={due && addDays(toIsoDay(due), 1)}
        onConfirm={setNewDay}
      />
      <ConfirmSheet
        isOpen={newDay !== null}
        onClose={() => setNewDay(null)}
        title="تمدید سررسید"
        description={`سررسید ${chequeIdentityLine(cheque)} از ${from} به ${to} تغییر می‌کند. وضعیت چک و حساب‌ها تغییری نمی‌کند و این مرحله در سابقهٔ چک می‌ماند.`}
        confirmLabel="تمدید شود"
        onConfirm={() => newDay && extend(newDay)}
        loading={isSubmitting}
      />
    </>
  );
}

/**
 * A missing permission goes through the shared `showActionError`, here without `inline` because no
 * sheet displays the error. Other failures become a toast with the message that
 * `recordErrorMessage` gives.
 */
function showExtensionError(error: unknown) {
  if (isForbidden(error)) {
    showActionError(error, { what: "تمدید سررسید چک" });
    return;
  }
  haptic.error();
  Toast.show({
    type: "error",
    text1: "تمدید سررسید انجام نشد",
    text2: recordErrorMessage(error, "تمدید سررسید چک انجام نشد."),
  });
}
