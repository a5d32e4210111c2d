/*
 * Checks that `usePages` copes with a list that grows between two page requests.
 */
import { act, waitFor } from "@testing-library/react";
import { mountHook } from "../../../../test/mount-hook";
import { usePages } from "./reads";

test("a record that is added between two pages does not repeat the last row", async () => {
  const ids = [3, 2, 1];
  const list = mountHook(() =>
    usePages(
      "rows",
      ["records"],
      async ({ limit, offset }) => ({
        items: ids.slice(offset, offset + limit).map((id) => ({ id })),
        total: ids.length,
      }),
      { pageSize: 2 },
    ),
  );
  await waitFor(() => expect(list.current.rows).toHaveLength(2));
  // The rows are now 4, 3, 2, 1, so offset 2 returns 2 and 1. Row 2 is then loaded twice and must
  // appear once.
  ids.unshift(4);
  await act(() => list.current.fetchNextPage());
  expect(list.current.rows.map(({ id }) => id)).toEqual([3, 2, 1]);
});
