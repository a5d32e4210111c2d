import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect, useState } from "react";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessId } from "@/core/session/business-store";
import { readJson, writeJson } from "@/core/storage";
import {
  areSameFilters,
  DEFAULT_ORDER_FILTERS,
  linkRequestOf,
  type OrderListParams,
  type OrderListView,
  type OrdersListFilters,
  readStoredFilters,
  viewForParams,
} from "./order-list-filters";
import type { OrderTab } from "./order-tabs";

const SAVE_DELAY_MS = 250;

type State = OrderListView & {
  /** The storage key from which the filters were read last. Null until they have been read once. */
  restoredKey: string | null;
  /** The result of `linkRequestOf` that was applied last. */
  followed: string | null;
  /** The filters that a link has set. Unless the user changes them, they do not replace the user's stored filters. */
  filtersFromLink: OrdersListFilters | null;
};

const INITIAL: State = {
  tab: "pending",
  attention: null,
  isReceiptQueue: false,
  filters: DEFAULT_ORDER_FILTERS,
  restoredKey: null,
  followed: null,
  filtersFromLink: null,
};

const NO_PARAMS = { tab: undefined, receipt: undefined, attention: undefined, actionNonce: undefined };

/** The state of the orders tab. Its filters are stored separately for each user of each business. */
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
          // After a business switch, the queue no longer applies: it belonged to the previous business.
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

  // Apply the link in the same render as the stored filters, so that the first request already matches the link.
  const wish = linkRequestOf(params);
  if (isRestored && wish !== state.followed) {
    const view = wish ? viewForParams(state, params) : state;
    setState({
      ...state,
      ...view,
      followed: wish,
      filtersFromLink: wish ? view.filters : state.filtersFromLink,
    });
  }

  const { filters, filtersFromLink, restoredKey } = state;
  useEffect(() => {
    if (restoredKey !== key || filters === filtersFromLink) return;
    const timer = setTimeout(() => {
      writeJson(key, filters).catch(() => {});
    }, SAVE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [restoredKey, key, filters, filtersFromLink]);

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
    /**
     * Identifies the link that the user has followed to this tab. Null without a link, and after the user has left a
     * queue, cleared all filters or changed the receipt filter.
     */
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
