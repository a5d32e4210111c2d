import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect, useState } from "react";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessId } from "@/core/session/business-store";
import { readJson, writeJson } from "@/core/storage";
import {
  areSameFilters,
  DEFAULT_ORDER_FILTERS,
  type OrderListParams,
  type OrderListView,
  type OrdersListFilters,
  readStoredFilters,
  viewForParams,
  wishOf,
} from "./order-list-filters";
import type { OrderTab } from "./order-tabs";

const SAVE_DELAY_MS = 250;

type State = OrderListView & {
  /** Whose stored filters were read last; null before the first time. */
  restoredKey: string | null;
  /** The wish that was followed last. */
  followed: string | null;
  /** Filters that a link has set are not the user's own, and leave the stored ones alone. */
  borrowed: OrdersListFilters | null;
};

const INITIAL: State = {
  tab: "pending",
  attention: null,
  isReceiptQueue: false,
  filters: DEFAULT_ORDER_FILTERS,
  restoredKey: null,
  followed: null,
  borrowed: null,
};

const NO_PARAMS = { tab: undefined, receipt: undefined, attention: undefined, actionNonce: undefined };

/** What the orders tab shows. Its filters are kept for each user of each business. */
export function useOrderListView() {
  const businessId = useBusinessId();
  const userId = useAuthStore(({ user }) => user?.id);
  const params = useLocalSearchParams<OrderListParams>();
  const navigation = useNavigation<{ setParams: (params: typeof NO_PARAMS) => void }>();
  const [state, setState] = useState(INITIAL);
  const key = `mobile-orders-list-filters:${businessId || "default"}:${userId}`;
  const isRestored = state.restoredKey !== null;

  useEffect(() => {
    let isWanted = true;
    readJson(key)
      .catch(() => null)
      .then((stored) => {
        if (!isWanted) return;
        setState((last) => ({
          ...last,
          // A queue was a piece of work in the business that the user has left.
          attention: null,
          isReceiptQueue: false,
          filters: readStoredFilters(stored, last.filters),
          restoredKey: key,
        }));
      });
    return () => {
      isWanted = false;
    };
  }, [key]);

  // In the same drawing as the stored filters come: what is asked for is what the user was sent for.
  const wish = wishOf(params);
  if (isRestored && wish !== state.followed) {
    const view = wish ? viewForParams(state, params) : state;
    setState({ ...state, ...view, followed: wish, borrowed: wish ? view.filters : state.borrowed });
  }

  const { filters, borrowed, restoredKey } = state;
  useEffect(() => {
    if (restoredKey !== key || filters === borrowed) return;
    const timer = setTimeout(() => {
      writeJson(key, filters).catch(() => {});
    }, SAVE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [restoredKey, key, filters, borrowed]);

  const setFilters = (change: Partial<OrdersListFilters>) =>
    setState((last) => {
      const next = { ...last.filters, ...change };
      return areSameFilters(next, last.filters) ? last : { ...last, filters: next };
    });
  const leaveQueue = () => {
    setState((last) => ({ ...last, attention: null, isReceiptQueue: false }));
    navigation.setParams(NO_PARAMS);
  };

  return {
    view: state as OrderListView,
    isRestored,
    /** Changes with every link that the user has followed here. */
    followed: state.followed,
    setTab: (tab: OrderTab) => setState((last) => ({ ...last, tab })),
    setFilters,
    leaveReceiptQueue: () => {
      setState((last) => ({ ...last, isReceiptQueue: false }));
      navigation.setParams(NO_PARAMS);
    },
    leaveQueue,
    clearAllFilters: () => {
      setFilters(DEFAULT_ORDER_FILTERS);
      leaveQueue();
    },
  };
}

export type OrderListControl = ReturnType<typeof useOrderListView>;
