export type Pages = {
  hasNextPage: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

/** At the end of a list. A refresh that is still running goes first: cut short, it would leave the old rows. */
export function loadMore({ hasNextPage, isFetchingNextPage, fetchNextPage }: Pages) {
  if (hasNextPage && !isFetchingNextPage) void fetchNextPage({ cancelRefetch: false });
}
