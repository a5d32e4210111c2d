/*
 * Turns the user's permissions into one flag per group of product figures, with Persian notes for
 * a locked price, discount or stock. While `unknown` is true, every flag is true, so a field is
 * locked only once a permission is known to be missing.
 */
import { useMemo } from "react";
import { usePermissions } from "@/core/access/permission-checks";

/** Which of a product's figures the user may change. */
export type ProductFieldAccess = { price: boolean; discount: boolean; stock: boolean; limits: boolean };

export const FULL_PRODUCT_FIELD_ACCESS: ProductFieldAccess = {
  price: true,
  discount: true,
  stock: true,
  limits: true,
};

export const PRICE_LOCKED_NOTE = "تغییر قیمت فروش برای شما فعال نیست.";
export const DISCOUNT_LOCKED_NOTE = "تعیین تخفیف کالا برای شما فعال نیست.";
export const STOCK_LOCKED_NOTE = "اصلاح موجودی برای شما فعال نیست.";

export function useProductFieldAccess(): ProductFieldAccess {
  const { can, unknown } = usePermissions();
  const price = unknown || can("pricing.edit");
  const discount = unknown || can("pricing.discount");
  const stock = unknown || can("inventory.stock_adjust");
  const limits = unknown || can("inventory.limits");
  // The flags are plain booleans, so the returned object keeps its identity until one of them
  // changes.
  return useMemo(() => ({ price, discount, stock, limits }), [price, discount, stock, limits]);
}
