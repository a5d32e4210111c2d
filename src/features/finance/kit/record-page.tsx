import type { ReactNode } from "react";
import { ScrollView } from "react-native";
import { FinanceLoading } from "./finance-loading";
import { FinanceQueryState } from "./query-state";
import { FinanceRefreshControl } from "./refresh-control";

type FinanceRecordPageProps = {
  query: { isPending: boolean; error: unknown; data: unknown };
  refresh: { isRefreshing: boolean; refresh: () => void };
  /** Drawn once the record is there. */
  children: ReactNode;
};

/** The body of a screen that shows one record. */
export function FinanceRecordPage({
  query,
  refresh: { isRefreshing, refresh },
  children,
}: FinanceRecordPageProps) {
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      contentContainerStyle={BODY}
      refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    >
      <FinanceQueryState
        isPending={query.isPending}
        error={query.error}
        hasData={query.data !== undefined}
        onRetry={refresh}
        retrying={isRefreshing}
        loading={<FinanceLoading variant="hero" />}
      >
        {children}
      </FinanceQueryState>
    </ScrollView>
  );
}

const BODY = { paddingTop: 16, paddingBottom: 40, gap: 20 };
