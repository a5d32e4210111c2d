/*
 * Decides whether a cart can be sold under a set of installment terms and previews the payment
 * schedule. `evaluateInstallmentTerms` first settles the figures (minimum and actual down payment,
 * count, financed amount, first due date), then runs the checks in a fixed order, and finally
 * calls `installmentSchedule`, whose failure becomes one more refusal. The verdict is read from
 * the collected reasons, so it has to be formed last. Amounts are rounded to whole units before
 * they are compared.
 */
import { installmentSchedule } from "../accounting/installments";
import { faNumber } from "../text/fa-number";
import {
  INSTALLMENT_TERMS_CHANNEL_LABELS,
  type InstallmentEvaluation,
  type InstallmentTerms,
  type InstallmentTermsChannel,
  type SchedulePreview,
} from "./installment";

const DAY_MS = 86_400_000;
/**
 * Used if the terms give no rounding, or one that rounds to 0.
 */
const DEFAULT_ROUNDING = 1000;

interface CartLine {
  productId: number;
  categoryIds: readonly number[];
}

export interface InstallmentTermsInput {
  terms: InstallmentTerms;
  cart: { total: number; lines: readonly CartLine[] };
  customer: { id: number | null; groupIds: readonly number[] };
  channel: InstallmentTermsChannel;
  /** Undefined means the minimum that the terms require, null means 0. */
  downPayment?: number | null;
  count?: number | null;
  today?: Date | string | null;
  /** The buyer's open installment debt before this sale. */
  outstanding: number;
}

/**
 * A numeric string also gives 0, because nothing is parsed here.
 */
function whole(value: unknown): number {
  return typeof value === "number" && Number.isFinite(value) ? Math.round(value) : 0;
}

const format = (value: number | null) => faNumber(value ?? 0);

/**
 * The larger of the percentage and the fixed amount applies, but never more than the sale. For
 * 1005 at 10 percent, 100.5 is rounded up to 101; a fixed 150 would win over it, and a fixed 5000
 * on a sale of 3000 is cut to 3000.
 */
export function installmentMinDownPayment(
  terms: Pick<InstallmentTerms, "minDownPaymentPercent" | "minDownPaymentAmount">,
  saleAmount: number,
): number {
  const base = whole(saleAmount);
  const byPercent = Math.ceil((base * (terms.minDownPaymentPercent ?? 0)) / 100);
  return Math.max(0, Math.min(base, Math.max(byPercent, whole(terms.minDownPaymentAmount))));
}

