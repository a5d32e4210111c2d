import {
  computePurchaseInvoiceTotals,
  type LandedCostPolicy,
  type PurchaseInvoiceTotals,
} from "@/domain/accounting/purchase-totals";
import { PurchaseTotalsError } from "@/domain/accounting/purchase-totals-error";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import type { PurchaseInput } from "../../core/requests/purchases";
import { effectiveDateFor, type FormBuildResult } from "../../documents/record-form";
import type { PurchaseMagicState } from "../../form-magic/plan-purchase";

export interface PurchaseValues extends PurchaseMagicState {
  chosenBranchId: number | null;
  /** The VAT rate of every line, in whole percent. */
  taxRate: number;
  /** Whether the tax can be deducted from the tax on sales. */
  vatRecoverable: boolean;
  landedCostPolicy: LandedCostPolicy;
  /** Whether the products arrived with the invoice. */
  receipt: "now" | "later";
}

export const EMPTY_PURCHASE: PurchaseValues = {
  supplierPartyId: null,
  items: [],
  discountTotal: 0,
  shippingTotal: 0,
  supplierInvoiceNo: "",
  description: "",
  daysAgo: 0,
  chosenBranchId: null,
  taxRate: 0,
  vatRecoverable: true,
  landedCostPolicy: "CAPITALIZE",
  receipt: "now",
};

/** Whether closing the form would lose input. A changed `landedCostPolicy` alone does not count. */
export function isPurchaseDirty({ landedCostPolicy: _, items, ...values }: PurchaseValues): boolean {
  return (
    items.length > 0 ||
    Object.entries(values).some(([name, value]) => {
      const written = typeof value === "string" ? value.trim() : value;
      return written !== EMPTY_PURCHASE[name as keyof PurchaseValues];
    })
  );
}

/** Converts a line's typed quantity and price to numbers. Text that is empty or not a number becomes NaN. */
export function readLine({ value, unitPrice }: Pick<InventoryDocumentItem, "value" | "unitPrice">) {
  return { quantity: readFigure(value), unitCost: readFigure(unitPrice) };
}

function readFigure(text: string): number {
  const plain = convertArabicNumberToEnglish(text).replace(/[,٬]/g, "").trim();
  return plain === "" ? Number.NaN : Number(plain);
}

type Calculated = { totals?: PurchaseInvoiceTotals; error?: string };

/** Returns the invoice's totals, or an error text if its figures are invalid. Without items it returns neither. */
export function calculatePurchase(values: PurchaseValues): Calculated {
  const { items, taxRate, discountTotal, shippingTotal, landedCostPolicy, vatRecoverable } = values;
  const lines = items.map(readLine);
  if (lines.length === 0) return {};
  if (!lines.every(({ quantity, unitCost }) => quantity > 0 && unitCost >= 0)) {
    return { error: "تعداد و قیمت خرید هر کالا را وارد کنید." };
  }
  try {
    const totals = computePurchaseInvoiceTotals(
      lines.map(({ quantity, unitCost }) => ({
        isGoods: true,
        quantity,
        unitCost: Math.round(unitCost),
        taxRate: taxRate || null,
      })),
      { discountTotal, shippingTotal, landedCostPolicy, vatRecoverable },
    );
    return { totals };
  } catch (error) {
    return { error: error instanceof PurchaseTotalsError ? error.message : "جمع فاکتور حساب نشد." };
  }
}

type Circumstances = {
  branchId: number | null;
  /** Whether any branches have loaded. If not, a notice replaces the branch field, so the field needs no error. */
  asksForBranch: boolean;
  receivesNow: boolean;
};

export type PurchaseField = "supplier" | "branch" | "lines";

/** Returns the purchase to send, or an error text for each invalid field. */
export function buildPurchaseInput(
  values: PurchaseValues,
  { branchId, asksForBranch, receivesNow }: Circumstances,
  now: Date = new Date(),
): FormBuildResult<PurchaseInput, PurchaseField> {
  const { supplierPartyId, items, taxRate, discountTotal, shippingTotal } = values;
  const { totals, error } = calculatePurchase(values);
  if (!supplierPartyId || branchId === null || !totals) {
    return {
      ok: false,
      errors: {
        supplier: supplierPartyId ? undefined : "تأمین‌کننده را انتخاب کنید.",
        branch: asksForBranch && branchId === null ? "شعبه را انتخاب کنید." : undefined,
        lines: items.length === 0 ? "دست‌کم یک کالا اضافه کنید." : error,
      },
    };
  }
  const supplierInvoiceNo = values.supplierInvoiceNo.trim();
  const description = values.description.trim();
  const effectiveDate = effectiveDateFor(values.daysAgo, now);
  return {
    ok: true,
    input: {
      supplierPartyId,
      branchId,
      receiveNow: receivesNow,
      lines: items.map((item) => {
        const { quantity, unitCost } = readLine(item);
        return {
          variantId: item.variantId,
          quantity,
          unitCost: Math.round(unitCost),
          ...(taxRate > 0 && { taxRate }),
        };
      }),
      ...(discountTotal > 0 && { discountTotal }),
      ...(shippingTotal > 0 && { shippingTotal, landedCostPolicy: values.landedCostPolicy }),
      ...(taxRate > 0 && !values.vatRecoverable && { vatRecoverable: false }),
      ...(supplierInvoiceNo && { supplierInvoiceNo }),
      ...(description && { description }),
      ...(effectiveDate && { effectiveDate }),
    },
  };
}
