import {
  type InvoiceAdjustmentDirection,
  STANDARD_INVOICE_ADJUSTMENT_TYPES,
} from "@/domain/orders/invoice-adjustments";
import { faNumber, MINUS, PLUS } from "@/domain/text/fa-number";
import { searchKey } from "@/domain/text/search";
import type { SaleAdjustmentRow } from "../sale";
import type { SaleAdjustmentType } from "./api";

export function newAdjustmentRow(type: SaleAdjustmentType): SaleAdjustmentRow {
  const { id, name, direction, mode, defaultValue } = type;
  const key = Math.random().toString(36).slice(2, 10);
  return { key, typeId: id, name, direction, mode, value: defaultValue ?? 0 };
}

/** Returns what is wrong with the row's value, or null if it is valid. */
export function adjustmentProblem({ mode, value }: Pick<SaleAdjustmentRow, "mode" | "value">): string | null {
  if (!(value > 0)) return mode === "PERCENT" ? "درصد را وارد کنید" : "مبلغ را وارد کنید";
  return mode === "PERCENT" && value > 100 ? "درصد بیش از ۱۰۰ نمی‌شود" : null;
}

export const signedAmount = (direction: InvoiceAdjustmentDirection, amount: string) =>
  (direction === "DEDUCTION" ? MINUS : PLUS) + amount;

export const percentText = (value: number) => `${faNumber(value)}٪`;

/** Returns the ready-made types for which the business has no type with the same code or name yet. */
export function suggestedTypes(types: readonly Pick<SaleAdjustmentType, "code" | "name">[]) {
  const codes = new Set(types.map(({ code }) => code).filter(Boolean));
  const names = new Set(types.map(({ name }) => searchKey(name)));
  return STANDARD_INVOICE_ADJUSTMENT_TYPES.SALE.filter(
    ({ code, name }) => !codes.has(code) && !names.has(searchKey(name)),
  );
}
