import { useEffect, useMemo } from "react";
import { withoutRepeats } from "@/core/without-repeats";
import { useDocumentList } from "../api";
import type { DocumentListQuery } from "../document-list-query";
import { matchesDocumentSearch } from "../document-row";
import { documentTypeSupports } from "../document-types";

/**
 * Loads the documents to show. If the service cannot search documents of this type, the loaded rows are searched here.
 * If the last loaded page then has no match, the next page is loaded automatically, because without new rows the user
 * could not scroll down to load it.
 */
export function useFoundDocuments(query: DocumentListQuery, q: string) {
  const list = useDocumentList(query);
  const { data, hasNextPage, isFetching, isFetchNextPageError, fetchNextPage } = list;
  const isSearchedHere = !documentTypeSupports(query.type).serverSearch && q.trim() !== "";

  const pages = useMemo(() => {
    const loaded = data?.pages.map(({ items }) => items) ?? [];
    return isSearchedHere
      ? loaded.map((rows) => rows.filter((row) => matchesDocumentSearch(row, q)))
      : loaded;
  }, [data, isSearchedHere, q]);
  const rows = useMemo(() => withoutRepeats(pages.flat(), ({ id }) => id), [pages]);

  const needsNextPage = isSearchedHere && hasNextPage && !isFetchNextPageError && pages.at(-1)?.length === 0;
  useEffect(() => {
    // Let a running refresh finish first, because the old rows would stay if it were cancelled.
    if (needsNextPage && !isFetching) void fetchNextPage();
  }, [needsNextPage, isFetching, fetchNextPage]);

  const hasLoaded = list.rows.length > 0;
  return {
    list: {
      ...list,
      isPending: list.isPending || needsNextPage,
      // If a refresh fails, the loaded rows stay. If the next page fails, a search without matches shows the error, not
      // "nothing found", because the rest has not been searched.
      error: hasLoaded && !isFetchNextPageError ? null : list.error,
    },
    rows,
    /** The number of documents in the whole list. Undefined while the app itself searches the rows. */
    total: isSearchedHere ? undefined : list.total,
  };
}
