import { MAIN_SHOP } from "../../../local-service/sample/people";
import { saleDraftKeyFor, saleDraftPersistence } from "./draft";
import { openSaleDraft } from "./draft-session";
import { frozenTerminalWorkflow } from "./frozen-workflow";
import type { CartLine } from "./sale";
import { useSellFlowStore } from "./store";

const sale = () => useSellFlowStore.getState();
const keyOf = saleDraftKeyFor;
const line = { variantId: 7, productId: 1, name: "چای", quantity: 1, unitPrice: 100 } as CartLine;
const storedQuantity = (businessId = MAIN_SHOP) =>
  JSON.parse(localStorage.getItem(keyOf(businessId)) ?? "{}").items?.[0].quantity;
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

async function open(businessId = MAIN_SHOP) {
  const onReady = jest.fn();
  const onFailed = jest.fn();
  const close = openSaleDraft(businessId, { onReady, onFailed });
  await wait(0);
  return { close, onReady, onFailed };
}

beforeEach(() => {
  jest.useFakeTimers();
  localStorage.clear();
  useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
  frozenTerminalWorkflow.fill(async () => null);
});
afterEach(() => jest.useRealTimers());

test("a sale is saved a second after its last change, at once when it closes, and comes back", async () => {
  const { close, onReady } = await open();
  expect(onReady).toHaveBeenCalledWith({ isRestored: false });
  sale().addItem(line);
  await wait(900);
  sale().addItem(line);
  await wait(900);
  expect(storedQuantity()).toBeUndefined();
  await wait(100);
  expect(storedQuantity()).toBe(2);
  sale().addItem(line);
  close();
  await wait(0);
  expect(storedQuantity()).toBe(3);

  useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
  const reopened = await open();
  expect(reopened.onReady).toHaveBeenCalledWith({ isRestored: true });
  expect(sale().items).toMatchObject([{ variantId: 7, quantity: 3 }]);
  reopened.close();
});

test("each business keeps its own unfinished sale", async () => {
  const first = await open();
  sale().addItem(line);
  const late = openSaleDraft("yas", { onReady: jest.fn(), onFailed: jest.fn() });
  first.close();
  late();
  await wait(0);
  expect(storedQuantity()).toBe(1);
  const second = await open("yas");
  expect(sale()).toMatchObject({ draftBusinessId: "yas", items: [] });
  second.close();
  (await open()).close();
  expect(sale().items).toHaveLength(1);
});

test("a recorded sale is not saved again, however the screens close", async () => {
  const { close } = await open();
  sale().addItem(line);
  await wait(500);
  const cleared = saleDraftPersistence.clear(keyOf(MAIN_SHOP));
  sale().completeSale({ orderId: 1, total: 100, count: 1, firstSale: false });
  await wait(2000);
  close();
  await cleared;
  expect(localStorage.getItem(keyOf(MAIN_SHOP))).toBeNull();
});

test("a recorded sale whose credit is still being spent is not saved again by whoever leaves it", async () => {
  const { close } = await open();
  sale().addItem(line);
  await wait(1000);
  await saleDraftPersistence.clear(keyOf(MAIN_SHOP));
  close();
  const returned = await open();
  await wait(1000);
  returned.close();
  (await open("yas")).close();
  await wait(0);
  expect(localStorage.getItem(keyOf(MAIN_SHOP))).toBeNull();
});

test("the new goods of an exchange are never kept as a sale of their own", async () => {
  const { close } = await open();
  sale().addItem(line);
  await wait(1000);
  const exchange = { originOrderId: 1, originInvoiceId: "i", originNumber: "1", customerId: null, lines: [] };
  sale().startExchange({ ...exchange, branchId: 1 }, MAIN_SHOP);
  sale().addItem(line);
  await wait(1000);
  expect(storedQuantity()).toBeUndefined();
  sale().cancelExchange();
  close();
  await wait(0);
  expect(storedQuantity()).toBe(1);
});

test.each([
  ["has only looked into another branch is asked for it", "1", [], 0],
  ["has done so again is asked again", "0", [], 0],
  ["sells there goes on there", "2", [], 2],
  ["has filled a cart there goes on with it", "1", [line], 2],
])("whoever %s", async (_, last, items, branchId) => {
  localStorage.setItem(`mobile-order-last-branch:${MAIN_SHOP}`, last);
  const { close } = await open();
  sale().setBranchId(2);
  sale().setItems(items);
  close();
  await wait(0);
  expect(sale().branchId).toBe(branchId);
});

test.each([
  ['{"branchId":3}', null],
  ["{", "{"],
])("nothing comes back from %s", async (stored, left) => {
  localStorage.setItem(keyOf(MAIN_SHOP), stored);
  const { close, onReady } = await open();
  expect(onReady).toHaveBeenCalledWith({ isRestored: false });
  expect(localStorage.getItem(keyOf(MAIN_SHOP))).toBe(left);
  close();
});

test("a card terminal's open checkout holds the restored sale; without an answer there is no sale", async () => {
  localStorage.setItem(keyOf(MAIN_SHOP), JSON.stringify({ branchId: 1, items: [line] }));
  frozenTerminalWorkflow.fill(async () => ({ id: "w1", request: { branchId: 2 } }));
  const { close } = await open();
  expect(sale()).toMatchObject({ terminalWorkflowId: "w1", branchId: 2, items: [{ variantId: 7 }] });
  close();

  const missing = new Error("BANK_TERMINAL_WORKFLOW_MISSING");
  frozenTerminalWorkflow.fill(() => Promise.reject(missing));
  const other = await open("yas");
  expect(other.onFailed).toHaveBeenCalledWith(missing);
  expect(sale().draftReady).toBe(false);
  other.close();
});
