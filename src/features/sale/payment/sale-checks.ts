/*
 * Decides whether a sale may be sent and, if not, which single message the user sees.
 * `saleProblem` checks the branch, then the cart and its final prices, then payments and
 * adjustments, and last the credit, deposit and installment terms. The functions only read their
 * arguments and change nothing, so they can be called as often as needed.
 */
import { DEFAULT_PAYMENT_TOLERANCE } from "@/domain/orders/calculator";
import type { OperationalBranchState } from "@/records/branches/operational-branch";
import type { InstallmentSaleState } from "../installment/use-installment-sale";
import type { Sale } from "../sale";
import type { useSalePricing } from "../use-sale-pricing";

/** A message for the user. "info": nothing is wrong, but the user must wait or review the sale, and then try again. */
export type SaleProblem = { type: "error" | "info"; text1: string; text2: string };

const problem = (text1: string, text2: string): SaleProblem => ({ type: "error", text1, text2 });

/**
 * Limited to the fields that the checks read, so a test can build a sale by hand.
 */
export type CheckedSale = Pick<Sale, "items" | "payments" | "exchange" | "depositDueDate"> & {
  branchState: OperationalBranchState;
  hasActiveBranch: boolean;
  pricing: Pick<
    ReturnType<typeof useSalePricing>,
    "pricingState" | "resolvedLines" | "adjustments" | "total"
  >;
  /** The sale is not fully paid, and no customer is selected who could owe the rest. */
  isWalkInCredit: boolean;
  /** Null unless this is a deposit sale. `problem` is null if the deposit is valid. */
  deposit: { problem: string | null } | null;
  installment: Pick<InstallmentSaleState, "active" | "problem" | "request">;
};

/** Returns the first problem that prevents the sale from being sent, or null. */
export function saleProblem(sale: CheckedSale): SaleProblem | null {
  if (sale.branchState !== "ready" || !sale.hasActiveBranch) return branchProblem(sale.branchState);
  // `??` stops at the first problem. The cart comes first because the total and the adjustments
  // are only worth judging once the price state is ready.
  return cartProblem(sale) ?? moneyProblem(sale) ?? termsProblem(sale);
}

/**
 * `ready` needs a text too, because the branches may have loaded while none of them is active.
 */
const BRANCH_TEXTS: Record<OperationalBranchState, string> = {
  ready: "شعبه سفارش را در مرحله کالاها مشخص کنید",
  error: "شعبه سفارش را در مرحله کالاها مشخص کنید",
  empty: "ابتدا یک شعبه ایجاد کنید",
  loading: "تا پایان دریافت شعبه‌ها صبر کنید",
};

export const branchProblem = (state: OperationalBranchState): SaleProblem =>
  problem(state === "error" ? "دریافت شعبه‌ها ناموفق بود" : "شعبه آماده نیست", BRANCH_TEXTS[state]);

/**
 * NaN already fails the comparison, but Infinity would pass without `isFinite`.
 */
const isPositive = (amount: number) => Number.isFinite(amount) && amount > 0;

/**
 * Lines with quantity 0 do not count as sold. A price the seller still has to type is reported
 * before the pending state, because waiting would not solve it.
 */
function cartProblem({ items, pricing }: CheckedSale): SaleProblem | null {
  const sold = items.filter(({ quantity }) => quantity > 0);
  if (sold.length === 0) return problem("سفارش خالی است", "ابتدا کالایی اضافه کنید");
  const unpriced = sold.find(({ priceEdited, unitPrice }) => priceEdited && !isPositive(unitPrice));
  if (unpriced) return problem("قیمت وارد نشده", `قیمت «${unpriced.name}» را وارد کنید`);

  const { status } = pricing.pricingState;
  if (status === "pending")
    return {
      type: "info",
      text1: "در حال محاسبه قیمت نهایی",
      text2: "یک لحظه صبر کنید و دوباره ثبت کنید",
    };
  if (status !== "ready")
    return problem("قیمت نهایی محاسبه نشد", "در بخش «قیمت نهایی» روی «بررسی دوباره قیمت‌ها» بزنید");
  // Looks at the final price, not the one in the cart. A product missing from `resolvedLines`
  // counts as 0 and is reported too.
  const free = sold.find(
    ({ variantId }) => !isPositive(pricing.resolvedLines.get(variantId)?.unitPrice ?? 0),
  );
  return free ? problem("قیمت نهایی نامعتبر است", `قیمت «${free.name}» را دوباره بررسی کنید`) : null;
}

function moneyProblem({ payments, exchange, pricing }: CheckedSale): SaleProblem | null {
  if (payments.some(({ paymentMethodId, amount }) => paymentMethodId <= 0 || !isPositive(amount)))
    return problem("پرداخت نامعتبر", "اطلاعات پرداخت را بررسی کنید");
  // An exchange is judged by its payments alone, so its total may be negative here.
  if (exchange) return null;
  // A percentage of 100 passes and 100.5 does not. A fixed amount has no upper limit here; if it
  // is too large, the check of the total below catches it.
  const wrong = pricing.adjustments.find(
    ({ mode, value }) => value <= 0 || (mode === "PERCENT" && value > 100),
  );
  if (wrong) {
    const what = wrong.mode === "PERCENT" ? "درصد" : "مبلغ";
    return problem(`${what} «${wrong.name}» درست نیست`, "آن را وارد کنید یا ردیف را حذف کنید");
  }
  // A total slightly below zero, within the tolerance, is accepted as a rounding difference.
  return pricing.total < -DEFAULT_PAYMENT_TOLERANCE
    ? problem("جمع کسورات از مبلغ فروش بیشتر است", "مبلغ کسر را کم کنید یا ردیف را حذف کنید")
    : null;
}

function termsProblem(sale: CheckedSale): SaleProblem | null {
  const { installment, deposit } = sale;
  if (installment.active && sale.payments.some(({ fromCredit }) => fromCredit))
    return problem(
      "اعتبار مشتری در فروش اقساطی خرج نمی‌شود",
      "ردیف «پرداخت از اعتبار مشتری» را حذف کنید و پیش‌پرداخت را با روش دیگری بگیرید",
    );
  if (sale.isWalkInCredit)
    return problem("فروش نسیه بدون مشتری ثبت نمی‌شود", "مشتری را انتخاب کنید یا کل مبلغ را دریافت کنید");
  // Without a due date, the sale would be recorded as an ordinary one, and its unpaid part as customer debt.
  const depositProblem =
    deposit && (deposit.problem ?? (sale.depositDueDate ? null : "موعد تسویه را انتخاب کنید."));
  if (depositProblem) return problem("فروش بیعانه‌ای آماده نیست", depositProblem);
  // An active plan needs a request as well as no problem. If only the request is missing, the
  // general text is shown.
  return installment.active && (installment.problem || !installment.request)
    ? problem("فروش اقساطی آماده نیست", installment.problem ?? "طرح اقساط را بررسی کنید")
    : null;
}
