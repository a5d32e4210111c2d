import { queryClient } from "@/core/query-client";
import { fetchPOSProducts, type ProductLookup, type SaleProduct } from "@/records/products/sale-catalogue";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { startService } from "../../../../test/service";
import { useSellFlowStore } from "../store";
import { findInCatalogCache } from "./catalogue-search";
import { lookupCode } from "./lookup-code";
import { createSaleScanner, type SaleScannerOptions } from "./scanner";

const sale = () => useSellFlowStore.getState();
const quantities = () => sale().items.map(({ variantId, quantity }) => [variantId, quantity]);

const product = (id: number, ...aliasBarcodes: string[]) =>
  ({ id, productId: id, name: `کالا ${id}`, aliasBarcodes, finalPrice: 100, hasStock: true }) as SaleProduct;
const found = (id: number): ProductLookup => ({
  status: "found",
  product: product(id),
  matchedBy: "barcode",
});

const ANSWERS: Record<string, ProductLookup> = {
  tea1: found(1),
  "tea1-box": found(1),
  milk2: found(2),
  both3: { status: "ambiguous", products: [product(1), product(2)] },
  old4: { status: "inactive", productId: 4, name: "قند" },
  "6260100320024": { status: "no-price", productId: 6, name: "نبات" },
  dollar5: {
    status: "found",
    matchedBy: "barcode",
    product: { ...product(5), prices: [{ id: 1, effectivePrice: 3, currencyCode: "USD" }] },
  },
};

/** Creates a scanner that looks codes up in `ANSWERS`. `hold()` pauses lookups and returns a function to resume. */
function openScanner(changes: Partial<SaleScannerOptions> = {}) {
  const said: string[] = [];
  const felt = (name: string) => () => void said.push(name);
  const options: SaleScannerOptions = {
    branchId: 1,
    hasActiveBranch: true,
    currencyCode: "TMN",
    scannerVisible: true,
    onTypedCodeAdded: felt("typed"),
    ...changes,
  };
  let held: Promise<void> = Promise.resolve();
  const scanner = createSaleScanner(
    options,
    async (code) => {
      await held;
      if (code === "broken6") throw new Error("fetch failed");
      return ANSWERS[code] ?? { status: "not-found" };
    },
    {
      haptic: {
        selection: felt("tick"),
        impact: felt("tap"),
        warning: felt("warning"),
        error: felt("error"),
      },
      captured: felt("beep"),
      announce: (text) => void said.push(text),
      toast: (request) => void said.push(typeof request === "string" ? request : (request.text1 ?? "")),
    },
  );
  const close = scanner.start();
  const { actions } = scanner;
  const settle = () => jest.advanceTimersByTimeAsync(0);
  return {
    ...actions,
    close,
    said,
    settle,
    shown: scanner.state.getState,
    update: (next: Partial<SaleScannerOptions>) => scanner.update({ ...options, ...next }),
    async scan(...codes: string[]) {
      codes.forEach(actions.handleScan);
      await settle();
      return scanner.state.getState().result;
    },
    hold() {
      let release = () => {};
      held = new Promise((resolve) => {
        release = resolve;
      });
      return release;
    },
  };
}

beforeEach(() => {
  jest.useFakeTimers();
  useSellFlowStore.setState({ ...useSellFlowStore.getInitialState(), branchId: 1 }, true);
});
afterEach(() => jest.useRealTimers());

test("codes become lines in the order in which they came", async () => {
  const { scan, said, countedIn, reset } = openScanner();
  expect(await scan("tea1", "milk2", "tea1")).toMatchObject({ kind: "added", id: 3, createdLine: false });
  expect(quantities()).toEqual([
    [1, 2],
    [2, 1],
  ]);
  expect(said.slice(-2)).toEqual(["beep", "کالا 1 اضافه شد، تعداد ۲"]);
  expect([countedIn("tea1"), countedIn("both3")]).toEqual(["this sale", null]);
  reset();
  expect(countedIn("tea1")).toBe("an earlier sale");
});

test("two codes on one item are one scan, unless the second comes later", async () => {
  const { scan } = openScanner();
  await scan("tea1", "tea1-box");
  expect(quantities()).toEqual([[1, 1]]);
  jest.advanceTimersByTime(1600);
  await scan("tea1-box");
  expect(quantities()).toEqual([[1, 2]]);
});

test.each([
  ["nothing7", { kind: "not-found" }, ["warning", "کالایی با این بارکد پیدا نشد"]],
  ["old4", { kind: "unavailable", reason: "inactive", name: "قند" }, ["warning", "قند غیرفعال است"]],
  ["broken6", { kind: "failed" }, ["error"]],
  ["dollar5", null, ["قابل فروش نیست"]],
])("the camera reads %s", async (code, result, signs) => {
  const { scan, said, countedIn, reset } = openScanner();
  const shown = await scan(code);
  // After the problem has been solved on another page, the code must be scanned again, but not for the next customer.
  expect(countedIn(code)).toBeNull();
  reset();
  expect(countedIn(code)).toBe("an earlier sale");
  if (result) expect(shown).toMatchObject(result);
  else expect(shown).toBeNull();
  expect(said).toEqual(signs);
  expect(quantities()).toEqual([]);
});

test("a typed code also counts for the camera, which may still see a product that it could not add", async () => {
  const { scan, submitTypedCode, settle, countedIn } = openScanner();
  await scan("old4");
  const activated = jest.replaceProperty(ANSWERS, "old4", found(4));
  submitTypedCode("old4");
  await settle();
  activated.restore();
  expect(quantities()).toEqual([[4, 1]]);
  expect(countedIn("old4")).toBe("this sale");
});

