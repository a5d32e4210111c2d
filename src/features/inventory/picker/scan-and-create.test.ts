import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { Toast, toastTexts } from "@/ui/toast";
import { findVariant } from "../../../../local-service/inventory/stock";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { usePickerScanner } from "./use-picker-scanner";
import { useQuickCreate } from "./use-quick-create";

let app: ReturnType<typeof startService>;
let isOpen: boolean;
const toast = jest.spyOn(Toast, "show").mockReturnValue("");
const found: string[] = [];
jest.spyOn(HTMLMediaElement.prototype, "play").mockResolvedValue();

beforeEach(async () => {
  queryClient.clear();
  toast.mockClear();
  found.length = 0;
  isOpen = true;
  app = startService();
  await app.signIn("owner");
});

const picker = {
  scope: { generation: 1, branchId: 1 },
  isCurrent: () => isOpen,
};

function mountScanner() {
  const scanner = mountHook(() =>
    usePickerScanner({
      ...picker,
      isBlocked: false,
      onFound: ({ id }) => found.push(String(id)),
    }),
  );
  /** Simulates a code in front of the camera, which reports it again and again. */
  const show = (data: string) =>
    act(async () => {
      for (let read = 0; read < 5; read++) scanner.current.takeRead({ data, type: "code128" });
    });
  return { scanner, show };
}

test("a code before the camera is looked up once, and its product is found", async () => {
  const { show } = mountScanner();
  const barcode = findVariant(app.service.at("naroon"), 20)?.variant.primaryBarcode ?? "";
  await show(barcode);
  await waitFor(() => expect(found).toEqual(["20"]));
  expect(app.calls().filter((call) => call.includes("mode=exact"))).toHaveLength(1);
});

test("an unknown code is shown until the next one takes its place, or it is put away", async () => {
  const { scanner, show } = mountScanner();
  await show("NEW-7788");
  await waitFor(() => expect(scanner.current.unknownCode).toBe("NEW-7788"));
  await show("NEW-7799");
  await waitFor(() => expect(scanner.current.unknownCode).toBe("NEW-7799"));
  act(() => scanner.current.hideUnknown());
  expect(scanner.current.unknownCode).toBeNull();
});

test("an unknown code is reported even if the next product is found first", async () => {
  const { scanner, show } = mountScanner();
  app.service.next("/v0/products/variants/search", { slow: 200 });
  await show("NEW-7788");
  await show("6264120000201");
  await waitFor(() => expect(found).toEqual(["20"]));
  expect(scanner.current.unknownCode).toBeNull();
  await waitFor(() => expect(scanner.current.unknownCode).toBe("NEW-7788"));
});

test("a reply after the picker has closed says nothing", async () => {
  const { scanner, show } = mountScanner();
  app.service.next("/v0/products/variants/search", { refuse: "خطا", slow: 20 });
  await show("NEW-7788");
  isOpen = false;
  await act(() => new Promise((done) => setTimeout(done, 60)));
  expect([scanner.current.unknownCode, toast.mock.calls]).toEqual([null, []]);
});

test("a new product comes into the document with what was typed; a refused one does not", async () => {
  const creation = mountHook(() =>
    useQuickCreate({
      ...picker,
      isAdjustment: false,
      onCreated: ({ product, barcode }, { quantity }) => found.push(`${product.name} ${barcode} ${quantity}`),
      onNotFound: (text) => found.push(text),
    }),
  );
  const create = (changes: object) =>
    act(() =>
      creation.current.create({
        name: " کتری ",
        barcode: "۱۲۳۴۵۶",
        quantity: "2",
        unitPrice: "",
        ...changes,
      }),
    );
  const said = () => toast.mock.calls.map(([message]) => toastTexts(message).description);

  await create({ name: " " });
  await create({ quantity: "0" });
  await create({ photoId: async () => undefined });
  expect(said()).toEqual([
    "نام کالا را وارد کنید",
    "تعداد را وارد کنید",
    "دوباره تلاش کنید یا عکس را حذف کنید",
  ]);
  app.service.next("/v0/products", { refuse: "بارکد تکراری است" });
  await create({});
  expect([said().at(-1), found]).toEqual(["بارکد تکراری است", []]);
  await create({});
  expect(found).toEqual(["کتری 123456 2"]);
});
