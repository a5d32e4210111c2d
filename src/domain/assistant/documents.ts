import { type Members, members, readResult } from "./untrusted";

export type ChatDocumentKind = "purchase" | "inventory" | "invoice" | "order";
/** A document that the assistant has created or changed, for the user to review. */
export type ChatDocument = { kind: ChatDocumentKind; id: string };

export const CHAT_DOCUMENT_LABELS: Readonly<Record<ChatDocumentKind, string>> = {
  purchase: "فاکتور خرید",
  inventory: "سند انبار",
  invoice: "فاکتور فروش",
  order: "سفارش فروش",
};

const KIND_BY_TOOL = new Map<string, ChatDocumentKind>([
  ["purchase_create_draft", "purchase"],
  ["purchase_update_draft", "purchase"],
  ["document_inventory_create", "inventory"],
  ["document_inventory_update", "inventory"],
  ["document_goods_receipt_create", "inventory"],
  ["create_invoice", "invoice"],
  ["create_invoice_from_order", "invoice"],
  ["order_create", "order"],
  ["document_sale_create", "order"],
]);

const ID_OF: Record<ChatDocumentKind, (tool: Members, payload: Members) => unknown> = {
  purchase: (tool) => tool.invoiceId ?? tool.purchaseInvoiceId,
  inventory: (tool) => tool.documentId,
  invoice: (_tool, payload) => payload.id,
  order: (tool, payload) => tool.saleOrderId ?? payload.id,
};

export function chatDocumentFromToolResult(toolName: string, result: unknown): ChatDocument | null {
  const kind = KIND_BY_TOOL.get(toolName);
  const reply = kind && readResult(result);
  if (!reply || reply.success === false) return null;
  const payload = members(reply.payload) ?? {};
  const tool = members(payload.tool) ?? members(reply.tool) ?? {};
  const id = ID_OF[kind](tool, payload);
  return id === undefined || id === null ? null : { kind, id: String(id) };
}

export function chatDocumentsFromCardUtils(cardUtils: unknown): ChatDocument[] {
  const documents = new Map<string, ChatDocument>();
  for (const entry of Array.isArray(cardUtils) ? cardUtils : []) {
    const { toolName, result } = members(entry) ?? {};
    const document = typeof toolName === "string" ? chatDocumentFromToolResult(toolName, result) : null;
    const key = `${document?.kind}:${document?.id}`;
    if (document && !documents.has(key)) documents.set(key, document);
  }
  return [...documents.values()];
}
