/*
 * Describes the stock documents that the service returns, as list summaries and in full, and the
 * receipt that the form sends back. It also reduces the several barcode fields of a variant to the
 * single `barcode` that `codeTitleOf` reads.
 */
import type { InventoryDocumentStatus, InventoryDocumentType } from "@/domain/inventory/document-labels";

/**
 * Can be text, so convert it before doing arithmetic: `+` on two texts would join them. `amountOf`
 * does this for lines.
 */
type Amount = number | string;
type Person = { firstName?: string; lastName?: string; mobile?: string; email?: string };

export type InventoryDocumentSummary = {
  id: number;
  type: InventoryDocumentType;
  status: InventoryDocumentStatus;
  description: string | null;
  documentDate?: string | null;
  createdAt: string;
  branch: { name: string } | null;
  supplier: { name: string } | null;
  lineCount: number;
  hasPrice: boolean;
  incomingTotal: Amount | null;
};

export type InventoryDocumentVariant = {
  product?: { name?: string };
  sku?: string | null;
  /** The barcode to show for the variant, selected by `normalizeInventoryDocument`. */
  barcode?: string | null;
  barcodes?: { kind: string; code: string }[];
  primaryBarcode?: string | null;
  systemBarcode?: string | null;
  inventories?: { branchId: number; quantity: Amount }[];
};

export type InventoryDocumentLine = {
  id: number | string;
  variantId: number;
  value: Amount;
  unitPrice: Amount | null;
  productionDate?: string | null;
  /**
   * The expiry date can come under either name; the line card takes the first that isn't empty.
   */
  expirationDate?: string | null;
  expiryDate?: string | null;
  variant?: InventoryDocumentVariant | null;
};

/** A document from before stock documents existed; goods receipts still have this format. */
export type InventoryDocument = {
  id: number;
  type: InventoryDocumentType;
  status: InventoryDocumentStatus;
  description: string | null;
  documentDate?: string | null;
  createdAt: string;
  /**
   * The branch id can come here or inside `branch`. `recordedFields` tries this one first, and
   * treats `partyId` and `supplier` the same way.
   */
  branchId?: number | null;
  branch?: { id: number; name: string } | null;
  partyId?: string | null;
  supplier?: { partyId: string; name: string } | null;
  createdByAdmin?: Person | null;
  confirmedByAdmin?: Person | null;
  items?: InventoryDocumentLine[];
};

/** A goods receipt as the form sends it to the service. */
export type InventoryDocumentInput = {
  type: InventoryDocumentType;
  branchId: number;
  description?: string;
  supplierPartyId: string;
  documentDate?: string;
  /**
   * Unlike the lines of a loaded document, these have numeric amounts and no line id.
   */
  items: { variantId: number; value: number; unitPrice?: number }[];
};

/** Selects the barcode that the lines show for each variant. */
export function normalizeInventoryDocument(document: InventoryDocument): InventoryDocument {
  // Returns copies and leaves the argument unchanged. Missing `items` stay undefined, and
  // normalizing a second time gives the same barcodes.
  return {
    ...document,
    items: document.items?.map((line) =>
      line.variant
        ? { ...line, variant: { ...line.variant, barcode: barcodeOf(line.variant) } }
        : { ...line },
    ),
  };
}

function barcodeOf(variant: InventoryDocumentVariant): string | null {
  const codes = Array.isArray(variant.barcodes) ? variant.barcodes : [];
  const codeOfKind = (kind: string) => codes.find((one) => one.kind === kind)?.code;
  // In order of preference. With a blank PRIMARY code and a `primaryBarcode` of " 123 ", the
  // result is "123".
  const wanted = [
    codeOfKind("PRIMARY"),
    variant.primaryBarcode,
    variant.barcode,
    codeOfKind("SYSTEM"),
    variant.systemBarcode,
  ];
  for (const code of wanted) if (typeof code === "string" && code.trim()) return code.trim();
  return null;
}
