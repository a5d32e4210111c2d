/*
 * Runs the catalog's query and mutation hooks against a local service and checks the requests
 * made, the toasts shown and the data cached. Before each test the service is started, the shared
 * query client is emptied, the owner signs in and `Toast.show` becomes a spy. A test can use
 * `app.service.next` to prepare a fault for a path, then runs a hook and looks at its result,
 * `app.calls()` or the last toast. Some tests replace `globalThis.fetch` to record requests or to
 * supply their own answers.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react";
import type { PropsWithChildren } from "react";
import { queryClient } from "@/core/query-client";
import { useBranches, useCreateBranch, useDeleteBranch } from "@/records/branches/api";
import { useCategories, useCreateCategory, useUpdateCategory } from "@/records/categories";
import { useCreateCurrency, useCurrencies } from "@/records/currencies";
import {
  fetchProductsPage,
  productKeys,
  useCreateProduct,
  useDeleteProduct,
  useProduct,
  useSetProductPrice,
  useUpdateProduct,
} from "@/records/products/api";
import { unitKeys, useCreateUnit, useDeleteUnit, useUnit, useUnits } from "@/records/units";
import { Toast } from "@/ui/toast";
import { catalogOf } from "../../../local-service/catalog/records";
import { startService } from "../../../test/service";
import { useProductLabelPrint } from "./labels/use-label-print";
import { useProductMagicComplete } from "./magic/complete";
import { useProductMagicLookup } from "./magic/lookup";

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

const inApp = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
/**
 * Returns the holder and not its value, since `current` is replaced on each render. Tests
 * therefore read `current` again after a change.
 */
const use = <T,>(hook: () => T) => renderHook(hook, { wrapper: inApp }).result;
const lastToast = () => toast.mock.lastCall?.[0];

beforeEach(async () => {
  app = startService();
  queryClient.clear();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // `spyOn` returns the existing spy if the method is already spied on, along with its earlier
  // calls. Clearing it limits `lastToast` to the running test.
  toast.mockClear();
});

// Only the lookup test installs fake timers. Restoring them here also works when that test fails
// halfway.
afterEach(() => jest.useRealTimers());

const unit = { type: "COUNT" as const, typeLabel: "جعبه‌ای", baseUnitLabel: "جعبه" };
const currency = { name: "درهم", code: "AED", symbol: "درهم", type: "FIAT" as const };
const price = { productId: 1, price: 10, currencyId: 1 };

/**
 * An input of type `never` lets hooks with different inputs share one list, at the price of a cast
 * at each call.
 */
type Change = { mutateAsync: (input: never) => Promise<unknown> };
// Each entry: the request, its mutation hook and input, and a query that a failed change must not refetch.
const changes: [string, string, () => Change, unknown, () => unknown][] = [
  ["POST", "/v0/units", useCreateUnit, unit, useUnits],
  ["DELETE", "/v0/units/4", useDeleteUnit, 4, useUnits],
  ["PATCH", "/v0/categories/1", useUpdateCategory, { filled: { id: 1 }, name: "ظرف" }, useCategories],
  ["POST", "/v0/currencies", useCreateCurrency, currency, useCurrencies],
  ["POST", "/v0/branches", useCreateBranch, { name: "شعبه تجریش" }, useBranches],
  ["DELETE", "/v0/products/1", useDeleteProduct, 1, () => useProduct(1)],
  ["POST", "/v0/products", useCreateProduct, { name: "ماگ" }, () => useProduct(1)],
  ["POST", "/v0/products/1/price", useSetProductPrice, price, () => useProduct(1)],
];

