/*
 * Generates the sample orders of a shop from a list of scenes, each of which fixes an order's age,
 * statuses and special features. Everything a scene leaves open, such as products, customer, time
 * of day and branch, comes from a random generator seeded with the order's id, and the amounts
 * come from `priceCart`. The ids depend on the number of scenes and their order by age, so adding
 * a scene can change the contents of other orders. Dates are relative to today, so the orders
 * never grow old.
 */
import { addDays, todayIso } from "@/domain/dates/jalali";
import type {
  OrderPaymentStatus,
  OrderStatus,
  PaymentReceiptStatus,
  ReturnStatus,
} from "@/domain/orders/status";
import { generateUuidV7 } from "@/domain/uuid";
import { catalogOf } from "../catalog/records";
import { priceCart } from "../orders/pricing";
import type { Order } from "../orders/records";
import type { Place } from "../shop";
import { MAIN_BRANCH, SECOND_BRANCH } from "./branches";
import { customersOf } from "./customers";

/**
 * What is fixed about one order. Fields left out mean that the order has no such feature: without
 * `online` it is a sale in the shop, without `return` nothing was sent back.
 */
interface Scene {
  daysAgo: number;
  status: OrderStatus;
  payment: OrderPaymentStatus;
  online?: boolean;
  receipt?: PaymentReceiptStatus;
  return?: ReturnStatus;
  /** The share of the total that was paid in advance, such as 0.3. */
  deposit?: number;
  installments?: number;
  note?: string;
}

/**
 * Ids of payment methods.
 */
const [CASH, TERMINAL, CARD_TO_CARD] = [1, 2, 3];
/**
 * Added to the id, which starts at 1. The 60 scenes get the order numbers 10401 to 10460.
 */
const FIRST_NUMBER = 10_400;

/** Sample orders with every order, payment, receipt and return status, followed by ordinary completed sales. */
const SCENES: Scene[] = [
  { daysAgo: 0, status: "PENDING", payment: "PENDING", online: true, note: "لطفاً زنگ نزنید، بچه خواب است." },
  { daysAgo: 0, status: "PENDING", payment: "PENDING", online: true, receipt: "PENDING_REVIEW" },
  { daysAgo: 0, status: "COMPLETED", payment: "PAID" },
  { daysAgo: 0, status: "COMPLETED", payment: "PAID" },
  { daysAgo: 0, status: "PENDING", payment: "PAID", online: true },
  { daysAgo: 0, status: "CONFIRMED", payment: "PENDING", deposit: 0.3 },
  { daysAgo: 1, status: "CONFIRMED", payment: "PAID", online: true, receipt: "ACCEPTED" },
  { daysAgo: 1, status: "CONFIRMED", payment: "PAID", online: true },
  { daysAgo: 1, status: "PENDING", payment: "PENDING", online: true, installments: 3, deposit: 0.25 },
  { daysAgo: 2, status: "SHIPPED", payment: "PAID", online: true },
  { daysAgo: 2, status: "PENDING", payment: "PENDING", online: true, receipt: "REJECTED" },
  { daysAgo: 2, status: "COMPLETED", payment: "PENDING" },
  { daysAgo: 3, status: "SHIPPED", payment: "PAID", online: true },
  { daysAgo: 3, status: "DRAFT", payment: "PENDING" },
  { daysAgo: 4, status: "COMPLETED", payment: "PAID", return: "REQUESTED" },
  { daysAgo: 5, status: "CANCELLED", payment: "FAILED", online: true },
  { daysAgo: 6, status: "COMPLETED", payment: "PAID", online: true, return: "IN_PROGRESS" },
  { daysAgo: 8, status: "COMPLETED", payment: "PAID", online: true, return: "INSPECTION_COMPLETE" },
  { daysAgo: 9, status: "CANCELLED", payment: "REFUNDED", online: true },
  { daysAgo: 11, status: "COMPLETED", payment: "PAID", return: "RETURNED" },
  { daysAgo: 13, status: "COMPLETED", payment: "PAID", return: "DECLINED" },
  { daysAgo: 16, status: "COMPLETED", payment: "PAID", return: "CANCELLED" },
  ...Array.from(
    { length: 38 },
    (_, index): Scene => ({
      daysAgo: 1 + Math.floor(index * 1.5),
      status: "COMPLETED",
      payment: "PAID",
      online: index % 4 === 3,
    }),
  ),
];

/**
 * State, city, street address and postal code, in the order in which the shipment reads them.
 */
