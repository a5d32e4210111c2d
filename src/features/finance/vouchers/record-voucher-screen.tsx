/*
 * Reads the route parameters once into an opening state, then connects the form, the request, the
 * exit handling and form magic on one page. `useVoucherForm` holds the values that the sections
 * show and change. Pressing record goes through `useRecordSubmission`, which is given the form's
 * `build` and `findObstacle`, the request itself and the way to leave. A running request disables
 * the sections, the amount and form magic.
 */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import type { VoucherDirection } from "@/domain/accounting/document-records";
import { useMoneyReady } from "@/money/currency-settings";
import { useFormExit } from "@/ui/form/use-form-exit";
import { Later } from "@/ui/later";
import { DayAndNote } from "../documents/day-and-note";
import { RecordFormPage, recordFormExit } from "../documents/record-form-page";
import { useRecordSubmission } from "../documents/use-record-submission";
import { FormMagicFab } from "../form-magic/form-magic-fab";
import { FormMagicReviewCard } from "../form-magic/review-card";
import { RecordAmountHero } from "../kit/record-amount-hero";
import { SegmentedTabs } from "../kit/segmented-tabs";
import { useRecordVoucherRequest } from "../treasury/record/api";
import { CounterpartySection } from "./counterparty-section";
import { MethodSection } from "./method-section";
import { SettleChip } from "./settle-chip";
import { useVoucherForm } from "./use-voucher-form";
import { useVoucherMagic } from "./use-voucher-magic";
import { methodFromParam } from "./voucher-options";
import { successTitleOf } from "./voucher-values";

const DIRECTIONS = [
  { value: "RECEIPT", label: "دریافت" },
  { value: "PAYMENT", label: "پرداخت" },
] as const;

/**
 * A route parameter arrives as an array if it is repeated, so each one may be a string or a list
 * of strings.
 */
type Params = Partial<Record<"direction" | "partyId" | "method", string | string[]>>;

/**
 * Turns parameters into a usable opening and falls back to a cash receipt. For example,
 * `direction=PAYMENT&method=CARD` opens a payment by `CARD_TERMINAL`, while an unknown method
 * gives `CASH`. An empty `partyId` becomes null, so no party is looked up.
 */
function readOpening({ direction, partyId, method }: Params) {
  // Wrapping and flattening treats a string and a list alike: `["PAYMENT", "RECEIPT"]` gives
  // `PAYMENT`, and a missing parameter gives undefined.
  const [asked] = [direction].flat();
  // Null records that the link asked for no valid direction. The form then still opens as a
  // receipt, but form magic stays free to switch it.
  const fixed: VoucherDirection | null = asked === "RECEIPT" || asked === "PAYMENT" ? asked : null;
  return {
    direction: fixed ?? "RECEIPT",
    directionFixed: fixed !== null,
    method: methodFromParam(method) ?? "CASH",
    partyId: [partyId].flat()[0] || null,
  };
}

/** Records money that came in or went out. */
export function RecordVoucherScreen() {
  const params = useLocalSearchParams<Params>();
  // Kept in state so that the opening stays the same object for the life of the screen, even if
  // the route parameters change later.
  const [opening] = useState(() => readOpening(params));
  const recording = useRecordVoucherRequest();
  const isMoneyReady = useMoneyReady();
  // Real edits call `renewAttempt`, and so does everything form magic fills in. `recountDays` does
  // not, because it changes only how the day is counted.
  const form = useVoucherForm(opening, recording.renewAttempt);
  const { values, change } = form;
  // Set by the amount field when its text is not a valid amount. It blocks recording, since
  // `values.amount` may then differ from what the user sees.
  const [isAmountRefused, setIsAmountRefused] = useState(false);
  const busy = recording.isPending;
  // Has to come before `useRecordSubmission`, which takes `exit.finish` as its way to leave.
  const exit = useFormExit({ isUnsaved: form.isDirty, isBusy: busy, ...recordFormExit(recording) });
  const direction = values.direction === "RECEIPT" ? "دریافت" : "پرداخت";
  const { submit, errors, banner } = useRecordSubmission({
    values,
    build: form.build,
    findObstacle: form.findObstacle,
    record: recording.mutateAsync,
    successTitle: successTitleOf(values),
    failedText: values.direction === "RECEIPT" ? "ثبت دریافت انجام نشد." : "ثبت پرداخت انجام نشد.",
    leave: exit.finish,
  });
  // `directionFixed` describes how the screen was opened, not the current tab. The user can still
  // switch tabs, and form magic then works with the direction chosen there.
  const magic = useVoucherMagic({
    form,
    initialMethod: opening.method,
    directionFixed: opening.directionFixed,
    disabled: busy || !isMoneyReady,
  });
  return (
    <RecordFormPage
      title={`ثبت ${direction}`}
      recordLabel={`ثبت ${direction}`}
      onRecord={submit}
      isRecording={busy}
      // Until the contracts have loaded, the form cannot warn that installments are collected in their contract.
      isRecordDisabled={!isMoneyReady || isAmountRefused || form.contracts.isLoading}
      exit={exit}
      banner={banner}
      floating={(bottomOffset) => <FormMagicFab controller={magic} bottomOffset={bottomOffset} />}
    >
      <FormMagicReviewCard controller={magic} />
      <SegmentedTabs
        accessibilityLabel="نوع سند"
        options={DIRECTIONS}
        value={values.direction}
        onChange={(chosen) => !busy && change({ direction: chosen })}
      />
      <RecordAmountHero
        label={`مبلغ ${direction}`}
        accessibilityLabel={`مبلغ ${direction}`}
        value={values.amount}
        onChangeValue={(amount) => change({ amount })}
        error={errors.amount}
        editable={!busy}
        onInvalidChange={setIsAmountRefused}
        accessory={recording.isInDoubt ? null : <SettleChip form={form} disabled={busy} />}
      />
      <Later>
        <CounterpartySection
          form={form}
          errors={errors}
          disabled={busy}
          isRecorded={recording.isSuccess || recording.isInDoubt}
        />
        <MethodSection form={form} errors={errors} disabled={busy} />
        <DayAndNote form={form} disabled={busy} />
      </Later>
    </RecordFormPage>
  );
}
