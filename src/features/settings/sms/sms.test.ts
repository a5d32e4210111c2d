/*
 * Tests the rules for blocked sending, outdated choices and payment addresses as plain functions,
 * then runs the hooks against a local service. The hook tests change the service's records or its
 * next reply, mount the hook and wait for its state to settle. They cover a lost checkout reply,
 * payments with an unclear outcome and a change of shop during a request.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { smsOf } from "../../../../local-service/sms";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { isSmsSendingBlocked, smsSettingsKeys, useSmsSettings } from "./api";
import { paymentUrl } from "./payment-url";
import { changedEvents } from "./sms-choices";
import { useCreditPurchase } from "./use-credit-purchase";

// The browser call resolves at once, so a purchase goes straight on to the check of pending
// payments.
jest.mock("expo-web-browser", () => ({ openBrowserAsync: jest.fn(async () => ({ type: "opened" })) }));

// An explicit `blocked` decides, even against the balance: `false` wins over 0 and `true` over
// 500. If it is missing or null, the balance decides, so 0 and -3 both block.
test.each([
  [{ balance: 0 }, true],
  [{ balance: 0, blocked: false }, false],
  [{ balance: -3, blocked: null }, true],
  [{ balance: 500, blocked: true }, true],
])("with %j nothing is sent: %s", (credit, isBlocked) => {
  expect(isSmsSendingBlocked({ lowBalance: false, ...credit })).toBe(isBlocked);
});

test("a choice made against an older state of the server is dropped", () => {
  const event = { key: "order_registered", title: "", description: "", group: "customer", enabled: true };
  const choice = (seenServerValue: boolean) => ({ order_registered: { value: false, seenServerValue } });
  expect(changedEvents([event], choice(true))).toEqual([event]);
  expect(changedEvents([event], choice(false))).toEqual([]);
  // `toString` exists on every plain object, so a lookup that accepts inherited properties would
  // take it for a choice here.
  expect(changedEvents([{ ...event, key: "toString" }], {})).toEqual([]);
});

test("only a plain secure page is opened for a payment", () => {
  expect(paymentUrl("https://bank.ir/pay?id=1")).toBe("https://bank.ir/pay?id=1");
  for (const address of ["http://bank.ir", "https://me@bank.ir", "https://me:x@bank.ir", "javascript:0"])
    expect(() => paymentUrl(address)).toThrow("نشانی درگاه پرداخت معتبر نیست");
  expect(() => paymentUrl("pay")).toThrow();
});

describe("credit", () => {
  let app: ReturnType<typeof startService>;
  const records = () => smsOf(app.service.at(MAIN_SHOP));
  const keptKeys = async () =>
    (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith("sms-credit"));
  const openPanel = async () => {
    const panel = mountHook(() => useCreditPurchase(true));
    // `canPay` becomes true only after the options and pending payments have loaded and the check
    // on opening has ended.
    await waitFor(() => expect(panel.current.canPay).toBe(true));
    return panel;
  };

  beforeEach(async () => {
    // The query cache and the storage outlive a single test; data left in them could hide a
    // request or supply an old checkout key.
    queryClient.clear();
    await AsyncStorage.clear();
    app = startService();
    await app.signIn("owner");
  });

  test("a purchase whose reply was lost is not made twice", async () => {
    const panel = await openPanel();
    const { length } = records().purchases;
    app.service.next("/v0/sms-credit-purchases/checkout", { lost: true });
    act(() => panel.current.buy());
    await waitFor(() => expect(panel.current.errorText).toMatch(/اتصال/));
    const storageKey = `sms-credit-checkout:${MAIN_SHOP}:1:1000`;
    expect(await keptKeys()).toEqual([storageKey]);
    // The stored value has the form of a version 4 UUID: the third group starts with 4, the fourth
    // with 8, 9, a or b.
    expect(await AsyncStorage.getItem(storageKey)).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab]/);
    await waitFor(() => expect(panel.current.canPay).toBe(true));

    act(() => panel.current.buy());
    await waitFor(() => expect(panel.current.errorText).toBe(""));
    await waitFor(() => expect(panel.current.canPay).toBe(true));
    // Two presses of buy add one purchase, because the second sends the key that was kept after
    // the first.
    expect(records().purchases).toHaveLength(length + 1);
    expect(records().balance).toBe(1038);
    expect(await keptKeys()).toEqual([]);
  });

  test("while a payment is unclear nothing can be bought", async () => {
    // This purchase keeps its sample creation time and stays unresolved after the check. The next
    // test also sets a fresh `createdAt`, and there the check credits it.
    records().purchases[0].status = "UNKNOWN";
    const panel = mountHook(() => useCreditPurchase(true));
    await waitFor(() => expect(panel.current.hasUnresolved).toBe(true));
    await waitFor(() => expect(panel.current.isBusy).toBe(false));
    expect(panel.current.canPay).toBe(false);
  });

  test("a payment that the check on opening clears up no longer blocks buying", async () => {
    Object.assign(records().purchases[0], { status: "UNKNOWN", createdAt: new Date().toISOString() });
    const panel = await openPanel();
    expect(panel.current.hasUnresolved).toBe(false);
    expect(records().purchases[0].status).toBe("CREDITED");
  });

  test("settings that arrive for another shop are dropped", async () => {
    app.service.next("/v0/settings/sms-notifications", { slow: 300 });
    const settings = mountHook(() => useSmsSettings());
    // The shop may change only once the request is on its way; otherwise no reply for the first
    // shop would arrive late.
    await waitFor(() => expect(app.calls()).toContain("GET /v0/settings/sms-notifications"));
    act(() => {
      useBusinessStore.setState({ currentBusinessId: "yas" });
    });
    await waitFor(() => expect(settings.current.data).toBeDefined());
    expect(queryClient.getQueryData(smsSettingsKeys.settings(MAIN_SHOP))).toBeUndefined();
  });
});