describe("a branch whose creation got no answer", () => {
  // Reads the service's own records and not the client's cache, so a duplicate made there is seen.
  const named = (name: string) =>
    catalogOf(app.service.at("naroon")).branches.filter((one) => one.name === name);
  // Swallows the rejection, because the first press in these tests is meant to fail and the stored
  // records show the outcome.
  const press = (create: { current: Change }, input: object) =>
    act(() => create.current.mutateAsync(input as never).catch(() => {}));

  it("is made once, with what was typed since", async () => {
    const create = use(useCreateBranch);
    // After a lost answer the client can't know whether the branch was made. The second press must
    // still end in one record, with the address that was typed in between.
    app.service.next("/v0/branches", { method: "POST", lost: true });
    await press(create, { name: "شعبه تجریش" });
    await press(create, { name: "شعبه تجریش", address: "میدان تجریش" });
    expect(named("شعبه تجریش")).toEqual([expect.objectContaining({ address: "میدان تجریش" })]);
    // The previous press succeeded, so the same name now asks for another branch and the count
    // goes to two.
    await press(create, { name: "شعبه تجریش" });
    expect(named("شعبه تجریش")).toHaveLength(2);
  });

  it("is not taken for an older one of its name", async () => {
    const [older] = catalogOf(app.service.at("naroon")).branches;
    // A copy, because the service might change its record in place, and comparing that object with
    // itself would hide the change.
    const before = { ...older };
    const create = use(useCreateBranch);
    // After this refusal, the only branch of that name is the older one. The retry has to add its
    // own record and leave the older one as it was.
    app.service.next("/v0/branches", { method: "POST", refuse: { status: 503 } });
    await press(create, { name: older.name });
    await press(create, { name: older.name, address: "میدان تجریش" });
    expect(named(older.name)).toEqual([before, expect.objectContaining({ address: "میدان تجریش" })]);
  });
});

test.each(changes)(
  "%s %s: a refusal under status 200 changes nothing and is said",
  async (method, path, useChange, input, useList) => {
    // The mounted query gives a failed change something it could wrongly refetch. Waiting until it
    // is idle ensures that a later call to the service can't come from the first load.
    use(useList);
    await waitFor(() => expect(queryClient.isFetching()).toBe(0));
    app.service.next(path, { method, refuse: { status: 200, message: "این کار الان ممکن نیست" } });
    const change = use(useChange);
    await act(() => expect(change.current.mutateAsync(input as never)).rejects.toThrow("الان ممکن نیست"));
    // Nothing is refetched after the failed change.
    expect(app.calls().at(-1)).toBe(`${method} ${path}`);
    // Comparing the whole list of calls, and not just the last, also catches a second toast for
    // the same failure.
    expect(toast.mock.calls).toEqual([[{ type: "error", text1: "خطا", text2: "این کار الان ممکن نیست" }]]);
  },
);

test("who waits for a change sees the fresh list, and then hears of it", async () => {
  const units = use(useUnits);
  await waitFor(() => expect(units.current.data).toHaveLength(5));
  const create = use(useCreateUnit);
  await act(() => create.current.mutateAsync(unit));
  // Read without `waitFor`, so the list must already have grown from five units to six when
  // `mutateAsync` resolves.
  expect(queryClient.getQueryData(unitKeys.lists())).toHaveLength(6);
  expect(lastToast()).toEqual({ type: "success", text1: "موفق", text2: "واحد ثبت شد" });
});

// Neither fault brings a message fit for the user: one has no answer at all and the other only an
// English word. The toast must contain a Persian sentence instead.
test.each([
  ["without a connection", { lost: true }, "اتصال به سرور برقرار نشد"],
  ["that the server refuses in English", { refuse: { status: 500, message: "Internal" } }, "مشکلی پیش آمد"],
])("a change %s is explained in a sentence", async (_, fault, sentence) => {
  app.service.next("/v0/categories", { ...fault, method: "POST" });
  const create = use(useCreateCategory);
  await act(() => expect(create.current.mutateAsync({ name: "ظرف", active: true })).rejects.toThrow());
  expect(lastToast().text2).toContain(sentence);
});

test("a form without a valid id asks nothing", async () => {
  // The calls are counted before and after, because the setup may already have made some. With an
  // invalid id the unit stays undefined, while the product settles at null.
  const before = app.calls().length;
  expect(use(() => useUnit(Number.NaN)).current.data).toBeUndefined();
  const product = use(() => useProduct(0));
  await waitFor(() => expect(product.current.data).toBeNull());
  expect(app.calls()).toHaveLength(before);
});

