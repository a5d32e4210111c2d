/*
 * Frames a report screen: the header and optional toolbar stay in place above a scroll view that
 * holds the report. Pulling the scroll view down runs the caller's `onRefresh` through
 * `useRefresh`, whose flag drives the refresh indicator.
 */
import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { IconComponent } from "@/ui/icon";
import { useRefresh } from "@/ui/list/use-refresh";
import { FINANCE_ROUTES } from "../../core/routes";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceRefreshControl } from "../../kit/refresh-control";

type ReportScaffoldProps = {
  title: string;
  icon: IconComponent;
  /** Stays in place while the report scrolls. */
  toolbar?: ReactNode;
  /**
   * Must settle once the new data has arrived, since it is handed to `useRefresh` as the refetch.
   */
  onRefresh: () => Promise<unknown>;
  children: ReactNode;
};

/** The frame of a report screen: header, toolbar and scrolling content. */
export function ReportScaffold({ title, icon, toolbar, onRefresh, children }: ReportScaffoldProps) {
  // Added to the bottom padding so that the last card can scroll clear of the system area: an
  // inset of 34 gives 58.
  const { bottom } = useSafeAreaInsets();
  const { isRefreshing, refresh } = useRefresh({ refetch: onRefresh });
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title={title} icon={icon} fallbackHref={FINANCE_ROUTES.reports} />
      {toolbar}
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ gap: 20, paddingTop: 16, paddingBottom: bottom + 24 }}
        refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      >
        {children}
      </ScrollView>
    </View>
  );
}
