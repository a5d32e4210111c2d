/*
 * Turns a recorded document into the initial data of the form. The branch is resolved once and
 * handed to each line, because the stock shown on a line depends on it. Quantities and prices
 * become text for the input fields.
 */
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { plainDecimal } from "@/domain/inventory/line-quantity";
import { codeTitleOf } from "../older/code-title";
import { amountOf } from "../older/line-total";
import { recordedFields } from "../older/merge-receipt";
import type { InventoryDocument, InventoryDocumentLine, InventoryDocumentVariant } from "../older/records";
import type { InventoryDocumentInitialData } from "./document-form";

/** `attributes` contains each variant's attributes, such as "سفید، M", by variant id. */
export function initialDataOf(
  document: InventoryDocument,
  attributes: Record<number, string | undefined>,
): InventoryDocumentInitialData {
  // The document's own branch id wins over the nested branch; null means that neither is present.
  const branchId = document.branchId ?? document.branch?.id ?? null;
  return {
    id: document.id,
    type: document.type,
    description: document.description ?? "",
    branchId,
    supplierPartyId: document.partyId ?? document.supplier?.partyId ?? null,
    items: (document.items ?? []).map((line) => lineToEdit(line, branchId, attributes[line.variantId])),
    filled: recordedFields(document),
  };
}

function lineToEdit(
  line: InventoryDocumentLine,
  branchId: number | null,
  attributes: string | undefined,
): InventoryDocumentItem {
  const { variantId, variant } = line;
  return {
    variantId,
    productName: variant?.product?.name ?? "محصول",
    variantTitle: [attributes, codeTitleOf(variant, variantId)].filter(Boolean).join(" · "),
    barcode: variant?.barcode ?? null,
    imageUrl: null,
    branchInventoryQuantity: stockOf(variant?.inventories ?? [], branchId),
    value: decimalText(line.value),
    unitPrice: decimalText(line.unitPrice),
  };
}

/**
 * Gives the stock in one branch, or the sum over all rows if the branch is null: rows of 3 and 5
 * give 8. Null stands for unknown stock, so a variant without rows does not look sold out.
 */
function stockOf(
  rows: NonNullable<InventoryDocumentVariant["inventories"]>,
  branchId: number | null,
): number | null {
  if (rows.length === 0) return null;
  if (branchId !== null) return amountOf(rows.find((row) => row.branchId === branchId)?.quantity);
  // A row without a usable quantity counts as 0 here and does not spoil the sum.
  const sum = rows.reduce((total, { quantity }) => total + (amountOf(quantity) ?? 0), 0);
  return Number.isFinite(sum) ? sum : null;
}

/**
 * Compares with null, so that a 0 is not turned into an empty field.
 */
function decimalText(value: number | string | null | undefined): string {
  const number = amountOf(value);
  return number === null ? "" : plainDecimal(number);
}
