/*
 * Reads and changes installment sales through the service: queries cover availability,
 * eligibility, terms, open requests and plans, and writes cover approval, rejection and
 * collection. Each reply goes through `readReply` with a reader that gives the payload its type.
 * The query keys share one root, and each write names the keys whose data it changes, so a new
 * query belongs under that root to be covered as well. Collecting also fetches the plan again, to
 * compare what is due now with what the user saw.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import {
  amount,
  anything,
  code,
  label,
  list,
  listOrEmpty,
  orNull,
  record,
  recordOrEmpty,
  text,
} from "@/core/http/shape";
import { useBusinessId } from "@/core/session/business-store";
import {
  type EligibilityLine,
  type EligibilityRow,
  type InstallmentEvaluation,
  type InstallmentTerms,
  installmentCollectAmount,
  resolveInstallmentsAvailable,
} from "@/domain/orders/installment";
import type { GuaranteeInput, InstallmentGuaranteeType } from "@/domain/orders/installment-guarantees";
import { openBalanceKeys, queryRoots } from "@/domain/orders/open-balance";
import type { MethodAmount } from "../deposits/api";
import { orderKeys } from "../order-keys";
import { fetchSalesInvoice } from "../sales-documents";
import { sendOnce } from "../send-once";
import { useOrderWrite } from "../use-order-write";

type Id = number | string;

export type EligibilityRequest = {
  customerId: number | null;
  items: readonly EligibilityLine[];
  total: number;
  /** With `termsId`, `count` and `downPayment`, only that choice is evaluated; without them, all terms. */
  termsId?: Id;
  count?: number;
  downPayment?: number;
};

const root = queryRoots.installments;

/**
 * React Query matches keys by prefix, so `all` covers each key below. A missing id becomes "" or
 * 0, which keeps the key well formed while the query has nothing to ask for.
 */
export const installmentKeys = {
  all: root,
  availability: (businessId: string | null) => [...root, "availability", businessId],
  // The whole request is part of the key. Keys are compared by content, so a new object with equal
  // values reuses the cached result, while a changed total or item starts a new query.
  eligibility: (request: EligibilityRequest | null | undefined) => [...root, "eligibility", request],
  terms: (termsId: Id | null | undefined) => [...root, "terms", termsId ?? ""],
  pending: (branchId: number | null | undefined) => [...root, "pending", branchId ?? 0],
  orderPlan: (orderId: number) => [...root, "order-plan", orderId],
  plan: (planId: Id | null | undefined) => [...root, "plan", planId ?? ""],
  customerPlans: (customerId: number | null | undefined) => [...root, "customer-plans", customerId ?? 0],
};

type NextDue = { dueDate: string; remaining: number } | null;

export type InstallmentPlanItem = {
  id: Id;
  seq: number;
  dueDate: string;
  amount: number;
  remaining: number;
  status: string;
  statusLabel: string;
  daysLate: number;
};

export type InstallmentPlan = {
  id: Id;
  number: number;
  status: string;
  statusLabel: string;
  party: { displayName: string };
  saleAmount: number;
  downPayment: number;
  financedAmount: number;
  profitAmount: number;
  totalAmount: number;
  collected: number;
  remaining: number;
  overdueCount: number;
  nextDue: NextDue;
  /** The document for which the plan was created. If `type` is "SaleOrder", `id` is the id of an order. */
  source: { type: string; id: Id; label: string };
  installments: InstallmentPlanItem[];
  /**
   * Kept apart from the installments and tied to them by `installmentId`; `fetchDue` brings the
   * two together.
   */
  lateFees: { installmentId: Id; remaining: number }[];
};

export type InstallmentPlanSummary = Pick<
  InstallmentPlan,
  "id" | "number" | "source" | "overdueCount" | "nextDue" | "statusLabel" | "remaining"
>;

/** An order whose buyer asks to pay in installments. The down payment is held as a deposit until the shop decides. */
export type PendingInstallmentRequest = {
  orderId: number;
  orderNumber: string | null;
  customer: { id: number; name: string } | null;
  terms: { id: Id; name: string } | null;
  installmentCount: number | null;
  requestedAt: string;
  /**
   * A number here, unlike the list of guarantees that is sent with an approval.
   */
  guarantees: number;
  total: number;
  downPayment: number;
  financedAmount: number;
};

