/*
 * Runs the hooks of `./api` against a service started for each test, and checks the lists, errors,
 * toasts and requests that result. The hooks share one `queryClient`, so a write through one hook
 * can show up in a list read through another. A fault is set with `app.service.next` before the
 * call that should meet it, and `app.calls()` tells which requests were made.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { startService } from "../../../../test/service";
import type { VariantDraft } from "../product-form/variant-drafts";
import {
  useAttributeKeys,
  useAttributeValues,
  useBindVariantPreset,
  useCreateAttributeKey,
  useCreateAttributeValue,
  useCreateVariantPreset,
  useResolveVariantPreset,
  useVariantPresetAttributeCatalog,
  useVariantPresets,
  useWriteVariantPriceToPreset,
} from "./api";

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;
const inApp = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
/**
 * Returns the result object, whose `current` is replaced on each render. Read `current` again
 * after a write, because a value taken from it earlier stays old.
 */
const use = <T,>(hook: () => T) => renderHook(hook, { wrapper: inApp }).result;

beforeEach(async () => {
  app = startService();
  // The client is shared by the whole module, so lists cached by one test would otherwise reach
  // the next.
  queryClient.clear();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // Spying on a method that is already spied on returns the same spy with its earlier calls, which
  // would spoil the toast counts below.
  toast.mockClear();
});

const preset = { name: "سه رنگ", active: true, attributes: [], combinationPrices: [] };

test("who creates a key, a value or a preset finds it in the lists", async () => {
  const lists = use(() => [useAttributeKeys(), useAttributeValues(1), useVariantPresets()]);
  // Without this wait, `before` would count lists that are still loading as 0, and the comparison
  // at the end would fail.
  await waitFor(() => expect(lists.current.every((list) => list.isSuccess)).toBe(true));
  const before = lists.current.map((list) => list.data?.length ?? 0);
  const create = use(
    () => [useCreateAttributeKey(), useCreateAttributeValue(), useCreateVariantPreset()] as const,
  );
  await act(async () => {
    const { payload } = await create.current[0].mutateAsync({ name: "pattern", displayName: "نقش" });
    expect(payload).toMatchObject({ name: "pattern", displayName: "نقش" });
    await create.current[1].mutateAsync({ keyId: 1, value: "یشمی" });
    expect(await create.current[2].mutateAsync(preset)).toMatchObject({ name: "سه رنگ" });
  });
  expect(lists.current.map((list) => list.data?.length)).toEqual(before.map((count) => count + 1));
  // Three writes but two toasts: one of the three succeeds without a toast.
  expect(toast).toHaveBeenCalledTimes(2);
});

test("a value whose creation was never answered is found in the list", async () => {
  const values = use(() => useAttributeValues(1).data);
  await waitFor(() => expect(values.current).toBeDefined());
  app.service.next("/v0/products/attribute-keys/1/values", { method: "POST", lost: true });
  const create = use(useCreateAttributeValue);
  await act(() => expect(create.current.mutateAsync({ keyId: 1, value: "یشمی" })).rejects.toThrow());
  // The caller saw a failure, yet the service has stored the value. The list therefore has to be
  // fetched again after an error too, not just after a success.
  await waitFor(() => expect(values.current?.at(-1)?.value).toBe("یشمی"));
});

test("a refusal is told in the words of the server", async () => {
  const refuse = { refuse: "سهمیه پر است" };
  app.service.next("/v0/products/attribute-keys", { method: "POST", ...refuse });
  const createKey = use(useCreateAttributeKey);
  await act(() => expect(createKey.current.mutateAsync({ name: "x" })).rejects.toThrow("سهمیه پر است"));
  app.service.next("/v0/products/variant-presets/1/bind", { method: "POST", ...refuse });
  const bind = use(useBindVariantPreset);
  const binding = { presetId: 1, scope: "MANUAL" as const, productId: 1 };
  await act(() => expect(bind.current.mutateAsync(binding)).rejects.toThrow("سهمیه پر است"));
  // Each refusal is both thrown to the caller and shown as a toast, so two refusals give two.
  expect(toast).toHaveBeenCalledTimes(2);
});

