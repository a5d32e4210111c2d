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

/** A retry would not change a rejection or an unreadable reply, and after a timeout the user has waited long enough. */
const mayGetBetter = (error: unknown) =>
  !(error instanceof ApiError) ||
  (error.kind === "unanswered" &&
    !(error.cause instanceof NetworkRequestError && error.cause.kind === "timeout"));

/**
 * Hides the errors of refetches on focus, on reconnect and through `refreshQuietly`, because a phone that has just
 * woken up may have no network yet. The cached data stays on the screen and is refetched later. Rejections by the
 * service are still shown.
 */
class QuietQueryCache extends QueryCache {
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
        // All queries retry at the same moments, so that the radio can sleep in between. The moments depend on when the
        // app was started, so they differ from phone to phone.
        const rest = pause - ((Date.now() - STARTED) % pause);
        // Use a timer, because React Native has no built-in event for a restored network connection. Refetch only
        // invalidated data that is on the screen.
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
        // A form that was opened in the meantime is waiting for this reply and has to show the error.
        const isAwaited = query.getObserversCount() > watchers;
        if (!isAwaited && !isRefusedForReason(error)) query.setState({ status: "success", error: null });
      });
    }
  }
}

const queryCache = new QuietQueryCache();

/** Refetches queries on the screen immediately, the others when next used. Without a reply, the cached data stays. */
export function refreshQuietly(filters?: InvalidateQueryFilters) {
  queryCache.quietly(() => void queryClient.invalidateQueries(filters));
}

/** A feature cannot know what its changes make stale in other features, so each change invalidates all queries. */
const mutationCache = new MutationCache({
  onSuccess: () => {
    void queryClient.invalidateQueries({ refetchType: "none" });
  },
  // A change that failed without being rejected may have been carried out, so refetch. The refetch is not awaited, so
  // that the user sees the error without delay.
  onError: (error) => {
    if (!isRefused(error)) refreshQuietly();
  },
});

/** The app's only query client. It is cleared on sign-out and when the business changes, but never replaced. */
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
    // Offline, a change fails immediately. If it were paused, it would be sent when the user no longer expects it.
    mutations: { networkMode: "always" },
  },
});

clearOnSwitch("business", () => queryClient.clear());

// Refetch stale queries when the app returns to the foreground, which the library itself notices only in a browser.
focusManager.setEventListener((setFocused) => {
  const subscription = AppState.addEventListener("change", (state) => setFocused(state === "active"));
  return () => subscription.remove();
});