const service = api.v0.installments;

/**
 * Shared by full plans and summaries, so that `source` is read the same way in both.
 */
const readSourceLabel = recordOrEmpty<InstallmentPlan["source"]>({ label });
const readPlan = record<InstallmentPlan>({
  statusLabel: label,
  party: recordOrEmpty<InstallmentPlan["party"]>({ displayName: label }),
  source: readSourceLabel,
  installments: list(record<InstallmentPlanItem>({ amount, remaining: amount })),
  lateFees: listOrEmpty(record<InstallmentPlan["lateFees"][number]>({ remaining: amount })),
});
const readTerms = record<InstallmentTerms>({
  installmentCounts: listOrEmpty(amount),
  requiredGuarantees: listOrEmpty(code<InstallmentGuaranteeType>()),
});
const readEvaluation = record<InstallmentEvaluation>({
  reasons: listOrEmpty(text),
  codes: listOrEmpty(text),
  minDownPayment: amount,
  requiredGuarantees: listOrEmpty(code<InstallmentGuaranteeType>()),
});
const readRequests = record({
  items: list(record<PendingInstallmentRequest>({ orderNumber: orNull(text) })),
});
const readSummaries = record({ items: list(record<InstallmentPlanSummary>({ source: readSourceLabel })) });
const readSource = record<{ existingPlan?: { id: Id } | null }>();
const readAccount = record<{ partyId?: Id | null }>();
const readSetup = record<{ isEnabled?: boolean | null }>();
const readEligibility = record({
  items: list(record<EligibilityRow>({ terms: readTerms, evaluation: readEvaluation })),
});
/**
 * In milliseconds, as `staleTime` expects: `MINUTE / 4` is 15 seconds and `5 * MINUTE` is 300,000
 * ms.
 */
const MINUTE = 60_000;
const PLAN_FAILED = "دریافت قرارداد اقساطی ناموفق بود";

/** Installments need accounting to be set up. If this cannot be checked, they are offered, so as not to block sales. */
export function useInstallmentsAvailable(): { available: boolean; isLoading: boolean } {
  const businessId = useBusinessId();
  const { data, isLoading } = useQuery({
    queryKey: installmentKeys.availability(businessId),
    queryFn: async () => {
      const result = await api.v0.accounting.setup.status.get();
      try {
        const { isEnabled: accountingEnabled } = readReply(result, PLAN_FAILED, readSetup).payload;
        return resolveInstallmentsAvailable({ accountingEnabled, accountingFailed: false });
      } catch {
        // A reply that cannot be read becomes an ordinary result here, so React Query does not
        // retry it and treats it as fresh for the five minutes set below.
        return resolveInstallmentsAvailable({ accountingFailed: true });
      }
    },
    enabled: businessId !== null,
    staleTime: 5 * MINUTE,
    retry: 1,
  });
  // Also false while the check is running, because `data` is still undefined then; callers need
  // `isLoading` to avoid taking that for a refusal.
  return { available: data === true, isLoading };
}

/**
 * Evaluates installment terms for a customer and a set of goods once there is a request. While a
 * changed request loads, the rows of the previous one stay in `data`, so they can briefly belong
 * to an earlier total.
 */
export function useInstallmentEligibility(
  request: EligibilityRequest | null | undefined,
  { enabled = true } = {},
) {
  return useQuery({
    queryKey: installmentKeys.eligibility(request),
    queryFn: async () => {
      const result = await service.terms.eligibility.post({ channel: "MOBILE", ...request });
      return readReply(result, "بررسی شرایط اقساط ناموفق بود", readEligibility).payload.items;
    },
    enabled: Boolean(request) && enabled,
    staleTime: MINUTE / 4,
    placeholderData: keepPreviousData,
  });
}

/**
 * The query is disabled without an id, which is what justifies the cast to `Id` inside it.
 */
