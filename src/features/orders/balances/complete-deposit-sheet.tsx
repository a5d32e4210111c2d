/*
 * Completes a deposit order in a sheet, with the rest either paid now or left on credit. Each
 * render derives the state of the form from the entered amount and the credit switch, and
 * `problem` blocks the main button until they fit together. If the server refuses because of the
 * credit limit, the form asks for a reason, and the next submit sends it as an override. The
 * mutation lives in the outer component and the form's state in the inner one, which starts anew
 * with each opening.
 */
import { useState } from "react";
import { codeOf } from "@/core/http/reply";
import { OPEN_BALANCE_LABELS, OPEN_BALANCE_TOLERANCE } from "@/domain/orders/open-balance";
import { useMoneyReady } from "@/money/currency-settings";
import { useOpening } from "@/ui/sheet/use-opening";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetTextInput } from "../money-sheet/fields";
import { MethodField } from "../money-sheet/method-field";
import { SheetNote } from "../money-sheet/sheet-note";
import { UnrecordedMoneyNotice } from "../money-sheet/unrecorded-money-notice";
import { CREDIT_LIMIT_EXCEEDED } from "../order-errors";
import { BalanceSummary, ReceivedAmountField } from "./balance-parts";
import { proposedAmount } from "./balance-payment";
import { GoodsList } from "./goods-list";
import { RestOnCredit } from "./rest-on-credit";
import { useCompleteDepositOrder } from "./settle";
import {
  type BalanceFormProps,
  type BalancePaymentSheetProps,
  useBalancePayment,
} from "./use-balance-payment";

/**
 * Counted after trimming, so two letters with spaces around them are still too short.
 */
const MIN_REASON_LENGTH = 3;

/** Completes a deposit order: the customer takes the products, and pays the rest or leaves it on their account. */
export function CompleteDepositSheet({ row, ...sheet }: BalancePaymentSheetProps) {
  // This hook keeps the idempotency key and the invoice id for a retry. The form would lose them, because it remounts
  // each time the sheet opens.
  const { mutateAsync } = useCompleteDepositOrder();
  const opening = useOpening(sheet.isOpen);
  return row && opening ? <CompleteForm key={opening} {...sheet} row={row} complete={mutateAsync} /> : null;
}

type CompleteFormProps = BalanceFormProps & {
  complete: ReturnType<typeof useCompleteDepositOrder>["mutateAsync"];
};