const ADDRESSES = [
  ["تهران", "تهران", "خیابان شریعتی، بالاتر از پل صدر، کوچه نیلوفر، پلاک ۸، واحد ۵", "1939613511"],
  ["تهران", "تهران", "تهران‌پارس، خیابان وفادار، پلاک ۱۱۰", "1651883914"],
  ["البرز", "کرج", "گوهردشت، خیابان دوم شرقی، پلاک ۴۱", "3146975113"],
  ["اصفهان", "اصفهان", "چهارباغ بالا، کوچه باغ نگار، پلاک ۱۷", "8173995512"],
];

/** Returns a seeded random number generator, so that the sample orders vary, but are the same every time. */
function dice(seed: number) {
  // The products here exceed the integers that a number can hold exactly, but they are rounded the
  // same way each time. Changing the arithmetic, even to make it exact, would change all sample
  // orders.
  let state = seed * 2_654_435_761;
  return (sides: number) => {
    // The remainder is below 2,147,483,648, so the division gives less than 1 and a roll of 4
    // returns 0, 1, 2 or 3.
    state = (state * 1_103_515_245 + 12_345) % 2_147_483_648;
    return Math.floor((state / 2_147_483_648) * sides);
  };
}

/**
 * For today, returns the time `minutes` ago, but not before midnight. For earlier days, returns the time `minutes`
 * after 10:00. The shop is open from 10:00 to 21:00.
 */
function timeOf(daysAgo: number, minutes: number): string {
  const today = todayIso();
  // The offset is that of Tehran, so midnight there is 20:30 UTC on the day before.
  const time = (day: string, clock: string) => Date.parse(`${day}T${clock}+03:30`);
  // At 00:10, an order from 22 minutes ago would fall on yesterday, so it moves to midnight. For
  // two days ago and 90 minutes, the result is 11:30 on that day.
  const instant =
    daysAgo === 0
      ? Math.max(time(today, "00:00"), Date.now() - minutes * 60_000)
      : time(addDays(today, -daysAgo), "10:00") + minutes * 60_000;
  return new Date(instant).toISOString();
}

export function sampleOrders(place: Place): Order[] {
  if (place.business.filled === "empty") return [];
  // Only the first 60 products are considered, however large the catalog is. A product qualifies
  // by a toman price on its first variant, and then all its variants can be picked.
  const sellable = catalogOf(place)
    .products.slice(0, 60)
    .filter((product) => product.active && product.variants[0].prices.some((price) => price.currencyId === 1))
    .flatMap((product) => product.variants);
  // The newest scene gets the highest id. Sorting is stable, so scenes of the same day keep their
  // order in `SCENES`. The finished orders are sorted again because the times within earlier days
  // are random.
  const sorted = [...SCENES].sort((a, b) => a.daysAgo - b.daysAgo);
  return sorted
    .map((scene, index) => sampleOrder(place, scene, sorted.length - index, sellable))
    .sort((a, b) => b.createdAt.localeCompare(a.createdAt));
}

/**
 * Builds one order. `sellable` must not be empty, because the first pick reads an id from it.
 */
