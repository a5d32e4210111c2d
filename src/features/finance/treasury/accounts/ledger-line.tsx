import type { AccountLedgerLine } from "@/domain/accounting/ledger-records";
import { difference } from "@/domain/money/reckon";
import { useAmountText } from "@/money/amount";
import { Text } from "@/ui/text";
import { CardSlice } from "../../kit/card-slice";
import { FinanceListRow } from "../../kit/list-row";
import { ledgerLineTexts } from "./ledger-line-texts";

export function LedgerDay({ label }: { label: string }) {
  return (
    <Text
      accessibilityRole="header"
      className="px-5 pt-4 pb-1.5 font-medium text-[13px] text-muted-foreground"
    >
      {label}
    </Text>
  );
}

type LedgerLineProps = { line: AccountLedgerLine; isFirst: boolean; isLast: boolean };

/** A row of the ledger. The rows of one day together form a card. */
export function LedgerLine({ line, isFirst, isLast }: LedgerLineProps) {
  const amountText = useAmountText();
  // A line is either a debit or a credit; the service may omit the other field.
  const hasAmount = (line.debit ?? line.credit ?? null) !== null;
  return (
    <CardSlice isFirst={isFirst} isLast={isLast}>
      <FinanceListRow
        {...ledgerLineTexts(line)}
        amount={hasAmount ? difference(line.debit ?? 0, line.credit ?? 0) : null}
        amountCaption={`مانده ${amountText(line.runningBalance).text}`}
        separator={!isLast}
      />
    </CardSlice>
  );
}
