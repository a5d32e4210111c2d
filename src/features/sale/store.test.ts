/*
 * Drives the single sale store through its own actions and checks the state they leave. Each test
 * starts from a draft restored for business "b1" at branch 2, and calls sale() again after an
 * action, since a state object fetched earlier does not change. The cases follow a sale through
 * removal and undo, a change of branch or customer, the freeze during a card-terminal checkout,
 * exchanges and the restoring of drafts.
 */
import { exchangeSlot, rememberedCommand, saleCommandKeyFor, saleSlot } from "@/features/orders/command-keys";
import { Toast } from "@/ui/toast";
import { removeLine, undoMistakenRemoval } from "./products/remove-line";
import { removalNotice } from "./removal-notice";
import type { CartLine, SaleExchange } from "./sale";
import { selectIsOrderDirty, useSellFlowStore } from "./store";

const line = (variantId: number, quantity = 1): CartLine => ({
  variantId,
  productId: 1,
  name: "چای",
  sku: null,
  barcode: null,
  imageUrl: null,
  branchInventoryQuantity: 10,
  quantity,
  unitPrice: 100,
  currencyCode: "TMN",
  priceEdited: false,
});
const exchange: SaleExchange = {
  originOrderId: 1,
  originInvoiceId: "i",
  originNumber: "12",
  branchId: 4,
  customerId: 6,
  lines: [],
};
const sale = () => useSellFlowStore.getState();
const quantities = () => sale().items.map(({ variantId, quantity }) => [variantId, quantity]);

beforeEach(() => {
  useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
  // Begin sets the business and empties the sale; finish is refused unless that business matches
  // and no draft is ready yet. Begin also forgets the sale key of "b1", so none carries over from
  // the previous test.
  sale().beginDraftHydration("b1");
  sale().finishDraftHydration("b1", { branchId: 2 });
});

test("a cart has one line for each variant", () => {
  sale().addItem(line(1));
  sale().addItem(line(2));
  // Variant 1 is already in the cart, so this adds one piece and ignores the price of 5. Below,
  // quantity -3 becomes 1 and price -3 becomes 0.
  sale().addItem({ ...line(1), unitPrice: 5 });
  sale().setQuantity(2, -3);
  sale().setUnitPrice(2, -3);
  expect(quantities()).toEqual([
    [1, 2],
    [2, 1],
  ]);
  expect(sale().items[1]).toMatchObject({ unitPrice: 0, priceEdited: true });
});

test("a removed line comes back in its place, or joins the one that was scanned meanwhile", () => {
  sale().setItems([line(1, 3), line(2)]);
  const removed = sale().removeItem(1);
  if (!removed) throw new Error("not removed");
  sale().restoreItem(removed);
  expect(quantities()).toEqual([
    [1, 3],
    [2, 1],
  ]);
  sale().removeItem(1);
  sale().addItem(line(1));
  // The line scanned meanwhile has 1 piece and the removed one 3. Variant 2 kept the sale from
  // being emptied, so the quantities add up to 4, in the place of the newer line.
  sale().restoreItem(removed);
  expect(quantities()).toEqual([
    [2, 1],
    [1, 4],
  ]);
  expect(sale().removeItem(9)).toBeNull();
});

const ofCustomer = {
  customerId: 5,
  payments: [{ paymentMethodId: 1, paymentMethodLabel: "کارت‌به‌کارت", amount: 480 }],
  installment: { termsId: 3, count: 2, guarantees: {} },
};

