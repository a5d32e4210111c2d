import {
  focusManager,
  type InvalidateQueryFilters,
  MutationCache,
  QueryCache,
  QueryClient,
} from "@tanstack/react-query";
import { AppState } from "react-native";
import { NetworkRequestError } from "./errors";
import { ApiError, isRefused, isRefusedForReason } from "./http/reply";
import { isAuthenticatedNow } from "./session/auth-store";
import { clearOnSwitch } from "./session/belongings";
import { useBusinessStore } from "./session/business-store";

const MAX_RETRIES = 2;
const FIRST_PAUSE_MS = 5000;
const LONGEST_PAUSE_MS = 60_000;
const STARTED = Date.now();

/** Neither a refusal nor an unreadable reply gets better by asking again, and a time limit was long enough. */
const mayGetBetter = (error: unknown) =>
  !(error instanceof ApiError) ||
  (error.kind === "unanswered" &&
    !(error.cause instanceof NetworkRequestError && error.cause.kind === "timeout"));

/**
 * What is asked for again by itself may find no answer, and nobody hears of it: a phone that wakes up has no network yet,
 * and what it knows stays on the screen.
 */
class LastingCache extends QueryCache {
  private readonly waits = new WeakMap<object, { next: number; timer: ReturnType<typeof setTimeout> }>();

  constructor() {
    super({
      onSuccess: (_data, query) => void this.waits.delete(query),
      onError: (error, query) => {
        const { data, fetchMeta } = query.state;
        if (data === undefined || fetchMeta?.fetchMore || isRefusedForReason(error)) return;
        const wait = this.waits.get(query);
        clearTimeout(wait?.timer);
        const pause = wait?.next ?? FIRST_PAUSE_MS;
        // All ask at the same instants: the phone's radio sleeps in between. Each phone has its own.
        const rest = pause - ((Date.now() - STARTED) % pause);
        // What is shown may be wrong since a change, and nothing tells a phone that its line is back.
        const timer = setTimeout(() => {
          if (query.isActive() && query.state.isInvalidated)
            this.quietly(() => void query.fetch().catch(() => {}));
        }, rest);
        this.waits.set(query, { next: Math.min(2 * pause, LONGEST_PAUSE_MS), timer });
      },
    });
  }

  override onFocus() {
    this.quietly(() => super.onFocus());
  }

  override onOnline() {
    this.quietly(() => super.onOnline());
  }

  quietly(begin: () => void) {
    const known = this.getAll().filter(
      ({ state }) => state.status === "success" && state.fetchStatus === "idle",
    );
    begin();
    for (const query of known) {
      if (query.state.fetchStatus === "idle") continue;
      const watchers = query.getObserversCount();
      query.fetch().catch((error) => {
        // A form that was opened meanwhile waits for this very answer.
        const isAwaited = query.getObserversCount() > watchers;
        if (!isAwaited && !isRefusedForReason(error)) query.setState({ status: "success", error: null });
      });
    }
  }
}

const queryCache = new LastingCache();

/** Reads what is on the screen anew, and the rest once it is opened. Where no answer comes, what is shown stays. */
export function refreshQuietly(filters?: InvalidateQueryFilters) {
  queryCache.quietly(() => void queryClient.invalidateQueries(filters));
}

/** No feature can know what its changes make old in the others. */
const mutationCache = new MutationCache({
  onSuccess: () => {
    void queryClient.invalidateQueries({ refetchType: "none" });
  },
  // Without an answer the change may have been carried out. Nobody waits for this: the user is told of the failure next.
  onError: (error) => {
    if (!isRefused(error)) refreshQuietly();
  },
});

/** The one cache of server data. It is emptied when the business changes, and never replaced. */
export const queryClient = new QueryClient({
  queryCache,
  mutationCache,
  defaultOptions: {
    queries: {
      retry: (failureCount, error) =>
        failureCount < MAX_RETRIES &&
        mayGetBetter(error) &&
        isAuthenticatedNow() &&
        useBusinessStore.getState().currentBusinessId !== null,
      staleTime: 5 * 60_000,
      gcTime: 10 * 60_000,
    },
    // Without a connection a change fails at once and says so. Held back, it would be sent when nobody waits for it.
    mutations: { networkMode: "always" },
  },
});

clearOnSwitch("business", () => queryClient.clear());

// What is old is asked for again when the user comes back. By itself the cache learns of that only in a browser.
focusManager.setEventListener((setFocused) => {
  const subscription = AppState.addEventListener("change", (state) => setFocused(state === "active"));
  return () => subscription.remove();
});
