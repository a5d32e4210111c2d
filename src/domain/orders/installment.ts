/*
 * Defines the data of installment sales and the small decisions made on it: an order's state, the
 * lines sent for an eligibility check, what still blocks saving, and how much to collect.
 * `evaluateInstallmentTerms` fills an `InstallmentEvaluation`; paired with its terms in an
 * `EligibilityRow`, that result is what `installmentSubmitProblem` judges before it asks for
 * guarantees. After the sale, `installmentOrderState` derives the state from the order's dates,
 * and the other order checks build on it or on the approval date. The functions keep no state and
 * do not change their arguments.
 */
import type { InstallmentIntervalUnit, InstallmentProfitType } from "../accounting/codes";
import {
  type CustomerId,
  type GuaranteeEntries,
  guaranteeDraftProblem,
  type InstallmentGuaranteeType,
} from "./installment-guarantees";

export const INSTALLMENT_TERMS_CHANNEL_LABELS = {
  POS: "صندوق فروشگاه",
  PANEL: "پنل فروشگاه",
  MOBILE: "اپ موبایل",
  STOREFRONT: "فروشگاه آنلاین",
} as const;
export type InstallmentTermsChannel = keyof typeof INSTALLMENT_TERMS_CHANNEL_LABELS;
/**
 * Follows the order in which the labels are declared. The cast is needed because `Object.keys`
 * returns plain strings.
 */
export const INSTALLMENT_TERMS_CHANNELS = Object.keys(
  INSTALLMENT_TERMS_CHANNEL_LABELS,
) as readonly InstallmentTermsChannel[];

export const INSTALLMENT_SALE_LABELS = {
  terms: "طرح اقساط",
  installmentSale: "فروش اقساطی",
  saveAsInstallment: "ثبت اقساطی",
  request: "درخواست خرید اقساطی",
  pendingRequests: "درخواست‌های اقساطی در انتظار",
  downPayment: "پیش‌پرداخت",
  installmentCount: "تعداد اقساط",
  approve: "تأیید قرارداد اقساطی",
  reject: "رد درخواست اقساطی",
  awaitingApproval: "در انتظار تأیید اقساط",
  approved: "قرارداد اقساطی فعال",
  collectInstallment: "دریافت قسط",
  guarantees: "ضمانت‌ها",
  offlineUnavailable: "فروش اقساطی فقط با اتصال به سرور ممکن است",
} as const;

/** The service's error codes for installment sales. */
export const INSTALLMENT_SALE_ERRORS = {
  NOT_ELIGIBLE: "INSTALLMENT_NOT_ELIGIBLE",
  ACCOUNTING_REQUIRED: "INSTALLMENT_ACCOUNTING_REQUIRED",
  CUSTOMER_REQUIRED: "INSTALLMENT_CUSTOMER_REQUIRED",
  TERMS_NOT_FOUND: "INSTALLMENT_TERMS_NOT_FOUND",
  GUARANTEE_REQUIRED: "INSTALLMENT_GUARANTEE_REQUIRED",
  REQUEST_STATE: "INSTALLMENT_REQUEST_STATE",
  RECOGNITION_FAILED: "INSTALLMENT_RECOGNITION_FAILED",
  CREDIT_LIMIT: "INSTALLMENT_CREDIT_LIMIT",
} as const;

export const INSTALLMENT_ORDER_STATE_LABELS = {
  NONE: "",
  AWAITING_APPROVAL: "در انتظار تأیید اقساط",
  APPROVED: "اقساطی",
  REJECTED: "درخواست اقساط رد شد",
} as const;
export type InstallmentOrderState = keyof typeof INSTALLMENT_ORDER_STATE_LABELS;

/** An installment counts as paid when no more than this remains, in major currency units. */
export const INSTALLMENT_TOLERANCE = 0.5;

/** The installment terms, count and guarantees chosen for the current sale. */
export interface InstallmentSelection {
  termsId: number | string | null;
  count: number | null;
  guarantees: GuaranteeEntries;
}

/**
 * This is one shared object, including its `guarantees`. Build a new selection instead of changing
 * it, or the change appears wherever it is used.
 */
export const EMPTY_INSTALLMENT_SELECTION: InstallmentSelection = {
  termsId: null,
  count: null,
  guarantees: {},
};

/**
 * Null limits are not checked, and empty eligibility lists admit everyone or everything. Empty
 * `channels` or `installmentCounts` do the opposite: `evaluateInstallmentTerms` then refuses each
 * sale.
 */
