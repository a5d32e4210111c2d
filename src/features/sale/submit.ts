import { useCallback } from "react";
import { ApiError, codeOf, isRefused, type Reply, wasAlreadyCarriedOut } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { track } from "@/core/reports/analytics";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { requestFingerprint } from "@/domain/orders/command-key";
import { forgetSaleCommandKey, saleCommandKeyFor, saleSlot } from "@/features/orders/command-keys";
import type { CreateOrderInput } from "@/features/orders/create-request";
import { CREDIT_LIMIT_EXCEEDED } from "@/features/orders/order-errors";
import { type DepositSaleSummary, useCreateOrder, usePlaceDepositSale } from "@/features/orders/order-writes";
import { isSalePriceChangedFailure } from "@/features/orders/price-changed";
import { refreshKeys } from "@/features/orders/refresh";
import { useLivePrices } from "@/money/live-prices";
import { haptic } from "@/ui/haptic";
import { showFailure } from "@/ui/toast";
import { runUnlessBusy, useIsUnderWay } from "./command-under-way";
import { depositOf, type RateOf, ratesOf, receiptAdjustments } from "./completed-sale";
import { spendCustomerCredit, unpaidRestOf } from "./customer-credit";
import { validateDiscount } from "./discount-request";
import { saleDraftKeyFor, saleDraftPersistence } from "./draft";
import { saleOrderInput } from "./order-input";
import { readRecordedOrder } from "./order-reply";
import { buildSaleDiscountRequest } from "./pricing";
import type { SalePricingQuote } from "./pricing-quote";
import { isAcceptedSalePricingCurrent } from "./pricing-state";
import type { CompletedSale, InstallmentSalePreview, SalePayment, UnansweredSubmission } from "./sale";
import { rememberLastBranch, takeFirstSale } from "./sale-memory";
import { currentSalePricingFingerprint } from "./sale-snapshot";
import type { PricedAdjustmentRow } from "./sale-totals";
import { useSellFlowStore } from "./store";

export type SaleSubmitInput = {
  branchId: number;
  acceptedPricing: SalePricingQuote;
  /** `total` and `count`, the number of lines, are as the user saw them. */
  total: number;
  count: number;
  /** Type of the first payment's method. */
  paymentMethodType?: string;
  entryMode: string;
  adjustments?: readonly PricedAdjustmentRow[];
  installment?: { request: object; preview: InstallmentSalePreview };
  deposit?: { dueDate: string };
  /** Why the customer may owe more than their limit. */
  creditOverrideReason?: string;
};

export type SaleSubmitOutcome =
  | { status: "created"; sale: CompletedSale }
  | { status: "price_changed" | "stale_pricing" | "failed" }
  /** An earlier submission was recorded although it got no reply, and the cart has changed since. */
  | { status: "recorded_before_change" }
  /** An earlier submission of this cart got no reply. The cart was refilled since, so it may be another sale. */
  | { status: "perhaps_recorded" }
  /** The service has already recorded a sale under this idempotency key. `recorded` is its kind. */
  | { status: "already_recorded"; message: string; recorded: "sale" | "deposit" }
  | { status: "refused" | "credit_limit"; message: string };

type Till = {
  /** The business when the screen was rendered. After a switch, the sale must not be recorded in the new business. */
  businessId: string | null;
  createOrder: (input: CreateOrderInput) => Promise<Reply<unknown>>;
  placeDepositSale: (input: CreateOrderInput) => Promise<Reply<DepositSaleSummary>>;
  rateOf: RateOf;
};

const FAILED = { status: "failed" } as const;
const STALE_PRICING = { status: "stale_pricing" } as const;

/**
 * `submit` records the sale in progress, and returns every failure as an outcome. While an earlier call is running, it
 * only returns "failed".
 */
export function useSaleSubmit() {
  const businessId = useBusinessId();
  const { mutateAsync: createOrder } = useCreateOrder();
  const { mutateAsync: placeDepositSale } = usePlaceDepositSale();
  const { rateOf } = useLivePrices({ enabled: false });
  const slot = saleSlot(businessId);
  const isSubmitting = useIsUnderWay(slot);

  const submit = useCallback(
    async (input: SaleSubmitInput): Promise<SaleSubmitOutcome> => {
      const till = { businessId, createOrder, placeDepositSale, rateOf };
      return (await runUnlessBusy(slot, () => submitAsShown(input, till))) ?? FAILED;
    },
    [slot, businessId, createOrder, placeDepositSale, rateOf],
  );
  return { submit, isSubmitting };
}

