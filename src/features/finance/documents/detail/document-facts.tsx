import { type Href, useRouter } from "expo-router";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { FINANCE_ROUTES } from "../../core/routes";
import { type DetailItem, DetailList } from "../../kit/detail-list";
import { FinanceSection } from "../../kit/section";

export type DocumentFact = Omit<DetailItem, "onPress"> & {
  /** The route to open when the fact is tapped. */
  path?: string;
};

/** The details of a document. Empty values in `facts` are skipped. */
export function DocumentFacts({
  facts,
}: {
  facts: readonly (DocumentFact | null | undefined | false | "")[];
}) {
  const router = useRouter();
  return (
    <FinanceSection title="مشخصات">
      <DetailList
        items={facts
          .filter((fact) => !!fact)
          .map(({ path, ...fact }) => ({
            ...fact,
            onPress: path ? () => router.push(path as Href) : undefined,
          }))}
      />
    </FinanceSection>
  );
}

/** Returns a link from a document to its journal entry, or null if it has none. */
export function journalEntryFact(
  entry: { id: string; number: number | null } | null | undefined,
): DocumentFact | null {
  if (!entry) return null;
  return {
    label: "سند حسابداری",
    value: entry.number ? `شمارهٔ ${toPersianNumber(entry.number)}` : "مشاهده",
    path: FINANCE_ROUTES.journalEntry(entry.id),
  };
}
