export type Pages = {
  hasNextPage: boolean;
  isFetching: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  errorUpdatedAt: number;
  fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

const REDRAWN_MS = 500;

/** At the end of a list. */
export async function loadMore(pages: Pages) {
  const { hasNextPage, isFetching, isFetchingNextPage, fetchNextPage } = pages;
  if (!hasNextPage || isFetchingNextPage) return;
  // A list that is drawn anew may ask again by itself. Where it only shows a failure, that would never end.
  if (pages.isFetchNextPageError && Date.now() - pages.errorUpdatedAt < REDRAWN_MS) return;
  // A refresh that is still running goes first: cut short, it would leave the old rows. Asking now only waits for it.
  if (isFetching) await fetchNextPage({ cancelRefetch: false });
  await fetchNextPage({ cancelRefetch: false });
}
