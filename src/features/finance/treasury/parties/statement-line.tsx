/*
 * Draws one line of a party's statement: a title, the date with a note on the entry's status, the
 * amount on its debit or credit side, and the balance after it. `PartyBalance` is shared with the
 * opening balance above the list, so both are worded and colored alike.
 */
import { memo, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { entryStatusNote } from "@/domain/accounting/document-status";
import type { PartyStatementLine } from "@/domain/accounting/ledger-records";
import {
  type FinanceMoneyValue,
  parseMoney,
  partyBalanceLabel,
  partyBalanceTone,
} from "@/domain/accounting/money-values";
import { formatJalaliShort, toPersianNumber } from "@/domain/dates/finance-labels";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { RowAmount } from "../../kit/list-row";

type StatementLineProps = { line: PartyStatementLine; separator: boolean };

export const StatementLine = memo(function StatementLine({ line, separator }: StatementLineProps) {
  const { effectiveDate, entryStatus, debit, credit, balance } = line;
  // The sign is ignored so that a negative debit, such as -500, still shows on the debit side. A
  // zero or unreadable debit falls to the credit side.
  const isDebit = Math.abs(parseMoney(debit)) > 0;
  // Either part may be empty; the filter below drops it, so no stray separator dot is left.
  const meta = [formatJalaliShort(effectiveDate), entryStatusNote(entryStatus, "ثبت‌نشده")];
  return (
    <View
      className={cn("flex-row-reverse items-center gap-3 px-3 py-3", separator && "border-separator")}
      style={separator && HAIRLINE}
    >
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-num-medium">
          {statementLineTitle(line)}
        </Text>
        <Text className="text-[12px] text-muted-foreground">{meta.filter(Boolean).join(" · ")}</Text>
      </View>
      <View className="items-start">
        <LabelledAmount label={isDebit ? "بدهکار" : "بستانکار"}>
          <RowAmount value={isDebit ? debit : credit} tone="plain" />
        </LabelledAmount>
        <LabelledAmount label="مانده">
          <PartyBalance value={balance} />
        </LabelledAmount>
      </View>
    </View>
  );
});

/**
 * Takes the first text that is not empty: description, role title, then entry number. With a
 * description of spaces, no role title and entry number 12, the title is "سند ۱۲". `||` is needed
 * here, as `??` would keep the empty string left by `trim`.
 */
export function statementLineTitle({
  description,
  roleTitle,
  entryNumber,
}: Pick<PartyStatementLine, "description" | "roleTitle" | "entryNumber">): string {
  const numbered = entryNumber ? `سند ${toPersianNumber(entryNumber)}` : "سند حسابداری";
  return toPersianNumber(description?.trim() || roleTitle || numbered);
}

function LabelledAmount({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View className="flex-row-reverse items-baseline gap-1.5">
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      {children}
    </View>
  );
}

/** A party's balance in small type, labelled as owed to the shop, owed by the shop, or settled. */
export function PartyBalance({ value }: { value: FinanceMoneyValue }) {
  return (
    <RowAmount
      value={value}
      tone={partyBalanceTone(value)}
      label={partyBalanceLabel(value)}
      size="sm"
      weight="regular"
    />
  );
}

/**
 * The thinnest line the screen can draw. The width is set here and the color by the
 * `border-separator` class, so a separator needs both.
 */
const HAIRLINE = { borderBottomWidth: StyleSheet.hairlineWidth };