export interface InstallmentTerms {
  id: number | string;
  name: string;
  active: boolean;
  archivedAt: string | null;
  channels: readonly InstallmentTermsChannel[];
  eligibleCustomerGroupIds: readonly number[];
  minOrderAmount: number | null;
  maxOrderAmount: number | null;
  eligibleProductIds: readonly number[];
  eligibleCategoryIds: readonly number[];
  excludedProductIds: readonly number[];
  excludedCategoryIds: readonly number[];
  /**
   * If both minimums are set, the larger one applies, up to the amount of the sale.
   */
  minDownPaymentPercent?: number | null;
  minDownPaymentAmount?: number | null;
  /** The first is the default. */
  installmentCounts: readonly number[];
  maxOutstandingPerCustomer: number | null;
  profitType: InstallmentProfitType;
  /**
   * Not passed on to the schedule if `profitType` is "NONE".
   */
  profitValue: number | null;
  intervalUnit: InstallmentIntervalUnit;
  intervalValue: number;
  firstDueAfterDays: number;
  /**
   * `evaluateInstallmentTerms` uses 1000 if this is missing or 0.
   */
  rounding?: number | null;
  requiredGuarantees: readonly InstallmentGuaranteeType[];
}

export interface SchedulePreview {
  financedAmount: number;
  profitAmount: number;
  totalAmount: number;
  installments: readonly {
    seq: number;
    /** A `Date` if calculated by `evaluateInstallmentTerms`, a string if received from the service. */
    dueDate: Date | string;
    principal: number;
    profit: number;
    amount: number;
  }[];
}

/** The result of checking a cart against one set of installment terms. */
export interface InstallmentEvaluation {
  eligible: boolean;
  /**
   * In the result of `evaluateInstallmentTerms`, each reason has its code at the same index of
   * `codes`, in the order of the checks.
   */
  reasons: string[];
  codes: string[];
  minDownPayment: number;
  downPayment: number;
  count: number | null;
  financedAmount: number;
  /**
   * An ISO date and time in UTC when calculated by `evaluateInstallmentTerms`.
   */
  firstDueDate: string;
  ineligibleProductIds: number[];
  requiredGuarantees: InstallmentGuaranteeType[];
  schedulePreview: SchedulePreview | null;
}

export interface EligibilityRow {
  terms: InstallmentTerms;
  evaluation: InstallmentEvaluation;
}

export interface EligibilityLine {
  variantId: number;
  amount: number;
}

/**
 * One installment ready for display: unlike in `SchedulePreview`, the due date is a string in each
 * case.
 */
export interface ScheduleRow {
  seq: number;
  dueDate: string;
  amount: number;
}

interface InstallmentOrderFields {
  paymentStatus?: string | null;
  installmentRequestedAt?: string | null;
  installmentApprovedAt?: string | null;
  installmentRejectedAt?: string | null;
}

/**
 * The dates are tested by rank, not by age. Approval wins over rejection, and either wins over the
 * request, so an order with all three dates is "APPROVED".
 */
export function installmentOrderState(order: InstallmentOrderFields): InstallmentOrderState {
  if (order.installmentApprovedAt) return "APPROVED";
  if (order.installmentRejectedAt) return "REJECTED";
  return order.installmentRequestedAt ? "AWAITING_APPROVAL" : "NONE";
}

/** An approved installment order may be handed over before it is paid. */
export function isOrderSettledForFulfilment(
  order: Pick<InstallmentOrderFields, "paymentStatus" | "installmentApprovedAt">,
): boolean {
  return order.paymentStatus === "PAID" || Boolean(order.installmentApprovedAt);
}

/**
 * Without an order the state is "NONE" and nothing may be handed over, yet a remaining amount is
 * still owed. An approved order owes nothing here, because its remainder is due through the
 * installments.
 */
export function orderInstallmentStatus(
  order: InstallmentOrderFields | null | undefined,
  { isSettled, remaining }: { isSettled: boolean; remaining: number },
): { state: InstallmentOrderState; settledForFulfilment: boolean; owed: boolean } {
  const state = order ? installmentOrderState(order) : "NONE";
  return {
    state,
    settledForFulfilment: Boolean(order) && (isSettled || isOrderSettledForFulfilment(order ?? {})),
    owed: state !== "APPROVED" && !isSettled && remaining > 0,
  };
}

/** Installment sales need accounting to be enabled. If that could not be checked, they are offered anyway. */
export function resolveInstallmentsAvailable(accounting: {
  accountingEnabled?: boolean | null;
  accountingFailed: boolean;
}): boolean {
  // An explicit false holds even if the check also failed. Only a null or missing answer falls
  // back to `accountingFailed`, so installments are not offered while no answer and no failure is
  // known.
  return accounting.accountingEnabled ?? accounting.accountingFailed;
}

