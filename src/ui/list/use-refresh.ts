import { useState } from "react";
import { showFailure } from "../toast";

type Answer = { data?: unknown; error?: unknown } | null | undefined;

/** For a refresh that the user starts. `isRefreshing` stays true until every query has succeeded or failed. */
export function useRefresh(...queries: { refetch: () => Promise<unknown> }[]) {
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    const ends = await Promise.allSettled(queries.map((query) => query.refetch()));
    setIsRefreshing(false);
    // If a query fails but has old data, that data stays on screen and would look up to date, so report the failure.
    const answers = ends.flatMap((end) => (end.status === "fulfilled" ? (end.value as Answer) : null));
    const failed = answers.find((answer) => answer?.error && answer.data !== undefined);
    if (failed) showFailure(failed.error);
  };
  return { isRefreshing, refresh };
}
