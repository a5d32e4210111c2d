/*
 * Lays out the expense entry form and joins the hooks behind it. The entered values live in
 * useExpenseForm; the fields write them back through change, and a voice note or photos reach the
 * same values through form.magic. On submit, useRecordSubmission gets those values with build and
 * the mutation, and the errors it returns go to the matching fields. The pending flag of the
 * mutation locks the inputs while a save runs.
 */
import { useState } from "react";
import { useMoneyReady } from "@/money/currency-settings";
import { RecordDateField } from "@/ui/calendar/record-date-field";
import { useFormExit } from "@/ui/form/use-form-exit";
import { RecordFormPage, recordFormExit } from "../documents/record-form-page";
import { useRecordExpense } from "../documents/record-mutations";
import { RecordTextGroup } from "../documents/record-text-field";
import { useRecordSubmission } from "../documents/use-record-submission";
import { FormMagicFab } from "../form-magic/form-magic-fab";
import { FormMagicReviewCard } from "../form-magic/review-card";
import { useFormMagicController } from "../form-magic/use-form-magic-controller";
import { RecordAmountHero } from "../kit/record-amount-hero";
import { RecordFieldGroup } from "../kit/record-field-group";
import { SegmentedTabs } from "../kit/segmented-tabs";
import { ExpenseAccountField } from "./expense-account-field";
import { CreditorField, PaidFromField } from "./expense-payment-fields";
import { useExpenseForm } from "./use-expense-form";

/**
 * The const assertion keeps the values as the literals "paid" and "credit", the two modes that the
 * form state can hold.
 */
const MODES = [
  { value: "paid", label: "پرداخت شد" },
  { value: "credit", label: "نسیه" },
] as const;

/** The form for recording an expense, paid now or still owed. */
export function RecordExpenseScreen() {
  const recording = useRecordExpense();
  const isMoneyReady = useMoneyReady();
  // Reported by the amount field through onInvalidChange. It is kept outside form.values, so it
  // does not count towards isDirty, and while it is true the record button stays disabled.
  const [isAmountRefused, setIsAmountRefused] = useState(false);
  const form = useExpenseForm();
  const busy = recording.isPending;
  // Must come after the form, whose isDirty it reads, and before the submission, which leaves
  // through exit.finish. The spread is last, so a key of the same name in it would win.
  const exit = useFormExit({ isUnsaved: form.isDirty, isBusy: busy, ...recordFormExit(recording) });
  // values and build belong to the same render of the form, so both describe the same entries.
  const submission = useRecordSubmission({
    values: form.values,
    build: form.build,
    record: recording.mutateAsync,
    successTitle: "هزینه ثبت شد",
    failedText: "ثبت هزینه انجام نشد.",
    leave: exit.finish,
  });
  // The spread supplies getContext, apply and pick. Filling waits for the money settings because
  // apply passes the business currency code to the planner, and it is blocked during a save so
  // that the values do not change under it.
  const magic = useFormMagicController({ target: "expense", disabled: busy || !isMoneyReady, ...form.magic });
  const { values, change } = form;
  // errors.party is shown only in credit mode and errors.paidFrom only in paid mode, because just
  // one of the two fields is rendered.
  const { errors } = submission;
  return (
    <RecordFormPage
      title="ثبت هزینه"
      recordLabel="ثبت هزینه"
      onRecord={submission.submit}
      isRecording={busy}
      isRecordDisabled={!isMoneyReady || isAmountRefused}
      exit={exit}
      banner={submission.banner}
      floating={(bottomOffset) => <FormMagicFab controller={magic} bottomOffset={bottomOffset} />}
    >
      <FormMagicReviewCard controller={magic} />
      <RecordAmountHero
        label="مبلغ هزینه"
        accessibilityLabel="مبلغ هزینه"
        value={values.amount}
        onChangeValue={(amount) => change({ amount })}
        error={errors.amount}
        editable={!busy}
        onInvalidChange={setIsAmountRefused}
      />
      <RecordTextGroup
        label="شرح (اختیاری)"
        accessibilityLabel="شرح هزینه"
        value={values.description}
        onChangeText={(description) => change({ description })}
        placeholder="مثلاً اجاره مهر، قبض برق"
        maxLength={1000}
        returnKeyType="done"
        disabled={busy}
      />
      <ExpenseAccountField
        account={values.expenseAccount}
        description={values.description}
        error={errors.account}
        disabled={busy}
        onChange={({ id, name, generalName = null }) => change({ expenseAccount: { id, name, generalName } })}
      />
      <RecordFieldGroup label="پرداخت">
        <SegmentedTabs
          accessibilityLabel="وضعیت پرداخت"
          options={MODES}
          value={values.mode}
          onChange={(mode) => !busy && change({ mode })}
        />
      </RecordFieldGroup>
      {values.mode === "credit" ? (
        <CreditorField form={form} error={errors.party} disabled={busy} />
      ) : (
        <PaidFromField form={form} error={errors.paidFrom} disabled={busy} />
      )}
      <RecordFieldGroup label="تاریخ">
        <RecordDateField
          daysAgo={values.daysAgo}
          onChange={(daysAgo) => change({ daysAgo })}
          disabled={busy}
        />
      </RecordFieldGroup>
    </RecordFormPage>
  );
}
