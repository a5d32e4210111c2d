import type { ComponentProps, ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRefresh } from "@/ui/list/use-refresh";
import { FinanceBackHeader } from "./back-header";
import { FinanceLoading } from "./finance-loading";
import { FinanceQueryState } from "./query-state";
import { FinanceRefreshControl } from "./refresh-control";

type Refetched = Parameters<typeof useRefresh>[number];

type FinanceRecordScreenProps<Shown> = ComponentProps<typeof FinanceBackHeader> & {
  query: Refetched & { isPending: boolean; error: unknown; data: Shown | undefined };
  /** Refreshed together with the record. */
  others?: readonly Refetched[];
  /** Rendered once the record has loaded. */
  children: (record: Shown) => ReactNode;
};

/** A screen that shows one record. */
export function FinanceRecordScreen<Shown>({
  query,
  others = [],
  children,
  ...header
}: FinanceRecordScreenProps<Shown>) {
  const { isRefreshing, refresh } = useRefresh(query, ...others);
  const { bottom } = useSafeAreaInsets();
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader {...header} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ gap: 20, paddingTop: 16, paddingBottom: bottom + 24 }}
        refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      >
        <FinanceQueryState
          query={{ ...query, refetch: refresh, isRefetching: isRefreshing }}
          hasData={query.data !== undefined}
          loading={<FinanceLoading variant="hero" />}
        >
          {query.data === undefined ? null : children(query.data)}
        </FinanceQueryState>
      </ScrollView>
    </View>
  );
}
