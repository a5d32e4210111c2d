/*
 * These tests run the payment-method hooks and the gateway form functions against a service
 * started anew for each test. Most mount a hook, wait until its query has data, then call a
 * mutation or editor function inside `act` and look at the result or at the requests the service
 * recorded. The hooks share the imported `queryClient`, so a save through one hook can reach
 * another that is already mounted. The remaining tests call plain functions for normalising,
 * merging and validating, with no request of their own.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { normalizePaymentMethodAvailabilitySettings } from "@/domain/payments/payment-methods";
import {
  useAvailablePaymentMethods,
  useEditableGatewayConfig,
  usePaymentMethodAvailability,
  useSavePaymentAvailability,
  useUpdatePaymentSettingsMethod,
} from "@/records/payment-methods/api";
import {
  hasPaymentAvailabilityEdits,
  mergePaymentAvailability,
} from "@/records/payment-methods/availability";
import { Toast } from "@/ui/toast";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { createGatewayDraft, type GatewayDraft, gatewayConfigPayload } from "./gateway-draft";
import { useGatewaySettings } from "./use-gateway-settings";
import { usePaymentMethodsEditor } from "./use-payment-methods-editor";

let app: ReturnType<typeof startService>;

// The query cache is a module-level object that outlives a test, so it is emptied before the new
// service starts. Otherwise a hook could show data fetched from the previous test's service.
beforeEach(async () => {
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});

const GATEWAY = 4;
const settings = (stored: object = {}) => normalizePaymentMethodAvailabilitySettings(stored);

// Covers gaps and bad values in stored settings. An icon key that is not known gives way to the
// cash icon, and a label loses its outer spaces.
test("stored availability is completed", () => {
  const old = settings({
    panel: { POS_TERMINAL: true, CASH: "true" },
    icons: { CASH: "rocket" },
    labels: { CASH: " نقدی " },
  });
  expect(old.mobile).toEqual({ CASH: true, BANK_TRANSFER: true, POS_TERMINAL: true, GATEWAY: false });
  expect([old.icons.CASH, old.labels.CASH]).toEqual(["banknote", "نقدی"]);
  // Here `mobile` exists but is empty, so the terminal stays off although `panel` has it on. In
  // the first case `mobile` is absent altogether, and the terminal comes out on.
  expect(settings({ panel: { POS_TERMINAL: true }, mobile: {} }).mobile.POS_TERMINAL).toBe(false);
});

// Three versions meet here: the baseline the user started from, the user's draft, and what the
// service holds by the time of the save. Sending the whole draft would undo the colleague's
// change.
test("a save changes what the user changed, and keeps what a colleague changed meanwhile", async () => {
  const seen = mountHook(usePaymentMethodAvailability);
  await waitFor(() => expect(seen.current.data).toBeDefined());
  const baseline = settings(seen.current.data);
  const draft = {
    ...baseline,
    mobile: { ...baseline.mobile, CASH: false },
    bot: { ...baseline.bot, CASH: true },
  };
  expect(hasPaymentAvailabilityEdits({ baseline, draft })).toBe(true);
  const colleague = { ...baseline, pos: { ...baseline.pos, GATEWAY: true } };
  const { headers } = await app.signIn("owner");
  const body = JSON.stringify(colleague);
  // This goes straight to the service and not through a hook, so the baseline read earlier is out
  // of date when the save starts.
  await app.service.request("/v0/settings/payment-methods", { method: "PUT", headers, body });

  const save = mountHook(useSavePaymentAvailability);
  const saved = await act(() => save.current.mutateAsync({ baseline, draft }));
  // Cash on mobile is off as the user asked, and the gateway at `pos` is on as the colleague left
  // it. Cash for `bot` stays off although the draft turned it on.
  expect([saved.mobile.CASH, saved.pos.GATEWAY, saved.bot.CASH]).toEqual([false, true, false]);
  const methods = mountHook(useAvailablePaymentMethods);
  await waitFor(() =>
    expect(methods.current.methods.map(({ type }) => type)).toEqual(["POS_TERMINAL", "BANK_TRANSFER"]),
  );
});

test("a refresh that fails is told by the page alone", async () => {
  const notice = jest.spyOn(Toast, "show").mockReturnValue("");
  const editor = mountHook(usePaymentMethodsEditor);
  await waitFor(() => expect(editor.current.isLoading).toBe(false));
  // Only the next answer for this path is a refusal, so the first load above has to finish before
  // this is set.
  app.service.next("/v0/payment-methods", { refuse: "فهرست آماده نیست" });
  await act(() => editor.current.refresh());
  expect(editor.current.loadError?.message).toBe("فهرست آماده نیست");
  expect(notice).not.toHaveBeenCalled();
});

test("a space around a label is no change", () => {
  const baseline = settings();
  // The label differs from the baseline as a string, but it is empty once trimmed, so it must
  // neither count as an edit nor reach the merged result.
  const draft = { ...baseline, labels: { ...baseline.labels, CASH: " " } };
  expect(hasPaymentAvailabilityEdits({ baseline, draft })).toBe(false);
  expect(mergePaymentAvailability(baseline, { baseline, draft })).toEqual(baseline);
});

test("a save that began in another shop stops before it writes", async () => {
  const baseline = settings();
  const save = mountHook(useSavePaymentAvailability);
  // The slow answer leaves time to switch shops: the switch comes after 5 ms, while the mutation
  // is still waiting.
  app.service.next("/v0/settings/payment-methods", { slow: 30 });
  await act(async () => {
    const saving = save.current.mutateAsync({ baseline, draft: baseline });
    // The expectation is attached before the shop changes, so the rejection already has a handler
    // when it happens. It is awaited only after the switch.
    const refused = expect(saving).rejects.toThrow("کسب‌وکار تغییر کرده است");
    await new Promise((next) => setTimeout(next, 5));
    useBusinessStore.setState({ currentBusinessId: "yas" });
    await refused;
  });
  expect(app.calls().filter((call) => call.startsWith("PUT"))).toEqual([]);
});

test("a stored secret never comes back, and stays when it is left empty", async () => {
  const update = mountHook(useUpdatePaymentSettingsMethod);
  const values = { clientId: "a", clientSecret: "b", username: "c", password: "d" };
  // Nothing is saved yet, so both secrets are typed in. Later the same form passes with them
  // empty, because the draft made from the stored config knows that they exist.
  const first = gatewayConfigPayload({ provider: "snapp_pay", values, savedSecrets: {} });
  expect(first.errors).toEqual({});
  await act(() => update.current.mutateAsync({ id: GATEWAY, active: true, config: first.payload }));
  const config = mountHook(() => useEditableGatewayConfig(GATEWAY, true));
  await waitFor(() => expect(config.current.data).toBeDefined());
  const draft = createGatewayDraft("snapp_pay", config.current.data);
  expect(draft.values).toEqual({ clientId: "a", clientSecret: "", username: "c", password: "" });
  // Empty secrets are left out of the payload. Sending them as empty strings would ask the service
  // to store those instead.
  expect(gatewayConfigPayload(draft)).toEqual({
    payload: { provider: "snapp_pay", clientId: "a", username: "c" },
    errors: {},
  });
  // The stored config belongs to another provider, so neither its username nor its saved password
  // may count for this one.
  expect(createGatewayDraft("tara_pay", config.current.data)).toMatchObject({
    values: { username: "" },
    savedSecrets: { password: false },
  });
});

test("contract data that a colleague has corrected stay so, beside what is typed", async () => {
  const stored = { provider: "snapp_pay", clientId: "a", clientSecret: "b", username: "c", password: "d" };
  const update = mountHook(useUpdatePaymentSettingsMethod);
  // Each call sends a complete contract, with only the given fields changed, as a colleague's save
  // would.
  const store = (config: object) =>
    act(() => update.current.mutateAsync({ id: GATEWAY, active: true, config: { ...stored, ...config } }));
  await store({});
  const method = { id: GATEWAY, name: "درگاه پرداخت", type: "GATEWAY", active: true };
  const close = () => {};
  const sheet = mountHook(() => useGatewaySettings({ method, isOpen: true, activateOnSave: false, close }));
  await waitFor(() => expect(sheet.current.draft?.values).toMatchObject({ clientId: "a", username: "c" }));
  // Only `clientId` is typed, so it alone should resist the refetch that follows the second
  // `store`. `username` must follow the server.
  act(() => void sheet.current.setValue("clientId", "typed"));
  await store({ username: "corrected" });
  await waitFor(() =>
    expect(sheet.current.draft?.values).toMatchObject({ clientId: "typed", username: "corrected" }),
  );
});

const id = "0B1E5C9A-1111-4222-8333-444455556666";
type Case = [GatewayDraft["provider"], Record<string, string>, object, string[]];

// Each row holds the provider, the typed values, the payload fields to expect and the keys that
// must have an error. An id with spaces around it is trimmed, and one with an extra digit is
// refused. Persian digits are read as a number, so ۱۵۰۰ becomes 1500, while 60001 and 1.5 are
// refused.
test.each<Case>([
  ["zarinpal", { merchantId: ` ${id} `, sandbox: "false" }, { merchantId: id, sandbox: false }, []],
  ["zarinpal", { merchantId: `${id}7`, sandbox: "true" }, { sandbox: true }, ["merchantId"]],
  [
    "internal_dev",
    { profile: "zibal", callbackDelayMs: "۱۵۰۰" },
    { profile: "zibal", callbackDelayMs: 1500 },
    [],
  ],
  ["internal_dev", { profile: "other", callbackDelayMs: "60001" }, {}, ["profile", "callbackDelayMs"]],
  ["internal_dev", { callbackDelayMs: "1.5" }, {}, ["callbackDelayMs"]],
  ["sep", {}, {}, ["merchantId"]],
  ["sep", { merchantId: "1".repeat(201) }, {}, ["merchantId"]],
])("%s with %j", (provider, values, sent, problems) => {
  const { payload, errors } = gatewayConfigPayload({ provider, values, savedSecrets: {} });
  // This compares only the listed fields, so a row with an empty object checks no more than the
  // provider.
  expect(payload).toMatchObject({ provider, ...sent });
  expect(Object.keys(errors)).toEqual(problems);
});
