/*
 * Lists the statement's sections with their accounts. The flat rows are grouped by section, and
 * each group is drawn as its own card, whose account rows lead to the ledger.
 */
import { useRouter } from "expo-router";
import type { FinancialStatementRow } from "@/domain/accounting/records";
import { glAccountHref } from "../../core/routes";
import { ReportStatementSection } from "../kit/report-statement-section";
import { groupStatement } from "../kit/statement";

/**
 * Titles by section key. A key that is not listed gives undefined, and the section then keeps the
 * title from its own heading row.
 */
const TITLES: Readonly<Partial<Record<string, string>>> = {
  sales: "فروش و درآمد",
  cogs: "بهای تمام‌شدهٔ کالای فروش‌رفته",
  operating: "هزینه‌های عملیاتی",
  other: "سایر درآمدها و هزینه‌ها",
};

type ProfitLossStatementProps = { rows: readonly FinancialStatementRow[]; period: string };

/** The accounts behind the figures. Pressing an account opens its ledger for the same period. */
export function ProfitLossStatement({ rows, period }: ProfitLossStatementProps) {
  const router = useRouter();
  // Only "other" disappears when it has no accounts; the remaining sections stay and show their
  // empty text.
  const sections = groupStatement(rows).sections.filter(
    ({ key, rows: own }) => key !== "other" || own.length > 0,
  );
  return sections.map((section) => (
    <ReportStatementSection
      key={section.key}
      section={section}
      title={TITLES[section.key]}
      onPressRow={(accountId) => router.push(glAccountHref(accountId, { period }))}
    />
  ));
}
