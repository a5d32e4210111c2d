/*
 * Checks the way of filters between screen and route: reading parameters over defaults, writing
 * changed values as parameters, and counting the filters in use. The cases share one set of
 * defaults with both text and list filters, because the two kinds are read and compared
 * differently.
 */
import { activeFilterKeys, readFinanceFilters, serializeFinanceFilters } from "./filters";

const DEFAULTS = { period: "all", status: "PENDING", kinds: ["A", "B"], q: "" };

test("a parameter that is there wins over the default, also when it is empty", () => {
  // The list text is split at commas, trimmed and rid of empty pieces, which leaves A and B.
  // `other` has no default and is ignored.
  expect(readFinanceFilters({ status: "", kinds: " A, ,B,", other: "x" }, DEFAULTS)).toEqual({
    period: "all",
    status: "",
    kinds: ["A", "B"],
    q: "",
  });
  expect(readFinanceFilters({ q: ["علی", "رضا"], kinds: [] }, DEFAULTS)).toMatchObject({
    q: "علی",
    kinds: [],
  });
});

test.each([
  [
    { kinds: ["B", "A"], period: "all" },
    { kinds: undefined, period: undefined },
  ],
  [
    { kinds: ["B"], status: "" },
    { kinds: "B", status: "" },
  ],
  [{ kinds: [] }, { kinds: "" }],
  [{ unknown: "x", q: undefined }, {}],
])("%j changes the route's parameters to %j", (values, updates) => {
  expect(serializeFinanceFilters(values, DEFAULTS)).toEqual(updates);
});

test("what was written is read back", () => {
  // The spaces around the search text must survive, as only the pieces of lists are trimmed.
  const chosen = { period: "2024-03-20_2024-04-19", status: "", kinds: ["B"], q: " ۵۰٪ " };
  const written = serializeFinanceFilters(chosen, DEFAULTS);
  expect(readFinanceFilters(written, DEFAULTS)).toEqual(chosen);
});

test("only what narrows the list counts as a filter", () => {
  const values = { period: "today", status: "", kinds: ["B", "A"], q: "علی" };
  expect(activeFilterKeys(values, DEFAULTS, ["q"])).toEqual(["period"]);
});
