import {
  countOfTab,
  DEFAULT_ORDER_FILTERS,
  listRequest,
  type OrderListView,
  readStoredFilters,
  searchTokensOf,
} from "./order-list-filters";

const VIEW: OrderListView = {
  tab: "pending",
  attention: null,
  isReceiptQueue: false,
  filters: DEFAULT_ORDER_FILTERS,
};
const filtered = (filters: Partial<OrderListView["filters"]>, more?: Partial<OrderListView>) => ({
  ...VIEW,
  ...more,
  filters: { ...DEFAULT_ORDER_FILTERS, ...filters },
});

test("of the stored filters only the valid ones are taken over", () => {
  const current = { ...DEFAULT_ORDER_FILTERS, dateRangeFilter: "today" as const };
  const stored = {
    paymentFilter: "FREE",
    channelFilter: "online",
    dateRangeFilter: "ever",
    searchQuery: 7,
    tab: "x",
  };
  expect(readStoredFilters(stored, current)).toEqual({ ...current, channelFilter: "online" });
  expect(readStoredFilters("{", current)).toBe(current);
});

test.each([
  [" ۱۲،  34 | 5 ", ["۱۲ 34 5"]],
  ["۷", ["۷"]],
  ["a", []],
  ["سا", ["سا"]],
  [" ، ", []],
])("the search for %j", (text, tokens) => {
  expect(searchTokensOf(text)).toEqual(tokens);
});

test("what the service is asked for", () => {
  const asked = (view: OrderListView) => JSON.parse(JSON.stringify(listRequest(view, "")));
  const always = { includeUser: true, includeReturnSummary: true };
  expect(asked({ ...VIEW, tab: "processing" })).toEqual({ ...always, status: ["CONFIRMED", "SHIPPED"] });
  // No status of this tab passes the filter.
  expect(asked(filtered({ statusFilter: "COMPLETED" })).status).toEqual([]);
  expect(asked(filtered({ statusFilter: "COMPLETED", returnFilter: "without" }, { tab: "other" }))).toEqual({
    ...always,
    status: ["COMPLETED"],
    hasReturn: false,
  });
  // A queue contains orders of all tabs.
  expect(asked({ ...VIEW, attention: "to_collect", isReceiptQueue: true })).toEqual({
    ...always,
    attention: "to_collect",
    hasPendingPaymentReceipt: true,
  });
});

test("how many orders wait in a tab", () => {
  const reply = { counts: { CONFIRMED: 9, SHIPPED: 3 }, capped: ["SHIPPED" as const] };
  expect(countOfTab("processing", "all", reply)).toEqual({ count: 12, isCapped: true });
  expect(countOfTab("processing", "CONFIRMED", reply)).toEqual({ count: 9, isCapped: false });
  expect(countOfTab("pending", "CONFIRMED", undefined)).toEqual({ count: 0, isCapped: false });
  expect(countOfTab("processing", "all", undefined)).toBeUndefined();
});
