/*
 * Draws one account of the trial balance. The two amount columns hold the period's debits and
 * credits, while the line below them holds the closing balance, derived from the row's separate
 * closing columns. The same balance text is used on screen and in the spoken label.
 */
import { memo } from "react";
import type { TrialBalanceRow } from "@/domain/accounting/ledger-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { balanceSideLabel } from "../chart/account-labels";
import { AccountingRowText, AccountingTableRow, useTableAmount } from "../table/accounting-table";
import { trialRowBalance } from "./trial-balance-rows";

type TrialRowProps = { row: TrialBalanceRow; onPress: (accountId: string) => void };

/** An account with its debits and credits in the period, and its closing balance. */
export const TrialRow = memo(function TrialRow({ row, onPress }: TrialRowProps) {
  const format = useTableAmount();
  const { accountId, name, detailName, periodDebit, periodCredit } = row;
  const code = toPersianNumber(row.code);
  const balance = trialRowBalance(row);
  const side = balanceSideLabel(balance);
  // A zero balance shows the side label alone, since the formatter would only add a "—". With a
  // closing debit of 300 and credit of 500 the balance is -200, and the side label tells which
  // side it is on.
  const balanceText = balance === 0 ? side : `مانده ${format(balance)} ${side}`;
  return (
    <AccountingTableRow
      debit={periodDebit}
      credit={periodCredit}
      onPress={() => onPress(accountId)}
      accessibilityLabel={`${name}، کد ${code}، ${balanceText}`}
      accessibilityHint="گردش این حساب را باز می‌کند"
      balance={
        <AccountingRowText className={cn("font-num", balance === 0 && "text-muted-foreground")}>
          {balanceText}
        </AccountingRowText>
      }
    >
      <AccountingRowText numberOfLines={2} className="text-[13px]">
        <Text className="font-num-bold text-[13px] leading-[20px]">{code}</Text>
        {` ${name}`}
      </AccountingRowText>
      {detailName ? (
        <AccountingRowText className="text-muted-foreground">{toPersianNumber(detailName)}</AccountingRowText>
      ) : null}
    </AccountingTableRow>
  );
});
