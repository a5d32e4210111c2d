import type { ActivityItem, ActivityKind } from "./recent-activity";

/** There is no filter for incomes: they are only listed under "همه" (all). */
export type ActivityFilter = "all" | "RECEIPT" | "PAYMENT" | "EXPENSE";

const KIND_LABELS: Record<ActivityKind, string> = {
  RECEIPT: "دریافت",
  PAYMENT: "پرداخت",
  EXPENSE: "هزینه",
  INCOME: "درآمد",
};

export const ACTIVITY_FILTER_OPTIONS: readonly { value: ActivityFilter; label: string }[] = [
  { value: "all", label: "همه" },
  { value: "RECEIPT", label: KIND_LABELS.RECEIPT },
  { value: "PAYMENT", label: KIND_LABELS.PAYMENT },
  { value: "EXPENSE", label: KIND_LABELS.EXPENSE },
];

export function filterActivity(items: readonly ActivityItem[], filter: ActivityFilter): ActivityItem[] {
  return items.filter(({ kind }) => filter === "all" || kind === filter);
}

export function activityKindLabel(kind: string): string | undefined {
  return Object.hasOwn(KIND_LABELS, kind) ? KIND_LABELS[kind as ActivityKind] : undefined;
}

/** Returns null for a posted document: only drafts and reversed documents show their status. */
export function activityStatusLabel(status: string): string | null {
  if (status === "DRAFT") return "پیش‌نویس";
  return status === "REVERSED" ? "برگشت‌خورده" : null;
}
