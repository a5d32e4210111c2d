import { useState } from "react";
import { showFailure } from "../toast";

type Answer = { data?: unknown; error?: unknown } | null | undefined;

/** The user's own refresh of a screen: it ends when every query has answered, whether well or not. */
export function useRefresh(...queries: { refetch: () => Promise<unknown> }[]) {
  const [isRefreshing, setIsRefreshing] = useState(false);
  const refresh = async () => {
    setIsRefreshing(true);
    const ends = await Promise.allSettled(queries.map((query) => query.refetch()));
    setIsRefreshing(false);
    // What is shown stays then, and would pass for new.
    const answers = ends.flatMap((end) => (end.status === "fulfilled" ? (end.value as Answer) : null));
    const failed = answers.find((answer) => answer?.error && answer.data !== undefined);
    if (failed) showFailure(failed.error);
  };
  return { isRefreshing, refresh };
}
