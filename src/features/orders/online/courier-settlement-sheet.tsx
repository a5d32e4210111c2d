/*
 * Records a transfer from a courier's account to one of the shop's accounts. The outer component
 * gives the form a key for each opening, and the form loads the accounts, works out the chosen
 * ones and sends the entries through `useStepSubmit`. The submit button stays disabled until both
 * accounts are known and the amount is a positive whole number.
 */
import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { MoneyAccount } from "@/domain/orders/online-order-records";
import { generateUuidV7 } from "@/domain/uuid";
import { usePriceFormatter } from "@/money/price-formatter";
import { useOpening } from "@/ui/sheet/use-opening";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetMoneyInput, SheetTextInput } from "../money-sheet/fields";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { AccountPills } from "./account-pills";
import { useCourierSettlement, useCourierSettlementAccounts } from "./api";
import { InlineError, Note } from "./order-widgets";
import { type StepSheet, useStepSubmit } from "./use-step-submit";

/** Lets the user record that a courier has handed collected money over to the shop. */
export function CourierSettlementSheet(sheet: StepSheet) {
  // When this key changes, React drops the old form and mounts a new one, so its fields, and also
  // its `formId`, start afresh.
  const opening = useOpening(sheet.isOpen);
  return <SettlementForm key={opening} {...sheet} />;
}

function SettlementForm(sheet: StepSheet) {
  const { formatPrice, businessCurrencyCode } = usePriceFormatter();
  const accounts = useCourierSettlementAccounts(sheet.isOpen);
  // Until the accounts have loaded, both lists are empty. The form therefore tests `accounts.data`
  // before it says that there is no courier account.
  const { couriers = [], targets = [] } = accounts.data ?? {};
  // These hold only what the user picked; empty means no pick yet. Use `from` and `to` for the
  // accounts in effect.
  const [fromId, setFromId] = useState("");
  const [toId, setToId] = useState("");
  const [amount, setAmount] = useState(0);
  const [reference, setReference] = useState("");
  // Worked out on each render, so a sole account is chosen as soon as the list arrives. With two
  // accounts and no pick the result is undefined, as it is when the picked id is no longer in the
  // list.
  const from = chosenOrOnly(couriers, fromId);
  const to = chosenOrOnly(targets, toId);
  // The amount is sent as a plain number and must be whole: 1500 passes, while 1500.5 shows a
  // warning and disables the button.
  const isWhole = Number.isInteger(amount);
  // React calls the generator once, for the first render. Sending again from the same mounted
  // form, for example after a failure, therefore repeats the same id.
  const [formId] = useState(generateUuidV7);
  const { mutateAsync } = useCourierSettlement();
  const request = useStepSubmit({
    ...sheet,
    // The empty ids only satisfy the types, because the button is disabled while an account is
    // missing. A blank reference is left undefined.
    send: () =>
      mutateAsync({
        fromAccountId: from?.id ?? "",
        toAccountId: to?.id ?? "",
        amount,
        reference: reference.trim() || undefined,
        formId,
      }),
    doneText: "تحویل پول پیک ثبت شد",
    failedText: "انتقال ثبت نشد",
  });
  // An error from the last try no longer fits the entries once one of them changes, so each edit
  // clears it.
  const changing =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      set(value);
      request.clearError();
    };

  // The fields appear only when there is a courier account. A balance of 0 is still shown, because
  // the check hides only null and undefined.
  return (
    <DepositSheetShell
      {...sheet}
      title="تحویل پول پیک"
      primaryLabel="ثبت انتقال"
      onPrimary={request.submit}
      primaryDisabled={!from || !to || amount <= 0 || !isWhole}
      isSaving={request.isSaving}
      error={request.error}
    >
      <Note>
        پولی که پیک از مشتری‌های «پرداخت در محل» گرفته، از حساب واسط پیک به صندوق یا بانک منتقل می‌شود.
      </Note>
      {accounts.isLoading ? <Note>در حال دریافت حساب‌ها…</Note> : null}
      {accounts.error ? (
        <InlineError message={getUserFacingErrorMessage(accounts.error, "دریافت حساب‌ها ناموفق بود")} />
      ) : null}
      {accounts.data && couriers.length === 0 ? (
        <Note tone="warning">حساب «واسط پیک» فعالی در دسترس شما نیست.</Note>
      ) : null}
      {couriers.length > 0 ? (
        <>
          <FieldLabel>حساب واسط پیک</FieldLabel>
          <AccountPills
            accessibilityLabel="حساب واسط پیک"
            accounts={couriers}
            selectedId={from?.id ?? ""}
            onSelect={changing(setFromId)}
          />
          {from?.balance == null ? null : (
            <SummaryBox>
              <SummaryRow label="ماندهٔ حساب" value={formatPrice(from.balance, from.currencyCode)} />
            </SummaryBox>
          )}
          <FieldLabel>تحویل به</FieldLabel>
          {targets.length === 0 ? (
            <Note tone="warning">صندوق یا بانکی برای تحویل پول در دسترس شما نیست.</Note>
          ) : null}
          <AccountPills
            accessibilityLabel="تحویل به"
            accounts={targets}
            selectedId={to?.id ?? ""}
            onSelect={changing(setToId)}
          />
          <FieldLabel>مبلغ</FieldLabel>
          <SheetMoneyInput
            value={amount}
            onChangeValue={changing(setAmount)}
            currencyCode={businessCurrencyCode}
            accessibilityLabel="مبلغ تحویل پول پیک"
          />
          {isWhole ? null : <Note tone="warning">مبلغ انتقال باید عدد صحیح باشد.</Note>}
          <FieldLabel>شمارهٔ پیگیری</FieldLabel>
          <SheetTextInput
            value={reference}
            onChangeText={changing(setReference)}
            placeholder="اختیاری"
            accessibilityLabel="شمارهٔ پیگیری انتقال"
          />
        </>
      ) : null}
    </DepositSheetShell>
  );
}

/** If there is only one account, it is chosen from the start. */
const chosenOrOnly = (accounts: readonly MoneyAccount[], chosenId: string) =>
  chosenId === "" && accounts.length === 1 ? accounts[0] : accounts.find(({ id }) => id === chosenId);
