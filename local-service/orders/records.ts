/*
 * Defines the stored shape of an order with its items, payments, shipments, returns and receipts,
 * and gives access to the orders of a place. The nested records live inside their order and refer
 * to each other by id.
 */
import type {
  OrderPaymentStatus,
  OrderStatus,
  PaymentReceiptStatus,
  ReturnStatus,
} from "@/domain/orders/status";
import { sampleOrders } from "../sample/orders";
import { records } from "../shop";

export interface OrderItem {
  id: number;
  variantId: number;
  quantity: number;
  /**
   * In major units of the order's currency, like the other amounts here; invoices convert them to
   * minor units.
   */
  unitPrice: number;
  subtotal: number;
}

export interface Payment {
  id: number;
  paymentMethodId: number;
  amount: number;
  createdAt: string;
  status: "SUCCEEDED" | "FAILED" | "PENDING";
  /**
   * Tells whether money came in or went out. Amounts of refunds are positive too, so sums must
   * subtract the "OUT" ones.
   */
  direction: "IN" | "OUT";
  type: string | null;
  details?: unknown;
  /** The id of the return that this payment refunds. Missing for other payments, and for refunds in an exchange. */
  saleReturnId?: number;
}

export interface Shipment {
  id: number;
  shippingCost: number;
  trackingCode?: string | null;
  trackingUrl?: string | null;
  trackingProvider?: string | null;
  shippedAt?: string | null;
  /**
   * Lets a shipment hold further fields whose names start with "shipping" without declaring them
   * one by one.
   */
  [field: `shipping${string}`]: unknown;
}

export interface SaleReturn {
  id: number;
  status: ReturnStatus;
  reason: string | null;
  notes: string | null;
  refundAmount: number | null;
  refundPaymentMethodId: number | null;
  requestedAt: string;
  /**
   * `saleOrderItemId` points to the `id` of an item in the same order.
   */
  items: { id: number; saleOrderItemId: number; quantity: number }[];
}

export interface Receipt {
  id: number;
  paymentMethodId: number;
  assetId: string;
  amount: number;
  status: PaymentReceiptStatus;
  submittedAt: string;
  reviewAdminId: number | null;
  reviewedAt: string | null;
  rejectReason: string | null;
}

export interface Order {
  id: number;
  orderNumber: string;
  status: OrderStatus;
  paymentStatus: OrderPaymentStatus;
  createdAt: string;
  updatedAt: string;
  paidAt: string | null;
  description: string | null;
  customerNote: string | null;
  localId: string | null;
  /**
   * Null until the order counts as a sale; without it, no invoice is made.
   */
  salesInvoiceId: string | null;
  branchId: number;
  userId: number | null;
  /**
   * An order is treated as online if this is null and it has a shipment.
   */
  posId: number | null;
  currencyId: number;
  subtotal: number;
  discountTotal: number;
  taxAmount: number;
  shippingCost: number;
  total: number;
  items: OrderItem[];
  payments: Payment[];
  shipments: Shipment[];
  saleReturns: SaleReturn[];
  paymentReceipts: Receipt[];
  adjustments: { id: number; name: string; direction: "ADDITION" | "DEDUCTION"; amount: number }[];
  depositDueDate: string | null;
  depositForfeitedAmount?: number;
  depositForfeitReason?: string;
  installmentTermsId?: number;
  installmentCount: number | null;
  /**
   * If set, the refund of a return skips the step that lowers the customer's debt.
   */
  installmentRequestedAt: string | null;
  revisionNo: number;
  revisionReason?: string;
}

/**
 * Handlers change the orders in this list directly, and new values are visible to the next reader.
 */
export const ordersOf = records("orders", sampleOrders);
