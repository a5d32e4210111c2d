import { useEffect, useMemo } from "react";
import { useDocumentList } from "../api";
import type { DocumentListQuery } from "../document-list-query";
import { matchesDocumentSearch } from "../document-row";
import { documentTypeSupports } from "../document-types";

/**
 * The documents to show. Where the service cannot search a type, the rows on the phone are searched, and more of them
 * are fetched as long as none match: a list without new rows cannot be scrolled to ask for the next.
 */
export function useFoundDocuments(query: DocumentListQuery, q: string) {
  const list = useDocumentList(query);
  const { data, hasNextPage, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = list;
  const isSearchedHere = !documentTypeSupports(query.type).serverSearch && q.trim() !== "";

  const pages = useMemo(() => {
    const loaded = data?.pages.map(({ items }) => items) ?? [];
    return isSearchedHere
      ? loaded.map((rows) => rows.filter((row) => matchesDocumentSearch(row, q)))
      : loaded;
  }, [data, isSearchedHere, q]);
  const rows = useMemo(() => pages.flat(), [pages]);

  const goesOn = isSearchedHere && hasNextPage && !isFetchNextPageError && pages.at(-1)?.length === 0;
  useEffect(() => {
    if (goesOn && !isFetchingNextPage) void fetchNextPage();
  }, [goesOn, isFetchingNextPage, fetchNextPage]);

  const hasLoaded = list.rows.length > 0;
  return {
    list: {
      ...list,
      isPending: list.isPending || goesOn,
      // What is shown stays when a refresh fails; a search that could not go on has found nothing yet.
      error: hasLoaded && !isFetchNextPageError ? null : list.error,
    },
    rows,
    /** Of the whole list, where the service knows it. */
    total: isSearchedHere ? undefined : list.total,
  };
}
