import { QueryClient } from "@tanstack/react-query";
import { isAuthenticatedNow } from "./session/auth-store";
import { useBusinessStore } from "./session/business-store";

const MAX_RETRIES = 2;

/** The one cache of server data. It is emptied when the business changes, and never replaced. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      retry: (failureCount) =>
        failureCount < MAX_RETRIES &&
        isAuthenticatedNow() &&
        useBusinessStore.getState().currentBusinessId !== null,
      staleTime: 5 * 60_000,
      gcTime: 10 * 60_000,
    },
    // Without a connection a change fails at once and says so. Held back, it would be sent when nobody waits for it.
    mutations: { networkMode: "always" },
  },
});