test.each<[string, () => void, object]>([
  ["at once", () => {}, { ...ofCustomer, items: [{ variantId: 1 }] }],
  [
    "beside another good",
    () => sale().addItem(line(2)),
    { ...ofCustomer, items: [{ variantId: 1 }, { variantId: 2 }] },
  ],
  [
    "to the same good, put in again",
    () => sale().addItem(line(1)),
    { ...ofCustomer, items: [{ variantId: 1, quantity: 1 }] },
  ],
  [
    "for the next customer",
    () => sale().setCustomerId(6),
    { customerId: 6, payments: [], items: [{ variantId: 1 }] },
  ],
  [
    "after the next sale",
    () => sale().completeSale({ orderId: 1, total: 100, count: 1, firstSale: false }),
    { customerId: null, payments: [], items: [] },
  ],
])("the last line takes its customer and payments along; what comes back %s", (_, happen, expected) => {
  const unanswered = { commandKey: "k", carts: ["c"] };
  useSellFlowStore.setState({ ...ofCustomer, items: [line(1)], unanswered });
  const removed = sale().removeItem(1);
  if (!removed) throw new Error("not removed");
  const notice = removalNotice(removed);
  expect(sale()).toMatchObject({ customerId: null, payments: [], installment: null, unanswered });
  // For the same good put in again, the larger of 1 and 1 is kept instead of the sum 2, because
  // the undo is there to bring back the details. restoreItem does not look at a completed sale, so
  // the empty cart after one depends on the notice's own action.
  happen();
  notice.action.onPress();
  expect(sale()).toMatchObject(expected);
});

test.each([
  ["undoes a slip", null, true],
  ["is the next customer's while a sale has no answer", { commandKey: "k", carts: ["c"] }, false],
])("the only good, put in again at once, %s", (_, unanswered, isSlip) => {
  jest.spyOn(Toast, "show").mockReturnValue("");
  useSellFlowStore.setState({ ...ofCustomer, items: [line(1)], unanswered });
  removeLine(1);
  expect(undoMistakenRemoval(1)).toBe(isSlip);
});

test("another branch empties what belongs to the branch and keeps the buyer", () => {
  sale().setItems([line(1)]);
  sale().setCustomerId(5);
  sale().setManualDiscount("POS_CUSTOM_FIXED", 10);
  // Choosing the current branch leaves the sale as it is; only a different one clears lines,
  // payments and discount.
  sale().setBranchId(2);
  expect(sale().items).toHaveLength(1);
  sale().setBranchId(3);
  expect(sale()).toMatchObject({ items: [], customerId: 5, manualDiscountType: "", branchId: 3 });
});

test("another buyer takes neither the credit nor the guarantees of the first", () => {
  const cash = { paymentMethodId: 1, paymentMethodLabel: "نقد", amount: 10 };
  sale().setCustomerId(5);
  sale().setPayments([cash, { ...cash, fromCredit: true }]);
  sale().setDepositDueDate("2024-05-01");
  sale().setInstallmentEnabled(true);
  sale().updateInstallment({ termsId: 3, guarantees: { OTHER: { note: "طلا" } } });
  // The cash payment stays, so it is the missing customer that clears the due date.
  sale().setCustomerId(null);
  expect(sale()).toMatchObject({
    payments: [cash],
    depositDueDate: null,
    installment: { termsId: 3, guarantees: {} },
  });
});

test("a sale held by a card terminal cannot change", () => {
  sale().setItems([line(1)]);
  sale().freezeForTerminal("w1");
  const frozen = sale();
  const key = saleCommandKeyFor(saleSlot("b1"), "f");
  for (const act of [
    () => frozen.addItem(line(2)),
    () => frozen.setQuantity(1, 5),
    () => frozen.setBranchId(9),
    () => frozen.setCustomerId(9),
    () => frozen.clearDiscount(),
    () => frozen.setPayments([]),
    () => frozen.reset(),
  ])
    act();
  expect(frozen.removeItem(1)).toBeNull();
  expect(frozen.startExchange(exchange, "b1")).toBe(false);
  // Compares identity, not content: set would produce a new state object even for equal values, so
  // this shows that none of the calls reached it.
  expect(sale()).toBe(frozen);
  expect(saleCommandKeyFor(saleSlot("b1"), "f")).toBe(key);

  // completeSale calls set directly, without the frozen check, because it is what ends the
  // checkout.
  frozen.completeSale({ orderId: 1, total: 100, count: 1, firstSale: false });
  expect(sale()).toMatchObject({
    terminalWorkflowId: null,
    items: [],
    branchId: 2,
    lastSale: { orderId: 1 },
  });
});

