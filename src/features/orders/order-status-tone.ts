/*
 * Maps order and payment statuses to chip tones through two lookup tables; a value that its table
 * lacks at run time, despite the types, falls back to "faint" instead of giving `undefined`.
 */
import type { OrderPaymentStatus, OrderStatus } from "@/domain/orders/status";
import type { ChipTone } from "@/ui/list/status-chip";

const STATUS_TONES: Record<OrderStatus, ChipTone> = {
  DRAFT: "muted",
  PENDING: "warning",
  CONFIRMED: "accent",
  SHIPPED: "accent",
  COMPLETED: "success",
  CANCELLED: "danger",
};

const PAYMENT_TONES: Record<OrderPaymentStatus, ChipTone> = {
  PAID: "success",
  PENDING: "warning",
  REFUNDED: "faint",
  FAILED: "danger",
};

export const paymentStatusTone = (status: OrderPaymentStatus): ChipTone => PAYMENT_TONES[status] ?? "faint";
export const orderStatusTone = (status: OrderStatus): ChipTone => STATUS_TONES[status] ?? "faint";