/** Returns the total price of each variant in the cart, as the service needs it to check eligibility. */
export function eligibilityLines(
  items: readonly { variantId: number; quantity: number }[],
  unitPriceOf: (variantId: number) => number | null | undefined,
): EligibilityLine[] {
  const amounts = new Map<number, number>();
  for (const { variantId, quantity } of items) {
    // A variant whose lines all have no quantity is left out of the result, while one without a
    // known price stays in with an amount of 0.
    if (quantity <= 0) continue;
    // Rounded for each line before adding. At a price of 100.4, lines of 1 and 2 pieces give 100
    // and 201, so the variant's amount is 301.
    const amount = Math.max(0, Math.round((unitPriceOf(variantId) ?? 0) * quantity));
    amounts.set(variantId, (amounts.get(variantId) ?? 0) + amount);
  }
  // A `Map` keeps insertion order, so variants come out in the order of their first counted line.
  return Array.from(amounts, ([variantId, amount]) => ({ variantId, amount }));
}

/** Returns why the sale cannot be saved as an installment sale yet, or null if it can. */
export function installmentSubmitProblem(sale: {
  customerId: CustomerId;
  loading: boolean;
  row: EligibilityRow | null | undefined;
  guarantees: GuaranteeEntries;
}): string | null {
  const { customerId, loading, row, guarantees } = sale;
  // The checks run from the most basic to the most detailed, and the first failure is the one
  // shown. Guarantees are therefore not asked for while the sale itself is refused.
  if (customerId == null) return "برای فروش اقساطی مشتری را انتخاب کنید";
  // `loading` matters only while there is no row. An existing row is judged even if a new check is
  // running.
  if (!row) return loading ? "در حال بررسی شرایط اقساط" : "یک طرح اقساط انتخاب کنید";
  const { eligible, reasons, requiredGuarantees } = row.evaluation;
  if (!eligible) return reasons[0] ?? "این طرح برای این سفارش مجاز نیست";
  for (const type of requiredGuarantees) {
    // The customer is passed on as the buyer, so that buyers cannot be their own guarantor.
    const problem = guaranteeDraftProblem(type, guarantees[type], customerId);
    if (problem) return problem;
  }
  return null;
}

/**
 * Paying more than required gives 0, and so does a shortfall of less than half a unit. With
 * 120,000 required and 100,000 given, 20,000 is missing.
 */
export function downPaymentShortfall(required: number, given: number): number {
  return Math.max(0, Math.round(required - given));
}

export function resolveInstallmentCount(
  terms: Pick<InstallmentTerms, "installmentCounts"> | null | undefined,
  chosen: number | null | undefined,
): number | null {
  const offered = terms?.installmentCounts ?? [];
  // A choice that is not offered is replaced by the first count without notice: 9 becomes 6 for
  // the counts 6 and 12. Null means that there are no terms or no counts.
  // `evaluateInstallmentTerms` does not replace such a count but refuses it.
  return offered.find((count) => count === chosen) ?? offered[0] ?? null;
}

/**
 * A missing preview gives an empty list. String dates pass through unchanged, and `Date` values
 * become ISO strings in UTC; an invalid `Date` would throw here.
 */
export function scheduleRows(preview: SchedulePreview | null | undefined): ScheduleRow[] {
  return (preview?.installments ?? []).map(({ seq, dueDate, amount }) => ({
    seq,
    dueDate: typeof dueDate === "string" ? dueDate : new Date(dueDate).toISOString(),
    amount,
  }));
}

/**
 * Both conditions must hold. A status outside this list is not collectable, whatever remains.
 */
export function isInstallmentCollectable(installment: { status: string; remaining: number }): boolean {
  return (
    ["PENDING", "DUE", "OVERDUE", "PARTIAL"].includes(installment.status) &&
    installment.remaining > INSTALLMENT_TOLERANCE
  );
}

/** Returns the amount that settles one installment, including its late fees. */
export function installmentCollectAmount(
  installment: { id: number | string; remaining: number },
  lateFees: readonly { installmentId: number | string | null; remaining: number }[] = [],
): number {
  // Negative fees are raised to 0 one by one, so that they cannot reduce the installment or
  // another fee. Ids are compared strictly: a fee for "1" does not match installment 1.
  const fees = lateFees
    .filter(({ installmentId }) => installmentId === installment.id)
    .reduce((sum, { remaining }) => sum + Math.max(0, remaining), 0);
  // Rounded once, after adding: 100.4 and a fee of 50 make 150.4, so 150 is collected.
  return Math.max(0, Math.round(installment.remaining + fees));
}