/**
 * Whether the store contains this business's sale. After a business switch, the old business's sale stays in the store
 * until one of the new business is opened. If the old sale is recorded meanwhile, it must still be cleared, or it would
 * be saved as a draft.
 */
const holdsSaleOf = (businessId: string) => useSellFlowStore.getState().draftBusinessId === businessId;

const isStillAt = (businessId: string) =>
  useBusinessStore.getState().currentBusinessId === businessId && holdsSaleOf(businessId);

/** Whether the cart has foreign prices. They are charged at the current rate, which may have changed since pricing. */
const hasForeignPrices = () =>
  useSellFlowStore.getState().items.some(({ referencePrice, priceEdited }) => referencePrice && !priceEdited);

async function hasPriceMoved({ snapshot, preview }: SalePricingQuote): Promise<boolean> {
  const { total } = await validateDiscount(buildSaleDiscountRequest(snapshot));
  return total !== preview.total;
}

function priceChanged(): SaleSubmitOutcome {
  haptic.warning();
  return { status: "price_changed" };
}

/** Submits the sale, unless new exchange rates have changed its total since the seller saw it. */
async function submitAsShown(input: SaleSubmitInput, till: Till): Promise<SaleSubmitOutcome> {
  // Skip the check if an earlier submission got no reply: the sale may already be recorded at the old total, and
  // then the customer owes no more than that.
  if (!hasForeignPrices() || useSellFlowStore.getState().unanswered) return submitSale(input, till);
  let isMoved: boolean;
  try {
    isMoved = await hasPriceMoved(input.acceptedPricing);
  } catch (error) {
    haptic.error();
    showFailure(error);
    return FAILED;
  }
  return isMoved ? priceChanged() : submitSale(input, till);
}

async function submitSale(input: SaleSubmitInput, till: Till): Promise<SaleSubmitOutcome> {
  const { acceptedPricing, branchId, installment, deposit, creditOverrideReason } = input;
  const { businessId } = till;
  const sale = useSellFlowStore.getState();
  const isReady = sale.draftReady && sale.branchId === branchId && sale.terminalWorkflowId === null;
  if (!businessId || !isStillAt(businessId) || !isReady) return FAILED;
  if (!isAcceptedSalePricingCurrent(acceptedPricing, currentSalePricingFingerprint())) return STALE_PRICING;

  const inMoney = sale.payments.filter(({ fromCredit }) => !fromCredit);
  const paid = sumOf(inMoney);
  const creditUsed = sumOf(sale.payments.filter(({ fromCredit }) => fromCredit));
  const { customerId } = sale;
  if (deposit && (installment || creditUsed > 0 || customerId === null)) return FAILED;

  let order: CreateOrderInput;
  try {
    order = saleOrderInput(acceptedPricing, branchId, inMoney);
  } catch {
    return STALE_PRICING;
  }
  // `cart` leaves out the installments, which are lost on a restart, and the ids of the price rows, because even if
  // these differ, an earlier submission may already have sold the same items.
  const cart = requestFingerprint({ payload: { ...order, items: withoutPrices(order.items) }, creditUsed });
  if (installment) order.installment = installment.request;
  const fingerprint = requestFingerprint({ payload: order, creditUsed });
  const { unanswered } = sale;
  if (unanswered?.isRecorded) return { status: "recorded_before_change" };
  if (unanswered?.beforeRefill?.includes(cart)) {
    // If the seller confirms that this is another sale, it needs a new key, because with the old key, the service would
    // only return the earlier sale.
    forgetSaleCommandKey(saleSlot(businessId));
    return { status: "perhaps_recorded" };
  }
  // Reuse the old key even if the cart has changed, so that the reply tells whether the earlier sale was recorded.
  const commandKey = unanswered?.commandKey ?? saleCommandKeyFor(saleSlot(businessId), fingerprint);
  const sent = unanswered?.carts ?? [];
  const carts = sent.includes(cart) ? sent : [...sent, cart];
  keepUnanswered(businessId, { ...unanswered, commandKey, carts });

  const posted = { input, businessId, customerId, paid, creditUsed, rates: ratesOf(sale.items, till.rateOf) };
  const attempt = {
    businessId,
    acceptedPricing,
    isDeposit: Boolean(deposit),
    hasTerms: Boolean(deposit || installment),
    unanswered,
    isChanged: carts.length > 1,
    commandKey,
  };
  const onFailure = (error: unknown) => outcomeOfFailure(error, attempt);
  return deposit
    ? till
        .placeDepositSale({ ...order, depositDueDate: deposit.dueDate, commandKey })
        .then(({ payload }) => finishDepositSale(posted, payload), onFailure)
    : till
        .createOrder({ ...order, commandKey, creditOverrideReason })
        .then(({ payload }) => finishSale(posted, payload), onFailure);
}