export function useInstallmentTerms(termsId: Id | null | undefined) {
  return useQuery({
    queryKey: installmentKeys.terms(termsId),
    queryFn: async () => {
      const result = await service.terms({ termsId: termsId as Id }).get();
      // Accepts the terms wrapped in a `terms` field or bare: if the field is missing, the payload
      // itself is read.
      const read = (payload: unknown) => readTerms(asRecord(payload)?.terms ?? payload);
      return readReply(result, "دریافت طرح اقساط ناموفق بود", read).payload;
    },
    enabled: Boolean(termsId),
    staleTime: MINUTE,
  });
}

/** Refetches on every visit, because a request may have been approved or rejected elsewhere. */
export function usePendingInstallmentRequests({
  branchId,
  enabled = true,
}: {
  branchId?: number | null;
  enabled?: boolean;
} = {}) {
  return useQuery({
    queryKey: installmentKeys.pending(branchId),
    queryFn: async () => {
      // A branch of null or 0 is left out of the request, and both share the key that ends in 0.
      const result = await service.sales.pending.get({ query: { branchId: branchId || undefined } });
      return readReply(result, "دریافت درخواست‌های اقساطی ناموفق بود", readRequests).payload.items;
    },
    enabled,
    refetchOnMount: "always",
  });
}

/**
 * Used by the plan queries and also directly by `fetchDue`, which needs the present figures and
 * not cached ones.
 */
async function fetchPlan(planId: Id): Promise<InstallmentPlan> {
  return readReply(await service({ planId }).get(), PLAN_FAILED, record({ plan: readPlan })).payload.plan;
}

/** Refetches on every visit, because an installment may have been paid elsewhere. */
export function useInstallmentPlan(planId: Id | null | undefined) {
  return useQuery({
    queryKey: installmentKeys.plan(planId),
    queryFn: () => fetchPlan(planId as Id),
    enabled: Boolean(planId),
    refetchOnMount: "always",
  });
}

type OrderOfPlan = { id: number; salesInvoiceId?: string | null };

/**
 * Finds the plan in two steps, first its id and then the plan. An order with an invoice is looked
 * up through that invoice, others by the order itself. The invoice id is part of the key, so the
 * search runs again once the order is invoiced: for order 12, the end of the key changes from `12,
 * ""` to 12 and the invoice's id.
 */
export function useOrderInstallmentPlan(order: OrderOfPlan | null | undefined, enabled: boolean) {
  const orderId = order?.id ?? 0;
  const invoiceId = order?.salesInvoiceId ?? null;
  return useQuery({
    queryKey: [...installmentKeys.orderPlan(orderId), invoiceId ?? ""],
    queryFn: async () => {
      const planId = invoiceId
        ? (await fetchSalesInvoice(invoiceId)).installmentPlan?.id
        : await planIdOfOrder(orderId);
      // Null stands for an order without a plan. React Query does not accept undefined as the
      // result of a query.
      return planId ? fetchPlan(planId) : null;
    },
    enabled: Boolean(orderId || invoiceId) && enabled,
  });
}

async function planIdOfOrder(orderId: number): Promise<Id | undefined> {
  const result = await service.source.get({ query: { sourceType: "SaleOrder", sourceId: orderId } });
  return readReply(result, PLAN_FAILED, readSource).payload.existingPlan?.id;
}

/** The customer's active installment plans. */
export function useCustomerInstallmentPlans(customerId: number | null | undefined, enabled: boolean) {
  return useQuery({
    queryKey: installmentKeys.customerPlans(customerId),
    queryFn: async () => {
      // Plans are listed by party, not by customer, so this request serves to find the party's id;
      // its amount of 0 asks for no actual credit.
      const account = await api.v0.parties["credit-check"].get({ query: { customerId, amount: 0 } });
      const { partyId } = readReply(account, "دریافت حساب مشتری ناموفق بود", readAccount).payload;
      // A customer without a party gets an empty list and not an error.
      if (!partyId) return [];
      // Fetches at most 50 plans, so a longer list would be cut off there.
      const plans = await service.get({ query: { partyId, view: "active", limit: 50 } });
      return readReply(plans, "دریافت قراردادهای اقساطی ناموفق بود", readSummaries).payload.items;
    },
    enabled: Boolean(customerId) && enabled,
    staleTime: MINUTE / 2,
  });
}

