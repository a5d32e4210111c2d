import { type UseQueryResult, useQuery, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { refreshed } from "@/core/refreshed";
import { useBusinessId } from "@/core/session/business-store";
import { holdBusiness } from "@/core/session/hold-business";
import { requestFingerprint } from "@/domain/orders/command-key";
import {
  exchangeSlot,
  forgetSaleCommandKey,
  openCommand,
  rememberedCommand,
  saleSlot,
} from "@/features/orders/command-keys";
import { CREDIT_LIMIT_EXCEEDED } from "@/features/orders/order-errors";
import { refreshKeys } from "@/features/orders/refresh";
import {
  fetchSaleQuote,
  fetchSalesInvoice,
  isDocumentRefused,
  salesDocumentKeys,
  useBusinessCurrencyUnit,
  useExchangeSales,
} from "@/features/orders/sales-documents";
import { type PaymentMethod, usePaymentMethods } from "@/records/payment-methods/api";
import { runUnlessBusy, useIsUnderWay } from "../command-under-way";
import type { CartLine, CompletedSale, SaleExchange, SalePayment } from "../sale";
import { findRecorded } from "./cancel-exchange";
import { PLAN_FAILED } from "./exchange-documents";
import {
  buildExchangeCommand,
  type ExchangeBasis,
  type ExchangeCommand,
  type ExchangePlan,
  type ExchangeSettlement,
  planExchange,
  summaryOfExchange,
} from "./exchange-plan";
import { exchangeProblem } from "./exchange-problem";

export type ExchangeOutcome =
  | { status: "done"; orderId: number | null; summary: NonNullable<CompletedSale["exchange"]> }
  | { status: "credit_limit"; message: string };

type ExchangeSale = {
  exchange: SaleExchange | null;
  items: readonly CartLine[];
  customerId: number | null;
  /**
   * What the new products would cost in an ordinary sale, or null while the service calculates this. The exchange
   * is priced once this total is known, and again whenever it changes, because prices may have changed.
   */
  cartTotal: number | null;
};

/** The exchange in progress: its amounts, the problem that still prevents it, and the function that records it. */
export function useSaleExchange({ exchange, items, customerId, cartTotal }: ExchangeSale) {
  const businessId = useBusinessId();
  const slot = exchangeSlot(businessId);
  const isSubmitting = useIsUnderWay(slot);
  const { data: methods } = usePaymentMethods();
  const { mutateAsync: exchangeSales } = useExchangeSales();
  const client = useQueryClient();
  const cash = methods?.find(({ type, active, moneyAccount }) => type === "CASH" && active && moneyAccount);
  const { basis, plan, planError, retry } = useExchangePlan(exchange, items, cartTotal, cash);
  const methodOf = (id: number) => methods?.find((method) => method.id === id);

  const fingerprintOf = (payments: readonly SalePayment[], settlement: ExchangeSettlement | null) =>
    requestFingerprint({
      origin: exchange?.originInvoiceId,
      lines: exchange?.lines.map(({ lineId, quantity }) => [lineId, quantity]),
      cart: soldLines(items),
      payments: payments.map(({ paymentMethodId, amount, details }) => ({
        method: paymentMethodId,
        account: accountOf(methodOf(paymentMethodId)),
        amount,
        details: details ?? null,
      })),
      refund:
        settlement?.mode === "refund"
          ? { method: settlement.paymentMethodId, account: accountOf(methodOf(settlement.paymentMethodId)) }
          : (settlement?.mode ?? null),
    });

  const problemOf = (
    payments: readonly SalePayment[],
    settlement: ExchangeSettlement | null,
  ): string | null => {
    if (!exchange) return null;
    const { unit = null } = basis ?? {};
    return exchangeProblem({
      exchange,
      isSent: openCommand(slot) !== undefined,
      items,
      customerId,
      plan,
      planError,
      unit,
      methods,
      payments,
      settlement,
    });
  };

  async function record(
    payments: readonly SalePayment[],
    settlement: ExchangeSettlement | null,
    creditOverrideReason?: string,
  ): Promise<ExchangeOutcome> {
    if (!exchange) throw new Error(NOT_READY);
    const sent = openCommand<ExchangeCommand>(slot);
    // Closing the payment screen discards the chosen settlement. Until the user chooses again, assume the one that was
    // sent: otherwise, a retry of the unchanged exchange would count as a changed exchange.
    const isSame =
      sent?.fingerprint === fingerprintOf(payments, settlement ?? sent?.value.settlement ?? null);
    if (sent && !isSame) {
      const business = holdBusiness();
      // The exchange was changed after it was sent. If it was recorded, its products must not be returned again.
      if (await findRecorded(sent.value)) {
        await refreshKeys(client);
        throw new Error(RECORDED_BEFORE_CHANGE);
      }
      business.assertSame();
      forgetSaleCommandKey(slot);
    }
    const problem = problemOf(payments, settlement);
    if (problem) throw new Error(problem);
    const build = () => {
      if (!basis || !plan) throw new Error(NOT_READY);
      return buildExchangeCommand(basis, plan, payments, settlement, methodOf);
    };
    const command =
      sent && isSame ? sent.value : rememberedCommand(slot, fingerprintOf(payments, settlement), build);

    const { return: returned, sale, payment } = command;
    let recorded: Awaited<ReturnType<typeof exchangeSales>>;
    try {
      recorded = await exchangeSales({ return: returned, sale, payment, creditOverrideReason });
    } catch (error) {
      if (!isDocumentRefused(error)) throw error;
      forgetSaleCommandKey(slot);
      if (error.code === CREDIT_LIMIT_EXCEEDED) return { status: "credit_limit", message: error.message };
      // Prices may have changed, or products may have been returned elsewhere: refetch both for the next attempt.
      await refreshed([client.invalidateQueries({ queryKey: salesDocumentKeys.all })]);
      throw error;
    }
    const orderId = await orderOf(recorded.sale.invoice.id);
    forgetSaleCommandKey(slot);
    return { status: "done", orderId, summary: summaryOfExchange(command, exchange.originNumber) };
  }

  return {
    active: exchange !== null,
    plan,
    planError,
    /** Repeats the failed requests for the plan's data. */
    retry,
    problemOf,
    submit: async (...request: Parameters<typeof record>): Promise<ExchangeOutcome> => {
      // Also blocks the slot of the sale, so that the cart can be neither changed nor sold in the meantime.
      const outcome = await runUnlessBusy(slot, () =>
        runUnlessBusy(saleSlot(businessId), () => record(...request)),
      );
      if (!outcome) throw new Error("این تعویض در حال ثبت است.");
      return outcome;
    },
    isSubmitting,
  };
}

const NOT_READY = "تعویض آماده نیست.";
const RECORDED_BEFORE_CHANGE =
  "تعویض قبلی، پیش از این تغییر، ثبت شده است. «لغو تعویض» را بزنید تا کالاهای جایگزین جداگانه فروخته شوند.";

const accountOf = (method: PaymentMethod | undefined) => method?.moneyAccount?.id ?? null;

const soldLines = (items: readonly CartLine[]) =>
  items.filter(({ quantity }) => quantity > 0).map(({ variantId, quantity }) => ({ variantId, quantity }));

/**
 * Returns the id of the new order for the link on the receipt, or null if it is unknown. Never rejects, because the
 * exchange is recorded anyway.
 */
const orderOf = (invoiceId: number | string) =>
  fetchSalesInvoice(invoiceId).then(
    ({ legacyId }) => legacyId ?? null,
    () => null,
  );

type PlanState = {
  basis: ExchangeBasis | null;
  plan: ExchangePlan | null;
  planError: string | null;
};

function useExchangePlan(
  exchange: SaleExchange | null,
  items: readonly CartLine[],
  cartTotal: number | null,
  cash: PaymentMethod | undefined,
) {
  const unit = useBusinessCurrencyUnit();
  const { branchId = 0, customerId = null, originInvoiceId = "" } = exchange ?? {};
  const originQuery = useQuery({
    queryKey: salesDocumentKeys.invoice(originInvoiceId),
    queryFn: () => fetchSalesInvoice(originInvoiceId),
    enabled: exchange !== null,
    // More products of this invoice may have been returned since the last fetch.
    refetchOnMount: "always",
  });
  const origin = freshDataOf(originQuery);
  const partyId = originQuery.data?.party?.id ?? originQuery.data?.document.partyId;
  const cart = useMemo(() => soldLines(items), [items]);
  const quoteQuery = useQuery({
    queryKey: [...salesDocumentKeys.all, "quote", branchId, customerId ?? 0, partyId ?? "", cart, cartTotal],
    queryFn: () => fetchSaleQuote({ branchId, customerId, partyId, items: cart }),
    enabled: exchange !== null && Boolean(partyId) && cart.length > 0 && cartTotal !== null,
    staleTime: 30_000,
  });
  const quote = freshDataOf(quoteQuery);
  const isOriginLost = originQuery.isError;
  const quoteFailure = quoteQuery.error;

  const state = useMemo((): PlanState => {
    const failed = (planError: string): PlanState => ({ basis: null, plan: null, planError });
    if (!exchange || !unit) return NO_PLAN;
    if (isOriginLost) return failed("فاکتور اصلی دریافت نشد؛ دوباره تلاش کنید.");
    if (quoteFailure) return failed(quoteFailure.message || "قیمت‌گذاری ناموفق بود.");
    if (!origin || !quote) return NO_PLAN;
    const basis = { exchange, origin, quote, unit, cash };
    try {
      return { basis, plan: planExchange(basis), planError: null };
    } catch (error) {
      return failed((error instanceof Error && error.message) || PLAN_FAILED);
    }
  }, [exchange, unit, cash, isOriginLost, quoteFailure, origin, quote]);

  const retry = () => {
    if (originQuery.isError) void originQuery.refetch();
    if (quoteQuery.isError) void quoteQuery.refetch();
  };
  return { ...state, retry };
}

const NO_PLAN: PlanState = { basis: null, plan: null, planError: null };

/** Returns undefined during a refetch, because the previous data may be outdated. */
const freshDataOf = <T>({ data, isFetching }: UseQueryResult<T>): T | undefined =>
  isFetching ? undefined : data;