/** Checks a sale against the terms. `reasons` lists everything that makes it ineligible, not only the first reason. */
export function evaluateInstallmentTerms(input: InstallmentTermsInput): InstallmentEvaluation {
  const { terms, cart, customer, channel } = input;
  const sale = whole(cart.total);
  const minDownPayment = installmentMinDownPayment(terms, sale);
  const downPayment = input.downPayment === undefined ? minDownPayment : whole(input.downPayment);
  // Null remains only if nothing was chosen and the terms offer no counts. A count that is not
  // offered is kept here and refused below.
  const count = input.count ?? terms.installmentCounts[0] ?? null;
  const financedAmount = Math.max(0, sale - downPayment);
  // Adds days of exactly 24 hours, so the time of day of the sale is kept. A sale on "2024-01-01"
  // with 30 days falls due on 2024-01-31 at midnight UTC.
  const firstDueDate = new Date(dayOfSale(input.today) + terms.firstDueAfterDays * DAY_MS);
  const outstanding = whole(input.outstanding);
  const { minOrderAmount, maxOrderAmount, maxOutstandingPerCustomer: cap } = terms;
  const ineligibleProductIds = [
    ...new Set(cart.lines.filter((line) => !isFinanced(line, terms)).map(({ productId }) => productId)),
  ];

  const codes: string[] = [];
  const reasons: string[] = [];
  // Pushes to both lists together, so `codes[i]` belongs to `reasons[i]`. The order of the calls
  // matters, since `installmentSubmitProblem` shows the first reason only.
  const refuseWhen = (refused: boolean, code: string, reason: () => string) => {
    if (!refused) return;
    codes.push(code);
    reasons.push(reason());
  };

  refuseWhen(
    !terms.active || Boolean(terms.archivedAt),
    "TERMS_INACTIVE",
    () => `طرح اقساط «${terms.name}» فعال نیست.`,
  );
  refuseWhen(
    !terms.channels.includes(channel),
    "CHANNEL",
    () => `طرح «${terms.name}» در ${INSTALLMENT_TERMS_CHANNEL_LABELS[channel]} ارائه نمی‌شود.`,
  );
  refuseWhen(customer.id == null, "CUSTOMER_REQUIRED", () => "برای خرید اقساطی باید مشتری سفارش مشخص باشد.");
  // A missing customer is already refused above, so the group is checked only for a known one.
  refuseWhen(
    customer.id != null &&
      terms.eligibleCustomerGroupIds.length > 0 &&
      !overlaps(customer.groupIds, terms.eligibleCustomerGroupIds),
    "CUSTOMER_GROUP",
    () => "این مشتری عضو گروه‌های مشتری مجاز این طرح نیست.",
  );
  refuseWhen(
    minOrderAmount !== null && sale < minOrderAmount,
    "ORDER_BELOW_MIN",
    () => `مبلغ سفارش (${format(sale)}) کمتر از حداقل این طرح (${format(minOrderAmount)}) است.`,
  );
  refuseWhen(
    maxOrderAmount !== null && sale > maxOrderAmount,
    "ORDER_ABOVE_MAX",
    () => `مبلغ سفارش (${format(sale)}) بیشتر از سقف این طرح (${format(maxOrderAmount)}) است.`,
  );
  refuseWhen(
    ineligibleProductIds.length > 0,
    "PRODUCTS",
    () => `${format(ineligibleProductIds.length)} کالا از این سبد مشمول طرح «${terms.name}» نیست.`,
  );
  refuseWhen(
    downPayment < minDownPayment,
    "DOWN_PAYMENT_LOW",
    () => `پیش‌پرداخت باید دست‌کم ${format(minDownPayment)} باشد (اکنون ${format(downPayment)}).`,
  );
  // A fixed minimum above the sale is cut to the sale, so paying it passes the check above and is
  // refused here. An empty sale is exempt.
  refuseWhen(
    sale > 0 && downPayment >= sale,
    "DOWN_PAYMENT_FULL",
    () => "پیش‌پرداخت برابر کل مبلغ است؛ چیزی برای قسط‌بندی نمی‌ماند.",
  );
  refuseWhen(count === null || !terms.installmentCounts.includes(count), "COUNT", () =>
    terms.installmentCounts.length > 0
      ? `تعداد اقساط باید یکی از ${terms.installmentCounts.map(format).join("، ")} باشد.`
      : "برای این طرح تعداد قسطی تعریف نشده است.",
  );
  // Only the financed part counts, without profit, and reaching the cap exactly is allowed. With
  // 500,000 open and 1,080,000 financed, the sum of 1,580,000 exceeds a cap of 1,500,000.
  refuseWhen(
    cap !== null && outstanding + financedAmount > cap,
    "OUTSTANDING_CAP",
    () =>
      `بدهی اقساطی باز مشتری ${format(outstanding)} است؛ با این خرید از سقف ${format(cap)} این طرح بیشتر می‌شود.`,
  );

  let schedulePreview: SchedulePreview | null = null;
  // The schedule is attempted even if a check above has refused the sale, so a refused result can
  // still carry a preview.
  if (count !== null && count >= 1 && financedAmount > 0) {
    try {
      schedulePreview = installmentSchedule({
        saleAmount: sale,
        downPayment,
        profitType: terms.profitType,
        profitValue: terms.profitType === "NONE" ? undefined : terms.profitValue,
        count,
        intervalUnit: terms.intervalUnit,
        intervalValue: terms.intervalValue,
        firstDueDate,
        rounding: whole(terms.rounding) || DEFAULT_ROUNDING,
      });
    } catch (error) {
      refuseWhen(true, "SCHEDULE", () => (error instanceof Error ? error.message : "جدول اقساط ساخته نشد."));
    }
  }

  return {
    eligible: reasons.length === 0,
    reasons,
    codes,
    minDownPayment,
    downPayment,
    count,
    financedAmount,
    firstDueDate: firstDueDate.toISOString(),
    ineligibleProductIds,
    requiredGuarantees: [...terms.requiredGuarantees],
    schedulePreview,
  };
}

/**
 * Returns a time in milliseconds, not the start of a day. Null is turned into NaN because `new
 * Date(null)` would mean 1970; missing and unreadable dates both fall back to the current time.
 */
function dayOfSale(today: Date | string | null | undefined): number {
  const time = new Date(today ?? Number.NaN).getTime();
  return Number.isNaN(time) ? Date.now() : time;
}

function overlaps(ids: readonly number[], others: readonly number[]): boolean {
  return ids.some((id) => others.includes(id));
}

/** An exclusion wins over an inclusion. */
function isFinanced({ productId, categoryIds }: CartLine, terms: InstallmentTerms): boolean {
  if (terms.excludedProductIds.includes(productId) || overlaps(categoryIds, terms.excludedCategoryIds))
    return false;
  // Two empty lists admit all products. Once either has an entry, a match in one of them is
  // enough.
  const isOpenToAll = terms.eligibleProductIds.length === 0 && terms.eligibleCategoryIds.length === 0;
  return (
    isOpenToAll ||
    terms.eligibleProductIds.includes(productId) ||
    overlaps(categoryIds, terms.eligibleCategoryIds)
  );
}
