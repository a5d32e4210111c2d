import { useInfiniteQuery, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { type ApiResult, api } from "@/core/http/api";
import { pathValue } from "@/core/http/path";
import { isRefused, type Reply, readReply } from "@/core/http/reply";
import {
  amount,
  anything,
  count,
  list,
  listOrEmpty,
  orNone,
  type Read,
  record,
  text,
} from "@/core/http/shape";
import { withoutRepeats } from "@/core/without-repeats";
import type { OnlineOrderMove } from "@/domain/orders/online-order";
import type {
  GatewayAttempt,
  MoneyAccount,
  OnlineOrderAdvance,
  OnlineOrderDetail,
  OnlineOrderListItem,
  OnlineOrderPayment,
} from "@/domain/orders/online-order-records";
import { openBalanceKeys, queryRoots } from "@/domain/orders/open-balance";
import { searchTextOf } from "@/domain/orders/order-number";
import { orderKeys } from "../order-keys";
import { refreshKeys, refreshOrdersQuietly } from "../refresh";
import { sendOnce } from "../send-once";

export type OnlineOrderFilters = {
  search?: string;
  statuses?: readonly string[];
  fulfilment?: readonly string[];
  channels?: readonly string[];
  payment?: string;
};

export const onlineOrderKeys = {
  all: ["online-orders"] as const,
  list: (filters: OnlineOrderFilters) => ["online-orders", "list", filters] as const,
  summary: () => ["online-orders", "summary"] as const,
  detail: (id: string | null | undefined) => ["online-orders", "detail", id ?? ""] as const,
  accounts: () => ["online-orders", "money-accounts"] as const,
};

const service = api.v0["online-orders"];
const PAGE_SIZE = 30;
const SUMMARY_FRESH_MS = 30_000;

/** Checks that a value is an amount, but keeps it as a string. For amounts that decide what is owed or refunded. */
const decimal: Read<string> = (value) => {
  amount(value);
  return text(value);
};

type OnlineOrderPage = { items: OnlineOrderListItem[]; total: number };
const readPage = record<OnlineOrderPage>({ items: list(record()), total: count });

const payment = { methods: listOrEmpty(text) };
const readOrder = record<OnlineOrderDetail>({
  total: decimal,
  advancesHeld: decimal,
  actions: record(),
  invoice: orNone(
    record<NonNullable<OnlineOrderDetail["invoice"]>>({
      due: decimal,
      payments: listOrEmpty(record<OnlineOrderPayment>(payment)),
    }),
  ),
  lines: list(record()),
  proofs: list(record()),
  gatewayAttempts: list(record<GatewayAttempt>({ refundable: decimal })),
  advances: listOrEmpty(record<OnlineOrderAdvance>(payment)),
  refunds: listOrEmpty(record<OnlineOrderDetail["refunds"][number]>(payment)),
  courierAccounts: list(record()),
});
const readAccounts = record({ accounts: list(record<MoneyAccount>()) });

export function useOnlineOrders(filters: OnlineOrderFilters) {
  const orders = useInfiniteQuery({
    queryKey: onlineOrderKeys.list(filters),
    queryFn: async ({ pageParam: offset, signal }) => {
      const query = {
        limit: PAGE_SIZE,
        offset,
        search: searchTextOf(filters.search ?? "") || undefined,
        status: filters.statuses?.join(",") || undefined,
        fulfilment: filters.fulfilment?.join(",") || undefined,
        channel: filters.channels?.join(",") || undefined,
        payment: filters.payment || undefined,
      };
      const result = await service.get({ query, fetch: { signal } });
      return { ...readReply(result, "دریافت سفارش‌های آنلاین ناموفق بود", readPage).payload, offset };
    },
    initialPageParam: 0,
    getNextPageParam: ({ offset, total }) => (offset + PAGE_SIZE < total ? offset + PAGE_SIZE : undefined),
    refetchOnMount: "always",
    refetchOnWindowFocus: "always",
  });
  const pages = orders.data?.pages ?? [];
  const loaded = pages.flatMap(({ items }) => items);
  return { ...orders, orders: withoutRepeats(loaded, ({ id }) => id), total: pages[0]?.total ?? 0 };
}

export type OnlineOrderSummary = Partial<
  Record<"total" | "toAccept" | "toShip" | "pendingProofs" | "installmentRequests", number>
>;

const readSummary = record<OnlineOrderSummary>();

export function useOnlineOrderSummary({ enabled = true } = {}) {
  return useQuery({
    queryKey: onlineOrderKeys.summary(),
    queryFn: async () => {
      const result = await service.summary.get();
      return readReply(result, "دریافت خلاصهٔ سفارش‌های آنلاین ناموفق بود", readSummary).payload;
    },
    enabled,
    staleTime: SUMMARY_FRESH_MS,
    retry: false,
  });
}

const fetchOnlineOrder = async (id: string) =>
  readReply(await service({ id }).get(), "دریافت سفارش ناموفق بود", readOrder).payload;

export function useOnlineOrder(id: string | null | undefined) {
  return useQuery({
    queryKey: onlineOrderKeys.detail(id),
    queryFn: () => fetchOnlineOrder(id ?? ""),
    enabled: Boolean(id),
    refetchOnMount: "always",
    refetchOnWindowFocus: "always",
  });
}

/** The accounts for money that couriers have collected, and the cash boxes and bank accounts that can receive it. */
export function useCourierSettlementAccounts(enabled: boolean) {
  return useQuery({ queryKey: onlineOrderKeys.accounts(), queryFn: fetchSettlementAccounts, enabled });
}

async function fetchSettlementAccounts() {
  const result = await api.v0.treasury.accounts.get({ query: { withBalances: true } });
  const { accounts } = readReply(result, "دریافت حساب‌ها ناموفق بود", readAccounts).payload;
  const active = accounts.filter(({ isActive }) => isActive);
  return {
    couriers: active.filter(({ type }) => type === "CARRIER_CLEARING"),
    targets: active.filter(({ type }) => type === "CASHBOX" || type === "BANK"),
  };
}

const CHANGED_KEYS = [onlineOrderKeys.all, orderKeys.all, openBalanceKeys.all, ...Object.values(queryRoots)];

/** A mutation that resolves only after the refetch, so that the screen then offers the order's next steps. */
function useOnlineOrderChange<Input>(send: (input: Input) => Promise<Reply<unknown>>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: send,
    onSuccess: () => refreshKeys(client, CHANGED_KEYS),
    onError: (error) => {
      if (isRefused(error)) refreshOrdersQuietly();
    },
  });
}

