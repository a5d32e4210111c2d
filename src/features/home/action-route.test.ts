/*
 * Checks where the actions of the home page lead and how the small chart lines are drawn. Both
 * functions are tested with plain values, without rendering.
 */
import { resolveActionRoute } from "./action-route";
import { sparklinePoints } from "./sparkline-points";

const manage = (params: object) => ({ pathname: "/(tabs)/manage", params });
const drafts = { type: "inventory-documents", documentStatus: "DRAFT" };
const online = (params: object) => ({ pathname: "/orders/online", params });

// The rows also fix what is refused or dropped. An empty id and `../7` give null, an explicit
// `queue` wins over the one derived from `payment`, and an unneeded `id` is left out.
// `constructor` is a name that plain objects inherit, so a bare property lookup would find
// something for it.
test.each<[key: string, params: Record<string, string>, route: unknown]>([
  ["order", { id: "12" }, { pathname: "/orders/[orderId]", params: { orderId: "12" } }],
  ["order", { id: "" }, null],
  ["online-orders.list", { payment: "PROOF_PENDING" }, online({ queue: "proofs" })],
  ["online-orders.list", { payment: "PROOF_PENDING", queue: "new" }, online({ queue: "new" })],
  ["online-orders.list", { payment: "PAID" }, online({})],
  ["products.incomplete", { missing: "image", id: "3" }, manage({ type: "products", missing: "image" })],
  ["inventory.documents", { type: "COUNT" }, manage(drafts)],
  [
    "inventory.documents",
    { type: "INVENTORY_WASTE" },
    manage({ ...drafts, documentType: "INVENTORY_WASTE" }),
  ],
  ["inventory.document", { id: "../7" }, null],
  ["product.enrichment", { id: "x" }, { pathname: "/product-enrichments" }],
  ["web", { href: "/settings/payment-methods/?tab=1" }, { pathname: "/settings/payment-methods" }],
  ["web", { href: "HTTPS://example.com/a" }, { address: "HTTPS://example.com/a" }],
  ["constructor", {}, null],
])("the action %s with %j leads to %j", (key, params, route) => {
  expect(resolveActionRoute({ key, label: "", params })).toEqual(route);
});

test("the line of a figure stays inside its frame, and a still one is not drawn", () => {
  // In a frame 36 high, the lowest value sits at 34 and the highest at 2, which leaves 2 units
  // free at both edges.
  expect(sparklinePoints([0, 10], 96, 36)).toBe("0.0,34.0 96.0,2.0");
  // No points, a single point and equal values all give null.
  expect([[], [4], [3, 3, 3]].map((data) => sparklinePoints(data, 96, 36))).toEqual([null, null, null]);
});
