import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import {
  fetchSupplierByNumber,
  useDeleteSupplier,
  useSetSupplierActive,
  useSupplier,
  useSupplierPages,
  useUpdateSupplier,
} from "./api";
import { normalizeSupplierFormValues, validateSupplierFormValues } from "./form-values";
import { readSupplier } from "./supplier";

let app: ReturnType<typeof startService>;
let toast: jest.SpyInstance;

beforeEach(async () => {
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  toast = jest.spyOn(Toast, "show").mockReturnValue("");
  toast.mockClear();
});

const toastTitles = () => toast.mock.calls.map(([{ type, text1 }]) => `${type}: ${text1}`);
const FIRST = "csupplier0001";
const RENAMED = { filled: readSupplier({ partyId: FIRST, name: "آ" }), name: "کاسپین" };

test("suppliers come in pages, and searches that ask for the same share them", async () => {
  const list = mountHook(() => useSupplierPages({ search: " ", hasMobile: false, archived: false }));
  await waitFor(() => expect(list.current.suppliers.map(({ name }) => name)).toEqual(["زعفران قائنات"]));
  expect(app.calls().at(-1)).toBe("GET /v0/suppliers/page?limit=30&offset=0&hasMobile=false");
  const before = app.calls().length;
  mountHook(() => useSupplierPages({ hasMobile: false }));
  expect(app.calls()).toHaveLength(before);

  const pages = mountHook(() => useSupplierPages({}, { pageSize: 4 }));
  await waitFor(() => expect(pages.current.suppliers).toHaveLength(4));
  await act(() => pages.current.fetchNextPage());
  await waitFor(() => expect(pages.current.suppliers).toHaveLength(8));
  expect(pages.current.hasNextPage).toBe(false);
});

test("changes reach the supplier and the lists, and say what became of a deletion", async () => {
  const list = mountHook(() => useSupplierPages());
  const supplier = mountHook(() => useSupplier(FIRST));
  await waitFor(() => expect(list.current.suppliers).toHaveLength(8));
  const update = mountHook(useUpdateSupplier);
  await act(() => update.current.mutateAsync(RENAMED));
  await waitFor(() => expect(supplier.current.data?.name).toBe("کاسپین"));
  expect(list.current.suppliers[0].name).toBe("کاسپین");
  const remove = mountHook(useDeleteSupplier);
  await act(() => remove.current.mutateAsync(FIRST));
  await act(() => remove.current.mutateAsync("csupplier0002"));
  await waitFor(() => expect(list.current.suppliers).toHaveLength(6));
  expect(toastTitles()).toEqual(["success: موفق", "success: بایگانی شد", "success: حذف شد"]);
});

test("a change leaves no trace once the user has gone to another business", async () => {
  const update = mountHook(useUpdateSupplier);
  app.service.next(`/v0/suppliers/${FIRST}`, { method: "PATCH", slow: 50 });
  let sent: Promise<unknown> | undefined;
  await act(async () => {
    sent = update.current.mutateAsync(RENAMED);
  });
  expect(app.calls().at(-1)).toContain("PATCH");
  await act(async () => useBusinessStore.setState({ currentBusinessId: "yas" }));
  await act(() => expect(sent).resolves.toBeTruthy());
  expect(toast).not.toHaveBeenCalled();
  expect(queryClient.getQueriesData({ queryKey: ["suppliers", "detail"] })).toEqual([]);

  await act(async () => useBusinessStore.setState({ currentBusinessId: null }));
  const before = app.calls().length;
  await act(() => expect(update.current.mutateAsync(RENAMED)).rejects.toThrow("کسب‌وکار"));
  expect(app.calls()).toHaveLength(before);
  expect(toast).not.toHaveBeenCalled();
});

test("an unsettled supplier stays active, and the caller says why", async () => {
  const setActive = mountHook(useSetSupplierActive);
  const off = { partyId: FIRST, active: false };
  await act(() => expect(setActive.current.mutateAsync(off)).rejects.toThrow("تسویه"));
  expect(toast).not.toHaveBeenCalled();
});

test("a supplier is found by number, or there is none", async () => {
  expect((await fetchSupplierByNumber(2))?.partyId).toBe("csupplier0002");
  expect(await fetchSupplierByNumber(404)).toBeNull();
  app.service.next("/v0/suppliers/2", { refuse: { status: 200, message: "نیست" } });
  expect(await fetchSupplierByNumber(2)).toBeNull();
  app.service.next("/v0/suppliers/2", { refuse: "سرور در دسترس نیست" });
  await expect(fetchSupplierByNumber(2)).rejects.toThrow("سرور در دسترس نیست");
});

test("what the server sends is checked", () => {
  const read = readSupplier({ partyId: "c1", name: "آ", archivedAt: "", balance: true, mobile: 9, extra: 1 });
  expect(read).toEqual({
    id: null,
    partyId: "c1",
    name: "آ",
    mobile: null,
    email: null,
    address: null,
    archivedAt: null,
  });
  expect(() => readSupplier({ partyId: "c1" })).toThrow("اطلاعات تامین‌کننده معتبر نیست");
});

const EMPTY = { name: "", mobile: "", email: "", address: "" };

test.each([
  [{ name: " آ ", mobile: "۰۹۱۲ (۳۴۵)-۶۷۸۹" }, { name: "آ", mobile: "09123456789" }, []],
  [{ name: "آ", mobile: "+98 912 345 6789" }, { mobile: "+989123456789" }, []],
  [{ name: "آ", mobile: "0912.345.6789" }, { mobile: "0912.345.6789" }, ["mobile"]],
  [{ name: "آ", mobile: "123456", email: "a@b.ir" }, {}, ["mobile"]],
  [{ name: "آ", email: " Sales۲@Example.COM " }, { email: "sales2@example.com" }, []],
  [{ name: "آ", mobile: "1234567", email: "a@b" }, {}, ["email"]],
  [{ name: " " }, { name: "" }, ["name", "mobile"]],
])("the typed values %j", (typed, sent, wrong) => {
  const values = normalizeSupplierFormValues({ ...EMPTY, ...typed });
  expect(values).toMatchObject(sent);
  expect(Object.keys(validateSupplierFormValues(values))).toEqual(wrong);
});
