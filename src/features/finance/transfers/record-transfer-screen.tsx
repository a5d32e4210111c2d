/*
 * Collects the amount, accounts, shift, fee, day and note of a transfer and records it. The form
 * owns the values and builds the request, the submission hook sends it and returns errors and a
 * banner, and the exit hook watches for unsaved input and a running request. All fields are locked
 * while the request is pending. The shift is asked for only if at least one of the accounts is a
 * till's drawer.
 */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { isForbidden } from "@/core/http/reply";
import { useMoneyReady } from "@/money/currency-settings";
import { useFormExit } from "@/ui/form/use-form-exit";
import { DayAndNote } from "../documents/day-and-note";
import { RecordFormPage, recordFormExit } from "../documents/record-form-page";
import { useRecordSubmission } from "../documents/use-record-submission";
import { RecordAmountHero } from "../kit/record-amount-hero";
import { useMoneyRefusal } from "../kit/use-money-refusal";
import { useRecordTransfer } from "../treasury/record/api";
import { FeeField } from "./fee-field";
import { ShiftField } from "./shift-field";
import { TransferAccounts } from "./transfer-accounts";
import { useTransferForm } from "./use-transfer-form";

const TOO_FEW_ACCOUNTS =
  "برای انتقال دست‌کم دو صندوق یا حساب بانکی لازم است؛ آن را از پنل مدیریت فروشگاه بسازید.";

/** Records money moved between two accounts of the shop. */
export function RecordTransferScreen() {
  const params = useLocalSearchParams<{ fromAccountId?: string | string[] }>();
  // The state initializer runs once, so the form keeps the account it was opened with even if the
  // route parameter changes later. A missing parameter becomes null.
  const [openedFromId] = useState(() => [params.fromAccountId].flat()[0] || null);
  const recording = useRecordTransfer();
  const isMoneyReady = useMoneyReady();
  const form = useTransferForm(openedFromId, recording.renewAttempt);
  // The amount's refusal is kept apart from the fee's, because either one alone must disable
  // recording.
  const [isAmountRefused, setIsAmountRefused] = useState(false);
  const feeRefusal = useMoneyRefusal();
  const busy = recording.isPending;
  const exit = useFormExit({
    isUnsaved: form.isDirty,
    isBusy: busy,
    ...recordFormExit(recording, "انتقال‌ها"),
  });
  const { submit, errors, banner } = useRecordSubmission({
    values: form.values,
    build: form.build,
    record: recording.mutateAsync,
    successTitle: "انتقال ثبت شد",
    failedText: "ثبت انتقال انجام نشد.",
    // Only a forbidden request gets a text of its own; for other errors this returns null.
    failureText: (error) => (isForbidden(error) ? "شما اجازهٔ ثبت انتقال بین حساب‌ها را ندارید." : null),
    leave: exit.finish,
  });
  const { values, change, hasTooFewAccounts } = form;
  // Recording also waits until the money settings are ready. A banner from the submission takes
  // precedence over the notice about too few accounts.
  return (
    <RecordFormPage
      title="انتقال بین حساب‌ها"
      recordLabel="ثبت انتقال"
      onRecord={submit}
      isRecording={busy}
      isRecordDisabled={hasTooFewAccounts || !isMoneyReady || feeRefusal.blocked || isAmountRefused}
      exit={exit}
      banner={banner ?? (hasTooFewAccounts ? TOO_FEW_ACCOUNTS : null)}
    >
      <RecordAmountHero
        label="مبلغ انتقال"
        accessibilityLabel="مبلغ انتقال"
        value={values.amount}
        onChangeValue={(amount) => change({ amount })}
        error={errors.amount}
        editable={!busy}
        onInvalidChange={setIsAmountRefused}
      />
      <TransferAccounts form={form} errors={errors} disabled={busy} />
      {form.drawerCount > 0 ? <ShiftField form={form} error={errors.shift} disabled={busy} /> : null}
      <FeeField form={form} refusal={feeRefusal} error={errors.fee} disabled={busy} />
      <DayAndNote form={form} placeholder="مثلاً واریز فروش نقدی به بانک" disabled={busy} />
    </RecordFormPage>
  );
}
