import { type InfiniteData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { api } from "@/core/http/api";
import { isForbidden, readReply } from "@/core/http/reply";
import { amount, anything, list, listOrEmpty, orNull, record, rows } from "@/core/http/shape";
import { queryClient } from "@/core/query-client";
import { withoutRepeats } from "@/core/without-repeats";
import { queryRoots } from "@/domain/orders/open-balance";
import { generateUuidV7 } from "@/domain/uuid";
import { CUSTOMER_MONEY_KEYS } from "../refresh";
import { sendOnce } from "../send-once";
import { useOrderWrite } from "../use-order-write";

/** Query keys for the money that customers have left with the shop: the receipts, and each customer's credit. */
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
  /** For "APPLIED" money, this may be a sales invoice instead of an order. */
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
  /** "CANCELLED": staff have voided the receipt, because it had been recorded by mistake. */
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

type DepositPage = { items: CustomerDeposit[]; total: number; totalRemaining: number | null };

const readDeposit = record<CustomerDeposit>({
  remaining: amount,
  // May be missing in the receipts that are part of a `CustomerCredit`.
  movements: listOrEmpty(record<DepositMovement>()),
});
const readCredit = record<CustomerCredit>({ balance: amount, deposits: listOrEmpty(readDeposit) });
const readPage = record<DepositPage>({ items: list(readDeposit), totalRemaining: orNull(amount) });

const deposits = api.v0["customer-deposits"];
const PAGE_SIZE = 30;
const CREDIT_FRESH_MS = 15_000;

export function useCustomerCredit(customerId?: number | null, { enabled = true } = {}) {
  return useQuery({
    queryKey: depositKeys.credit(customerId ?? 0),
    queryFn: async () => {
      const result = await deposits.credit({ customerId: String(customerId) }).get();
      return readReply(result, "دریافت اعتبار مشتری ناموفق بود", readCredit).payload;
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
      const result = await deposits.get({ query });
      return { ...readReply(result, "دریافت رسیدهای بیعانه ناموفق بود", readPage).payload, page };
    },
    initialPageParam: 1,
    getNextPageParam: ({ page, total }) => (page * PAGE_SIZE < total ? page + 1 : undefined),
  });
  const pages = list.data?.pages ?? [];
  const loaded = pages.flatMap(({ items }) => items);
  return {
    ...list,
    deposits: withoutRepeats(loaded, ({ id }) => id),
    total: pages[0]?.total ?? 0,
    totalRemaining: pages[0]?.totalRemaining,
  };
}

const changedKeys = () => CUSTOMER_MONEY_KEYS;
const withKey = (key: string) => ({ headers: { "idempotency-key": key } });

export type MethodAmount = { paymentMethodId: number; amount: number };

export type NewDeposit = {
  branchId: number;
  customerId: number;
  payments: MethodAmount[];
  note?: string;
  salesOrderId?: Id;
  /** Differs for each opened form, so that the same input in a new form counts as a new deposit, not as a retry. */
  formId?: string;
};

/** Returns how many receipts a customer has, or null if the user may record deposits but not see them. */
async function countReceipts(customerId: number): Promise<number | null> {
  const result = await deposits.get({ query: { page: 1, pageSize: PAGE_SIZE, customerId } });
  const readCount = record<DepositPage>({ items: rows() });
  try {
    return readReply(result, "ثبت رسید بیعانه ناموفق بود", readCount).payload.total;
  } catch (error) {
    if (isForbidden(error)) return null;
    throw error;
  }
}

export function useCreateCustomerDeposit() {
  return useOrderWrite<NewDeposit>({
    send: (input) => {
      const { formId: _form, ...deposit } = input;
      const { customerId } = deposit;
      return sendOnce(
        {
          // One slot for all customers, so that a retry still finds the first attempt if the customer was corrected.
          slot: "deposit",
          input,
          look: () => countReceipts(customerId),
          doneText:
            "رسید بیعانهٔ قبلی ثبت شده است. رسیدها را ببینید و فقط اگر پول دیگری گرفته‌اید دوباره ثبت کنید.",
        },
        async (key) => {
          const result = await deposits.post({ ...deposit, sourceChannel: "MOBILE" }, withKey(key));
          return readReply(result, "ثبت رسید بیعانه ناموفق بود", anything);
        },
      );
    },
    changedKeys,
    doneText: "رسید بیعانه ثبت شد",
  });
}

/**
 * Refetches the lists on screen. Returns what is left of the receipt, or undefined if it is no longer listed, for
 * example because it is used up.
 */
async function fetchRemaining(id: Id) {
  const lists = { queryKey: [...depositKeys.all, "list"], type: "active" } as const;
  await queryClient.refetchQueries(lists, { throwOnError: true });
  return queryClient
    .getQueriesData<InfiniteData<DepositPage>>(lists)
    .flatMap(([, list]) => list?.pages.flatMap(({ items }) => items) ?? [])
    .find((deposit) => deposit.id === id)?.remaining;
}

/** Money taken out of a receipt. `remaining` is what was left of the receipt when the user opened it. */
type Withdrawal = { id: Id; remaining: number; amount: number };

export function useRefundCustomerDeposit() {
  return useOrderWrite<Withdrawal & { paymentMethodId: number; reason?: string }>({
    send: ({ id, remaining, ...refund }) =>
      sendOnce(
        {
          slot: `refund:${id}`,
          input: refund,
          seen: remaining,
          look: () => fetchRemaining(id),
          doneText:
            "برگشت قبلی ثبت شده است. ماندهٔ رسید را ببینید و فقط اگر پول دیگری برگردانده‌اید دوباره ثبت کنید.",
        },
        async (key) => {
          const result = await deposits({ id }).refund.post(refund, withKey(key));
          return readReply(result, "برگرداندن بیعانه ناموفق بود", anything);
        },
      ),
    changedKeys,
    doneText: "بیعانه برگردانده شد",
  });
}

export function useForfeitCustomerDeposit() {
  return useOrderWrite<Withdrawal & { reason: string }>({
    send: ({ id, remaining, ...forfeit }) =>
      sendOnce(
        {
          slot: `forfeit:${id}`,
          // The endpoint takes no idempotency key. With a random input, every retry checks the receipt's balance first.
          input: generateUuidV7(),
          seen: remaining,
          look: () => fetchRemaining(id),
          doneText:
            "ضبط قبلی ثبت شده است. ماندهٔ رسید را ببینید و فقط اگر باید بیشتر ضبط شود دوباره ثبت کنید.",
        },
        async () =>
          readReply(await deposits({ id }).forfeit.post(forfeit), "ضبط بیعانه ناموفق بود", anything),
      ),
    changedKeys,
    doneText: "بیعانه ضبط شد",
  });
}

/** The mutation that voids a receipt recorded by mistake. */
export function useCancelCustomerDeposit() {
  return useOrderWrite<{ id: Id; reason: string }>({
    send: async ({ id, reason }) =>
      readReply(await deposits({ id }).cancel.post({ reason }), "ابطال رسید بیعانه ناموفق بود", anything),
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
  const [attempt] = useState(() => new AttemptKey());
  return useOrderWrite<DepositSettlement>({
    send: async ({ orderId, ...settlement }) => {
      const key = attempt.of(orderId);
      const result = await deposits.orders({ orderId }).cancel.post(settlement, withKey(key));
      const reply = readReply(result, "لغو سفارش ناموفق بود", anything);
      attempt.done(key);
      return reply;
    },
    changedKeys,
    doneText: "سفارش لغو شد",
  });
}