const useOnlineOrderStep = <Input>(send: (input: Input) => Promise<ApiResult<unknown>>, failedText: string) =>
  useOnlineOrderChange(async (input: Input) => readReply(await send(input), failedText, anything));

const MOVE_PATHS: Readonly<Record<OnlineOrderMove, string>> = {
  accept: "accept",
  prepare: "prepare",
  ship: "ship",
  deliver: "deliver",
  pickUp: "pick-up",
  reissue: "reissue-invoice",
};

/** Money that a courier has collected. `amount` is a decimal string. */
type Collection = { moneyAccountId: string; amount: string };

export type OnlineOrderMoveInput = {
  id: string;
  move: OnlineOrderMove;
  /** Generated by the app, for the invoice that this step may issue. */
  invoiceId: string;
  creditOverrideReason?: string;
  /** `paymentId` is generated by the app. */
  collection?: Collection & { paymentId: string };
};

export function useOnlineOrderMove() {
  return useOnlineOrderStep<OnlineOrderMoveInput>(
    ({ id, move, invoiceId, creditOverrideReason, collection }) =>
      service({ id })[MOVE_PATHS[move]].post({
        invoiceId,
        ...(creditOverrideReason && { creditOverrideReason }),
        ...(collection && { collection }),
      }),
    "ثبت گام سفارش ناموفق بود",
  );
}

