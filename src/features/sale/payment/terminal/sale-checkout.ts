import { difference } from "@/domain/money/reckon";
import { DEPOSIT_TOLERANCE } from "@/domain/orders/deposit";
import type { TerminalAttempt } from "@/domain/terminals/attempt";
import { bankTerminalProtocols } from "@/domain/terminals/protocols";
import { type BankTerminal, terminalAttemptListSchema } from "@/domain/terminals/records";
import { getTerminalServiceAt } from "@/features/bank-terminals/context";
import { terminalErrorMessage } from "@/features/bank-terminals/kit/terminal-error-message";
import { waitForTerminalOperation } from "@/features/bank-terminals/operation-signal";
import {
  isTerminalPaymentFinal,
  isUncertain,
  terminalPaymentSummary,
} from "@/features/bank-terminals/payment/payment-summary";
import { releaseTerminalPayment } from "@/features/bank-terminals/payment/release-payment";
import type { TerminalRequest } from "@/features/bank-terminals/request";
import { getMobileTerminalService, type MobileTerminalService } from "@/features/bank-terminals/service";
import type { TerminalCheckoutWorkflow } from "@/features/bank-terminals/service-context";
import { Toast } from "@/ui/toast";
import { rememberLastBranch } from "../../sale-memory";
import { useSellFlowStore } from "../../store";

/** Where a sale or order is paid by card: the business, the branch, and a function for the business's requests. */
export type Till = { businessId: string | null; branchId: number; request: TerminalRequest };

/**
 * The sale as the payment screen shows it. The card payment that opens the checkout is only sent if the checkout has
 * the same amounts and currency.
 */
export type TerminalSale = {
  total: number;
  /** The sum of the payments already entered, such as cash or a card payment recorded by hand. */
  initialCollected: number;
  currencyCode: string;
  /** Returns the request body of the sale's order. Throws if the sale cannot be sent, e.g. if it is not priced yet. */
  createSaleIntent: () => object;
};

const sale = () => useSellFlowStore.getState();

export const serviceOf = ({ businessId, branchId }: Till) =>
  getMobileTerminalService(businessId ?? "", branchId);

/** Returns the checkout's attempts from the service, and as `pending` the unresolved ones in this phone's journal. */
async function readAttempts(
  { request }: Till,
  service: MobileTerminalService,
  checkoutId: string,
  signal?: AbortSignal,
) {
  const path = `/terminal-payment-attempts?checkoutId=${checkoutId}`;
  const [{ items }, pending] = await Promise.all([
    request(path, terminalAttemptListSchema, undefined, "GET", { signal }),
    pendingOf(service, checkoutId),
  ]);
  return { attempts: items, pending };
}

const pendingOf = async (service: MobileTerminalService, checkoutId: string) =>
  (await service.pendingAttempts()).filter(({ intent }) => intent.checkoutId === checkoutId);

export type SaleCheckout = Awaited<ReturnType<typeof readSaleCheckout>>;

export async function readSaleCheckout(till: Till, workflowId: string, signal?: AbortSignal) {
  const service = await waitForTerminalOperation(serviceOf(till), signal);
  const workflow = await service.resumeCheckout(workflowId, signal);
  const { checkout } = workflow;
  const tries = checkout
    ? await readAttempts(till, service, checkout.id, signal)
    : { attempts: [], pending: [] };
  return { workflow, ...tries };
}

