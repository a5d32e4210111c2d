/*
 * Lists the parties behind the aging report, either for all buckets or for the selected one.
 * `partiesOf` turns the report's rows into a filtered and sorted list with a single `amount`
 * field, so the rows are drawn the same way in both cases. Pressing a party opens its own page,
 * and `onShowAll` asks the parent to drop the filter.
 */
import { useRouter } from "expo-router";
import Users from "lucide-react-native/icons/users";
import type { AgingBucketCode } from "@/domain/accounting/codes";
import { parseMoney } from "@/domain/accounting/money-values";
import type { AgingReport } from "@/domain/accounting/report-records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { FINANCE_ROUTES } from "../../core/routes";
import { FinanceListRow } from "../../kit/list-row";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { FinanceEmpty } from "../../kit/state-panels";
import { agingBuckets, partiesInBucket } from "./aging";
import type { AgingSideTexts } from "./aging-sides";

type AgingPartiesProps = {
  report: AgingReport;
  texts: AgingSideTexts;
  /** Shows only parties with an open amount in this bucket, or in any bucket if null. */
  bucket: AgingBucketCode | null;
  onShowAll: () => void;
};

export function AgingParties({ report, texts, bucket, onShowAll }: AgingPartiesProps) {
  const router = useRouter();
  const parties = partiesOf(report, bucket);
  // With no bucket selected, nothing matches and the title stays plain. The label comes from the
  // same function as the bucket rows, so both show the same text.
  const bucketLabel = agingBuckets(report.totals, report.columns).find(({ key }) => key === bucket)?.label;
  // `itemCount` covers the party's whole row, even when `amount` is that of one bucket, hence the
  // extra words in the subtitle. Without a filter, a party is marked overdue if its total exceeds
  // its `CURRENT` part: 500 against 300 is marked, 500 against 500 is not. The action to show all
  // stays available for an empty list, where the bucket's own row can no longer be pressed.
  return (
    <FinanceSection
      title={bucketLabel ? `اشخاص · ${bucketLabel}` : "اشخاص"}
      subtitle={`${toPersianNumber(parties.length)} شخص`}
      actionLabel="همه"
      onActionPress={bucket ? onShowAll : undefined}
    >
      {parties.length === 0 ? (
        <FinanceEmpty icon={Users} title="شخصی در این بازه نیست" description="بازهٔ دیگری را انتخاب کنید." />
      ) : (
        <FinanceCardGroup>
          {parties.map(({ key, partyId, displayName, itemCount, amount, CURRENT }, index) => (
            <FinanceListRow
              key={key}
              title={displayName}
              subtitle={`${bucket ? "از جمع " : ""}${toPersianNumber(itemCount)} قلم باز${
                !bucket && amount > parseMoney(CURRENT ?? 0) ? " · سررسیدگذشته" : ""
              }`}
              amount={amount}
              amountTone={texts.tone}
              amountLabel={texts.label}
              separator={index < parties.length - 1}
              onPress={() => router.push(FINANCE_ROUTES.party(partyId))}
              accessibilityLabel={`${displayName}، ${texts.label}`}
            />
          ))}
        </FinanceCardGroup>
      )}
    </FinanceSection>
  );
}

/** Returns the parties with an open amount, the largest amount first. */
function partiesOf({ rows }: AgingReport, bucket: AgingBucketCode | null) {
  // Already filtered and sorted by `partiesInBucket`; only the field name is aligned with the
  // unfiltered case.
  if (bucket) return partiesInBucket(rows, bucket).map((row) => ({ ...row, amount: row.bucketAmount }));
  // `map` creates a new array, so the sort does not reorder the rows held in the query cache.
  // Totals of 200, 0 and 900 become 900 and 200.
  return rows
    .map((row) => ({ ...row, amount: parseMoney(row.total) }))
    .filter(({ amount }) => amount > 0)
    .sort((a, b) => b.amount - a.amount);
}
