/*
 * Tests how often the product data store requests its three lists, what it keeps after a poor
 * reply and which business's reply wins. Each test talks to a freshly started local service
 * through a wrapped `fetch` that swaps in the bodies from `lists`. A test steers the outcome by
 * editing `lists`, or by queueing a lost or slow reply for a path before it loads.
 */
import { act, renderHook, waitFor } from "@testing-library/react";
import { startService } from "../../test/service";
import { useProductData, useProductDataStore } from "./product-data-store";
import { logoutFromAuthStore } from "./session/auth-store";
import { useBusinessStore } from "./session/business-store";

const LISTS = ["/v0/currencies", "/v0/units", "/v0/categories"];
const data = useProductDataStore.getState;
let app: ReturnType<typeof startService>;
/** Replies by path, sent in place of the local service's own. */
let lists: Record<string, unknown>;

beforeEach(async () => {
  app = startService();
  const service = globalThis.fetch;
  lists = {
    "/v0/currencies": { success: true, payload: [{ id: 1, code: "TMN", symbol: "تومان", precision: 0 }] },
    "/v0/units": [{ id: 2, title: "عدد" }],
    "/v0/categories": { success: true, payload: [{ id: 3, name: "خوراکی", parentId: null }] },
  };
  globalThis.fetch = async (input, init) => {
    // The service is still asked first, so that it counts the call and applies a queued loss or
    // delay.
    const reply = await service(input, init);
    const { pathname } = new URL(String(input));
    return pathname in lists ? Response.json(lists[pathname]) : reply;
  };
  await logoutFromAuthStore();
  await app.signIn("owner");
});

const failAll = () => {
  for (const path of LISTS) app.service.next(path, { lost: true });
};

it("loads the three lists once, until they are refreshed", async () => {
  // The second call returns at once because a load for the same business is running, and the third
  // finds fresh lists.
  await Promise.all([data().loadData(), data().loadData()]);
  await data().loadData();
  expect(app.calls()).toHaveLength(3);
  expect([data().getCurrencyById(1)?.code, data().getUnitById(2)?.title]).toEqual(["TMN", "عدد"]);
  // Ids are compared strictly, so the text "3" does not find category 3.
  expect(data().getCategoryById("3" as unknown as number)).toBeUndefined();
  await data().refreshData();
  expect(app.calls()).toHaveLength(6);
});

it("keeps a good list when the next reply holds none", async () => {
  await data().loadData();
  lists["/v0/currencies"] = { success: false, payload: null };
  // An empty list is a valid reply and replaces the old one, whereas a reply without a list leaves
  // the one currency in place.
  lists["/v0/categories"] = { success: true, payload: [] };
  await data().refreshData();
  expect([data().currencies.length, data().categories.length]).toEqual([1, 0]);
});

it("that found no network is asked again by the next screen, and no more than once by each", async () => {
  // Queues one round more than the two expected, so that an unwanted repeat would fail too.
  for (let screen = 0; screen < 3; screen++) failAll();
  const first = renderHook(useProductData);
  await waitFor(() => expect(first.result.current.isLoaded).toBe(true));
  // Leaves time for an unwanted repeat to show up in the count.
  await act(() => new Promise((done) => setTimeout(done, 20)));
  expect(app.calls()).toHaveLength(3);
  first.unmount();
  const second = renderHook(useProductData);
  await waitFor(() => expect(app.calls()).toHaveLength(6));
  second.unmount();
});

it("drops the lists of the business that was left during the load", async () => {
  for (const path of LISTS) app.service.next(path, { slow: 30 });
  const old = data().loadData();
  useBusinessStore.setState({ currentBusinessId: "yas" });
  lists["/v0/units"] = [{ id: 9 }];
  await data().loadData();
  // The slow replies read `lists` only when they arrive, so the old load receives unit 2, which
  // must not replace unit 9.
  lists["/v0/units"] = [{ id: 2 }];
  await old;
  expect(data().units).toEqual([{ id: 9 }]);
  expect(data().isLoading).toBe(false);
});
