import { loadMore } from "@/core/load-more";
import { useListRefresh } from "@/ui/list/list-states";
import type { useBusinessGalleryList } from "./api";

/** Returns the props with which `BusinessPhotoGallery` shows its loading state, loads more pages and refreshes. */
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
