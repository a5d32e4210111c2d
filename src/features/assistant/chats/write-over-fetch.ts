import type { QueryClient, QueryKey } from "@tanstack/react-query";

/**
 * Changes cached data immediately. A fetch in progress would overwrite the change with older data, so it is cancelled
 * and the query is refetched.
 */
export function writeOverFetch<T>(
  queryClient: QueryClient,
  queryKey: QueryKey,
  change: (data: T | undefined) => T | undefined,
) {
  const wasFetching = queryClient.isFetching({ queryKey, exact: true }) > 0;
  void queryClient.cancelQueries({ queryKey, exact: true });
  const data = change(queryClient.getQueryData<T>(queryKey));
  if (data !== undefined) queryClient.setQueryData<T>(queryKey, data);
  if (wasFetching || data === undefined) void queryClient.invalidateQueries({ queryKey, exact: true });
}