test("an exchange replaces the sale, and its cancelling leaves the cart", () => {
  sale().setItems([line(1)]);
  expect(sale().startExchange(exchange, "b1")).toBe(true);
  expect(sale()).toMatchObject({ items: [], branchId: 4, customerId: 6, exchange, draftReady: true });
  sale().addItem(line(2));
  // In an ordinary sale, removing the last line would also clear the customer. During an exchange
  // only the line goes.
  sale().removeItem(2);
  expect(sale()).toMatchObject({ customerId: 6, exchange });
  sale().addItem(line(2));
  const build = jest.fn(() => ({}));
  rememberedCommand(exchangeSlot("b1"), "f", build);
  sale().cancelExchange();
  // Same slot and fingerprint as before, so a second build shows that cancelExchange dropped the
  // remembered command.
  rememberedCommand(exchangeSlot("b1"), "f", build);
  expect(build).toHaveBeenCalledTimes(2);
  expect(sale()).toMatchObject({ exchange: null, items: [{ variantId: 2 }] });
});

test.each<[string, CartLine[], () => void, number]>([
  [
    "is recorded",
    [line(2)],
    () => sale().completeSale({ orderId: 1, total: 100, count: 1, firstSale: false }),
    7,
  ],
  ["is cleared", [line(2)], () => sale().reset(), 7],
  ["is cancelled", [], () => sale().cancelExchange(), 7],
  ["goes on as a sale", [line(2)], () => sale().cancelExchange(), exchange.branchId],
  [
    "went on as a sale that was cleared",
    [line(2)],
    () => {
      sale().cancelExchange();
      sale().reset();
    },
    7,
  ],
])("where the next sale is made once an exchange %s", (_, items, end, branchId) => {
  // startExchange moves the sale to branch 4 and keeps 7 in branchBefore. Cancelling with lines in
  // the cart removes just the exchange, so the sale stays at 4, yet branchBefore survives and a
  // later reset returns to 7.
  sale().setBranchId(7);
  sale().startExchange(exchange, "b1");
  sale().setItems(items);
  end();
  expect(sale().branchId).toBe(branchId);
});

test("a draft is restored once, for the business that asked", () => {
  sale().setItems([line(1)]);
  expect(sale().beginDraftHydration("b1")).toBe(false);
  expect(sale().finishDraftHydration("b1", {})).toBe(false);
  expect(sale().items).toHaveLength(1);

  expect(sale().beginDraftHydration("b2")).toBe(true);
  expect(selectIsOrderDirty(sale())).toBe(false);
  expect(sale().finishDraftHydration("b1", {})).toBe(false);
  const { priceEdited: _, ...stored } = line(7);
  expect(sale().finishDraftHydration("b2", { items: [stored as CartLine], branchId: 8 })).toBe(true);
  expect(sale()).toMatchObject({ branchId: 8, items: [{ variantId: 7, priceEdited: true }] });
  expect(sale().toDraft()).toMatchObject({ branchId: 8, items: [{ variantId: 7 }] });
  expect(sale().toDraft()).not.toHaveProperty("exchange");
});

test("a command keeps its key until its input changes or it is forgotten", () => {
  const keyFor = (fingerprint: string) => saleCommandKeyFor(saleSlot("b1"), fingerprint);
  const first = keyFor("a");
  expect(keyFor("a")).toBe(first);
  const second = keyFor("b");
  // A slot remembers only its latest fingerprint: a, b, a gives three keys, and the first does not
  // come back.
  expect(new Set([first, second, keyFor("a")]).size).toBe(3);
  const last = keyFor("a");
  sale().reset();
  expect(keyFor("a")).not.toBe(last);
});