/** Sends an amount to a terminal. The first amount freezes the sale, so that the card pays for exactly this cart. */
export async function sendToTerminal(
  till: Till,
  terminal: BankTerminal,
  amount: number,
  ofSale: TerminalSale,
  signal: AbortSignal,
) {
  if (!(Number.isFinite(amount) && amount > 0)) throw new Error("مبلغ پرداخت را وارد کنید");
  const service = await waitForTerminalOperation(
    getTerminalServiceAt(till.businessId ?? "", till.branchId),
    signal,
  );
  const openWorkflowId = sale().terminalWorkflowId;
  const workflowId = openWorkflowId ?? (await openCheckout(till, service, ofSale, signal));
  const { state, checkout } = await service.resumeCheckout(workflowId, signal);
  if (!checkout || state !== "OPEN") throw new Error("ابتدا وضعیت پرداخت را بررسی کنید");
  const isAsShown =
    Number(checkout.totalAmount) === ofSale.total &&
    Number(checkout.initialCollectedAmount) === ofSale.initialCollected &&
    checkout.currencyCode === ofSale.currencyCode;
  if (openWorkflowId === null && !isAsShown)
    throw new Error("مبلغ سفارش تغییر کرده است؛ مبلغ جدید را بررسی و دوباره ارسال کنید");

  const { attempts, pending } = await readAttempts(till, service, checkout.id, signal);
  const { unresolved, remaining, collected } = terminalPaymentSummary(checkout, attempts, pending);
  if (unresolved) throw new Error("ابتدا نتیجه پرداخت قبلی را بررسی کنید");
  if (amount > remaining) throw new Error("مبلغ بیشتر از مانده سفارش است");
  // Even after an abort, wait until `collect` has ended by itself, because the card may already have been charged.
  const attempt = await service.collect(checkout, terminal, String(amount), signal).catch(async (error) => {
    // If no payment was started, e.g. because another phone is using the terminal, release the sale, so that it can be
    // paid in cash.
    const isFree = collected === 0 && (await pendingOf(service, checkout.id)).length === 0;
    if (isFree) await releaseCheckout(service, workflowId).catch(() => {});
    throw error;
  });
  // The checkout may now be released automatically, which hides the failed attempt, so show the reason in a toast.
  const reason = reasonOfFailure(attempt);
  if (reason && !signal.aborted) Toast.show({ type: "error", text1: reason });
}

/** Releases a checkout for which no card has paid anything, and unfreezes its sale. */
async function releaseCheckout(service: MobileTerminalService, workflowId: string) {
  await releaseTerminalPayment(service, workflowId);
  if (sale().terminalWorkflowId === workflowId) sale().freezeForTerminal(null);
}

/**
 * Cancels the payment on the terminal that is waiting for a card. Returns false if no terminal is waiting. Throws if
 * the payment can only be cancelled on the terminal itself.
 */
export async function stopTerminal(till: Till): Promise<boolean> {
  const workflowId = sale().terminalWorkflowId;
  if (workflowId === null) return false;
  const service = await serviceOf(till);
  const checkout = (await service.workflow(workflowId))?.checkout;
  if (!checkout) return false;
  const atTerminal = (await pendingOf(service, checkout.id)).find(
    ({ bankState }) => isUncertain(bankState) && bankState !== "UNKNOWN",
  );
  if (!atTerminal) return false;
  const { attemptId, profileId } = atTerminal.intent;
  if (!bankTerminalProtocols.find(({ id }) => id === profileId)?.capabilities.cancel)
    throw new Error("این کارتخوان از گوشی لغو نمی‌شود؛ پرداخت را روی خود دستگاه لغو کنید.");
  await service.cancel(attemptId);
  return true;
}

/** Returns why the card was not charged, or undefined if the card may have been charged or the reason is unknown. */
export function reasonOfFailure({ bankState, issue }: TerminalAttempt) {
  if (bankState === "DECLINED") return "بانک پرداخت را نپذیرفت.";
  const isUnsent = bankState === "PREPARED" || bankState === "CANCELLED";
  return isUnsent && issue ? terminalErrorMessage(new Error(issue)) : undefined;
}

async function openCheckout(
  { branchId }: Till,
  service: MobileTerminalService,
  { createSaleIntent }: TerminalSale,
  signal: AbortSignal,
) {
  const id = await waitForTerminalOperation(service.newOperationId(), signal);
  const saleIntent = createSaleIntent();
  sale().freezeForTerminal(id);
  const request = { idempotencyKey: id, localSaleId: id, kind: "NEW_SALE", channel: "mobile" } as const;
  await service.createCheckout({ ...request, branchId, saleIntent }, signal);
  return id;
}

/**
 * Returns this phone's attempts whose outcome is known here or on the service, but that still reserve the terminal or
 * have a different state on the service.
 */
