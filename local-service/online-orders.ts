import { MOVE_TEXT, type OnlineOrderMove, onlineOrderState } from "@/domain/orders/online-order";
import type {
  MoneyAccount,
  OnlineOrderActions,
  OnlineOrderDetail,
} from "@/domain/orders/online-order-records";
import { generateUuidV7 } from "@/domain/uuid";
import { catalogOf } from "./catalog/records";
import { matches } from "./catalog/search";
import { type Ctx, can, type Feature } from "./context";
import { businessCurrencyOf } from "./money";
import { priceCart } from "./orders/pricing";
import { bodyOf, ok, Refusal, refuse, textOf } from "./reply";
import { customersOf } from "./sample/customers";
import { type Place, records } from "./shop";

const DAY = 86_400_000;
const PAGE = 30;
const NOTHING = "0";

type State = Pick<OnlineOrderDetail, "status" | "fulfilment" | "channel"> & {
  proof?: true;
  waitsForPlan?: true;
};

/** One order in every state that staff can meet, newest first. */
const STATES: State[] = [
  { status: "PLACED", fulfilment: "NONE", channel: "STOREFRONT" },
  { status: "PLACED", fulfilment: "NONE", channel: "BOT", proof: true },
  { status: "PLACED", fulfilment: "NONE", channel: "STOREFRONT", waitsForPlan: true },
  { status: "ACCEPTED", fulfilment: "PREPARING", channel: "STOREFRONT" },
  { status: "INVOICED", fulfilment: "SHIPPED", channel: "STOREFRONT" },
  { status: "INVOICED", fulfilment: "DELIVERED", channel: "BOT" },
  { status: "CANCELLED", fulfilment: "NONE", channel: "STOREFRONT" },
];

function sampleOrder(place: Place, state: State, index: number): OnlineOrderDetail {
  const date = new Date(Date.now() - index * DAY);
  const customer = customersOf(place)[index + 1];
  const variants = catalogOf(place).products.flatMap((one) =>
    one.variants.filter((own) => own.prices.length > 0),
  );
  const items = variants.slice(index * 2, index * 2 + 2).map(({ id }) => ({ variantId: id, quantity: 1 }));
  const priced = priceCart(place, { items }, customer.id);
  return {
    id: generateUuidV7(date),
    number: String(5100 - index),
    status: state.status,
    fulfilment: state.fulfilment,
    channel: state.channel,
    orderDate: date.toISOString().slice(0, 10),
    createdAt: date.toISOString(),
    cashOnDelivery: !state.proof,
    total: String(priced.grandTotal),
    currency: businessCurrencyOf(place).code,
    actions: {},
    party: {
      id: `party-${customer.id}`,
      displayName: `${customer.firstName} ${customer.lastName}`,
      mobile: customer.mobile || null,
    },
    buyer: null,
    shippingMethod: { name: "پیک شهری" },
    paymentMethod: { name: state.proof ? "کارت‌به‌کارت" : "پرداخت در محل" },
    invoiceTiming: "ON_SHIP",
    shippingAddress: {
      province: "تهران",
      city: "تهران",
      address: `خیابان پیروزی، کوچه ${index + 3}، پلاک ${index * 7 + 4}`,
      postalCode: null,
    },
    customerNote: index === 0 ? "لطفاً پیش از ارسال تماس بگیرید." : null,
    document: null,
    invoice: null,
    advancesHeld: NOTHING,
    cancelReason: state.status === "CANCELLED" ? "انصراف مشتری" : null,
    followUp: null,
    installment: state.waitsForPlan
      ? { terms: { name: "سه ماهه بدون سود" }, count: 3, downPayment: NOTHING, paid: true, rejectedAt: null }
      : null,
    lines: priced.lines.map(({ product, variant, quantity, unitPrice, subtotal }) => ({
      id: String(variant.id),
      description: product.name,
      quantity: String(quantity),
      unitPrice: String(unitPrice),
      totalAmount: String(subtotal),
      reservation: null,
    })),
    proofs: state.proof
      ? [{ id: generateUuidV7(date), status: "PENDING_REVIEW", amount: String(priced.grandTotal) }]
      : [],
    gatewayAttempts: [],
    advances: [],
    refunds: [],
  };
}

const onlineOrdersOf = records("online-orders", (place) =>
  place.business.filled === "empty" ? [] : STATES.map((state, index) => sampleOrder(place, state, index)),
);

const hasOpenProof = (order: OnlineOrderDetail) =>
  order.proofs.some((one) => one.status === "PENDING_REVIEW");

function actionsOf(order: OnlineOrderDetail): OnlineOrderActions {
  const { status, fulfilment, installment } = order;
  const isOpen = status === "PLACED" || status === "ACCEPTED" || status === "INVOICED";
  const isWaiting = installment !== null && status === "PLACED" && installment.rejectedAt === null;
  const isHere = isOpen && (fulfilment === "NONE" || fulfilment === "PREPARING");
  return {
    accept: status === "PLACED" && !isWaiting,
    prepare: status === "ACCEPTED" && fulfilment === "NONE",
    ship: status !== "PLACED" && isHere,
    pickUp: status !== "PLACED" && isHere,
    deliver: fulfilment === "SHIPPED",
    reviewProofs: hasOpenProof(order),
    courierCollection: order.cashOnDelivery && status === "INVOICED",
    approveInstallment: isWaiting,
    rejectInstallment: isWaiting,
    cancel: isHere,
  };
}

