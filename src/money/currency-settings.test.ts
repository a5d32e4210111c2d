/*
 * Checks where the business currency comes from: the server's answer, or the copy on the phone if
 * there is no usable answer. Each test fills `localStorage` and queues faults on the test service
 * before it mounts a hook, then waits for the queries to settle. The last test saves a currency
 * and switches the business while the request is under way.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import { mountHook } from "../../test/mount-hook";
import { startService } from "../../test/service";
import { useMoneyReadiness, useUpdateCurrencySettings } from "./currency-settings";
import { currencySettingsStorageKey, currencySettingsStore } from "./currency-settings-store";
import { useLedgerCurrencies } from "./ledger-currency";
import { usePriceFormatter } from "./price-formatter";

const PATH = "/v0/settings/currency";
const RIAL = { businessCurrencyCode: "IRR", businessCurrencySymbol: "ریال" };
let app: ReturnType<typeof startService>;

beforeEach(async () => {
  localStorage.clear();
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});

/**
 * Call this before mounting: the persisted query never goes stale, so a later change in storage
 * would not be noticed.
 */
const keep = (kept: object) =>
  localStorage.setItem(currencySettingsStorageKey("naroon"), JSON.stringify(kept));
const copy = { version: 1, businessId: "naroon", settings: RIAL };

const OK = undefined;
const LOST = { lost: true };
/**
 * The status is 200, so the HTTP status alone does not tell that the request was refused.
 */
const REFUSED = { refuse: { status: 200, message: "تنظیم نشده" } };
const FAILED = { ready: false, failed: true };

// `ready` stays false while the currency is only assumed, because typed amounts could be off by a factor of ten.
test.each([
  ["the server's answer wins over the copy", copy, OK, "۱٬۵۰۰ تومان", { ready: true, failed: false }],
  ["the copy holds without a connection", copy, LOST, "۱٬۵۰۰ ریال", { ready: true, failed: false }],
  ["the copy holds against an answer without settings", copy, REFUSED, "۱٬۵۰۰ ریال", { ready: true }],
  ["another shop's copy is none", { ...copy, businessId: "yas" }, LOST, "۱٬۵۰۰", FAILED],
  ["a copy of another version is none", { ...copy, version: 2 }, LOST, "۱٬۵۰۰", FAILED],
  ["a refusal without a copy can be tried again", {}, REFUSED, "۱٬۵۰۰", FAILED],
])("%s", async (_, kept, fault, price, readiness) => {
  keep(kept);
  // The faults cover the first request and two retries. Without them, a retry could get the toman
  // answer and hide the case under test.
  if (fault) for (let attempt = 0; attempt < 3; attempt++) app.service.next(PATH, fault);
  // The current query defaults are spread in because `setDefaultOptions` replaces the whole
  // object. A delay of 1 ms lets the retries end before `waitFor` gives up.
  queryClient.setDefaultOptions({ queries: { ...queryClient.getDefaultOptions().queries, retryDelay: 1 } });
  const money = mountHook(() => ({ ...usePriceFormatter(), ...useMoneyReadiness() }));
  await waitFor(() => expect(money.current).toMatchObject(readiness));
  await waitFor(() => expect(money.current.formatPrice(1500).replaceAll("\u00a0", " ")).toBe(price));
});

test("a currency saved in one shop does not become another's", async () => {
  jest.spyOn(Toast, "show").mockReturnValue("");
  // The stored code must differ from the saved one, because only a change from TMN to IRR makes
  // `keepSettings` forget the ledger currency.
  keep({ ...copy, settings: { businessCurrencyCode: "TMN" } });
  useLedgerCurrencies.setState({ naroon: "TMN", yas: "TMN" });
  app.service.next(PATH, { method: "PUT", slow: 50 });
  const save = mountHook(useUpdateCurrencySettings);
  await act(async () => {
    const saving = save.current.mutateAsync({ businessCurrencyId: 2 });
    // Waits until the PUT has been sent. The mutation has then read "naroon" as its business, and
    // the switch to "yas" comes before the reply.
    while (!app.calls().includes(`PUT ${PATH}`)) await new Promise((next) => setTimeout(next));
    useBusinessStore.setState({ currentBusinessId: "yas" });
    await saving;
  });
  expect(await currencySettingsStore.read("naroon")).toMatchObject({ businessCurrencyCode: "IRR" });
  // Only the entry of "naroon" is removed, although "yas" was current when the reply came.
  expect(useLedgerCurrencies.getState()).toEqual({ yas: "TMN" });
});
