import { useState } from "react";

/** The user's own refresh of a screen: it ends when every query has answered, whether well or not. */
export function useRefresh(...queries: { refetch: () => Promise<unknown> }[]) {
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    await Promise.allSettled(queries.map((query) => query.refetch()));
    setIsRefreshing(false);
  };
  return { isRefreshing, refresh };
}
