/*
 * Lists approval requests by status, with one tab for each status. The selected tab lives in the
 * finance filters; it is parsed into a status, which picks the query, the empty text and the
 * identity of the list. The approver count is read in the screen and shared: the pending tab shows
 * its number, and the list uses it to explain why a user sees only their own requests. Pressing a
 * row opens that request's screen.
 */
import { useRouter } from "expo-router";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { useCallback } from "react";
import { View } from "react-native";
import type { ApprovalStatus } from "@/domain/accounting/records";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES } from "../../core/routes";
import { useFinanceFilters } from "../../core/use-finance-filters";
import { APPROVAL_TABS, APPROVER_EXPLANATION, parseApprovalTab } from "../../documents/approval-texts";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceLoading } from "../../kit/finance-loading";
import { Notice } from "../../kit/notice";
import { FinancePagedList } from "../../kit/paged-list";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import { FinanceEmpty } from "../../kit/state-panels";
import { countOf } from "../list-summary";
import { useApprovalCount, useApprovals } from "./api";
import { ApprovalRow } from "./approval-row";

/**
 * Without another choice, the screen opens on the requests that still wait for a decision.
 */
const DEFAULTS = { status: "PENDING" };
/**
 * The status is chosen with the tabs, so it must not count as an active filter.
 */
const UNCOUNTED = ["status"];

export function ApprovalsScreen() {
  const { filters, setFilter } = useFinanceFilters(DEFAULTS, { uncounted: UNCOUNTED });
  // The filter holds a plain string. Everything below uses the parsed value, so the tabs, the
  // query and the `EMPTY` lookup agree on one status.
  const status = parseApprovalTab(filters.status);
  const count = useApprovalCount();
  // Only the pending tab can carry a number, and a count of 0 becomes undefined rather than a
  // zero. The `key` on the list remounts it when the tab changes, so no local state from one
  // status carries over to the next.
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="درخواست‌های تأیید" icon={ShieldCheck} />
      <View className="px-4 py-3">
        <SegmentedTabs
          options={APPROVAL_TABS.map((tab) => ({
            ...tab,
            count: tab.value === "PENDING" && count.pending > 0 ? count.pending : undefined,
          }))}
          value={status}
          onChange={(value) => setFilter("status", value)}
          accessibilityLabel="وضعیت درخواست"
        />
      </View>
      <ApprovalList key={status} status={status} count={count} />
    </View>
  );
}

type ApprovalListProps = { status: ApprovalStatus; count: ReturnType<typeof useApprovalCount> };

function ApprovalList({ status, count }: ApprovalListProps) {
  const router = useRouter();
  const list = useApprovals({ status });
  // Refreshes the count together with the list, because the tab number and the notice depend on
  // it.
  const refresh = useRefresh(list, count);
  // Kept stable across renders so that the memoized rows can skip rendering when their request has
  // not changed.
  const open = useCallback((id: string) => router.push(FINANCE_ROUTES.approval(id)), [router]);
  const { approvals, total } = list;
  // True only when both answers are known. While the count or the list is loading, or after either
  // failed to load, the notice would be a guess, so it stays hidden.
  const seesOwnOnly = count.isSuccess && !count.canApprove && !list.isPending && !list.isLoadingError;
  return (
    <FinancePagedList
      query={list}
      rows={approvals}
      keyOf={({ id }) => id}
      renderRow={(request, separator) => (
        <ApprovalRow request={request} onPress={open} separator={separator} />
      )}
      refresh={refresh}
      header={
        <View className="gap-2 px-4 pb-2">
          {seesOwnOnly ? <Notice text={`فقط درخواست‌های خودتان را می‌بینید. ${APPROVER_EXPLANATION}`} /> : null}
          {approvals.length > 0 ? (
            <Text className="px-1 text-[12px] text-muted-foreground">
              {countOf(approvals.length, total, "درخواست")}
            </Text>
          ) : null}
        </View>
      }
      loading={<FinanceLoading rows={5} />}
      empty={<FinanceEmpty icon={ShieldCheck} {...EMPTY[status]} />}
    />
  );
}

/**
 * Has a text for each status, so the lookup by the current tab cannot come back empty.
 */
const EMPTY: Record<ApprovalStatus, { title: string; description: string }> = {
  PENDING: {
    title: "درخواستی در انتظار تأیید نیست",
    description: "پرداخت، انتقال یا هزینه‌ای که از سقف تأیید بیشتر باشد اینجا می‌آید.",
  },
  APPROVED: {
    title: "هنوز درخواستی تأیید نشده",
    description: "درخواست‌های تأییدشده و سندی که ثبت کردند اینجا می‌مانند.",
  },
  REJECTED: {
    title: "درخواست ردشده‌ای نیست",
    description: "درخواست‌هایی که رد یا پس گرفته شوند با علتشان اینجا می‌آیند.",
  },
};
