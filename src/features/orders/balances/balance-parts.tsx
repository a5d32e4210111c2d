/*
 * Renders the parts that the payment sheets have in common: the summary of a document and the
 * field for the money received. Both work on a `row` and on the `payment` object of
 * `useBalancePayment`, and keep no state themselves. Typing in the field calls `payment.enter`,
 * and the resulting `excess` comes back through the same object.
 */
import type { ReactNode } from "react";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import {
  OPEN_BALANCE_LABELS,
  type OpenBalanceRow,
  openBalanceDocumentLabel,
} from "@/domain/orders/open-balance";
import { usePriceFormatter } from "@/money/price-formatter";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useCustomerCredit } from "../deposits/api";
import { FieldLabel, SheetMoneyInput } from "../money-sheet/fields";
import { SheetNote } from "../money-sheet/sheet-note";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import type { BalancePayment } from "./use-balance-payment";

type PartProps = { row: OpenBalanceRow; payment: BalancePayment };

/** Summary of the document being paid: its customer, total, amounts paid and still owed, and the customer's credit. */
export function BalanceSummary({ row, payment, children }: PartProps & { children?: ReactNode }) {
  const { colors } = useTheme();
  const { money } = payment;
  const { formatPrice } = usePriceFormatter();
  // The credit comes from a request of its own. Until there is data it counts as 0, which hides
  // its line, so the summary never shows a credit that is merely unknown.
  const credit = useCustomerCredit(row.party?.customerId).data?.balance ?? 0;
  return (
    <SummaryBox>
      <Text numberOfLines={1} className="font-num-bold">
        {`${openBalanceDocumentLabel(row)} · ${row.party?.name || "مشتری"}`}
      </Text>
      <SummaryRow label={OPEN_BALANCE_LABELS.total} value={money(row.total)} />
      <SummaryRow label={OPEN_BALANCE_LABELS.paid} value={money(row.paid)} tone={colors.moneyIn} />
      <SummaryRow label={OPEN_BALANCE_LABELS.remaining} value={money(row.remaining)} />
      {credit > 0 ? <SummaryRow label={DEPOSIT_LABELS.customerCredit} value={formatPrice(credit)} /> : null}
      {children}
    </SummaryBox>
  );
}

/** The field for the money received. If it exceeds the balance, a note says that the excess is not recorded. */
export function ReceivedAmountField({ row, payment, label }: PartProps & { label: string }) {
  // `excess` is measured against the balance rounded up: for 150 entered toward 100.2,
  // `splitPayment` gives 49, not 49.8. For 101 it gives 0, so no note appears.
  const { entered, enter, excess, money } = payment;
  return (
    <>
      <FieldLabel>{label}</FieldLabel>
      <SheetMoneyInput
        value={entered}
        onChangeValue={enter}
        currencyCode={row.currency ?? undefined}
        accessibilityLabel="مبلغ دریافتی"
      />
      {excess > 0 ? (
        <SheetNote>
          {`فقط ماندهٔ ${money(row.remaining)} ثبت می‌شود؛ ${money(excess)} باقی پول مشتری است.`}
        </SheetNote>
      ) : null}
    </>
  );
}