test("branches of an unknown form are refused as a whole", async () => {
  // A real answer serves as the template, so the broken record differs from a good one only by its
  // missing `parent`.
  const good = await (
    await app.service.request("/v0/branches", { headers: (await app.signIn("owner")).headers })
  ).json();
  const answer = globalThis.fetch;
  const { parent: _, ...broken } = good.payload[0];
  // A good record is sent beside the broken one to show that the list fails as a whole and the bad
  // entry is not just dropped.
  globalThis.fetch = async () => Response.json({ success: true, payload: [good.payload[0], broken] });
  const branches = use(useBranches);
  // `failureReason` is filled after the first failed attempt, so this does not depend on the query
  // having used up its retries.
  await waitFor(() =>
    expect(branches.current.failureReason?.message).toBe("اطلاعات شعبه‌های دریافتی معتبر نیست"),
  );
  globalThis.fetch = answer;
});

test("the last branch stays, with the server's reason", async () => {
  app.service.next("/v0/branches/1", { method: "DELETE", refuse: "این شعبه موجودی کالا دارد" });
  const remove = use(useDeleteBranch);
  await act(() => expect(remove.current.mutateAsync(1)).rejects.toThrow("موجودی کالا دارد"));
});

test("products come in pages, and an edited one is loaded again", async () => {
  const page = await fetchProductsPage({ q: "قابلمه", limit: 1, offset: 1 });
  expect(page.items).toHaveLength(1);
  // With a page of one item, a larger total shows that it counts the matches beyond the page.
  expect(page.total).toBeGreaterThan(1);
  const { id } = page.items[0];
  const product = use(() => useProduct(id));
  await waitFor(() => expect(product.current.data?.id).toBe(id));
  const update = use(useUpdateProduct);
  await act(() => update.current.mutateAsync({ id, name: "قابلمه نو" }));
  // Read from the cache as soon as the update resolves, so the product's detail must hold the new
  // name by then.
  expect(queryClient.getQueryData(productKeys.detail(id))).toMatchObject({ name: "قابلمه نو" });
});

test("the lookup waits until typing pauses, and knows the product by its barcode", async () => {
  // These two stay real, so work queued through them can finish while the clock is moved by hand.
  jest.useFakeTimers({ doNotFake: ["queueMicrotask", "setImmediate"] });
  const { result, rerender } = renderHook(({ title }) => useProductMagicLookup({ title }), {
    wrapper: inApp,
    initialProps: { title: "" },
  });
  const lookups = () => app.calls().filter((call) => call.includes("ai-lookup"));
  // The titles come 400 ms apart. After the third one 1200 ms have passed in total, yet no lookup
  // has started, so each change must restart the wait.
  for (const title of ["قاب", "قابلمه", "قابلمه چدنی"]) {
    rerender({ title });
    await act(() => jest.advanceTimersByTimeAsync(400));
  }
  // `isPending` is already true here, so it covers the wait for a pause in typing as well as the
  // request.
  expect([lookups(), result.current.isPending]).toEqual([[], true]);
  // `waitFor` advances Jest's fake timers while it polls, which lets the pause run out.
  await waitFor(() => expect(result.current.data?.identityKey).toBe("title:قابلمه چدنی"));
  expect(lookups()).toHaveLength(1);
});