const withoutPrices = (items: CreateOrderInput["items"]) =>
  items.map((item) => ({ ...item, appliedPriceId: undefined }));

type PostedSale = {
  input: SaleSubmitInput;
  businessId: string;
  customerId: number | null;
  /** The money received. `creditUsed` is what the customer pays from their credit. */
  paid: number;
  creditUsed: number;
  rates: Pick<CompletedSale, "rates">;
};

// `finishSale` and `finishDepositSale` run after the sale was recorded, so nothing in them may throw.

/**
 * Stores the branch to preselect for the next sale: the branch of this sale or, if this sale began as an exchange, the
 * branch used before the exchange.
 */
function rememberBranch(businessId: PostedSale["businessId"], branchId: number) {
  rememberLastBranch(businessId, useSellFlowStore.getState().branchBefore ?? branchId);
}

async function finishSale(posted: PostedSale, recorded: unknown): Promise<SaleSubmitOutcome> {
  const { input, businessId, customerId, paid, creditUsed, rates } = posted;
  const { installment, branchId, count } = input;
  // Spending the credit may take a while. If the app is closed meanwhile, it must not restore the sale as a draft.
  void forgetRecordedSale(businessId);

  const { orderId, total = input.total, adjustments, ...order } = readRecordedOrder(recorded);
  const settled = { ...order, total, paid, creditUsed };
  const spent = installment ? null : await spendCustomerCredit(settled);
  if (creditUsed > 0) void refreshKeys(queryClient);
  const firstSale = await takeFirstSale(businessId);
  if (firstSale) haptic.milestone();
  else haptic.success();
  rememberBranch(businessId, branchId);
  report(input, total, firstSale);
  return complete(businessId, {
    orderId,
    total,
    count,
    firstSale,
    ...rates,
    ...receiptAdjustments(input.adjustments, adjustments),
    installment: installment ? { ...installment.preview } : null,
    credit: spent && customerId !== null ? unpaidRestOf(settled, spent) : null,
  });
}

function finishDepositSale(
  { input, businessId, rates }: PostedSale,
  summary: DepositSaleSummary,
): Promise<SaleSubmitOutcome> {
  haptic.success();
  rememberBranch(businessId, input.branchId);
  return complete(businessId, {
    orderId: null,
    total: summary.total,
    count: input.count,
    firstSale: false,
    ...rates,
    ...receiptAdjustments(input.adjustments),
    deposit: depositOf(summary),
  });
}

/** Sets `unanswered` in the store and saves it with the draft, so that it survives a restart. */
function keepUnanswered(businessId: string, unanswered: UnansweredSubmission | null) {
  if (!holdsSaleOf(businessId)) return;
  useSellFlowStore.setState({ unanswered });
  const key = saleDraftKeyFor(businessId);
  const draft = useSellFlowStore.getState().toDraft();
  saleDraftPersistence.persist(key, draft, saleDraftPersistence.revisionFor(key)).catch(() => {});
}

const sumOf = (payments: readonly SalePayment[]) => payments.reduce((sum, { amount }) => sum + amount, 0);

/**
 * Deletes the draft of a recorded sale, so that it is not sold again, and its idempotency key, so that an identical
 * sale to the next customer does not count as a retry. Never rejects.
 */
