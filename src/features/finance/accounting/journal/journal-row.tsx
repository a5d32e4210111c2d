/*
 * Draws one entry of the journal list: a title, its number and date, chips for source and status,
 * and the total. The labels come from the same functions as on the entry screen. The screen
 * reader's label joins number, date, title and source into one phrase.
 */
import { memo } from "react";
import { View } from "react-native";
import type { JournalEntrySummary } from "@/domain/accounting/ledger-records";
import { formatJalaliShort, toPersianNumber } from "@/domain/dates/finance-labels";
import { FinanceListRow } from "../../kit/list-row";
import { AccountingTagChip, JournalStatusChip } from "../chips";
import { journalNumberLabel, journalSourceLabel } from "./journal-labels";

type JournalRowProps = {
  entry: JournalEntrySummary;
  /**
   * Takes the id, so the list can hand the same function to every row.
   */
  onPress: (entryId: string) => void;
  separator: boolean;
};

/**
 * `memo` skips rows whose props are unchanged. This works only while `onPress` keeps its identity
 * between renders.
 */
export const JournalRow = memo(function JournalRow({ entry, onPress, separator }: JournalRowProps) {
  const { id, status, displayStatus, totalDebit } = entry;
  const number = journalNumberLabel(entry);
  // Without a description the number moves up into the title, and the subtitle still repeats it.
  const title = entry.description?.trim() || number;
  const date = formatJalaliShort(entry.effectiveDate);
  const source = journalSourceLabel(entry);
  return (
    <FinanceListRow
      title={toPersianNumber(title)}
      subtitle={`${number} · ${date}`}
      meta={
        <View className="mt-1 max-w-full flex-row-reverse flex-wrap gap-1.5">
          <AccountingTagChip label={source} />
          <JournalStatusChip status={status} displayStatus={displayStatus} />
        </View>
      }
      amount={totalDebit}
      amountTone="plain"
      separator={separator}
      onPress={() => onPress(id)}
      accessibilityLabel={[number, date, title, source].join("، ")}
    />
  );
});
