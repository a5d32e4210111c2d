import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { codeOf, readReply, wasAlreadyCarriedOut } from "@/core/http/reply";
import { anything, id, record, spare } from "@/core/http/shape";
import { DEPOSIT_SETTLEMENT_REQUIRED } from "@/domain/orders/deposit";
import { apiDay } from "@/domain/orders/open-balance";
import type { OrderPaymentStatus, OrderStatus, ReturnStatus } from "@/domain/orders/status";
import { buildCreateOrderRequest, type CreateOrderInput } from "./create-request";
import { CREDIT_LIMIT_EXCEEDED } from "./order-errors";
import { fetchOrder, fetchOrderReturnInfo, returnedCount } from "./order-queries";
import { isSalePriceChangedFailure } from "./price-changed";
import { CUSTOMER_MONEY_KEYS } from "./refresh";
import { sendOnce } from "./send-once";
import { useOrderWrite } from "./use-order-write";

/** Checks that a request succeeded. The payload of its reply is not needed. */
const accepted = async (request: Promise<ApiResult<unknown>>) =>
  readReply(await request, GENERIC_ERROR_MESSAGE, anything);

export function useCreateOrder() {
  return useOrderWrite({
    send: async (input: CreateOrderInput) => {
      const { body, idempotencyKey } = buildCreateOrderRequest(input);
      const result = await api.v0.orders.post(body, withKey(idempotencyKey));
      return readReply(result, "", anything);
    },
    failedText: "ثبت سفارش ناموفق بود",
    isSilent: (error) => codeOf(error) === CREDIT_LIMIT_EXCEEDED || isAnsweredBySale(error),
  });
}

/** Errors that the sale screen handles itself: it fetches the new price, or shows that the sale is already recorded. */
const isAnsweredBySale = (error: Error) => isSalePriceChangedFailure(error) || wasAlreadyCarriedOut(error);

const withKey = (key: string) => ({ headers: { "idempotency-key": key } });

export type DepositSaleSummary = {
  salesOrderId: number | string;
  number: string | number | null;
  currency: string | null;
  paid: number;
  remaining: number;
  total: number;
  depositDueDate: string | null;
  /** Products that could not be reserved. */
  unreserved?: { productName: string }[];
};

const readSummary = record<DepositSaleSummary>({ salesOrderId: id, depositDueDate: spare(apiDay) });

export function usePlaceDepositSale() {
  return useOrderWrite({
    send: async (input: CreateOrderInput) => {
      const { body, idempotencyKey } = buildCreateOrderRequest(input);
      const deposits = api.v0["open-balances"]["deposit-orders"];
      const result = await deposits.post({ order: body }, withKey(idempotencyKey));
      return readReply(result, "", readSummary);
    },
    changedKeys: () => CUSTOMER_MONEY_KEYS,
    failedTitle: "فروش بیعانه‌ای ثبت نشد",
    failedText: "ثبت فروش بیعانه‌ای ناموفق بود",
    isSilent: isAnsweredBySale,
  });
}

type Tracking = {
  trackingCode?: string | null;
  trackingUrl?: string | null;
  trackingProvider?: string | null;
  shippedAt?: string | null;
};

/** With the status "SHIPPED", the request can also contain the shipment's id and tracking details. */
export function useUpdateOrderStatus() {
  return useOrderWrite<{ id: number; status: OrderStatus; shipmentId?: number } & Tracking>({
    send: ({ id, ...change }) => accepted(api.v0.orders({ id }).status.patch(change)),
    orderId: ({ id }) => id,
    doneText: "وضعیت سفارش با موفقیت تغییر کرد",
    isSilent: (error) => codeOf(error) === DEPOSIT_SETTLEMENT_REQUIRED,
  });
}

export function useUpdatePaymentStatus() {
  return useOrderWrite<{ id: number; paymentStatus: OrderPaymentStatus }>({
    send: ({ id, ...change }) => accepted(api.v0.orders({ id })["payment-status"].patch(change)),
    orderId: ({ id }) => id,
    doneText: "وضعیت پرداخت با موفقیت تغییر کرد",
  });
}