// In the second case the reply claims success but its payload has no preset in it, which must
// count as a failure too. Each case has its own sentence.
test.each([
  ["no answer", { lost: true }, "اتصال به سرور برقرار نشد"],
  ["no record", { change: () => ({ success: true, payload: {} }) }, "فهرست الگوها را بررسی کنید"],
])("a preset whose creation got %s is made once", async (_, fault, sentence) => {
  const create = use(useCreateVariantPreset);
  const list = use(() => useVariantPresets());
  app.service.next("/v0/products/variant-presets", { method: "POST", ...fault });
  await act(() => expect(create.current.mutateAsync(preset)).rejects.toThrow(sentence));
  // Repeats the creation with the same data, as a user would after an error. The list must then
  // hold exactly one preset of this name, whether or not the first attempt was stored.
  await act(() => create.current.mutateAsync(preset));
  await waitFor(() => expect(list.current.data?.filter(({ name }) => name === preset.name)).toHaveLength(1));
});

test("categories lead to their preset, to none, or to several", async () => {
  const resolve = use(useResolveVariantPreset);
  const ask = (categoryIds: unknown[]) => act(() => resolve.current.mutateAsync({ categoryIds }));
  // "2" and 2 become one id, while 0, -1 and "x" are dropped, so the request ends in
  // `categoryIds=2`.
  expect(await ask(["2", 2, 0, -1, "x"])).toMatchObject({ preset: { id: 1 } });
  expect(app.calls().at(-1)).toMatch(/categoryIds=2$/);
  expect(await ask([])).toBeNull();
  const bind = use(useBindVariantPreset);
  // Category 2 already leads to preset 1. Binding preset 2 to it as well makes the answer
  // ambiguous, so the result has `candidates` instead of a single `preset`.
  await act(() => bind.current.mutateAsync({ presetId: 2, scope: "CATEGORY", categoryIds: [2] }));
  expect(await ask([2])).toMatchObject({ candidates: [{ preset: { id: 1 } }, { preset: { id: 2 } }] });
});

test("the catalogue of some variants asks for the values of their keys alone", async () => {
  const catalogue = use(useVariantPresetAttributeCatalog);
  // The first attribute is found by its id 1, although its name fits no key. The second has no
  // usable id, so its name, without the leading space, has to lead to key 2.
  const attributes = [
    { keyId: 1, keyName: "هرچه", value: "سفید" },
    { keyId: 0, keyName: " اندازه", value: "بزرگ" },
  ];
  const found = await act(() => catalogue.current.mutateAsync([{ attributes } as VariantDraft]));
  expect(new Set(found.values.map((one) => one.keyId))).toEqual(new Set([1, 2]));
  // One request for each of the two keys shows that the values of other keys are not fetched.
  expect(app.calls().filter((call) => call.endsWith("/values"))).toHaveLength(2);
});

test("a price reaches the preset of its product", async () => {
  const [bind, write, presets] = [
    use(useBindVariantPreset),
    use(useWriteVariantPriceToPreset),
    use(() => useVariantPresets()),
  ];
  const price = { variantId: 10, productId: 1, currencyId: 1, price: 777 };
  // Product 1 has no preset yet, so the write must fail. After the binding below, the same price
  // is accepted.
  await act(() => expect(write.current.mutateAsync(price)).rejects.toThrow("به الگویی متصل نیست"));
  await act(() => bind.current.mutateAsync({ presetId: 2, scope: "MANUAL", productId: 1 }));
  await act(() => write.current.mutateAsync(price));
  // `toMatchObject` also compares the length of arrays, so the second preset in the list must have
  // exactly one combination price, 777.
  await waitFor(() => expect(presets.current.data?.[1].combinationPrices).toMatchObject([{ price: 777 }]));
  expect(toast).toHaveBeenLastCalledWith(expect.objectContaining({ text2: "قیمت روی الگوی تنوع اعمال شد" }));
});
