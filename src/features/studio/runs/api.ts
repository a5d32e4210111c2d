import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { useMemo, useState } from "react";
import { useBusinessStore } from "@/core/session/business-store";
import { freshActiveRunIds, isStudioRunLive, type StudioRun, type StudioRunPage } from "@/domain/studio/run";
import { useIsWatched } from "@/ui/use-is-watched";
import { studioKeys } from "../query-keys";
import { fetchStudio } from "../requests";
import { readRun, readRunPage } from "./read-run";

const RUN_POLL_MS = 2500;
const LIST_POLL_MS = 3000;
const HISTORY_PAGE_SIZE = 24;

/** The keys contain the business id, so components that use them must rerender when the business changes. */
const useBusinessKeys = () => {
  useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  return studioKeys;
};

const fetchRunPage = async (query: string, fallback: string) =>
  fetchStudio(`/v0/assets/studio/runs?${query}`, { method: "GET" }, fallback, readRunPage);

/** Loads a run and polls it until it has ended. */
export function useStudioRun(runId: number | null | undefined, enabled = true) {
  const isWatched = useIsWatched();
  return useQuery({
    queryKey: useBusinessKeys().run(runId ?? 0),
    queryFn: () =>
      fetchStudio(
        `/v0/assets/studio/runs/${runId}`,
        { method: "GET" },
        "خطا در دریافت وضعیت اجرای استودیو",
        readRun,
      ),
    enabled: Boolean(runId) && enabled && isWatched,
    staleTime: 0,
    refetchInterval: ({ state }) =>
      isWatched && (!state.data?.status || isStudioRunLive(state.data.status)) && RUN_POLL_MS,
    refetchIntervalInBackground: false,
    refetchOnReconnect: true,
  });
}

/** Loads the recent runs, and remembers which of them this screen has shown in progress. */
export function useStudioRecentRuns() {
  const isWatched = useIsWatched();
  const { data, dataUpdatedAt, isLoading, refetch } = useQuery({
    queryKey: useBusinessKeys().recentRuns(),
    queryFn: async () => {
      const { items } = await fetchRunPage("take=20", "خطا در دریافت ساخت‌های اخیر");
      return { items, activeIds: freshActiveRunIds(items) };
    },
    enabled: isWatched,
    staleTime: 0,
    refetchInterval: ({ state }) => Boolean(state.data?.activeIds.length) && LIST_POLL_MS,
    refetchIntervalInBackground: false,
  });
  const [seen, setSeen] = useState<ReadonlySet<number>>(new Set());
  const activeIds = data?.activeIds ?? NONE;
  // Add the active runs to `seen` only once per reply. Otherwise, a run that `forget` has removed while it is in
  // progress would be added again on the next render.
  const [notedAt, setNotedAt] = useState(0);
  if (dataUpdatedAt !== notedAt) {
    setNotedAt(dataUpdatedAt);
    if (activeIds.some((id) => !seen.has(id))) setSeen(new Set([...seen, ...activeIds]));
  }

  return {
    ...useMemo(() => pickRecentRuns(data?.items ?? [], seen), [data, seen]),
    activeIds,
    isLoading,
    refetch,
    /** Call this when the user opens the run, so that it is no longer marked as new. */
    forget: (id: number) =>
      setSeen((current) => (current.has(id) ? new Set([...current].filter((one) => one !== id)) : current)),
  };
}

const NONE: number[] = [];

/**
 * Returns the runs to show. `seen` contains the ids of runs that the user saw in progress and has not opened since.
 * Those that have ended are also returned as `unseen`, to be marked as new. A run that failed, or ended without a
 * picture, is shown only if it is in `seen`.
 */
export function pickRecentRuns(items: readonly StudioRun[], seen: ReadonlySet<number>, now = Date.now()) {
  const active = new Set(freshActiveRunIds(items, now));
  const runs = items.filter(
    ({ id, status, latestOutputAsset }) =>
      active.has(id) ||
      (status === "COMPLETED" && Boolean(latestOutputAsset?.url)) ||
      (seen.has(id) && !isStudioRunLive(status)),
  );
  const unseen = new Set(runs.map(({ id }) => id).filter((id) => seen.has(id) && !active.has(id)));
  return { runs, unseen };
}

/** Every run of the business, page by page. */
export function useStudioRunHistory() {
  const isWatched = useIsWatched();
  const query = useInfiniteQuery({
    queryKey: useBusinessKeys().runHistory(),
    queryFn: ({ pageParam }) =>
      fetchRunPage(`take=${HISTORY_PAGE_SIZE}&skip=${pageParam}`, "خطا در دریافت ساخت‌ها"),
    initialPageParam: 0,
    getNextPageParam: ({ meta: { skip, take, total } }) => (skip + take < total ? skip + take : undefined),
    enabled: isWatched,
    staleTime: 0,
    refetchInterval: ({ state }) =>
      freshActiveRunIds(state.data?.pages.flatMap(({ items }) => items) ?? []).length > 0 && LIST_POLL_MS,
    refetchIntervalInBackground: false,
  });
  const runs = useMemo(() => uniqueRuns(query.data?.pages ?? []), [query.data]);
  return { ...query, runs, activeIds: freshActiveRunIds(runs) };
}

/** Removes duplicates. The same run can be on two pages, because a new run moves the others down. */
function uniqueRuns(pages: readonly StudioRunPage[]): StudioRun[] {
  const byId = new Map<number, StudioRun>();
  for (const run of pages.flatMap(({ items }) => items)) if (!byId.has(run.id)) byId.set(run.id, run);
  return [...byId.values()];
}

/** Earlier posts and stories. */
export function useStudioSocialRuns() {
  return useQuery({
    queryKey: useBusinessKeys().socialRuns(),
    queryFn: () => fetchRunPage("operationType=SOCIAL_CONTENT&take=30", "خطا در دریافت پروژه‌های قبلی"),
  });
}