const show = (order: OnlineOrderDetail): OnlineOrderDetail => ({ ...order, actions: actionsOf(order) });

const showRow = (order: OnlineOrderDetail) => ({
  ...order,
  customerName: order.party?.displayName ?? null,
  shippingMethod: order.shippingMethod?.name ?? null,
  paymentMethod: order.paymentMethod?.name ?? null,
  installment: order.installment && { rejected: order.installment.rejectedAt !== null },
  pendingProofs: hasOpenProof(order) ? 1 : 0,
  advancesReceived: order.advancesHeld,
});

function findOrder(c: Ctx): OnlineOrderDetail {
  const order = onlineOrdersOf(c.var).find((one) => one.id === c.req.param("id"));
  if (!order) throw new Refusal("NOT_FOUND", "سفارش پیدا نشد", 404);
  return order;
}

const listed = (text: string | undefined, value: string) => !text || text.split(",").includes(value);

function isWanted(order: OnlineOrderDetail, filters: Record<string, string | undefined>) {
  const { search, status, fulfilment, channel, payment } = filters;
  return (
    matches(search, order.number ?? "", order.party?.displayName ?? "", order.party?.mobile ?? "") &&
    listed(status, order.status) &&
    listed(fulfilment, order.fulfilment) &&
    listed(channel, order.channel) &&
    (payment !== "PROOF_PENDING" || hasOpenProof(order)) &&
    (payment !== "INSTALLMENT" || order.installment !== null) &&
    (payment !== "NO_INSTALLMENT" || order.installment === null)
  );
}

const MOVES: Record<string, { move: OnlineOrderMove; becomes: Partial<OnlineOrderDetail> }> = {
  accept: { move: "accept", becomes: { status: "ACCEPTED" } },
  prepare: { move: "prepare", becomes: { fulfilment: "PREPARING" } },
  ship: { move: "ship", becomes: { status: "INVOICED", fulfilment: "SHIPPED" } },
  deliver: { move: "deliver", becomes: { fulfilment: "DELIVERED" } },
  "pick-up": { move: "pickUp", becomes: { status: "INVOICED", fulfilment: "PICKED_UP" } },
};

const ACCOUNTS: MoneyAccount[] = [
  { id: 1, name: "صندوق پیروزی", type: "CASHBOX", isActive: true },
  { id: 3, name: "حساب جاری", type: "BANK", isActive: true },
  { id: 9, name: "پیک شهری", type: "CARRIER_CLEARING", isActive: true },
];

export const onlineOrders: Feature = (app) => {
  app.get("/v0/online-orders", can("orders.view"), (c) => {
    const { limit, offset, ...filters } = c.req.query();
    const start = Number(offset) || 0;
    const found = onlineOrdersOf(c.var).filter((one) => isWanted(one, filters));
    return ok(c, {
      items: found.slice(start, start + (Number(limit) || PAGE)).map(showRow),
      total: found.length,
    });
  });

  app.get("/v0/online-orders/summary", can("orders.view"), (c) => {
    const orders = onlineOrdersOf(c.var).map(show);
    const count = (holds: (order: OnlineOrderDetail) => unknown) => orders.filter(holds).length;
    return ok(c, {
      total: orders.length,
      toAccept: count((one) => one.actions.accept),
      toShip: count((one) => one.actions.ship),
      pendingProofs: count(hasOpenProof),
      installmentRequests: count((one) => one.actions.approveInstallment),
    });
  });

  app.get("/v0/online-orders/:id", can("orders.view"), (c) => ok(c, show(findOrder(c))));

  app.post("/v0/online-orders/:id/cancel", can("orders.cancel"), async (c) => {
    const order = findOrder(c);
    if (!actionsOf(order).cancel) return refuse(c, 200, "ORDER_STATE", "این سفارش دیگر لغو نمی‌شود");
    const cancelReason = textOf((await bodyOf(c)).reason);
    return ok(c, show(Object.assign(order, { status: "CANCELLED", cancelReason })), "سفارش لغو شد");
  });

  app.post("/v0/online-orders/:id/:step", can("orders.process", "orders.shipping"), (c) => {
    const order = findOrder(c);
    const step = MOVES[c.req.param("step")];
    if (!step) throw new Refusal("NOT_FOUND", "این کار پیدا نشد", 404);
    const { action } = MOVE_TEXT[step.move];
    if (step.move === "reissue" || !actionsOf(order)[step.move])
      return refuse(
        c,
        200,
        "ORDER_STATE",
        `«${action}» برای سفارش «${onlineOrderState(order).label}» ممکن نیست`,
      );
    return ok(c, show(Object.assign(order, step.becomes)), `${action} انجام شد`);
  });

  app.post("/v0/payment-proofs/:id/review", can("payments.review_receipts"), async (c) => {
    const proofs = onlineOrdersOf(c.var).flatMap((one) => one.proofs);
    const proof = proofs.find((one) => one.id === c.req.param("id"));
    if (proof?.status !== "PENDING_REVIEW")
      return refuse(c, 200, "PROOF_REVIEWED", "این رسید پیش‌تر بررسی شده است");
    proof.status = (await bodyOf(c)).action === "ACCEPT" ? "ACCEPTED" : "REJECTED";
    return ok(c, proof, "رسید بررسی شد");
  });

  app.get("/v0/treasury/accounts", can("treasury.view"), (c) => ok(c, { accounts: ACCOUNTS }));
};