test("a typed code speaks up only when it finds something, or came from a hand scanner", async () => {
  const { submitTypedCode, settle, said, shown } = openScanner({ scannerVisible: false });
  expect(submitTypedCode("چای سرگل")).toBe(false);
  for (const code of ["nothing7", "broken6", "tea1"]) expect(submitTypedCode(code)).toBe(true);
  await settle();
  expect(said).toEqual(["beep", "کالا 1 اضافه شد، تعداد ۱", "typed", "به سبد اضافه شد"]);
  expect(shown().result).toBeNull();

  // The valid check digit shows that a hand scanner was used, so the seller must be warned. Otherwise, they would not
  // notice that the product is missing from the cart, and it would not be paid for.
  submitTypedCode("6260100320017");
  await settle();
  expect(said.slice(-2)).toEqual(["warning", "کالایی با این بارکد پیدا نشد"]);
  submitTypedCode("6260100320024");
  await settle();
  expect(said.slice(-3, -1)).toEqual(["warning", "نبات قیمت ندارد"]);
  // The same barcode, scanned into a field that already contained "12".
  submitTypedCode("126260100320017");
  // Adding the next product causes a beep, but no toast, which would replace the warning about the missing product.
  submitTypedCode("tea1");
  await settle();
  expect(said.slice(-5)).toEqual([
    "warning",
    "کالایی با این بارکد پیدا نشد",
    "beep",
    "کالا 1 اضافه شد، تعداد ۲",
    "typed",
  ]);
});

test("of several products the seller chooses one, and may take the scan back", async () => {
  const { scan, choose, undoLast, shown } = openScanner();
  await scan("both3");
  expect(shown().chooser?.products).toHaveLength(2);
  choose(product(2));
  expect(shown()).toMatchObject({ chooser: null, result: { kind: "added", variantId: 2 } });
  sale().setQuantity(2, 3);
  undoLast();
  expect(quantities()).toEqual([[2, 2]]);
  await scan("tea1");
  undoLast();
  expect(quantities()).toEqual([[2, 2]]);
});

test("a failed code is looked up again; without a branch there is nothing to sell from", async () => {
  const { scan, handleScan, settle, retry, update, shown } = openScanner();
  await scan("broken6");
  // The camera may read the code again before the user presses "retry", which would then add a second piece.
  handleScan("broken6");
  expect(shown().result).toBeNull();
  await settle();
  update({ hasActiveBranch: false });
  retry();
  expect(shown().result).toMatchObject({ kind: "no-branch", id: 3 });
});

test("too many waiting codes are refused, and none of the others is lost", async () => {
  const { handleScan, hold, settle, shown } = openScanner();
  const release = hold();
  for (let count = 0; count < 33; count += 1) handleScan("tea1");
  expect(shown()).toMatchObject({ busy: true, result: { kind: "full" } });
  release();
  await settle();
  expect(quantities()).toEqual([[1, 32]]);
  expect(shown().busy).toBe(false);
});

test.each<[string, (scanner: ReturnType<typeof openScanner>) => void]>([
  ["another session", ({ reset }) => reset()],
  ["another branch", ({ update }) => update({ branchId: 2 })],
  ["the end of the screen", ({ close }) => close()],
  ["a card terminal that takes the sale", () => sale().freezeForTerminal("w1")],
])("an answer after %s adds nothing and says nothing", async (_, happen) => {
  const scanner = openScanner();
  const release = scanner.hold();
  scanner.handleScan("tea1");
  scanner.handleScan("milk2");
  happen(scanner);
  release();
  await scanner.settle();
  expect([quantities(), scanner.said]).toEqual([[], []]);
});

test("the cached lists answer for their branch when one product carries the code", () => {
  const tea = product(1, "0123456789012", "shared");
  const lists = [
    [["pos-products", undefined], [product(8, "a")]],
    [["pos-products", { branchId: 2 }], [product(8, "a")]],
    [["pos-products", { branchId: 1, active: false }], [product(8, "a")]],
    [["pos-products", { branchId: 1 }], undefined],
    [
      ["pos-products", { branchId: 1, search: "چ" }],
      [product(1, "0123456789012"), product(2, "shared")],
    ],
    [["pos-products", { branchId: 1 }], [tea]],
  ] as const;
  const find = (...codes: string[]) => findInCatalogCache(lists as never, codes, 1);
  expect(find("a")).toBeNull();
  expect(find("123456789012", "0123456789012")).toBe(tea);
  expect(find("shared", "0123456789012")).toBeNull();
});

test("only a code that is not listed asks the service", async () => {
  jest.useRealTimers();
  queryClient.clear();
  const app = startService();
  await app.signIn("owner");
  const filters = { branchId: 1 };
  const products = await queryClient.fetchQuery({
    queryKey: posProductKeys.list(filters),
    queryFn: () => fetchPOSProducts(filters),
  });
  const asked = app.calls().length;
  const listed = products.find(({ primaryBarcode }) => primaryBarcode);
  expect(await lookupCode(queryClient, listed?.primaryBarcode ?? "", 1)).toMatchObject({ product: listed });
  expect(app.calls()).toHaveLength(asked);
  // An older search result may still have an outdated price.
  const searchKey = posProductKeys.list({ ...filters, search: listed?.name });
  queryClient.setQueryData(searchKey, [{ ...listed, finalPrice: 1 }], { updatedAt: Date.now() - 60_000 });
  expect(await lookupCode(queryClient, listed?.primaryBarcode ?? "", 1)).toMatchObject({ product: listed });
  expect(await lookupCode(queryClient, "99999", 1)).toEqual({ status: "not-found" });
  expect(app.calls().at(-1)).toBe("GET /v0/pos/products/lookup?code=99999");
});
