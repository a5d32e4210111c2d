import type { ReactNode } from "react";
import { FinanceLoading } from "./finance-loading";
import { FinanceError } from "./state-panels";

type FinanceQueryStateProps = {
  query: { isPending: boolean; error: unknown; refetch: () => unknown; isRefetching: boolean };
  /** Whether there is content to show. Once there is, neither a refetch nor its failure takes it away. */
  hasData: boolean;
  loading?: ReactNode;
  empty?: ReactNode;
  children?: ReactNode;
};

/** The content of a screen, or what stands in its place. */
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