/** `due` is the invoice's open balance, as fetched when the user opened the form. */
type CourierCollection = Collection & { id: string; reference: string | null; due: string | undefined };

export function useCourierCollection() {
  return useOnlineOrderChange(({ id, due, reference, ...collection }: CourierCollection) =>
    sendOnce(
      {
        slot: `collection:${id}`,
        input: collection,
        seen: due,
        look: async () => (await fetchOnlineOrder(id)).invoice?.due,
      },
      async (paymentId) => {
        const request = { paymentId, ...collection, reference };
        const result = await service({ id })["courier-collection"].post(request);
        return readReply(result, "ثبت وصول پیک ناموفق بود", anything);
      },
    ),
  );
}

export function useReserveOnlineOrder() {
  return useOnlineOrderStep<string>((id) => service({ id }).reserve.post({}), "رزرو کالای سفارش ناموفق بود");
}

export function useVerifyOnlinePayment() {
  return useOnlineOrderStep<string>(
    (id) => service({ id })["verify-payment"].post(),
    "بررسی پرداخت درگاه ناموفق بود",
  );
}

export type OnlineOrderCancellation = {
  reason: string;
  gatewayRefunds?: {
    attemptId: string;
    amount: string;
    /** "PROVIDER": the provider will refund the money. "PANEL": the user has refunded it in the provider's panel. */
    via: "PROVIDER" | "PANEL";
    reference: string | null;
    refundId: string;
  }[];
  refunds?: { amount: string; paymentMethodId: number }[];
  refundId?: string;
  toCredit?: string;
  forfeit?: string;
};

export function useCancelOnlineOrder() {
  return useOnlineOrderStep<{ id: string; body: OnlineOrderCancellation }>(
    ({ id, body }) => service({ id }).cancel.post(body),
    "لغو سفارش ناموفق بود",
  );
}

export const proofImagePath = (proofId: string) => `/v0/payment-proofs/${pathValue(proofId)}/image`;

export function useReviewOnlineProof() {
  return useOnlineOrderStep<{ proofId: string; action: "ACCEPT" | "REJECT"; reason?: string }>(
    ({ proofId, action, reason }) =>
      api.v0["payment-proofs"]({ proofId }).review.post({ action, ...(reason && { reason }) }),
    "بررسی رسید ناموفق بود",
  );
}

export type InstallmentApproval = {
  id: string;
  invoiceId: string;
  creditOverrideReason?: string;
  guarantees?: readonly object[];
};

export function useApproveOnlineInstallment() {
  return useOnlineOrderStep<InstallmentApproval>(
    ({ id, invoiceId, creditOverrideReason, guarantees = [] }) =>
      api.v0.installments["sales-orders"]({ id }).approve.post({
        invoiceId,
        ...(creditOverrideReason && { creditOverrideReason }),
        ...(guarantees.length > 0 && { guarantees }),
      }),
    "تأیید فروش اقساطی ناموفق بود",
  );
}

export type CourierSettlement = {
  fromAccountId: string;
  toAccountId: string;
  amount: number;
  reference?: string;
  /** Differs for each form, so that the same input in a new form is another settlement, not a retry. */
  formId: string;
};

/** The mutation for recording that a courier has handed collected money over to the shop. */
export function useCourierSettlement() {
  return useOnlineOrderChange((input: CourierSettlement) => {
    const { formId: _form, ...settlement } = input;
    const fetchBalance = async () =>
      (await fetchSettlementAccounts()).couriers.find(({ id }) => id === input.fromAccountId)?.balance;
    return sendOnce(
      { slot: `settlement:${input.fromAccountId}`, input, look: fetchBalance },
      async (idempotencyKey) => {
        const result = await service["courier-settlements"].post({ ...settlement, idempotencyKey });
        return readReply(result, "ثبت تحویل پول پیک ناموفق بود", anything);
      },
    );
  });
}
