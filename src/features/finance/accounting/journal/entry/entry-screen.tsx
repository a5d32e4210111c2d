import { useLocalSearchParams } from "expo-router";
import BookOpen from "lucide-react-native/icons/book-open";
import { View } from "react-native";
import { useRefresh } from "@/ui/list/use-refresh";
import { FINANCE_ROUTES } from "../../../core/routes";
import { FinanceBackHeader } from "../../../kit/back-header";
import { FinanceRecordPage } from "../../../kit/record-page";
import { useJournalEntry, useJournalExplanation } from "../api";
import { journalNumberLabel } from "../journal-labels";
import { EntrySummary } from "./entry-summary";
import { ExplanationCard } from "./explanation-card";
import { LinesSection } from "./lines-section";
import { SourceSection } from "./source-section";

/** One entry of the journal: what it says, where it comes from, and which accounts it moved. */
export function JournalEntryScreen() {
  const { entryId } = useLocalSearchParams<{ entryId: string }>();
  const query = useJournalEntry(entryId);
  const explanation = useJournalExplanation(entryId);
  const entry = query.data;
  const refresh = useRefresh(...(entry ? [query, explanation] : [query]));
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader
        title={entry ? journalNumberLabel(entry) : "سند حسابداری"}
        icon={BookOpen}
        fallbackHref={FINANCE_ROUTES.journal}
      />
      <FinanceRecordPage query={query} refresh={refresh}>
        {entry ? (
          <>
            <EntrySummary entry={entry} />
            <SourceSection entry={entry} />
            <ExplanationCard
              text={explanation.data}
              isPending={explanation.isPending}
              error={explanation.error}
              onRetry={explanation.refetch}
              isRetrying={explanation.isFetching}
            />
            <LinesSection lines={entry.lines} />
          </>
        ) : null}
      </FinanceRecordPage>
    </View>
  );
}
