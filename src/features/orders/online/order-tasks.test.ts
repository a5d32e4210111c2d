/*
 * Checks which tasks are offered for an order, and how much a courier still has to collect at
 * which move. Both tables use partial orders: the first builds them from action names and
 * withdrawn rights, the second from changes to one shipped order that is paid on delivery.
 */
import type { OnlineOrderActions, OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { moveMayCollect, remainingToCollect } from "./courier-collection";
import { offeredTasks } from "./order-tasks";
import type { OnlineOrderPermissions } from "./permissions";

/**
 * Grants every right, so each case names only the ones it takes away.
 */
const ALL: OnlineOrderPermissions = {
  process: true,
  shipping: true,
  followups: true,
  cancel: true,
  recordPayments: true,
  refund: true,
  reviewReceipts: true,
  installments: true,
  overrideCredit: true,
  courierHandOver: true,
};
/**
 * `actions("ship")` gives `{ actions: { ship: true } }`. Actions that are not named are absent,
 * which counts as not allowed.
 */
const actions = (...names: (keyof OnlineOrderActions)[]) => ({
  actions: Object.fromEntries(names.map((name) => [name, true])),
});

test.each([
  [
    "shipping comes before preparing",
    actions("prepare", "ship", "pickUp"),
    {},
    "ship",
    ["prepare", "pickUp"],
  ],
  ["preparing comes before the shop's counter", actions("prepare", "pickUp"), {}, "prepare", ["pickUp"]],
  ["a missing invoice comes first", actions("reissueInvoice", "deliver"), {}, "reissue", ["deliver"]],
  ["who may not ship", actions("ship", "cancel"), { shipping: false }, null, ["cancel"]],
  [
    "who only follows up",
    actions("accept", "reserveAgain", "verifyPayment"),
    { process: false },
    null,
    ["verifyPayment"],
  ],
  [
    "a rejection cancels too",
    actions("approveInstallment", "rejectInstallment"),
    { cancel: false },
    null,
    ["approveInstallment"],
  ],
  ["nothing left to do", actions(), {}, null, []],
])("%s", (_, order, rights, next, others) => {
  // The sequence of `others` is compared too. When shipping is refused, `next` is null although
  // cancelling remains, because cancelling is not a move.
  expect(offeredTasks(order, { ...ALL, ...rights })).toEqual({ next, others });
});

const delivery = {
  cashOnDelivery: true,
  fulfilment: "SHIPPED",
  total: "1000",
  advancesHeld: "0",
  invoice: null,
};

// Held money of 1200 against a total of 1000 leaves 0, not -200. An invoice's due amount, 250.5,
// takes the place of the total. Reissuing the invoice may collect only when the order has already
// been delivered.
test.each([
  ["deliver", {}, 1000, true],
  ["ship", {}, 1000, false],
  ["reissue", {}, 1000, false],
  ["reissue", { fulfilment: "DELIVERED" }, 1000, true],
  ["deliver", { cashOnDelivery: false }, 1000, false],
  ["deliver", { advancesHeld: "1200" }, 0, false],
  ["deliver", { invoice: { number: 1, due: "250.5", payments: [] } }, 250.5, true],
] as const)("the courier's money at %s with %j", (move, changes, remaining, mayCollect) => {
  const order = { ...delivery, ...changes } as unknown as OnlineOrderDetail;
  // The result is scaled by 10,000: 1000 comes back as 10,000,000 and 250.5 as 2,505,000.
  expect(Number(remainingToCollect(order)) / 10_000).toBe(remaining);
  expect(moveMayCollect(order, move)).toBe(mayCollect);
});
