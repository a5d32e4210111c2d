import type { ReactNode } from "react";
import { FinanceLoading } from "./finance-loading";
import { FinanceError } from "./state-panels";

type FinanceQueryStateProps = {
  isPending: boolean;
  error?: unknown;
  /** Whether there is content to show. Once there is, neither a refetch nor its failure takes it away. */
  hasData: boolean;
  onRetry?: () => void;
  retrying?: boolean;
  loading?: ReactNode;
  empty?: ReactNode;
  children?: ReactNode;
};

/** The content of a screen, or what stands in its place. */
export function FinanceQueryState({
  isPending,
  error,
  hasData,
  onRetry,
  retrying,
  loading = <FinanceLoading />,
  empty = null,
  children,
}: FinanceQueryStateProps) {
  if (hasData) return children;
  if (isPending) return loading;
  if (error) return <FinanceError error={error} onRetry={onRetry} retrying={retrying} />;
  return empty;
}