type NewPayments = {
  id: number;
  payments: { paymentMethodId: number; amount: number; details?: unknown }[];
  /** The ids of the payments that the order had when the cashier opened the payment sheet. */
  seenPaymentIds: number[];
};

/**
 * After a lost reply, a retry carries the same idempotency key, so the payment is recorded once. If the order already
 * shows the payment and the cashier enters it again in a new form, the first attempt to save fails, because the cashier
 * may be entering the same money twice.
 */
export function useAddOrderPayments() {
  return useOrderWrite<NewPayments>({
    send: ({ id, payments, seenPaymentIds }) =>
      sendOnce(
        {
          slot: `payment:${id}`,
          input: payments,
          seen: String(seenPaymentIds),
          look: async () => String((await fetchOrder(id)).payments.map((one) => one.id)),
        },
        (key) =>
          accepted(api.v0.orders({ id }).payments.post({ payments, sourceChannel: "MOBILE" }, withKey(key))),
      ),
    orderId: ({ id }) => id,
    doneText: "پرداخت با موفقیت ثبت شد",
  });
}

type ReceiptReview = { orderId: number; receiptId: number; action: "ACCEPT" | "REJECT"; reason?: string };

export function useReviewPaymentReceipt() {
  return useOrderWrite<ReceiptReview>({
    send: ({ orderId, receiptId, ...review }) =>
      accepted(api.v0.orders({ orderId })["payment-receipts"]({ receiptId }).review.post(review)),
    orderId: ({ orderId }) => orderId,
    doneText: ({ action }) => (action === "ACCEPT" ? "رسید پرداخت تایید شد" : "رسید پرداخت رد شد"),
  });
}

export function useUpdateOrderTracking() {
  return useOrderWrite<{ id: number; shipmentId: number } & Tracking>({
    send: ({ id, ...tracking }) => accepted(api.v0.orders({ id }).tracking.patch(tracking)),
    orderId: ({ id }) => id,
    doneText: "اطلاعات رهگیری با موفقیت بروزرسانی شد",
  });
}

type Refund = { refundAmount?: number; refundPaymentMethodId?: number };

export type ReturnRequestInput = Refund & {
  saleOrderId: number;
  items: { saleOrderItemId: number; quantity: number; currencyId?: number }[];
  description?: string;
  reason?: string;
  /**
   * The quantity already returned when the user opened the form. Once it has changed, the same input counts as another
   * return, not as a retry.
   */
  returnedBefore: number;
};

export function useCreateReturnRequest() {
  return useOrderWrite<ReturnRequestInput>({
    send: ({ saleOrderId, returnedBefore, ...request }) =>
      sendOnce(
        {
          slot: `return:${saleOrderId}`,
          input: request,
          seen: returnedBefore,
          look: async () => returnedCount(await fetchOrderReturnInfo(saleOrderId)),
          doneText: "مرجوعی قبلی ثبت شده است. فقط اگر کالای دیگری برگشته است دوباره ثبت کنید.",
        },
        (key) => accepted(api.v0.orders({ saleOrderId }).return.post(request, withKey(key))),
      ),
    orderId: ({ saleOrderId }) => saleOrderId,
    doneText: "درخواست مرجوعی با موفقیت ثبت شد",
  });
}

/** `saleOrderId` is not sent: it only tells which order to refetch. */
export function useUpdateReturnStatus() {
  return useOrderWrite<Refund & { id: number; status: ReturnStatus; saleOrderId?: number }>({
    send: ({ id, saleOrderId: _order, ...change }) => accepted(api.v0.returns({ id }).status.patch(change)),
    orderId: ({ saleOrderId }) => saleOrderId,
    doneText: "وضعیت مرجوعی بروزرسانی شد",
  });
}

export function useBulkShipOrders() {
  return useOrderWrite<object>({
    send: (body) => accepted(api.v0.orders["bulk-ship"].post(body)),
    doneText: "ارسال گروهی سفارشات انجام شد",
  });
}
