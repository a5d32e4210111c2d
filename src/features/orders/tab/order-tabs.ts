import type { OrderStatus } from "@/domain/orders/status";

export const ORDER_TABS = [
  { key: "pending", label: "در انتظار", statuses: ["PENDING"] },
  { key: "processing", label: "در جریان", statuses: ["CONFIRMED", "SHIPPED"] },
  { key: "other", label: "سایر", statuses: ["DRAFT", "COMPLETED", "CANCELLED"] },
] as const satisfies { key: string; label: string; statuses: OrderStatus[] }[];
export type OrderTab = (typeof ORDER_TABS)[number]["key"];

export const tabOfStatus = (status: string | undefined): OrderTab | undefined =>
  ORDER_TABS.find(({ statuses }) => statuses.some((one) => one === status))?.key;

export const isOrderTab = (value: unknown): value is OrderTab => ORDER_TABS.some(({ key }) => key === value);
