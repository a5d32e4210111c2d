/*
 * Takes a payment toward an invoice in a sheet that mounts a new form for each opening. The form
 * works with two versions of the row: the one from its first render, which is paid and sent, and
 * the latest one, which the summary shows. The entered amount and method go through
 * `useBalancePayment`, whose `send` hands the finished rows to `collect`. Once `unrecorded` is
 * set, a notice replaces the fields and the main button loses its label.
 */
import { useState } from "react";
import { formatJalali } from "@/domain/dates/format-jalali";
import { calendarDayDate, isCalendarDay } from "@/domain/orders/deposit";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { useMoneyReady } from "@/money/currency-settings";
import { useOpening } from "@/ui/sheet/use-opening";
import { useTheme } from "@/ui/theme/use-theme";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { MethodField } from "../money-sheet/method-field";
import { SheetNote } from "../money-sheet/sheet-note";
import { SummaryRow } from "../money-sheet/summary-row";
import { UnrecordedMoneyNotice } from "../money-sheet/unrecorded-money-notice";
import { BalanceSummary, ReceivedAmountField } from "./balance-parts";
import { useCollectInvoice } from "./settle";
import {
  type BalanceFormProps,
  type BalancePaymentSheetProps,
  useBalancePayment,
} from "./use-balance-payment";

/** Records a full or partial payment of an invoice for a sale on credit. */
export function CollectInvoiceSheet({ row, ...sheet }: BalancePaymentSheetProps) {
  // As the key, `opening` discards the old form when the sheet opens again, so the form copies the
  // row afresh and keeps no amount from last time.
  const opening = useOpening(sheet.isOpen);
  return row && opening ? <CollectForm key={opening} {...sheet} row={row} /> : null;
}

function CollectForm(props: BalanceFormProps) {
  const { row: latest, isOpen, onOpenChange } = props;
  const { mutateAsync: collect } = useCollectInvoice();
  // After a lost reply, `latest` may already have this payment deducted, but a retry must send the same amount.
  const [row] = useState(latest);
  const { colors } = useTheme();
  const isMoneyReady = useMoneyReady();
  // `row` must come after the spread, or the latest row in `props` would replace the kept one.
  const payment = useBalancePayment({
    ...props,
    row,
    send: (rows) => collect({ row, rows }),
    failedText: "ثبت دریافت ناموفق بود",
  });
  // Partial payment is allowed: `isShort` only adds a note, so 60 toward 100 says that 40 stays
  // owed. The note disappears once the latest balance differs from the kept one, because the rest
  // would be computed from an old figure. A method id of 0 means that none is chosen.
  const { amount, excess, isShort, method, money, unrecorded } = payment;
  return (
    <DepositSheetShell
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      title={OPEN_BALANCE_LABELS.collect}
      primaryLabel={unrecorded ? undefined : "ثبت دریافت"}
      onPrimary={payment.submit}
      primaryDisabled={!isMoneyReady || amount <= 0 || method.id === 0}
      isSaving={payment.isSaving}
      error={payment.error}
    >
      {unrecorded ? (
        <UnrecordedMoneyNotice {...unrecorded} />
      ) : (
        <>
          <BalanceSummary row={latest} payment={payment}>
            {isCalendarDay(row.dueDate) ? (
              <SummaryRow
                label={OPEN_BALANCE_LABELS.dueDate}
                value={formatJalali(calendarDayDate(row.dueDate))}
                tone={row.isOverdue ? colors.warningText : undefined}
              />
            ) : null}
          </BalanceSummary>
          <ReceivedAmountField row={row} payment={payment} label="مبلغ دریافتی *" />
          {excess === 0 && amount > 0 && isShort && latest.remaining === row.remaining ? (
            <SheetNote>{`${money(row.remaining - amount)} همچنان به حساب مشتری می‌ماند.`}</SheetNote>
          ) : null}
          <MethodField
            label="روش دریافت *"
            choice={method}
            noneText="روش پرداخت فعالی وجود ندارد؛ ابتدا یک روش پرداخت فعال کنید."
            onChange={payment.clearError}
          />
        </>
      )}
    </DepositSheetShell>
  );
}
