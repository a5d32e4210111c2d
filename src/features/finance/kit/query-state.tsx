import type { ReactNode } from "react";
import { FinanceLoading } from "./finance-loading";
import { FinanceError } from "./state-panels";

type FinanceQueryStateProps = {
  query: { isPending: boolean; error: unknown; refetch: () => unknown; isRefetching: boolean };
  /** Whether there is content to show. If so, it stays visible during a refetch, and if the refetch fails. */
  hasData: boolean;
  loading?: ReactNode;
  empty?: ReactNode;
  children?: ReactNode;
};

/** The content of a screen, list or sheet, or its loading, error or empty state. */
export function FinanceQueryState({
  query: { isPending, error, refetch, isRefetching },
  hasData,
  loading = <FinanceLoading />,
  empty = null,
  children,
}: FinanceQueryStateProps) {
  if (hasData) return children;
  if (isPending) return loading;
  if (error) return <FinanceError error={error} onRetry={refetch} retrying={isRefetching} />;
  return empty;
}
