import type { ReactNode } from "react";
import { ActivityIndicator } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";
import { FinanceQueryState } from "./query-state";

type SheetListStateProps = {
  query: { error: unknown; refetch: () => unknown; isRefetching: boolean };
  hasRows: boolean;
  isLoading: boolean;
  empty: ReactNode;
  /** The list itself. */
  children: ReactNode;
};

/** The list of a picker, or what stands in its place. */
export function SheetListState({ query, hasRows, isLoading, empty, children }: SheetListStateProps) {
  const { colors } = useTheme();
  return (
    <FinanceQueryState
      isPending={isLoading && !query.error}
      error={query.error}
      hasData={hasRows}
      onRetry={query.refetch}
      retrying={query.isRefetching}
      loading={<ActivityIndicator color={colors.accent} style={{ paddingVertical: 40 }} />}
      empty={empty}
    >
      {children}
    </FinanceQueryState>
  );
}
