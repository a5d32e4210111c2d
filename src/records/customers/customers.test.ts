/*
 * Runs the customer hooks against a service that is started anew for each test, then checks the
 * requests it logged, the data the hooks hold and the toasts that were shown. Hooks mounted in the
 * same test share cached data, so the setup clears the cache before it starts the service and
 * signs in. The last two tests call the group helpers directly.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { ordersOf } from "../../../local-service/orders/records";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import {
  useCreateCustomer,
  useCustomer,
  useCustomerPages,
  useDeleteCustomer,
  useSetCustomerActive,
  useUpdateCustomer,
} from "./api";
import {
  buildCustomerGroupNameMap,
  customerGroupBadge,
  customerGroupSummary,
  orderCustomerGroupSelection,
  toggleCustomerGroupSelection,
  useCustomerGroups,
} from "./groups";

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  // If `show` is already a spy, `spyOn` returns that same spy with the calls of earlier tests,
  // which would end up in `toastTitles`.
  toast.mockClear();
});

const toastTitles = () => toast.mock.calls.map(([{ type, text1 }]) => `${type}: ${text1}`);

test("customers come in pages until all are there", async () => {
  const list = mountHook(() => useCustomerPages({ search: "  ", active: true }, { pageSize: 20 }));
  await waitFor(() => expect(list.current.customers).toHaveLength(20));
  // The search consisted only of spaces, so the request must have no `q`.
  expect(app.calls().at(-1)).toBe("GET /v0/customers/page?limit=20&offset=0&active=true");
  await act(() => list.current.fetchNextPage());
  // `total` is read again on each retry. A single further page has to be enough, so this holds for
  // at most 40 customers.
  await waitFor(() => expect(list.current.customers).toHaveLength(list.current.total));
  expect(list.current.hasNextPage).toBe(false);
  const before = app.calls().length;
  // Leaving out the search and adding `archived: false` must mean the same list as the blank
  // search above, so this mount is served from the cache and the call count stays the same.
  mountHook(() => useCustomerPages({ active: true, archived: false }, { pageSize: 20 }));
  expect(app.calls()).toHaveLength(before);
});

// A search made up of Persian digits is sent in Latin digits, but one that also has letters is
// sent as typed.
test.each([
  ["۰۹۱۲۱", "09121"],
  ["طبقهٔ ۲", "طبقهٔ ۲"],
])("%s is searched for as %s", async (typed, sent) => {
  mountHook(() => useCustomerPages({ search: typed }));
  const call = `GET /v0/customers/page?limit=30&offset=0&q=${encodeURIComponent(sent)}`;
  await waitFor(() => expect(app.calls()).toContain(call));
});

test("a listed customer shows before the whole record has come", async () => {
  const list = mountHook(() => useCustomerPages());
  await waitFor(() => expect(list.current.customers.length).toBeGreaterThan(0));
  const [row] = list.current.customers;
  const customer = mountHook(() => useCustomer(row.id));
  // This is read without waiting, before the full record arrives: the row from the list stands in
  // and is marked as placeholder data.
  expect([customer.current.data, customer.current.isPlaceholderData]).toEqual([row, true]);
  await waitFor(() => expect(customer.current.isPlaceholderData).toBe(false));
});

test("a new customer is known at once, and a group counts its members anew", async () => {
  // Creates the sample orders now, so that the new customer gets none: with orders, it would be archived, not deleted.
  ordersOf(app.service.at("naroon"));
  const groups = mountHook(() => useCustomerGroups());
  await waitFor(() => expect(groups.current.data).toHaveLength(3));
  // A function rather than a value, so that each retry of `waitFor` reads the current data of the
  // hook.
  const members = () => groups.current.data?.find(({ id }) => id === 3)?.memberCount ?? 0;
  const before = members();
  const create = mountHook(useCreateCustomer);
  const reply = await act(() => create.current.mutateAsync({ firstName: "سمانه", customerGroupIds: [3] }));
  const { id } = (reply as { payload: { id: number } }).payload;
  const customer = mountHook(() => useCustomer(id));
  // There is no wait here: the creation must already have put the customer in the cache when this
  // hook mounts.
  expect(customer.current.data?.firstName).toBe("سمانه");
  await waitFor(() => expect(members()).toBe(before + 1));
  const update = mountHook(useUpdateCustomer);
  // `filled` holds the values the form started with, and the fields beside it hold what was typed.
  await act(() => update.current.mutateAsync({ filled: { id, firstName: "سمانه" }, firstName: "سما" }));
  await waitFor(() => expect(customer.current.data?.firstName).toBe("سما"));
  const remove = mountHook(useDeleteCustomer);
  await act(() => remove.current.mutateAsync(id));
  // The same call on customer 1 ends in the toast for archiving, whereas the new customer before
  // it was really deleted.
  await act(() => remove.current.mutateAsync(1));
  expect(toastTitles()).toEqual(["success: موفق", "success: موفق", "success: حذف شد", "success: بایگانی شد"]);
});

test("a refusal under a good status is said, but not twice", async () => {
  const refuse = { status: 200, message: "دسترسی ندارید" };
  app.service.next("/v0/customers/1", { method: "DELETE", refuse });
  app.service.next("/v0/customers/1/deactivate", { method: "POST", refuse });
  const remove = mountHook(useDeleteCustomer);
  const setActive = mountHook(useSetCustomerActive);
  // The expectation runs inside `act`, so the rejection is handled there and the hook's state
  // updates are flushed before the next step.
  await act(() => expect(remove.current.mutateAsync(1)).rejects.toThrow("دسترسی ندارید"));
  const off = { id: 1, active: false };
  // No toast for this failure: the card that deactivates a customer displays the error.
  await act(() => expect(setActive.current.mutateAsync(off)).rejects.toThrow("دسترسی ندارید"));
  expect(toastTitles()).toEqual(["error: خطا"]);
});

test("the groups of a customer", () => {
  const names = buildCustomerGroupNameMap([{ id: 1, name: "همکاران" }]);
  // Groups 8 and 9 have no name in the map but still count as others, which gives an overflow of
  // 2.
  expect(customerGroupBadge([1, 8, 9], names)).toEqual({ name: "همکاران", overflow: 2 });
  // Only the first id is looked up. Group 8 has no name, so there is no badge, although group 1
  // has one.
  expect(customerGroupBadge([8, 1], names)).toBeNull();
  expect(customerGroupBadge(undefined, names)).toBeNull();
  expect(toggleCustomerGroupSelection([1, 4, 2], 4)).toEqual([1, 2]);
  expect(toggleCustomerGroupSelection([1, 4, 2], 7)).toEqual([1, 4, 2, 7]);
  // Group 1 is listed but not selected, so it is not added. Group 9 is selected but not listed, so
  // it comes last.
  expect(orderCustomerGroupSelection([9, 2, 5], [5, 1, 2])).toEqual([5, 2, 9]);
});

test("what a form says of the chosen groups", () => {
  const groups = ["همکاران", "اداری", "محله"].map((name, index) => ({ id: index + 1, name }));
  expect(customerGroupSummary([], groups)).toBe("بدون گروه");
  expect(customerGroupSummary([3, 1], groups)).toBe("محله، همکاران");
  // Group 9 has no name and is skipped, so groups 3 and 1 are named. The other two of the four, 9
  // and 2, are only counted.
  expect(customerGroupSummary([3, 9, 1, 2], groups)).toBe("محله، همکاران و ۲ گروه دیگر");
  expect(customerGroupSummary([8, 9], groups)).toBe("۲ گروه (نام‌ها بارگذاری نشد)");
  expect(customerGroupSummary([8], undefined, true)).toBe("در حال بارگذاری گروه‌ها…");
});