/**
 * A decision reaches beyond the plan: it settles the deposit that holds the down payment and
 * changes the order in lists and balances. An `orderId` of 0 adds no detail key.
 */
const keysOfDecision = ({ orderId }: { orderId: number }) => [
  installmentKeys.all,
  queryRoots.customerDeposits,
  orderKeys.lists(),
  openBalanceKeys.all,
  ...(orderId ? [orderKeys.detail(orderId)] : []),
];

type Approval = { orderId: number; guarantees?: GuaranteeInput[]; creditOverrideReason?: string };

export function useApproveInstallment() {
  return useOrderWrite<Approval>({
    send: async ({ orderId, ...approval }) =>
      readReply(
        await service.sales({ orderId }).approve.post(approval),
        "تأیید فروش اقساطی ناموفق بود",
        anything,
      ),
    changedKeys: keysOfDecision,
    doneText: "فروش اقساطی تأیید شد",
    isSilent: () => true,
  });
}

/** The amounts say what happens to the down payment: paid back, added to the customer's credit, or kept. */
type Rejection = {
  orderId: number;
  reason: string;
  refunds?: MethodAmount[];
  toCredit?: number;
  forfeit?: number;
};

export function useRejectInstallment() {
  return useOrderWrite<Rejection>({
    // Amounts that are left out go as an empty list and zeros, so a rejection without a down
    // payment needs only a reason. A down payment of 500 could be split into refunds of 300,
    // `toCredit` 150 and `forfeit` 50.
    send: async ({ orderId, reason, refunds = [], toCredit = 0, forfeit = 0 }) => {
      const result = await service.sales({ orderId }).reject.post({ reason, refunds, toCredit, forfeit });
      return readReply(result, "رد درخواست اقساطی ناموفق بود", anything);
    },
    changedKeys: keysOfDecision,
    doneText: "درخواست اقساطی رد شد",
  });
}

type Collection = {
  installmentId: Id;
  planId: Id;
  branchId: number;
  payments: (MethodAmount & { reference?: string })[];
  /** The amount that would have settled the installment when the user opened the form. */
  due: number;
};

/**
 * Works out from a newly fetched plan what would settle the installment now, taking late fees into
 * account. Undefined if the plan does not contain the installment.
 */
async function fetchDue({ planId, installmentId }: Collection) {
  const { installments, lateFees } = await fetchPlan(planId);
  // The comparison is strict, so 7 does not match "7": pass the installment's id on exactly as the
  // plan delivered it.
  const installment = installments.find(({ id }) => id === installmentId);
  return installment && installmentCollectAmount(installment, lateFees);
}

export function useCollectInstallment() {
  return useOrderWrite<Collection>({
    send: (input) => {
      // `planId` and `due` serve only the comparison and are kept out of the request body;
      // `installmentId` goes into the path.
      const { installmentId, planId: _plan, due: seen, ...collection } = input;
      // The slot contains the installment's id, which keeps collections for different installments
      // apart. `seen` is the amount due when the form was opened and `look` fetches the present
      // one: 200 followed by 0 means that the installment was settled in between.
      return sendOnce(
        { slot: `installment:${installmentId}`, input: collection, seen, look: () => fetchDue(input) },
        async (idempotencyKey) => {
          // The same key goes into the header and the body, so change both together.
          const headers = { "idempotency-key": idempotencyKey };
          const { collect } = service.items({ installmentId });
          const result = await collect.post({ ...collection, idempotencyKey }, { headers });
          return readReply(result, "دریافت قسط ناموفق بود", anything);
        },
      );
    },
    // The input does not say which order the plan belongs to, so the details of all orders are
    // named as changed.
    changedKeys: () => [installmentKeys.all, openBalanceKeys.all, orderKeys.details()],
    doneText: "قسط دریافت شد",
  });
}