function CompleteForm({ complete, ...props }: CompleteFormProps) {
  const { row, isOpen, onOpenChange } = props;
  const isMoneyReady = useMoneyReady();
  const [restOnCredit, setRestOnCredit] = useState(false);
  const [dueDay, setDueDay] = useState<string | null>(null);
  // Set only by a refused request. It survives a change of the amount, so the reason stays
  // required until the switch is toggled or the amount covers the balance.
  const [isOverLimit, setIsOverLimit] = useState(false);
  const [reason, setReason] = useState("");
  const payment = useBalancePayment({
    ...props,
    // Reads `isOnCredit` and `isOverriding`, which are declared further down. That works only as
    // long as `useBalancePayment` does not call `send` while rendering.
    send: (rows) =>
      complete({
        salesOrderId: row.depositOrder?.salesOrderId ?? row.id,
        settlementTerms: isOnCredit ? "CREDIT" : "CASH",
        dueDate: isOnCredit ? dueDay : null,
        rows,
        creditOverrideReason: isOverriding ? reason : undefined,
      }),
    failedText: "تکمیل سفارش ناموفق بود",
    onFailed: (failure) => {
      if (codeOf(failure) === CREDIT_LIMIT_EXCEEDED) setIsOverLimit(true);
    },
  });
  const { amount, isShort, method, money, unrecorded } = payment;
  // For such a row `isShort` is false even with an amount of 0, so the order can be completed
  // without money, method or credit.
  const isSettled = row.remaining <= OPEN_BALANCE_TOLERANCE;
  // The switch alone is not enough: if it is on but the amount covers the balance, nothing is left
  // to owe, and the order is sent as "CASH" without a due date.
  const isOnCredit = restOnCredit && isShort;
  const isOverriding = isOverLimit && isOnCredit;
  // Only the first unmet condition is shown: an uncovered rest, then a missing method, then a
  // missing reason. With an amount of 0 no method is needed, so the whole balance can go on
  // credit.
  const problem =
    isShort && !restOnCredit
      ? `ماندهٔ ${money(row.remaining)} را کامل دریافت کنید یا «${OPEN_BALANCE_LABELS.restOnCredit}» را بزنید.`
      : amount > 0 && method.id === 0
        ? "روش دریافت را انتخاب کنید."
        : isOverriding && reason.trim().length < MIN_REASON_LENGTH
          ? "دلیل عبور از سقف اعتبار را بنویسید."
          : null;

  return (
    <DepositSheetShell
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      title={OPEN_BALANCE_LABELS.complete}
      primaryLabel={
        unrecorded ? undefined : isOverriding ? "ثبت با عبور از سقف" : OPEN_BALANCE_LABELS.complete
      }
      onPrimary={payment.submit}
      primaryDisabled={!isMoneyReady || problem !== null}
      isSaving={payment.isSaving}
      // `problem` is shown above the buttons, like request errors, because text in the form could be out of view.
      error={payment.error ?? problem}
      revealsEnd={isOverriding}
    >
      {unrecorded ? (
        <UnrecordedMoneyNotice {...unrecorded} />
      ) : (
        <>
          <BalanceSummary row={row} payment={payment}>
            <SheetNote>
              با تکمیل، فاکتور فروش با قیمت روز سفارش صادر می‌شود، بیعانه‌ها از آن کم می‌شود و کالا از انبار خارج
              می‌شود.
            </SheetNote>
          </BalanceSummary>
          <GoodsList lines={row.depositOrder?.lines ?? []} />
          {isSettled ? (
            <SheetNote>{`${OPEN_BALANCE_LABELS.readyForPickup}؛ مبلغی دریافت نمی‌شود.`}</SheetNote>
          ) : (
            <>
              <ReceivedAmountField row={row} payment={payment} label="مبلغ دریافتی" />
              {amount > 0 ? (
                <MethodField
                  label="روش دریافت"
                  choice={method}
                  noneText="روش پرداخت فعالی وجود ندارد؛ ابتدا یک روش پرداخت فعال کنید."
                  onChange={payment.clearError}
                />
              ) : null}
              <RestOnCredit
                isOn={restOnCredit}
                onToggle={(isOn) => {
                  // Toggling also ends the override, so the next submit goes without a reason, and
                  // the server has to refuse again before one is asked for. The typed reason is
                  // kept, but not sent meanwhile.
                  setRestOnCredit(isOn);
                  setIsOverLimit(false);
                  payment.clearError();
                  // Clear the full amount that the form suggests, or it would be recorded as received.
                  if (isOn && !isShort) payment.enter(0);
                  // Turning credit off with nothing entered brings the suggestion back, for
                  // example 101 for a balance of 100.7. A partial amount such as 60 is kept, and
                  // `problem` then asks for the rest.
                  if (!isOn && amount === 0) payment.enter(proposedAmount(row.remaining));
                }}
                rest={isOnCredit ? money(row.remaining - amount) : null}
                dueDay={dueDay}
                onDueDayChange={setDueDay}
              />
              {isOverriding ? (
                <>
                  <FieldLabel>دلیل عبور از سقف اعتبار *</FieldLabel>
                  <SheetTextInput
                    value={reason}
                    onChangeText={(text) => {
                      // A request error takes the place of `problem`, so it has to be cleared on
                      // typing for the current problem to show.
                      setReason(text);
                      payment.clearError();
                    }}
                    placeholder="مثلاً مشتری قدیمی، تسویه تا آخر ماه"
                    accessibilityLabel="دلیل عبور از سقف اعتبار"
                  />
                </>
              ) : null}
            </>
          )}
        </>
      )}
    </DepositSheetShell>
  );
}
