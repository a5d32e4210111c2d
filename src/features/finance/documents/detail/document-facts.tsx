import { type Href, useRouter } from "expo-router";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { FINANCE_ROUTES } from "../../core/routes";
import { type DetailItem, DetailList } from "../../kit/detail-list";
import { FinanceSection } from "../../kit/section";

export type DocumentFact = Omit<DetailItem, "onPress"> & {
  /** The screen that the fact leads to. */
  path?: string;
};

/** The particulars of a document. Facts that it lacks may stand in the list as nothing. */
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

/** The way from a document to its entry in the books. */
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
