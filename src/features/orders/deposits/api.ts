import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { type ApiResult, api } from "@/core/http/api";
import { openBalanceKeys, queryRoots } from "@/domain/orders/open-balance";
import { freshKey } from "../fresh-key";
import { orderKeys } from "../order-keys";
import { readServiceReply } from "../service-reply";
import { useAttemptKey } from "../use-attempt-key";
import { useServiceChange } from "../use-service-change";

/** The customer's money that the shop holds: receipts, and the credit that is left of them. */
export const depositKeys = {
  all: queryRoots.customerDeposits,
  credit: (customerId: number) => [...depositKeys.all, "credit", customerId],
  list: (filters: DepositListFilters) => [...depositKeys.all, "list", filters],
  detail: (id: Id) => [...depositKeys.all, "detail", String(id)],
};

type Id = number | string;

export type DepositMovement = {
  id: Id;
  kind: "RECEIVED" | "APPLIED" | "REFUNDED" | "FORFEITED" | "ADJUSTED";
  amount: number;
  at: string;
  methodName?: string | null;
  /** Money that was applied may name a sales invoice in place of an order. */
  order?: { id: Id; orderNumber: string } | null;
};

export type CustomerDeposit = {
  id: Id;
  depositNumber?: number | null;
  customer?: { firstName?: string | null; lastName?: string | null; mobile?: string | null } | null;
  amount: number;
  /** What the customer may still spend. */
  remaining: number;
  applied?: number | null;
  refunded?: number | null;
  forfeited: number;
  adjusted?: number | null;
  /** A cancelled receipt was recorded by mistake. */
  status: "ACTIVE" | "CANCELLED";
  cancelReason?: string | null;
  note?: string | null;
  createdAt: string;
  movements: DepositMovement[];
};

export type CustomerCredit = { balance: number; deposits: CustomerDeposit[] };

export type DepositListFilters = {
  customerId?: number;
  status?: CustomerDeposit["status"];
  withBalanceOnly?: true;
};

type DepositPage = { items: CustomerDeposit[]; total: number; totalRemaining: number };

export class DepositRequestError extends Error {
  override readonly name = "DepositRequestError";

  constructor(
    message: string,
    readonly code: string | null,
  ) {
    super(message);
  }
}

const unwrap = (result: ApiResult<unknown>, fallback: string) =>
  readServiceReply(result, fallback, DepositRequestError);

const deposits = api.v0["customer-deposits"];
const PAGE_SIZE = 30;
const CREDIT_FRESH_MS = 15_000;

export function useCustomerCredit(customerId?: number | null, { enabled = true } = {}) {
  return useQuery({
    queryKey: depositKeys.credit(customerId ?? 0),
    queryFn: async () => {
      const result = await deposits.credit({ customerId: String(customerId) }).get();
      return unwrap(result, "دریافت اعتبار مشتری ناموفق بود").payload as CustomerCredit;
    },
    enabled: Boolean(customerId) && enabled,
    staleTime: CREDIT_FRESH_MS,
  });
}

export function useCustomerDepositList(filters: DepositListFilters = {}) {
  const { customerId, status, withBalanceOnly } = filters;
  const list = useInfiniteQuery({
    queryKey: depositKeys.list(filters),
    queryFn: async ({ pageParam: page }) => {
      const query = {
        page,
        pageSize: PAGE_SIZE,
        customerId: customerId || undefined,
        status,
        withBalanceOnly: withBalanceOnly || undefined,
      };
      const { payload } = unwrap(await deposits.get({ query }), "دریافت رسیدهای بیعانه ناموفق بود");
      return { ...(payload as DepositPage), page };
    },
    initialPageParam: 1,
    getNextPageParam: ({ page, total }) => (page * PAGE_SIZE < total ? page + 1 : undefined),
  });
  const pages = list.data?.pages ?? [];
  return {
    ...list,
    deposits: pages.flatMap(({ items }) => items),
    total: pages[0]?.total ?? 0,
    totalRemaining: pages[0]?.totalRemaining ?? 0,
  };
}

const CHANGED_KEYS = [
  depositKeys.all,
  orderKeys.lists(),
  orderKeys.details(),
  openBalanceKeys.all,
  queryRoots.salesDocuments,
  queryRoots.installments,
];
const changedKeys = () => CHANGED_KEYS;
const withKey = (key: string) => ({ headers: { "idempotency-key": key } });

export type MethodAmount = { paymentMethodId: number; amount: number };

export type NewDeposit = {
  branchId: number;
  customerId: number;
  payments: MethodAmount[];
  note?: string;
  salesOrderId?: Id;
  idempotencyKey?: string;
};

export function useCreateCustomerDeposit() {
  return useServiceChange<NewDeposit>({
    send: async ({ idempotencyKey = freshKey(), ...deposit }) => {
      const body = { ...deposit, sourceChannel: "MOBILE" };
      return unwrap(await deposits.post(body, withKey(idempotencyKey)), "ثبت رسید بیعانه ناموفق بود");
    },
    changedKeys,
    doneText: "رسید بیعانه ثبت شد",
  });
}

/** Retries on the same receipt carry one key, also after a change of the amount: money goes back once. */
export function useRefundCustomerDeposit() {
  const attempt = useAttemptKey();
  return useServiceChange<{ id: Id; reason?: string } & MethodAmount>({
    send: async ({ id, ...refund }) => {
      const key = attempt.keyFor(String(id));
      const result = await deposits({ id }).refund.post(refund, withKey(key));
      const reply = unwrap(result, "برگرداندن بیعانه ناموفق بود");
      attempt.done(key);
      return reply;
    },
    changedKeys,
    doneText: "بیعانه برگردانده شد",
  });
}

export function useForfeitCustomerDeposit() {
  return useServiceChange<{ id: Id; amount: number; reason: string }>({
    send: async ({ id, ...forfeit }) =>
      unwrap(await deposits({ id }).forfeit.post(forfeit), "ضبط بیعانه ناموفق بود"),
    changedKeys,
    doneText: "بیعانه ضبط شد",
  });
}

/** Voids a receipt that was recorded by mistake. */
export function useCancelCustomerDeposit() {
  return useServiceChange<{ id: Id; reason: string }>({
    send: async ({ id, reason }) =>
      unwrap(await deposits({ id }).cancel.post({ reason }), "ابطال رسید بیعانه ناموفق بود"),
    changedKeys,
    doneText: "رسید بیعانه باطل شد",
  });
}

export type DepositSettlement = {
  orderId: Id;
  reason: string;
  refunds: MethodAmount[];
  /** Stays with the shop as the customer's credit. */
  toCredit?: number;
  /** Stays with the shop for good. */
  forfeit?: number;
};

export function useCancelOrderWithDeposit() {
  const attempt = useAttemptKey();
  return useServiceChange<DepositSettlement>({
    send: async ({ orderId, ...settlement }) => {
      const key = attempt.keyFor(String(orderId));
      const result = await deposits.orders({ orderId }).cancel.post(settlement, withKey(key));
      const reply = unwrap(result, "لغو سفارش ناموفق بود");
      attempt.done(key);
      return reply;
    },
    changedKeys,
    doneText: "سفارش لغو شد",
  });
}
