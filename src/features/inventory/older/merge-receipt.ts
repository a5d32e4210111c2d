import { mergeIntoLatest } from "@/records/merge-edits";
import { lineKeys } from "../lines/line-changes";
import { amountOf } from "./line-total";
import type { InventoryDocument, InventoryDocumentInput } from "./records";

type Head = Partial<Omit<InventoryDocumentInput, "items">>;
type LineFields = { [line: `value ${string}` | `price ${string}`]: number | null };
type Fields = Head & LineFields;

/**
 * Returns the receipt with each quantity and each price as a separate field, because one user may enter quantities
 * while another enters prices.
 */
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

/** Returns what to send when an edited receipt is saved: the user's changes, merged into the service's latest data. */
export async function mergeReceipt(
  receipt: InventoryDocumentInput,
  filled: object,
  fetchLatest: () => Promise<InventoryDocument | null>,
) {
  // The service keeps the old value of a missing field, so a description that the user cleared is sent as "".
  const typed = fieldsOf({ description: "", ...receipt });
  const merged = await mergeIntoLatest(typed, filled, async () => {
    const document = await fetchLatest();
    if (!document) throw new Error("سند مورد نظر پیدا نشد");
    const latest = recordedFields(document);
    // Set the fields of lines that the form lacks to null, because undefined would count as unchanged. If such a line
    // existed when the edit started, the user has removed it. If not, a colleague has added it, and it stays.
    for (const name in latest) if (!(name in typed)) Reflect.set(typed, name, null);
    // If the user changed the quantity of a line that a colleague has removed, the line is saved again, with the price
    // from the form, because `latest` has none.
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
