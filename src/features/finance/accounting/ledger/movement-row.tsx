/*
 * Draws one row of an account's ledger in the shared accounting table layout. The row's kind
 * selects one of two forms: an opening balance, split into debit or credit by its sign, or a
 * movement with its date, entry label, description and detail name. Both forms pass the balance to
 * the same line below the amounts.
 */
import { useRouter } from "expo-router";
import { memo } from "react";
import { View } from "react-native";
import type { GlLedgerRow } from "@/domain/accounting/ledger-records";
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { FINANCE_ROUTES } from "../../core/routes";
import { persianJalaliText } from "../books-period";
import { balanceSideLabel } from "../chart/account-labels";
import { AccountingRowText, AccountingTableRow, useTableAmount } from "../table/accounting-table";

/** A row of an account's ledger: the opening balance or a movement. A tap on a movement opens its journal entry. */
export const MovementRow = memo(function MovementRow({ row }: { row: GlLedgerRow }) {
  // The row object is the only prop, so memo skips the work when the list renders again with the
  // same object.
  return row.kind === "opening" ? <OpeningRow balance={row.balance} /> : <LineRow row={row} />;
});

/**
 * Puts a signed balance into one of two unsigned columns. A balance of -500 gives a debit of
 * max(-500, 0) = 0 and a credit of max(500, 0) = 500; the zero side is then drawn as "—".
 */
function OpeningRow({ balance }: { balance: FinanceMoneyValue }) {
  const amount = parseMoney(balance);
  return (
    <AccountingTableRow
      shaded
      debit={Math.max(amount, 0)}
      credit={Math.max(-amount, 0)}
      balance={<BalanceLine balance={balance} />}
    >
      <AccountingRowText className="font-medium text-[13px]">ماندهٔ از قبل</AccountingRowText>
    </AccountingTableRow>
  );
}

function LineRow({ row }: { row: GlLedgerRow }) {
  const router = useRouter();
  const { entryId, entryNumber, detailName, debit, credit, balance } = row;
  const date = persianJalaliText(row.jalaliDate);
  // The loose comparison covers both null and undefined, while an entry number of 0 would still be
  // shown.
  const entryLabel = entryNumber == null ? "سند" : `سند ${toPersianNumber(entryNumber)}`;
  // A description of spaces alone becomes an empty string, which is dropped from the visible text
  // and from the spoken label.
  const description = row.description?.trim();
  // Without an `entryId` there is no entry to open, so the row gets no press handler and its label
  // is muted instead of link-coloured.
  return (
    <AccountingTableRow
      debit={debit}
      credit={credit}
      balance={<BalanceLine balance={balance} />}
      onPress={entryId ? () => router.push(FINANCE_ROUTES.journalEntry(entryId)) : undefined}
      accessibilityLabel={[entryLabel, date, description].filter(Boolean).join("، ")}
      accessibilityHint="سند حسابداری را باز می‌کند"
    >
      <View className="flex-row-reverse flex-wrap gap-x-2">
        <AccountingRowText className="text-muted-foreground">{date}</AccountingRowText>
        <AccountingRowText className={entryId ? "font-medium text-link" : "text-muted-foreground"}>
          {entryLabel}
        </AccountingRowText>
      </View>
      {description ? (
        <AccountingRowText numberOfLines={2} className="text-[13px]">
          {toPersianNumber(description)}
        </AccountingRowText>
      ) : null}
      {detailName ? (
        <AccountingRowText className="text-muted-foreground">{toPersianNumber(detailName)}</AccountingRowText>
      ) : null}
    </AccountingTableRow>
  );
}

/** The account's balance after this row. */
function BalanceLine({ balance }: { balance: FinanceMoneyValue }) {
  const format = useTableAmount();
  // Zero belongs to neither side, so the word is left out and the trim below removes the space
  // that remains.
  const side = parseMoney(balance) === 0 ? "" : balanceSideLabel(balance);
  return (
    <AccountingRowText className="font-num text-muted-foreground">
      {`مانده ${format(balance)} ${side}`.trim()}
    </AccountingRowText>
  );
}