test("magic sends what the user gave, and nothing empty", async () => {
  let sent: [string, unknown][] = [];
  const answer = globalThis.fetch;
  // Answers the read of the voice note itself, records the fields of a submitted form, and passes
  // other requests on to the previous `fetch`, so the reply still comes from the service.
  globalThis.fetch = async (input, init) => {
    if (String(input).startsWith("data:")) return new Response("voice");
    if (init?.body instanceof FormData) sent = [...init.body.entries()];
    return answer(input, init);
  };
  const complete = use(useProductMagicComplete);
  const reply = await act(() =>
    complete.current.mutateAsync({
      mode: "create",
      title: " ماگ ",
      description: " ",
      price: 0,
      currencyId: 0,
      imageAssetIds: ["a", "b", "c"],
      specs: [{ label: "رنگ", value: " " }],
      voiceUri: "data:note.mpeg",
    }),
  );
  expect(reply.message).toBe("پیشنهاد هوشمند آماده شد");
  // The title is trimmed, and the blank description, the currency id 0 and the spec without a
  // value are left out. A price of 0 is kept as "0", and of three images the first two are sent.
  // The voice file is checked apart, because the digits in its name vary.
  const { voiceFile, ...fields } = Object.fromEntries(sent);
  expect(fields).toEqual({ mode: "create", title: "ماگ", price: "0", imageAssetIds: '["a","b"]' });
  expect(voiceFile).toMatchObject({
    type: "audio/m4a",
    name: expect.stringMatching(/^product-magic-\d+\.mp3$/),
  });
});

// A voice path of blanks gets its own message. If it counted as absent, the user would be told to
// write a name instead.
test.each([
  ["an empty voice note", { voiceUri: " " }, "مسیر فایل صوتی معتبر نیست"],
  ["no words at all", {}, "نام کالا را بنویسید"],
])("magic fails with %s", async (_, input, message) => {
  const complete = use(useProductMagicComplete);
  await act(() => expect(complete.current.mutateAsync({ mode: "create", ...input })).rejects.toThrow());
  expect(lastToast()).toMatchObject({ type: "error", text1: "خطا", text2: expect.stringContaining(message) });
});

test("an abandoned magic request is no error", async () => {
  const complete = use(useProductMagicComplete);
  const run = new AbortController();
  // On phones, an aborted fetch throws a plain error, not an `AbortError`.
  globalThis.fetch = async () => {
    // Aborting before the throw leaves the signal as the sign that the run was abandoned, since
    // the error itself is an ordinary one.
    run.abort();
    throw new Error("fetch failed: The operation was aborted.");
  };
  const input = { mode: "create" as const, title: "ماگ", signal: run.signal };
  // The promise still rejects, so the caller learns that the run ended; only the toast is left
  // out.
  await act(() => expect(complete.current.mutateAsync(input)).rejects.toThrow());
  expect(toast).not.toHaveBeenCalled();
});

test("a product's labels come as a PDF, with what was left out", async () => {
  const files: Blob[] = [];
  // `push` returns the new length, so the first file gets the address `blob:1` and is found at
  // `files[0]`.
  URL.createObjectURL = (file) => `blob:${files.push(file as Blob)}`;
  // Records the click on the download link without letting the test environment follow it.
  const click = jest.spyOn(HTMLAnchorElement.prototype, "click").mockImplementation(() => {});
  const { items } = await fetchProductsPage({ q: "قابلمه چدنی", limit: 1, offset: 0 });
  const unpriced = { name: "ماگ", variants: [{ id: 9, prices: [] }] };
  const print = use(useProductLabelPrint);
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));

  const result = await act(() => print.current.printProducts([...items, unpriced], { copies: 2 }));
  // Six labels at two copies means three different labels, all from the product that was found.
  // Variant 9 has no price, so it adds none and is listed in `buildIssues`.
  expect(result).toMatchObject({ labelCount: 6, issues: [], uri: "blob:1", shared: false });
  expect(result.buildIssues).toMatchObject([{ variantId: 9, code: "NO_PRICE" }]);
  expect(await files[0].text()).toMatch(/^%PDF-/);
  expect(click).toHaveBeenCalled();

  app.service.next("/v0/product-labels/render", { refuse: "قالب برچسب پیدا نشد" });
  await act(() => expect(print.current.printProducts(items)).rejects.toThrow("قالب برچسب پیدا نشد"));
  // Next to printable products, an unpriced one was only reported. Alone it leaves nothing to
  // print, so the call is rejected with the product's name.
  await act(() => expect(print.current.printProducts([unpriced])).rejects.toThrow("«ماگ» قیمت ندارد"));
  // Two failed runs precede this check, so it shows that a failure also ends the printing state.
  expect(print.current.isPrinting).toBe(false);
});
