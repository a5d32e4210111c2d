/*
 * Turns each entry of `STATES` into a complete online order for a sample shop. The index of the
 * state determines the order's age, number, customer and products, while the state itself decides
 * which parts are filled in, such as the invoice, transfer proof, gateway attempt or installment
 * plan. Amounts are calculated once as numbers, by `priceCart` and `heldBy`, and then written to
 * the record as strings. Customers and priced products must exist, so an empty shop gets no orders
 * at all.
 */
import { tehranDayOf } from "@/domain/dates/jalali";
import type {
  MoneyAccount,
  OnlineOrderAdvance,
  OnlineOrderDetail,
} from "@/domain/orders/online-order-records";
import { generateUuidV7 } from "@/domain/uuid";
import { soldNameOf } from "../catalog/products";
import { catalogOf } from "../catalog/records";
import { moneyAccountsOf } from "../finance/money-accounts";
import { businessCurrencyOf } from "../money";
import { priceCart } from "../orders/pricing";
import { type Place, records } from "../shop";
import { customersOf } from "./customers";

const DAY = 86_400_000;
/**
 * Amounts in these records are strings of digits, so zero is one too.
 */
const NOTHING = "0";

type State = Pick<OnlineOrderDetail, "status" | "fulfilment" | "channel"> & {
  /** Undefined for cash on delivery. */
  paidBy?: "transfer" | "gateway" | "installments";
};

/** The sample shop has one online order in each of these states, newest first. */
const STATES: State[] = [
  { status: "PLACED", fulfilment: "NONE", channel: "STOREFRONT" },
  { status: "PLACED", fulfilment: "NONE", channel: "BOT", paidBy: "transfer" },
  { status: "PLACED", fulfilment: "NONE", channel: "STOREFRONT", paidBy: "installments" },
  { status: "ACCEPTED", fulfilment: "PREPARING", channel: "STOREFRONT", paidBy: "gateway" },
  { status: "INVOICED", fulfilment: "SHIPPED", channel: "STOREFRONT" },
  { status: "INVOICED", fulfilment: "DELIVERED", channel: "BOT" },
  { status: "CANCELLED", fulfilment: "NONE", channel: "STOREFRONT" },
  { status: "DRAFT", fulfilment: "NONE", channel: "STOREFRONT", paidBy: "gateway" },
];

/**
 * `index` counts days back from now: order 0 is from this moment and has number 5100, order 7 is a
 * week old and has number 5093.
 */
