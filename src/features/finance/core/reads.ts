import {
  type QueryKey,
  type UseQueryResult,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useState } from "react";
import { isForbidden } from "@/core/http/reply";
import { FINANCE_PAGE_SIZE, type FinancePage, nextOffset } from "./paging";

type PagesOptions = {
  pageSize?: number;
  enabled?: boolean;
  /** What stays in sight while another list is on its way. */
  placeholderData?: <Shown>(previous: Shown | undefined) => Shown | undefined;
};

/** A list that is read page by page: its rows by their name, and what the first page tells of the whole list. */
export function usePages<Name extends string, Row, Page extends object>(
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
    // Colleagues take money too: whoever opens a list sees what is owed now.
    staleTime: 0,
    ...options,
  });
  const pages = query.data?.pages ?? [];
  const rows = pages.flatMap(({ items }) => items);
  const whole: Partial<Page> = pages[0] ?? {};
  return { ...whole, ...query, ...({ [name]: rows } as Record<Name, Row[]>), total: pages[0]?.total ?? 0 };
}

/** One record. Nothing is asked for while there is no id. */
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
 * The error of a query, where a refusal holds until the next answer: without data it would be forgotten as soon as the
 * query asks again, and what the user may not see would come and go.
 */
export function useLastingError(queryKey: QueryKey, { error, fetchStatus }: UseQueryResult) {
  const client = useQueryClient();
  const [last, setLast] = useState(() => client.getQueryState(queryKey)?.error ?? null);
  const isAnswered = fetchStatus === "idle";
  if (isAnswered && last !== error) setLast(error);
  return !isAnswered && isForbidden(last) ? last : error;
}
