import { panelUrl } from "@/core/panel-url";
import { isDraftInventoryWorkType } from "@/domain/home/attention-contract";
import type { AttentionAction } from "@/domain/home/attention-item";

type Params = Record<string, string>;
/** An app screen (`pathname` may have parameter names in brackets), a URL for the browser, or null for neither. */
export type ActionRoute = { pathname: string; params?: Params } | { address: string } | null;

const PAYMENT_METHODS = "/settings/payment-methods";
const isNumber = (id: string | undefined) => /^[0-9]+$/.test(id ?? "");

/** Picks the parameters with these names. Those that the action does not have are left out. */
const only = (params: Params, ...names: string[]): Params =>
  Object.fromEntries(names.filter((name) => params[name] !== undefined).map((name) => [name, params[name]]));

const manage = (params: Params) => ({ pathname: "/(tabs)/manage", params });

/**
 * For actions on one record: returns the route of the record with the action's `id`. If the action has no `id`, returns
 * the route of the folder's index page, which is usually the form for a new record.
 */
const recordOrNew =
  (folder: string, parameter: string) =>
  ({ id }: Params) =>
    id ? { pathname: `${folder}/[${parameter}]`, params: { [parameter]: id } } : { pathname: folder };

const ROUTES: Record<string, (params: Params) => ActionRoute> = {
  "orders.list": (params) => ({ pathname: "/orders", params }),
  order: (params) =>
    params.id
      ? { pathname: "/orders/[orderId]", params: { orderId: params.id, ...only(params, "openReceipt") } }
      : null,
  "online-orders.list": (params) => ({
    pathname: "/orders/online",
    params:
      params.queue === undefined && params.payment === "PROOF_PENDING"
        ? { queue: "proofs" }
        : only(params, "queue"),
  }),
  "online-order": ({ id }) => (id ? { pathname: "/orders/online/[orderId]", params: { orderId: id } } : null),
  "orders.unfinished": () => ({ pathname: "/orders", params: { tab: "other" } }),
  "inventory.low_stock": () => ({ pathname: "/inventory/low-stock" }),
  "products.incomplete": (params) => manage({ type: "products", ...only(params, "missing") }),
  product: recordOrNew("/product", "productId"),
  "inventory.documents": ({ type }) =>
    manage({
      type: "inventory-documents",
      documentStatus: "DRAFT",
      ...(isDraftInventoryWorkType(type) ? { documentType: type } : {}),
    }),
  "inventory.document": ({ id }) =>
    isNumber(id) ? { pathname: "/inventory-document/[documentId]", params: { documentId: id } } : null,
  "conversations.inbox": (params) => ({
    pathname: "/conversations",
    params: only(params, "needsReply", "status", "tags"),
  }),
  "payments.terminal_recovery": () => ({ pathname: "/bank-terminals/pending" }),
  "products.enrichments": () => ({ pathname: "/product-enrichments" }),
  "product.enrichment": ({ id }) =>
    recordOrNew("/product-enrichments", "enrichmentId")(isNumber(id) ? { id } : {}),
  branches: () => manage({ type: "branches" }),
  branch: recordOrNew("/branch", "branchId"),
  categories: () => manage({ type: "categories" }),
  category: recordOrNew("/category", "categoryId"),
  "order.create": () => ({ pathname: "/order" }),
  "inventory.document_create": (params) => ({
    pathname: "/inventory-document",
    params: only(params, "type"),
  }),
  web: ({ href }) => {
    if (!href) return null;
    const path = href.split(/[?#]/)[0].replace(/\/$/, "");
    return path === PAYMENT_METHODS ? { pathname: PAYMENT_METHODS } : { address: panelUrl(href) };
  },
};

/** Returns where an action leads, or null if there is no screen or web page for it. */
export function resolveActionRoute({ key, params = {} }: AttentionAction): ActionRoute {
  return Object.hasOwn(ROUTES, key) ? ROUTES[key](params) : null;
}
