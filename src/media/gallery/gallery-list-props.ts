import { loadMore } from "@/core/load-more";
import { useListRefresh } from "@/ui/list/list-states";
import type { useBusinessGalleryList } from "./api";

/** How a grid of pictures loads and refreshes its pages. */
export function useGalleryListProps(list: ReturnType<typeof useBusinessGalleryList>) {
  const { isRefreshing, refresh } = useListRefresh(list.refetch);
  return {
    isLoading: list.isLoading,
    isLoadingMore: list.isFetchingNextPage,
    hasMore: list.hasNextPage,
    refreshing: isRefreshing,
    onRefresh: refresh,
    onEndReached: () => loadMore(list),
  };
}
