/*
 * Combines two sources on one screen: checkouts stored on this phone and payment attempts loaded
 * from the service. The tab only changes which attempts are requested; the unfinished checkouts
 * appear on both tabs. The ids of the loaded attempts are handed to the checkout cards so that a
 * payment is not listed twice. Refreshing covers both sources, while further pages concern the
 * attempts alone.
 */
import { useQuery } from "@tanstack/react-query";
import CircleCheck from "lucide-react-native/icons/circle-check";
import { useState } from "react";
import { View } from "react-native";
import { loadMore } from "@/core/load-more";
import { EmptyState } from "@/ui/list/empty-state";
import { useRefresh } from "@/ui/list/use-refresh";
import { SegmentedTabs } from "@/ui/segmented-tabs";
import { listMobileTerminalWorkflows } from "../context";
import { tm } from "../kit/messages";
import { TerminalFeedback } from "../kit/terminal-feedback";
import { TerminalPage, TerminalScreenHeader } from "../kit/terminal-page";
import { TerminalButton, TerminalSection } from "../kit/terminal-parts";
import { ANEW, useTerminalRequest } from "../kit/use-terminal-request";
import { isUnfinished } from "../service-context";
import { ServerAttemptRow } from "./server-attempt-row";
import { useTerminalAttempts } from "./use-terminal-attempts";
import { WorkflowCard } from "./workflow-card";

const TABS = [
  { value: "unresolved", label: "نیازمند پیگیری" },
  { value: "all", label: "همه دریافت‌ها" },
] as const;
/**
 * Derived from `TABS`, so a new tab also needs an entry in `EMPTY`, which is looked up by this
 * value.
 */
type Tab = (typeof TABS)[number]["value"];

const EMPTY = {
  unresolved: {
    title: "دریافتی نیاز به پیگیری ندارد",
    message: "برای دیدن سوابق، «همه دریافت‌ها» را انتخاب کنید.",
  },
  all: {
    title: "هنوز دریافتی ثبت نشده است",
    message: "دریافت‌های کارتخوان پس از پرداخت در این بخش نمایش داده می‌شوند.",
  },
};

/** Lists this phone's unfinished checkouts, and the service's payment attempts: only the unresolved ones, or all. */
export function PendingTerminals() {
  const { businessId } = useTerminalRequest();
  const [tab, setTab] = useState<Tab>("unresolved");
  // The flag is part of the query key, so each tab keeps its own pages and switching does not mix
  // the lists.
  const attemptQuery = useTerminalAttempts(tab === "unresolved");
  const workflowQuery = useQuery({
    queryKey: ["bank-terminals", businessId, "local-workflows"],
    queryFn: () => listMobileTerminalWorkflows(businessId ?? ""),
    ...ANEW,
    retry: false,
    enabled: businessId !== null,
  });
  const { isRefreshing, refresh } = useRefresh(workflowQuery, attemptQuery);

  // Holds the pages loaded so far. A payment on a later page can still appear in a checkout card
  // until that page is loaded.
  const attempts = attemptQuery.data?.pages.flatMap(({ items }) => items) ?? [];
  const workflows = (workflowQuery.data ?? []).filter(isUnfinished);
  // A disabled query without data also counts as pending, so without a business the screen shows
  // loading and not the empty message.
  const isLoading = attemptQuery.isPending || workflowQuery.isPending;
  // If both queries fail, only the attempts' error is shown; the retry button reloads both anyway.
  const error = attemptQuery.error ?? workflowQuery.error;
  // Both sources must have loaded without an error. With no attempts but one unfinished checkout,
  // the empty message stays hidden.
  const isEmpty = !isLoading && !error && attempts.length === 0 && workflows.length === 0;
  return (
    <View className="flex-1 bg-background">
      <TerminalScreenHeader title="پیگیری دریافت‌ها" />
      <View className="px-4 pt-3">
        <SegmentedTabs accessibilityLabel="دریافت‌ها" options={TABS} value={tab} onChange={setTab} />
      </View>
      <TerminalPage refreshing={isRefreshing} onRefresh={refresh}>
        <TerminalFeedback loading={isLoading} error={error} />
        {error ? <TerminalButton label="تلاش مجدد" onPress={refresh} /> : null}
        {workflows.map((workflow) => (
          <WorkflowCard
            key={workflow.id}
            workflow={workflow}
            serverAttemptIds={attempts.map(({ id }) => id)}
          />
        ))}
        {isEmpty ? <EmptyState icon={CircleCheck} {...EMPTY[tab]} /> : null}
        {attempts.length > 0 ? (
          <TerminalSection title="دریافت‌های ثبت‌شده">
            {attempts.map((attempt) => (
              <ServerAttemptRow key={attempt.id} attempt={attempt} />
            ))}
          </TerminalSection>
        ) : null}
        {attemptQuery.hasNextPage ? (
          <TerminalButton
            label={tm.loadMore}
            disabled={attemptQuery.isFetchingNextPage}
            onPress={() => loadMore(attemptQuery)}
          />
        ) : null}
      </TerminalPage>
    </View>
  );
}