function sampleOrder(place: Place, state: State, index: number): OnlineOrderDetail {
  const { status, fulfilment, channel, paidBy } = state;
  const date = new Date(Date.now() - index * DAY);
  // Orders go to the customers with ids 2 to 9. The one at index 2 gets customer 4, who belongs to
  // the `COLLEAGUES` group.
  const customer = customersOf(place)[index + 1];
  const variants = catalogOf(place).products.flatMap((one) =>
    one.variants.filter((own) => own.prices.length > 0),
  );
  // Each order takes the next two variants: order 0 takes 0 and 1, order 7 takes 14 and 15.
  // `slice` returns fewer when the catalog runs out, so eight full orders need 16 variants with
  // prices.
  const items = variants.slice(index * 2, index * 2 + 2).map(({ id }) => ({ variantId: id, quantity: 1 }));
  const priced = priceCart(place, { items }, customer.id);
  const total = String(priced.grandTotal);
  const day = tehranDayOf(date);
  // The advance, the gateway attempt's refundable amount and the down payment all use this one
  // number, so they agree with `advancesHeld`.
  const held = heldBy(state, priced.grandTotal);
  // Version 7 UUIDs start with a timestamp, so passing the order's date lets the ids sort by the
  // time of the order. Parts that don't apply to the state are null or an empty list.
  return {
    id: generateUuidV7(date),
    number: String(5100 - index),
    status,
    fulfilment,
    channel,
    orderDate: day,
    createdAt: date.toISOString(),
    cashOnDelivery: !paidBy,
    total,
    currency: businessCurrencyOf(place).code,
    actions: {},
    partyId: `party-${customer.id}`,
    party: {
      id: `party-${customer.id}`,
      displayName: `${customer.firstName} ${customer.lastName}`,
      mobile: customer.mobile || null,
    },
    buyer: null,
    shippingMethod: { name: "پیک شهری" },
    paymentMethod: { name: paidBy ? PAYMENTS[paidBy] : "نقدی" },
    invoiceTiming: "ON_SHIP",
    shippingAddress: {
      province: "تهران",
      city: "تهران",
      address: `خیابان پیروزی، کوچه ${index + 3}، پلاک ${index * 7 + 4}`,
      postalCode: null,
    },
    customerNote: index === 0 ? "لطفاً پیش از ارسال تماس بگیرید." : null,
    document: null,
    invoice: status === "INVOICED" ? { number: 2040 + index, due: total, payments: [] } : null,
    advancesHeld: String(held),
    cancelReason: status === "CANCELLED" ? "انصراف مشتری" : null,
    followUp: null,
    installment:
      paidBy === "installments"
        ? {
            terms: { id: "2", name: "شش ماهه با ضمانت" },
            count: 6,
            downPayment: String(held),
            paid: true,
            rejectedAt: null,
          }
        : null,
    lines: priced.lines.map(({ product, variant, quantity, unitPrice, subtotal }) => ({
      id: String(variant.id),
      description: soldNameOf(product, variant),
      quantity: String(quantity),
      unitPrice: String(unitPrice),
      totalAmount: String(subtotal),
      reservation: status === "ACCEPTED" ? { status: "RELEASED" } : null,
    })),
    proofs:
      paidBy === "transfer"
        ? [
            {
              id: generateUuidV7(date),
              status: "PENDING_REVIEW",
              amount: total,
              currency: null,
              paymentMethod: { name: "کارت بانک ملت" },
              payerReference: "140510027731",
              reviewNote: null,
            },
          ]
        : [],
    gatewayAttempts:
      paidBy === "gateway"
        ? [
            {
              id: generateUuidV7(date),
              providerName: "زیبال",
              amount: total,
              status: held > 0 ? "SUCCEEDED" : "UNKNOWN",
              reference: held > 0 ? "3714052281" : null,
              refundable: String(held),
              providerRefunds: true,
              bnpl: false,
              delivery: null,
            },
          ]
        : [],
    advances: held > 0 ? [advance(1200 + index, held, day)] : [],
    refunds: [],
    courierAccounts: moneyAccountsOf(place).filter(
      ({ type }) => type === "CARRIER_CLEARING",
    ) as MoneyAccount[],
  };
}

/**
 * Defined before `onlineOrdersOf` is created, so the names are there by the time `sampleOrder`
 * looks one up.
 */
const PAYMENTS = { transfer: "کارت‌به‌کارت", gateway: "درگاه پرداخت", installments: "خرید اقساطی" };

/**
 * Returns how much of the total the shop already holds. A draft holds nothing even with a gateway,
 * which gives its attempt the status `UNKNOWN`. Installments hold a quarter as down payment:
 * 250,000 of 1,000,000. A transfer counts as zero because its proof is still to be reviewed, and
 * so does cash on delivery.
 */
function heldBy({ status, paidBy }: State, total: number): number {
  if (status === "DRAFT") return 0;
  if (paidBy === "installments") return Math.round(total / 4);
  return paidBy === "gateway" ? total : 0;
}

/**
 * Returns an advance of which nothing has been used yet. The total equals the sum of the applied,
 * forfeited, adjusted, refunded and held amounts, so `held` starts as the full amount. Change them
 * together to keep that balance.
 */
export function advance(number: number, amount: number, day: string, method = "GATEWAY"): OnlineOrderAdvance {
  return {
    id: generateUuidV7(new Date()),
    number,
    paymentDate: day,
    status: "POSTED",
    total: String(amount),
    methods: [method],
    applied: NOTHING,
    forfeited: NOTHING,
    adjusted: NOTHING,
    refunded: NOTHING,
    held: String(amount),
  };
}

export const onlineOrdersOf = records("online-orders", (place) =>
  place.business.filled === "empty" ? [] : STATES.map((state, index) => sampleOrder(place, state, index)),
);
