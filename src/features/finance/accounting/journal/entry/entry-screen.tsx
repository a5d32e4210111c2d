/*
 * Reads the entry id from the route and starts two queries with it, one for the entry and one for
 * its explanation. The record screen gets the entry's query and passes the loaded entry to the
 * sections. The explanation goes to its card as a whole query, so that card deals with its waiting
 * and failure itself.
 */
import { useLocalSearchParams } from "expo-router";
import BookOpen from "lucide-react-native/icons/book-open";
import { FINANCE_ROUTES } from "../../../core/routes";
import { FinanceRecordScreen } from "../../../kit/record-screen";
import { useJournalEntry, useJournalExplanation } from "../api";
import { journalNumberLabel } from "../journal-labels";
import { EntrySummary } from "./entry-summary";
import { ExplanationCard } from "./explanation-card";
import { LinesSection } from "./lines-section";
import { SourceSection } from "./source-section";

/** A journal entry with its source document, an explanation and its lines. */
export function JournalEntryScreen() {
  const { entryId } = useLocalSearchParams<{ entryId: string }>();
  const query = useJournalEntry(entryId);
  const explanation = useJournalExplanation(entryId);
  // Until the entry has data, the title is a general word and `others` is empty; the explanation
  // joins only afterwards.
  return (
    <FinanceRecordScreen
      query={query}
      others={query.data ? [explanation] : []}
      title={query.data ? journalNumberLabel(query.data) : "سند حسابداری"}
      icon={BookOpen}
      fallbackHref={FINANCE_ROUTES.journal}
    >
      {(entry) => (
        <>
          <EntrySummary entry={entry} />
          <SourceSection entry={entry} />
          <ExplanationCard explanation={explanation} />
          <LinesSection lines={entry.lines} />
        </>
      )}
    </FinanceRecordScreen>
  );
}
