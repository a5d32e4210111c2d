import { mergeIntoLatest } from "@/records/merge-edits";
import { lineKeys } from "../lines/line-changes";
import { amountOf } from "./line-total";
import type { InventoryDocument, InventoryDocumentInput } from "./records";

type Head = Partial<Omit<InventoryDocumentInput, "items">>;
type LineFields = { [line: `value ${string}` | `price ${string}`]: number | null };
type Fields = Head & LineFields;

/** The numbers of each line are fields of their own: one writes the quantities while another fills in the prices. */
function fieldsOf({ items, ...head }: Head & Pick<InventoryDocumentInput, "items">): Fields {
  const lines: LineFields = {};
  const keys = lineKeys(items);
  for (const [index, { value, unitPrice = null }] of items.entries()) {
    lines[`value ${keys[index]}`] = value;
    lines[`price ${keys[index]}`] = unitPrice;
  }
  return { ...head, ...lines };
}

export const recordedFields = (document: InventoryDocument): Fields =>
  fieldsOf({
    type: document.type,
    branchId: document.branchId ?? document.branch?.id,
    description: document.description ?? undefined,
    supplierPartyId: document.partyId ?? document.supplier?.partyId,
    items: (document.items ?? []).map(({ variantId, value, unitPrice }) => ({
      variantId,
      value: amountOf(value) ?? 0,
      unitPrice: amountOf(unitPrice) ?? undefined,
    })),
  });

/** What saving an edited receipt sends: the user's changes, and the rest as the service holds it right now. */
export async function mergeReceipt(
  receipt: InventoryDocumentInput,
  filled: object,
  fetchLatest: () => Promise<InventoryDocument | null>,
) {
  // A text that is left out keeps its value: one that the user emptied has to say so.
  const typed = fieldsOf({ description: "", ...receipt });
  const merged = await mergeIntoLatest(typed, filled, async () => {
    const document = await fetchLatest();
    if (!document) throw new Error("سند مورد نظر پیدا نشد");
    const latest = recordedFields(document);
    // A line that the form lacks is empty there: only so it counts as removed, or as a colleague's.
    for (const name in latest) if (!(name in typed)) Reflect.set(typed, name, null);
    // One that a colleague has removed, and the user's new quantity brings back, keeps its price.
    const prices = Object.entries(typed).filter(([name]) => name.startsWith("price "));
    return { ...Object.fromEntries(prices), ...latest };
  });

  const { type, branchId, description, supplierPartyId, documentDate, ...lines } = merged;
  const items = Object.entries(lines).flatMap(([name, value]) => {
    const [kind, key] = name.split(" ");
    if (kind !== "value" || typeof value !== "number") return [];
    return [{ variantId: Number.parseInt(key, 10), value, unitPrice: lines[`price ${key}`] ?? undefined }];
  });
  return { type, branchId, description, supplierPartyId, documentDate, items };
}
