export type Pages = {
  hasNextPage: boolean;
  isFetching: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  errorUpdatedAt: number;
  fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

const REDRAWN_MS = 500;

export async function loadMore(pages: Pages) {
  const { hasNextPage, isFetching, isFetchingNextPage, fetchNextPage } = pages;
  if (!hasNextPage || isFetchingNextPage) return;
  // A list may call this again on any rerender, including the one that shows a failed load. Without this pause, the
  // failed load would be retried endlessly.
  if (pages.isFetchNextPageError && Date.now() - pages.errorUpdatedAt < REDRAWN_MS) return;
  // Let a running refresh finish first, because the old rows would stay if it were cancelled. While it runs,
  // `fetchNextPage` loads no page but only waits for the refresh.
  if (isFetching) await fetchNextPage({ cancelRefetch: false });
  await fetchNextPage({ cancelRefetch: false });
}
