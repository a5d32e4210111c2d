import ChartColumn from "lucide-react-native/icons/chart-column";
import type { ComponentProps, ReactNode } from "react";
import { View } from "react-native";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinanceInlineRetry, hasFailed } from "../../kit/inline-retry";
import { FinanceQueryState } from "../../kit/query-state";
import { FinanceEmpty } from "../../kit/state-panels";
import { isReportUnavailable } from "../report-unavailable";

type ReportQuery = {
  isPending: boolean;
  error: unknown;
  isRefetching: boolean;
  /** True while a new report loads and the old one, with other filters, is still shown. */
  isPlaceholderData: boolean;
  refetch: () => Promise<unknown>;
};

type ReportQueryStateProps = {
  query: ReportQuery;
  hasData: boolean;
  loading?: ReactNode;
  children?: ReactNode;
};

/** The report, or its loading or error state. */
export function ReportQueryState({
  query,
  hasData,
  loading = <FinanceLoading variant="hero" />,
  children,
}: ReportQueryStateProps) {
  if (!hasData && isReportUnavailable(query.error)) return <ReportUnavailable />;
  return (
    <FinanceQueryState query={query} hasData={hasData} loading={loading}>
      <ReportBody isStale={query.isPlaceholderData}>{children}</ReportBody>
    </FinanceQueryState>
  );
}

type ReportBlockProps = {
  query: ComponentProps<typeof FinanceInlineRetry>["query"] &
    Parameters<typeof hasFailed>[0] & { isPlaceholderData: boolean };
  failedText: string;
  children: ReactNode;
};

/** A part of a report that loads, fails and retries separately from the rest. */
export function ReportBlock({ query, failedText, children }: ReportBlockProps) {
  if (query.data) return <ReportBody isStale={query.isPlaceholderData}>{children}</ReportBody>;
  if (!hasFailed(query)) return <FinanceLoading rows={3} />;
  return <FinanceInlineRetry query={query} message={failedText} className="mx-4" />;
}

/** Dims the old report's figures until the new ones have loaded. */
function ReportBody({ isStale, children }: { isStale: boolean; children: ReactNode }) {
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
