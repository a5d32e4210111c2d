/*
 * Renders the money hooks and compares the Persian text they return. The rial and the dollar come
 * from the product store, filled once for all tests. The business currency is toman only where a
 * test calls `keep`, which must happen before the hook is rendered, as the result is read right
 * after the first render. `InForm` adds a `MoneyScope` in rials around the same wrapper.
 */
import { renderHook } from "@testing-library/react";
import type { PropsWithChildren } from "react";
import { useProductDataStore } from "@/core/product-data-store";
import { queryClient } from "@/core/query-client";
import { InApp } from "../../test/mount-hook";
import { useAmountText } from "./amount";
import { currencySettingsKeys } from "./currency-settings";
import { useMoneyDisplay } from "./money-display";
import { MoneyScope } from "./money-scope";
import { usePriceFormatter } from "./price-formatter";

const TOMAN = { businessCurrencyCode: "TMN", businessCurrencySymbol: "تومان" };
const InForm = ({ children }: PropsWithChildren) => (
  <InApp>
    <MoneyScope currency="IRR">{children}</MoneyScope>
  </InApp>
);

/**
 * No-break spaces become plain ones, so that the expected texts can be typed normally. The
 * direction marks stay and are compared.
 */
const writer = (wrapper = InApp) => {
  const { result } = renderHook(useAmountText, { wrapper });
  return (...amount: Parameters<typeof result.current>) =>
    result.current(...amount).text.replaceAll("\u00a0", " ");
};

beforeAll(() => {
  const currencies = [
    { id: 2, code: "IRR", symbol: "ریال", precision: 0 },
    { id: 3, code: "USD", symbol: "$", precision: 2 },
  ];
  useProductDataStore.setState({ currencies, isLoaded: true, lastFetchedAt: Date.now() });
});

beforeEach(() => {
  queryClient.clear();
  queryClient.setDefaultOptions({ queries: { enabled: false } });
});

/**
 * The key ends in null, so it matches only while no business is selected. Data set now counts as
 * fresh for five minutes, so mounting the hook does not fetch again.
 */
const keep = () => queryClient.setQueryData(currencySettingsKeys.settings(null), TOMAN);

// With `short`, 1 250 000 is rounded to one decimal, 1.3 million. 15 000 000 rials are first
// converted to 1 500 000 tomans, then shortened to 1.5 million. Dollars are not converted, so they
// keep their own symbol and two decimals.
test.each<[Parameters<ReturnType<typeof useAmountText>>, string]>([
  [["1250000"], "۱٬۲۵۰٬۰۰۰ تومان"],
  [[-1500], "\u2066−۱٬۵۰۰\u2069 تومان"],
  [[-1500, { sign: "never" }], "۱٬۵۰۰ تومان"],
  [[1500, { sign: "always" }], "\u2066+۱٬۵۰۰\u2069 تومان"],
  [[0, { sign: "always" }], "۰ تومان"],
  [[1_250_000, { short: true }], "۱٫۳ میلیون تومان"],
  [[15_000_000, { short: true, currency: "IRR" }], "۱٫۵ میلیون تومان"],
  [[12.5, { currency: "USD" }], "۱۲٫۵۰ $"],
  [[null], "—"],
  [["نامعلوم"], "—"],
])("%j reads %s", (amount, text) => {
  keep();
  expect(writer()(...amount)).toBe(text);
});

// Toman is only the default until the business currency has loaded. If the business uses rials, amounts labelled as
// tomans would look ten times too large.
test("until the currency is known an amount has no unit but its own", () => {
  const amountText = writer();
  expect([amountText(1500), amountText(1500, { currency: "IRR" })]).toEqual(["۱٬۵۰۰", "۱٬۵۰۰ ریال"]);
});

test("inside a form of the books all amounts stand in the currency of the books", () => {
  // Toman is known here, yet the scope wins: 1500 is taken as rials and is not divided by ten.
  keep();
  expect(writer(InForm)(1500)).toBe("۱٬۵۰۰ ریال");
  const { result } = renderHook(() => ({ ...usePriceFormatter(), field: useMoneyDisplay().resolve() }), {
    wrapper: InForm,
  });
  expect(result.current.formatPrice(1500)).toBe("۱٬۵۰۰\u00a0ریال");
  expect(result.current.field.code).toBe("IRR");
});
