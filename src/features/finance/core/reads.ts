import {
  type QueryKey,
  type UseQueryResult,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useState } from "react";
import { isForbidden } from "@/core/http/reply";
import { withoutRepeats } from "@/core/without-repeats";
import { FINANCE_PAGE_SIZE, type FinancePage, nextOffset } from "./paging";

type PagesOptions = {
  pageSize?: number;
  enabled?: boolean;
  /** Returns the data to show while the list for a new query key loads. `previous` is the data shown before. */
  placeholderData?: <Shown>(previous: Shown | undefined) => Shown | undefined;
};

/**
 * Loads a list page by page. The result has all loaded rows in the property called `name`, and the first page's fields
 * about the whole list, such as totals.
 */
export function usePages<Name extends string, Row extends { id: unknown }, Page extends object>(
  name: Name,
  queryKey: QueryKey,
  read: (window: { limit: number; offset: number }) => Promise<FinancePage<Row> & Page>,
  { pageSize = FINANCE_PAGE_SIZE, ...options }: PagesOptions = {},
) {
  const query = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam: offset }) => read({ limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, all) => nextOffset(last, all, ({ items }) => items.length),
    // Refetch whenever a list is opened, because colleagues may have recorded something in the meantime.
    staleTime: 0,
    ...options,
  });
  const pages = query.data?.pages ?? [];
  const loaded = pages.flatMap(({ items }) => items);
  const rows = withoutRepeats(loaded, ({ id }) => id);
  const whole: Partial<Page> = pages[0] ?? {};
  return { ...whole, ...query, ...({ [name]: rows } as Record<Name, Row[]>), total: pages[0]?.total ?? 0 };
}

/** Loads one record. Sends no request while there is no id. */
export function useRecord<Shown>(
  recordId: string | null | undefined,
  keyOf: (id: string) => QueryKey,
  get: (id: string) => Promise<Shown>,
  options: { staleTime?: number } = {},
) {
  const id = recordId ?? "";
  return useQuery({
    queryKey: keyOf(id),
    queryFn: () => get(id),
    enabled: id !== "",
    staleTime: 0,
    ...options,
  });
}

/**
 * Returns the error of a query, and keeps a missing-permission error during a refetch. TanStack Query clears the error
 * of a query without data as soon as it refetches, so sections hidden from this user would appear for a moment.
 */
export function useLastingError(queryKey: QueryKey, { error, fetchStatus }: UseQueryResult) {
  const client = useQueryClient();
  const [last, setLast] = useState(() => client.getQueryState(queryKey)?.error ?? null);
  const isAnswered = fetchStatus === "idle";
  if (isAnswered && last !== error) setLast(error);
  return !isAnswered && isForbidden(last) ? last : error;
}
