/*
 * Renders a party's statement as a paged list, with the caller's header and the opening balance
 * above the lines. Whether the range has a bound changes the wording: with one, an empty list
 * suggests choosing another period; without one, it says nothing has been recorded yet. The rows
 * and the opening balance both come from the one statement query.
 */
import FileText from "lucide-react-native/icons/file-text";
import type { ReactNode } from "react";
import { View } from "react-native";
import { type FinanceMoneyValue, isMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { type DateRange, describeDateRange } from "@/domain/dates/ranges";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinancePagedList } from "../../kit/paged-list";
import { FinanceEmpty } from "../../kit/state-panels";
import type { usePartyStatementInRange } from "./statement";
import { PartyBalance, StatementLine } from "./statement-line";

type PartyStatementProps = {
  statement: ReturnType<typeof usePartyStatementInRange>;
  range: DateRange;
  /**
   * Comes from the caller, who can include more queries than the statement in it.
   */
  refresh: ReturnType<typeof useRefresh>;
  /** Scrolls with the lines. */
  header: ReactNode;
};

export function PartyStatement({ statement, range, refresh, header }: PartyStatementProps) {
  // Retrying reloads the statement alone, unlike `refresh`, because the statement is the query
  // whose state this list shows.
  const retry = useRefresh(statement);
  // One bound is enough: a range with a start and no end still counts as ranged.
  const isRanged = Boolean(range.from || range.to);
  return (
    <FinancePagedList
      query={statement}
      rows={statement.lines}
      keyOf={({ lineId }) => lineId}
      renderRow={(line, separator) => <StatementLine line={line} separator={separator} />}
      refresh={refresh}
      retry={retry}
      header={
        <>
          {header}
          <OpeningBalance value={statement.openingBalance} isRanged={isRanged} />
        </>
      }
      loading={<FinanceLoading rows={4} />}
      empty={
        isRanged ? (
          <FinanceEmpty
            icon={FileText}
            title="در این بازه گردشی نیست"
            description={`صورتحساب ${describeDateRange(range)} خالی است؛ بازهٔ دیگری را از «فیلتر» انتخاب کنید.`}
          />
        ) : (
          <FinanceEmpty
            icon={FileText}
            title="گردشی ثبت نشده"
            description="فاکتورها، دریافت‌ها و پرداخت‌های این شخص پس از ثبت در حسابداری اینجا دیده می‌شوند."
          />
        )
      }
    />
  );
}

/**
 * A zero is hidden for the whole history, where it says nothing, but shown for a period, where it
 * tells that the account was settled when the period began. A value that is not money is hidden in
 * both cases.
 */
function OpeningBalance({ value, isRanged }: { value: FinanceMoneyValue; isRanged: boolean }) {
  if (!isMoneyValue(value) || (!isRanged && parseMoney(value) === 0)) return null;
  return (
    <View className="mx-4 mb-2 flex-row-reverse items-center justify-between gap-3 rounded-2xl bg-surface-secondary px-4 py-2.5">
      <Text className="text-[13px] text-muted-foreground">
        {isRanged ? "مانده ابتدای دوره" : "مانده از قبل"}
      </Text>
      <PartyBalance value={value} />
    </View>
  );
}
