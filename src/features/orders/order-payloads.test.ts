/*
 * Checks the readers of order replies on small hand-made records, without a service. The first two
 * tables state only the fields that a case is about, for a row of the list and for a single order;
 * the last table feeds incomplete replies to the readers and expects an error.
 */
import { formatOrderDetailPayload } from "./order-detail-payload";
import { formatOrderListPayload } from "./order-list-payload";
import { formatOrderReturnInfoPayload } from "./return-info-payload";

/**
 * Reads one record as a list of one, so that a case can be written as a single row.
 */
const row = (sent: object) => formatOrderListPayload([sent])[0];
/**
 * The blank city alone would leave the order in person; only the id of the method makes it online.
 */
const shipped = { shippingCity: "  ", shippingZoneMethodId: 4 };

// The service may send numbers as text, omit fields, and put the delivery details in the order or in its shipments.
test.each([
  ["a text is a number", { total: " 12.50 " }, { total: 12.5 }],
  ["an empty text is nothing to pay", { total: "" }, { total: 0 }],
  ["what is no number is no amount", { total: "ده" }, { total: undefined }],
  ["an order without a payment status is unpaid", {}, { paymentStatus: "PENDING" }],
  ["the currency's id may come with it", { currencyId: null, currency: { id: 5 } }, { currencyId: 5 }],
  ["a till sells in person", { posId: 0, shippingCity: "یزد" }, { orderChannel: "in_person" }],
  ["blanks are no address", { shipments: [{ shippingCity: "  " }] }, { orderChannel: "in_person" }],
  ["a way of shipping makes an online order", { shipments: [shipped] }, { orderChannel: "online" }],
  ["declined returns are none", { saleReturns: [{ status: "DECLINED" }] }, { hasReturn: false }],
  ["a return under way counts", { saleReturns: [{ status: "REQUESTED" }] }, { hasReturn: true }],
  ["the service's own word counts more", { hasReturn: false, saleReturns: [{}] }, { hasReturn: false }],
  [
    "the order speaks where its shipment is silent",
    { trackingCode: "T1", shippingCity: "یزد", shipments: [{ id: 9, shippingCity: "قم" }] },
    { shipmentId: 9, trackingCode: "T1", shippingCity: "قم", trackingUrl: null },
  ],
])("list: %s", (_, sent, expected) => {
  // Fields that a case does not name stay unchecked. In the last case the shipment's city "قم"
  // wins over the order's "یزد", while "T1" comes from the order, because the shipment has no
  // tracking code.
  expect(row(sent)).toMatchObject(expected);
});

/**
 * Complete except for the amount, which each variant adds. Of the three variants below, only the
 * one with an amount of null survives, as 0.
 */
const adjustment = { id: 1, name: "بسته‌بندی", direction: "ADDITION" };

// Each record here is a whole order. Among the revisions, "3" is kept as 3, while the fraction
// "2.5" falls back to 1.
test.each([
  ["revisions begin at one", { revisionNo: "2.5" }, { revisionNo: 1 }],
  ["the delivery may cost something without a parcel", { shippingCost: "5" }, { shippingCost: 5 }],
  ["a later revision", { revisionNo: "3" }, { revisionNo: 3 }],
  [
    "a bare day is midnight UTC",
    { depositDueDate: "2026-01-05" },
    { depositDueDate: "2026-01-05T00:00:00.000Z" },
  ],
  ["an unreadable day is none", { depositDueDate: "فردا" }, { depositDueDate: null }],
  [
    "no receipts to review",
    { paymentReceipts: [] },
    { paymentReceipts: undefined, hasPendingPaymentReceipt: false },
  ],
  [
    "an unpaid order may lack its empty lists",
    { paymentStatus: "PENDING", items: undefined, payments: null },
    { items: [], payments: [] },
  ],
  ["nobody pays for a gift", { paymentStatus: "PAID", total: "0", payments: undefined }, { payments: [] }],
  ["receipts unknown", {}, { paymentReceipts: undefined, hasPendingPaymentReceipt: undefined }],
  [
    "adjustments that cannot be counted are left out",
    {
      adjustments: [
        { ...adjustment, amount: null },
        { ...adjustment, amount: "ده" },
        { ...adjustment, direction: "OTHER", amount: 5 },
      ],
    },
    { adjustments: [{ ...adjustment, amount: 0 }] },
  ],
  [
    "the method of the first payment stands for the order's",
    { payments: [{ amount: "5", paymentMethod: { id: 2, name: "کارتخوان", type: "POS_TERMINAL" } }] },
    { paymentMethod: { id: 2 }, payments: [{ amount: 5, status: "SUCCEEDED", direction: "IN" }] },
  ],
  [
    "a return is worth what was paid for the line",
    { saleReturns: [{ items: [{ quantity: "2", saleOrderItem: { unitPrice: "150" } }, { quantity: 1 }] }] },
    { returnRequests: [{ items: [{ subtotal: 300 }, { subtotal: undefined }] }] },
  ],
])("order: %s", (_, sent, expected) => {
  // The empty lists stand before `...sent`, so that a case can replace them, even by undefined or
  // null. In the case of the gift, `payments: undefined` thus reaches the reader as a missing
  // list, not as [].
  expect(formatOrderDetailPayload({ items: [], payments: [], ...sent })).toMatchObject(expected);
});

// An incomplete reply must be an error: if the payments are missing, a paid order would look unpaid; if the prices are
// missing, a return would refund nothing.
test.each([
  [formatOrderDetailPayload, { items: [], payments: null }],
  [formatOrderDetailPayload, { items: [], total: 5, paymentStatus: "PAID" }],
  [formatOrderDetailPayload, { items: [], total: 5, paymentStatus: "PENDING", depositDueDate: "2026-01-05" }],
  [formatOrderDetailPayload, { items: [], payments: [{ amount: null }] }],
  [formatOrderReturnInfoPayload, { id: 1 }],
  [formatOrderReturnInfoPayload, { items: [{ quantity: 1 }] }],
])("%p refuses %j", (read, sent) => {
  // Matching words of the message matters: a reader that merely stumbled over missing data with a
  // TypeError would throw too, but would not pass.
  expect(() => read(sent)).toThrow("in place of");
});
