import type { OrderStatus } from "@/domain/orders/status";
import type { ChipTone } from "@/ui/list/status-chip";

const STATUS_TONES: Record<OrderStatus, ChipTone> = {
  DRAFT: "muted",
  PENDING: "warning",
  CONFIRMED: "accent",
  SHIPPED: "accent",
  COMPLETED: "success",
  CANCELLED: "danger",
};

export const orderStatusTone = (status: OrderStatus): ChipTone => STATUS_TONES[status] ?? "faint";