export function unsettledAttempts({ attempts, pending }: Pick<SaleCheckout, "attempts" | "pending">) {
  return pending.filter(({ intent, bankState, coordinationState }) => {
    const remoteState = attempts.find(({ id }) => id === intent.attemptId)?.bankState;
    const isKnown = isTerminalPaymentFinal(bankState) || isTerminalPaymentFinal(remoteState);
    return isKnown && (coordinationState !== "RELEASED" || bankState !== remoteState);
  });
}

/** Settles the attempts with a known outcome. Returns true if no card has paid and the sale was unfrozen. */
export async function settlePayments(till: Till): Promise<boolean> {
  const workflowId = sale().terminalWorkflowId;
  if (workflowId === null) return false;
  const service = await serviceOf(till);
  const { state, checkout } = await service.resumeCheckout(workflowId);
  if (state !== "OPEN" || !checkout) return false;

  const { attempts, pending } = await readAttempts(till, service, checkout.id);
  for (const { intent, bankState } of pending) {
    const remoteState = attempts.find(({ id }) => id === intent.attemptId)?.bankState;
    if (isTerminalPaymentFinal(remoteState) || isTerminalPaymentFinal(bankState))
      await service.recover(intent.attemptId);
  }
  const left = await pendingOf(service, checkout.id);
  if (terminalPaymentSummary(checkout, attempts, left).canAutoRelease) {
    await releaseCheckout(service, workflowId);
    return true;
  }
  const isOpen = left.some(
    ({ bankState, coordinationState }) =>
      isTerminalPaymentFinal(bankState) && coordinationState !== "RELEASED",
  );
  if (isOpen) throw new Error("همگام‌سازی نتیجه پرداخت ناموفق بود؛ دوباره تلاش کنید.");
  return false;
}

/**
 * Checks the outcome of all open attempts again, or only that of `attemptId`, and returns null. If the checkout has
 * already ended, returns its workflow instead.
 */
export async function recoverAttempts(
  till: Till,
  workflowId: string,
  attemptId: string | undefined,
  signal: AbortSignal,
): Promise<TerminalCheckoutWorkflow | null> {
  const service = await waitForTerminalOperation(serviceOf(till), signal);
  const workflow = await service.resumeCheckout(workflowId, signal);
  if (workflow.state === "FINALIZED") return workflow;
  const open = workflow.checkout ? await pendingOf(service, workflow.checkout.id) : [];
  for (const { intent } of open)
    if (attemptId === undefined || intent.attemptId === attemptId)
      await service.recover(intent.attemptId, signal);
  return null;
}

/** Releases the checkout and unfreezes the sale. Throws while a card may have been charged. */
export async function releaseSale(till: Till, onRelease: () => void): Promise<void> {
  const workflowId = sale().terminalWorkflowId;
  if (workflowId === null) return;
  await releaseCheckout(await serviceOf(till), workflowId);
  onRelease();
}

/** Applies the outcome of an ended checkout to the sale, only once. Returns true if this call completed the sale. */
export async function takeOverOutcome(
  till: Till,
  workflow: TerminalCheckoutWorkflow,
  owed: number,
  clearDraft: () => Promise<void>,
): Promise<boolean> {
  const service = await serviceOf(till);
  const { checkout } = workflow;
  if (checkout?.state === "ABANDONED" || checkout?.state === "REFUNDED") {
    await service.acknowledgeCompletion(workflow);
    sale().freezeForTerminal(null);
    return false;
  }
  const orderId = checkout?.resultingOrderId;
  if (!orderId) throw new Error("ثبت سفارش کامل نشده است؛ دوباره بررسی کنید");
  // During a slow reply, another screen may have completed this sale. The cart then belongs to the next customer.
  const now = await service.workflow(workflow.id);
  if (now?.completionPending === false) return false;
  // The order is recorded, so a draft that cannot be deleted must not keep the sale open.
  await clearDraft().catch(() => {});
  await service.acknowledgeCompletion(workflow);
  rememberLastBranch(till.businessId, sale().branchBefore ?? till.branchId);
  const count = checkout.salePreview.items.length;
  const total = Number(checkout.totalAmount);
  const paid = difference(total, owed) ?? 0;
  const credit = owed > DEPOSIT_TOLERANCE ? { paid, remaining: owed, uncertain: false } : null;
  sale().completeSale({ orderId, total, count, firstSale: false, credit });
  return true;
}
