import { useInfiniteQuery } from "@tanstack/react-query";
import { terminalAttemptListSchema } from "@/domain/terminals/records";
import { useTerminalRequest } from "../kit/use-terminal-request";

/** Loads the service's card payment attempts page by page: all of them, or only the unresolved ones. */
export function useTerminalAttempts(unresolvedOnly: boolean) {
  const { businessId, request } = useTerminalRequest();
  const path = `/terminal-payment-attempts?unresolvedOnly=${unresolvedOnly}&limit=30`;
  return useInfiniteQuery({
    queryKey: ["bank-terminals", businessId, "attempts", unresolvedOnly],
    queryFn: ({ pageParam: cursor }) =>
      request(cursor === null ? path : `${path}&cursor=${cursor}`, terminalAttemptListSchema),
    initialPageParam: null as string | null,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    // Always stale, because other phones also take and settle payments.
    staleTime: 0,
    retry: false,
    enabled: businessId !== null,
  });
}
