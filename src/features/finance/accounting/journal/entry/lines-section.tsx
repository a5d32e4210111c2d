/*
 * Shows an entry's lines as a table of debits and credits, closed by a totals row and a statement
 * on whether the two sides match. The sums come from the lines it is given, not from a total
 * stored on the entry, so the table and its footer agree. Tapping a row leaves for the account of
 * that line.
 */
import { useRouter } from "expo-router";
import { useMemo } from "react";
import type { JournalLine } from "@/domain/accounting/ledger-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Text } from "@/ui/text";
import { glAccountHref } from "../../../core/routes";
import { FinanceCardGroup, FinanceSection } from "../../../kit/section";
import {
  AccountingRowText,
  AccountingTableHeader,
  AccountingTableRow,
  AccountingTotalsRow,
  LargestAmount,
  useTableAmount,
} from "../../table/accounting-table";
import { BalanceCheck } from "../../table/balance-check";
import { journalLineTotals } from "../journal-labels";

export function LinesSection({ lines }: { lines: readonly JournalLine[] }) {
  const format = useTableAmount();
  // Recomputed only when the `lines` array itself changes. The debit sum also serves as the
  // largest amount for the rows: in a balanced entry without negative amounts, no single debit or
  // credit exceeds it. `difference` is used only in the text for an unbalanced entry.
  const { debit, credit, difference, balanced } = useMemo(() => journalLineTotals(lines), [lines]);
  return (
    <FinanceSection title="ردیف‌ها" subtitle={`${toPersianNumber(lines.length)} ردیف`}>
      <FinanceCardGroup>
        <AccountingTableHeader title="حساب" />
        <LargestAmount value={debit}>
          {lines.map((line) => (
            <LineRow key={line.id} line={line} />
          ))}
        </LargestAmount>
        <AccountingTotalsRow
          debit={debit}
          credit={credit}
          footer={
            <BalanceCheck
              balanced={balanced}
              text={
                balanced
                  ? "سند تراز است: جمع بدهکار با جمع بستانکار برابر است."
                  : `سند تراز نیست: ${format(difference)} اختلاف.`
              }
            />
          }
        />
      </FinanceCardGroup>
    </FinanceSection>
  );
}

/**
 * Puts the account's code and name first, then the optional details and description on lines of
 * their own.
 */
function LineRow({ line }: { line: JournalLine }) {
  const router = useRouter();
  const { accountId, accountName, detailName, detail2Name, debit, credit } = line;
  const code = toPersianNumber(line.accountCode);
  // Both names are optional. "A" and "B" give "A · B", only the second gives "B", and neither
  // gives an empty string, which drops the line.
  const details = [detailName, detail2Name].filter(Boolean).join(" · ");
  // Trimmed so that a description of only spaces adds no empty line to the row.
  const description = line.description?.trim();
  return (
    <AccountingTableRow
      debit={debit}
      credit={credit}
      onPress={() => router.push(glAccountHref(accountId))}
      accessibilityLabel={`حساب ${accountName}، کد ${code}`}
      accessibilityHint="گردش این حساب را باز می‌کند"
    >
      <AccountingRowText numberOfLines={2} className="text-[13px] text-link">
        <Text className="font-num-bold text-[13px] leading-[20px] text-link">{code}</Text>
        {` ${accountName}`}
      </AccountingRowText>
      {details ? <AccountingRowText>{toPersianNumber(details)}</AccountingRowText> : null}
      {description ? (
        <AccountingRowText numberOfLines={2} className="text-muted-foreground">
          {toPersianNumber(description)}
        </AccountingRowText>
      ) : null}
    </AccountingTableRow>
  );
}
