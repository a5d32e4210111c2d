import type { AccountLedgerLine } from "@/domain/accounting/ledger-records";
import { parseMoney } from "@/domain/accounting/money-values";
import { usePriceFormatter } from "@/money/price-formatter";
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

/** The lines of one day lie in one card. */
export function LedgerLine({ line, isFirst, isLast }: LedgerLineProps) {
  const { formatPrice } = usePriceFormatter();
  const balance = parseMoney(line.runningBalance);
  return (
    <CardSlice isFirst={isFirst} isLast={isLast}>
      <FinanceListRow
        {...ledgerLineTexts(line)}
        amount={parseMoney(line.debit) - parseMoney(line.credit)}
        amountCaption={`مانده ${balance < 0 ? "−" : ""}${formatPrice(Math.abs(balance))}`}
        separator={!isLast}
      />
    </CardSlice>
  );
}
