import { loadMore } from "@/core/load-more";
import type { useBusinessGalleryList } from "./api";

/** How a grid of pictures loads and refreshes its pages. */
export const galleryListProps = (list: ReturnType<typeof useBusinessGalleryList>) => ({
  isLoading: list.isLoading,
  isLoadingMore: list.isFetchingNextPage,
  hasMore: list.hasNextPage,
  refreshing: list.isRefetching && !list.isFetchingNextPage,
  onRefresh: () => void list.refetch(),
  onEndReached: () => loadMore(list),
});