function forgetRecordedSale(businessId: string): Promise<void> {
  forgetSaleCommandKey(saleSlot(businessId));
  return saleDraftPersistence.clear(saleDraftKeyFor(businessId)).catch(() => {});
}

/**
 * Completes the recorded sale in the app. Empties the cart before awaiting the deletion of its draft, because a screen
 * could save the cart again in the meantime.
 */
async function complete(businessId: string, sale: CompletedSale): Promise<SaleSubmitOutcome> {
  const forgotten = forgetRecordedSale(businessId);
  if (holdsSaleOf(businessId)) useSellFlowStore.getState().completeSale(sale);
  await forgotten;
  return isStillAt(businessId) ? { status: "created", sale } : FAILED;
}

type Attempt = {
  businessId: string;
  acceptedPricing: SalePricingQuote;
  isDeposit: boolean;
  /** The sale has installments or a due date. If the first attempt was recorded, its terms apply, not a retry's. */
  hasTerms: boolean;
  /** An earlier submission that got no reply. */
  unanswered: UnansweredSubmission | null;
  /** Different carts have been sent under this key. */
  isChanged: boolean;
  commandKey: string;
};

/**
 * Returns the outcome of a failed submission. Keeps the idempotency key unless the sale turns out to be recorded, so
 * that retries of the unchanged sale record it only once.
 */
async function outcomeOfFailure(
  error: unknown,
  { businessId, acceptedPricing, isDeposit, hasTerms, unanswered, isChanged, commandKey }: Attempt,
): Promise<SaleSubmitOutcome> {
  const message = error instanceof Error ? error.message : "";
  // Only this request was rejected. An earlier one without a reply may have been recorded, so restore its `unanswered`.
  if (isRefused(error)) keepUnanswered(businessId, unanswered);
  if (isSalePriceChangedFailure(error)) return priceChanged();
  // With `unanswered`, the price was not checked before sending, so an outdated price may be the reason for the
  // rejection. Status 429 comes from a busy gateway, which has not checked the sale at all.
  const isJudged = error instanceof ApiError && error.kind === "refused" && error.status !== 429;
  if (
    unanswered &&
    isJudged &&
    hasForeignPrices() &&
    (await hasPriceMoved(acceptedPricing).catch(() => false))
  )
    return priceChanged();
  if (wasAlreadyCarriedOut(error)) {
    haptic.warning();
    if (isChanged) {
      forgetSaleCommandKey(saleSlot(businessId));
      keepUnanswered(businessId, { commandKey, carts: [], isRecorded: true });
      return { status: "recorded_before_change" };
    }
    const forgotten = forgetRecordedSale(businessId);
    if (holdsSaleOf(businessId)) useSellFlowStore.getState().reset();
    await forgotten;
    const isOtherKind = codeOf(error) === "OPEN_BALANCE_CONFLICT";
    return {
      status: "already_recorded",
      message: `${message || "این فروش پیش‌تر ثبت شده است."}${hasTerms ? "\nشرایط پرداخت همان است که بار اول فرستاده شد." : ""}`,
      recorded: isDeposit === isOtherKind ? "sale" : "deposit",
    };
  }
  if (isDeposit) {
    haptic.error();
    return { status: "refused", message: message || "فروش بیعانه‌ای ثبت نشد" };
  }
  if (codeOf(error) === CREDIT_LIMIT_EXCEEDED) {
    haptic.warning();
    return { status: "credit_limit", message: message || "سقف اعتبار مشتری پر است." };
  }
  haptic.error();
  return FAILED;
}

const PAYMENT_NAMES: Record<string, string> = { CASH: "cash", BANK_TRANSFER: "card_to_card" };

function report(input: SaleSubmitInput, amount: number, firstSale: boolean) {
  track("sale_recorded", {
    amount,
    item_count: input.acceptedPricing.snapshot.lines.reduce((units, { quantity }) => units + quantity, 0),
    payment_method: PAYMENT_NAMES[input.paymentMethodType ?? ""] ?? "other",
    channel: "MOBILE",
    offline: false,
    entry_mode: input.entryMode,
  });
  if (firstSale) track("first_action_completed", { action: "sale" });
}
