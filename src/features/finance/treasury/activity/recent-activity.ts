/*
 * Converts vouchers and expense documents into one common item shape, merges them by date and
 * groups them by day. The merge sorts and cuts the list, and the grouping then relies on that
 * order for its days. Dates that cannot be read are tolerated throughout: such items sort as the
 * oldest and end in a group of their own.
 */
import { TREASURY_METHOD_LABELS } from "@/domain/accounting/codes";
import type { ExpenseDocument, TreasuryVoucher, VoucherLine } from "@/domain/accounting/document-records";
import type { MoneyValue } from "@/domain/accounting/records";
import { type DateLike, toDate, toIsoDay, toPersianNumber } from "@/domain/dates/finance-labels";
import { dayLabel, todayIso } from "@/domain/dates/jalali";

export type ActivityKind = TreasuryVoucher["direction"] | ExpenseDocument["kind"];

/** A receipt, payment, expense or income, as one line of the feed. */
export interface ActivityItem {
  /**
   * The source and the id together, such as `voucher:7`, so that a voucher and an expense with the
   * same id remain two different rows.
   */
  key: string;
  source: "voucher" | "expense";
  id: string;
  kind: ActivityKind;
  partyId: string | null;
  title: string;
  subtitle: string;
  amount: MoneyValue;
  flow: "in" | "out";
  effectiveDate: string;
  createdAt: string;
  status: string;
  number: number | string;
}

export interface ActivityDayGroup {
  /** The day in Tehran, or "unknown". */
  key: string;
  label: string;
  items: ActivityItem[];
}

const UNKNOWN_DAY = "unknown";

export function voucherToActivity(voucher: TreasuryVoucher): ActivityItem {
  const { id, direction, directionLabel, party, description } = voucher;
  return {
    key: `voucher:${id}`,
    source: "voucher",
    id,
    kind: direction,
    partyId: party?.id ?? null,
    title: party?.displayName ?? toPersianNumber(description ?? directionLabel),
    subtitle: joined(
      directionLabel,
      voucher.methodsSummary || (voucher.lines ?? []).map(methodOf).join("، "),
    ),
    amount: voucher.total,
    flow: direction === "RECEIPT" ? "in" : "out",
    ...stampOf(voucher),
  };
}

export function expenseToActivity(expense: ExpenseDocument): ActivityItem {
  const { id, kind, kindLabel, party, description, accountsSummary } = expense;
  // An expense on credit shows the word for credit in place of an account name.
  const paidFrom = expense.isCredit ? "نسیه" : expense.paidFromAccount?.name;
  return {
    key: `expense:${id}`,
    source: "expense",
    id,
    kind,
    partyId: party?.id ?? null,
    title: toPersianNumber(description || accountsSummary || kindLabel),
    // Without a description, `accountsSummary` is already the title.
    subtitle: joined(kindLabel, description ? accountsSummary : "", paidFrom),
    amount: expense.total,
    flow: kind === "INCOME" ? "in" : "out",
    ...stampOf(expense),
  };
}

const stampOf = ({ effectiveDate, createdAt, status, number }: TreasuryVoucher | ExpenseDocument) => ({
  effectiveDate,
  createdAt,
  status,
  number,
});

const methodOf = (line: VoucherLine) => line.methodLabel || TREASURY_METHOD_LABELS[line.method] || "";

/**
 * Drops missing and blank parts, so no separator is left dangling: "a", "" and "b" give "a · b".
 */
const joined = (...parts: (string | null | undefined)[]) => parts.filter((part) => part?.trim()).join(" · ");

/** Returns both lists as one, newest date first. Within a date, the document recorded last comes first. */
export function mergeActivity(
  vouchers: readonly TreasuryVoucher[],
  expenses: readonly ExpenseDocument[],
  limit?: number,
): ActivityItem[] {
  // The spread makes a new array, so sorting leaves the arguments alone. `createdAt` counts only
  // when the effective dates are equal, that is, when their difference is 0. Without a `limit`,
  // `slice` keeps everything.
  return [...vouchers.map(voucherToActivity), ...expenses.map(expenseToActivity)]
    .sort(
      (a, b) =>
        timeOf(b.effectiveDate) - timeOf(a.effectiveDate) || timeOf(b.createdAt) - timeOf(a.createdAt),
    )
    .slice(0, limit);
}

/**
 * An unreadable date counts as time 0, in 1970, because a NaN would break the comparison.
 */
const timeOf = (date: DateLike) => toDate(date)?.getTime() ?? 0;

export function activityDayLabel(date: DateLike, now: Date = new Date()): string {
  const instant = toDate(date);
  return instant ? dayLabel(toIsoDay(instant), todayIso(now)) : "";
}

export function groupActivityByDay(
  items: readonly ActivityItem[],
  now: Date = new Date(),
): ActivityDayGroup[] {
  // A Map keeps the order of insertion, so the days appear in the order of their first items.
  // Items of one day need not be adjacent: Tuesday, Monday, Tuesday gives two groups, with two
  // items under Tuesday.
  const groups = new Map<string, ActivityDayGroup>();
  for (const item of items) {
    const date = toDate(item.effectiveDate);
    const key = date ? toIsoDay(date) : UNKNOWN_DAY;
    const group = groups.get(key);
    if (group) group.items.push(item);
    else groups.set(key, { key, label: date ? activityDayLabel(date, now) : "بدون تاریخ", items: [item] });
  }
  const undated = groups.get(UNKNOWN_DAY);
  // Moves the undated group to the end, wherever its first item stood. If there is none, `undated`
  // is undefined and the filter removes nothing.
  const dated = [...groups.values()].filter((group) => group !== undated);
  return undated ? [...dated, undated] : dated;
}
