/*
 * Filters a list in the app by the search text and passes the matching rows to `RecordList`, so
 * typing starts no request.
 */
import type { UseQueryResult } from "@tanstack/react-query";
import type { ComponentProps } from "react";
import { matches } from "@/domain/text/search";
import { RecordList } from "@/ui/list/record-list";

/**
 * The omitted props are set by `SearchedList` itself, so callers cannot override them.
 */
type SearchedListProps<Row> = Omit<
  ComponentProps<typeof RecordList<Row>>,
  "query" | "rows" | "keyOf" | "nothingFound"
> & {
  query: UseQueryResult<Row[]>;
  searchQuery: string;
  /** Returns the texts of a record that are searched. */
  textsOf: (row: Row) => (string | null | undefined)[];
};

/** A list whose only filter is the search text. */
export function SearchedList<Row extends { id: number }>({
  query,
  searchQuery,
  textsOf,
  ...list
}: SearchedListProps<Row>) {
  // `RecordList` also gets the unfiltered query, so it can tell an empty list from a search
  // without matches.
  return (
    <RecordList
      {...list}
      query={query}
      rows={query.data?.filter((row) => matches(searchQuery, ...textsOf(row))) ?? []}
      keyOf={({ id }) => String(id)}
      nothingFound={{
        title: `نتیجه‌ای برای “${searchQuery}” یافت نشد`,
        message: "جستجوی دیگری امتحان کنید",
      }}
    />
  );
}