function sampleOrder(place: Place, scene: Scene, id: number, sellable: { id: number }[]): Order {
  // Each order has its own generator, and every roll moves it on. Adding, removing or reordering
  // rolls changes all later choices in the same order, but not in other orders.
  const roll = dice(id);
  // One to four picks. The set drops repeated variants, so an order can have fewer lines than
  // picks, but at least one.
  const picked = new Set(Array.from({ length: 1 + roll(4) }, () => sellable[roll(sellable.length)].id));
  const customers = customersOf(place);
  // Online orders, unpaid orders and returns need a known customer. Of the other sales, about one
  // in three has one.
  const isNamed = scene.online || scene.payment === "PENDING" || scene.return || roll(3) === 0;
  // Leaves out the last two customers: the archived one and the one with the very long name.
  const customer = isNamed ? customers[roll(customers.length - 2)] : undefined;
  // Today's orders are 17 minutes apart: id 60 is 5 minutes old, id 59 is 22. Earlier orders fall
  // between 10:00 and 20:59, since the highest roll is 659.
  const createdAt = timeOf(scene.daysAgo, scene.daysAgo === 0 ? 5 + (SCENES.length - id) * 17 : roll(660));

  const priced = priceCart(
    place,
    {
      items: [...picked].map((variantId) => ({ variantId, quantity: 1 + roll(2) })),
      shippingCost: scene.online ? 65_000 : 0,
      ...(roll(6) === 0 && { manualDiscountType: "POS_CUSTOM_PERCENTAGE", manualDiscountValue: 5 }),
    },
    customer?.id,
  );
  // Ten ids are reserved per order: the lines of order 7 have the ids 70 to 73 at most.
  const items = priced.lines.map(({ variant, quantity, unitPrice, subtotal }, index) => ({
    id: id * 10 + index,
    variantId: variant.id,
    quantity,
    unitPrice,
    subtotal,
  }));
  const total = priced.grandTotal;
  const isPaid = scene.payment === "PAID" || scene.payment === "REFUNDED";
  // A refunded order was paid in full first, so it gets an incoming and an outgoing payment of the
  // same amount. A deposit of 0.3 on 1,250,000 gives 375,000, and without a deposit nothing is
  // paid.
  const paid = isPaid ? total : Math.round(total * (scene.deposit ?? 0));
  // The terminal is listed twice so that it is used for about two in three sales in the shop.
  const paymentMethodId = scene.online ? CARD_TO_CARD : [CASH, TERMINAL, TERMINAL][roll(3)];
  const payment = {
    paymentMethodId,
    createdAt,
    status: "SUCCEEDED" as const,
    type: scene.deposit ? "DEPOSIT" : "SALE",
  };
  const address = ADDRESSES[roll(ADDRESSES.length)];

  // Drafts and pending orders have no sales invoice yet. Online orders belong to the main branch,
  // as do about two in three others. A deposit gets a due date only without installments.
  return {
    id,
    orderNumber: String(FIRST_NUMBER + id),
    status: scene.status,
    paymentStatus: scene.payment,
    createdAt,
    updatedAt: createdAt,
    paidAt: isPaid ? createdAt : null,
    description: null,
    customerNote: scene.note ?? null,
    localId: null,
    salesInvoiceId:
      scene.status === "DRAFT" || scene.status === "PENDING" ? null : generateUuidV7(new Date(createdAt)),
    branchId: scene.online || roll(3) ? MAIN_BRANCH : SECOND_BRANCH,
    userId: customer?.id ?? null,
    posId: scene.online ? null : 1,
    currencyId: 1,
    subtotal: priced.subtotal,
    discountTotal: priced.discountTotal,
    taxAmount: priced.taxAmount,
    shippingCost: priced.shippingCost,
    total,
    items,
    payments: [
      ...(paid > 0 ? [{ ...payment, id: id * 10, amount: paid, direction: "IN" as const }] : []),
      ...(scene.payment === "REFUNDED"
        ? [{ ...payment, id: id * 10 + 1, amount: paid, direction: "OUT" as const, type: "REFUND" }]
        : []),
    ],
    shipments: scene.online
      ? [
          {
            id,
            shippingCost: priced.shippingCost,
            shippingMethodId: 1,
            shippingZoneMethodId: 1,
            shippingFirstName: customer?.firstName,
            shippingLastName: customer?.lastName,
            shippingMobile: customer?.mobile,
            shippingState: address[0],
            shippingCity: address[1],
            shippingAddress: address[2],
            shippingPostalCode: address[3],
            ...((scene.status === "SHIPPED" || scene.status === "COMPLETED") && {
              trackingCode: `1980040${String(id).padStart(5, "0")}`,
              trackingProvider: "پست پیشتاز",
              shippedAt: createdAt,
            }),
          },
        ]
      : [],
    saleReturns: scene.return
      ? [
          {
            id,
            status: scene.return,
            reason: "رنگ کالا با عکس فرق داشت",
            notes: null,
            refundAmount: scene.return === "RETURNED" ? items[0].unitPrice : null,
            refundPaymentMethodId: scene.return === "RETURNED" ? CASH : null,
            requestedAt: createdAt,
            items: [{ id, saleOrderItemId: items[0].id, quantity: 1 }],
          },
        ]
      : [],
    paymentReceipts: scene.receipt
      ? [
          {
            id,
            paymentMethodId: CARD_TO_CARD,
            assetId: "receipt",
            amount: total,
            status: scene.receipt,
            submittedAt: createdAt,
            reviewAdminId: scene.receipt === "PENDING_REVIEW" ? null : 1,
            reviewedAt: scene.receipt === "PENDING_REVIEW" ? null : createdAt,
            rejectReason: scene.receipt === "REJECTED" ? "مبلغ رسید با سفارش یکی نیست" : null,
          },
        ]
      : [],
    adjustments: [],
    depositDueDate: scene.deposit && !scene.installments ? addDays(todayIso(), 7) : null,
    installmentTermsId: scene.installments && 1,
    installmentCount: scene.installments ?? null,
    installmentRequestedAt: scene.installments ? createdAt : null,
    revisionNo: 1,
  };
}
