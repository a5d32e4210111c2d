/*
 * Converts invoice lines between the stored record and the editor. `toDraftLines` turns saved
 * items into editable lines, and `toItemInput` turns an edited line into input without its key.
 * Saved and new lines use different key prefixes, so their keys cannot clash.
 */
import type { InvoiceItem, InvoiceItemInput, InvoiceRecord } from "./records";

/** An invoice line in the editor. `key` only identifies it there and is never sent. */
export type InvoiceDraftLine = Omit<InvoiceItem, "id" | "taxRatePercent"> & {
  key: string;
  /** Null if the line was added before the shop's default tax rate was known. */
  taxRatePercent: number | null;
};

export type InvoiceBuyerDraft = { customerId: number | null; name: string; mobile: string };

export const EMPTY_BUYER: InvoiceBuyerDraft = { customerId: null, name: "", mobile: "" };

/**
 * Shared by all calls, so that lines added within the same millisecond still get different keys.
 */
let lastLine = 0;

export function nextLineKey(): string {
  lastLine += 1;
  return `line-${Date.now().toString(36)}-${lastLine}`;
}

/**
 * Leaves out optional fields that are empty, null or zero. Quantity, price and tax rate are passed
 * on even when zero, and an unknown tax rate stays null.
 */
export function toItemInput(line: InvoiceDraftLine): InvoiceItemInput {
  return {
    ...(line.variantId && { variantId: line.variantId }),
    name: line.name.trim(),
    ...(line.unitLabel && { unitLabel: line.unitLabel }),
    quantity: line.quantity,
    unitPrice: line.unitPrice,
    ...(line.discountPercent && { discountPercent: line.discountPercent }),
    ...(line.discountAmount && { discountAmount: line.discountAmount }),
    taxRatePercent: line.taxRatePercent,
    ...(line.note && { note: line.note }),
  };
}

export function toDraftLines({ items }: Pick<InvoiceRecord, "items">): InvoiceDraftLine[] {
  return items.map((item) => ({
    key: `item-${item.id}`,
    variantId: item.variantId,
    name: item.name,
    unitLabel: item.unitLabel,
    quantity: item.quantity,
    unitPrice: item.unitPrice,
    discountPercent: item.discountPercent,
    discountAmount: item.discountAmount,
    taxRatePercent: item.taxRatePercent,
    note: item.note,
  }));
}
