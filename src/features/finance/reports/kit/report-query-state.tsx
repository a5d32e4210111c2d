import ChartColumn from "lucide-react-native/icons/chart-column";
import type { ReactNode } from "react";
import { View } from "react-native";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinanceQueryState } from "../../kit/query-state";
import { FinanceEmpty } from "../../kit/state-panels";
import { isReportUnavailable } from "../report-unavailable";

type ReportQuery = {
  isPending: boolean;
  error: unknown;
  isRefetching: boolean;
  /** What is shown belongs to the period before, until the new report is there. */
  isPlaceholderData: boolean;
  refetch: () => Promise<unknown>;
};

type ReportQueryStateProps = {
  query: ReportQuery;
  hasData: boolean;
  loading?: ReactNode;
  empty?: ReactNode;
  children?: ReactNode;
};

/** The report, or what stands in its place. */
export function ReportQueryState({
  query,
  hasData,
  loading = <FinanceLoading variant="hero" />,
  empty,
  children,
}: ReportQueryStateProps) {
  if (!hasData && isReportUnavailable(query.error)) return <ReportUnavailable />;
  return (
    <FinanceQueryState
      isPending={query.isPending}
      error={query.error}
      hasData={hasData}
      onRetry={query.refetch}
      retrying={query.isRefetching}
      loading={loading}
      empty={empty}
    >
      <ReportBody isStale={query.isPlaceholderData}>{children}</ReportBody>
    </FinanceQueryState>
  );
}

/** Figures of another period are pale until their successors arrive. */
export function ReportBody({ isStale, children }: { isStale: boolean; children: ReactNode }) {
  return <View style={isStale ? STALE : FRESH}>{children}</View>;
}

function ReportUnavailable() {
  return (
    <FinanceEmpty
      icon={ChartColumn}
      title="این گزارش در دسترس نیست"
      description="سرور فروشگاه هنوز این گزارش را ندارد. بعد از به‌روزرسانی سرور اینجا نمایش داده می‌شود."
    />
  );
}

const FRESH = { gap: 20 };
const STALE = { gap: 20, opacity: 0.6 };
