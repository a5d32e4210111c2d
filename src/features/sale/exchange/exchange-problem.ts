import { maxAmount } from "@/domain/money/amount";
import type { CurrencyUnit } from "@/domain/money/currency";
import type { PaymentMethod } from "@/records/payment-methods/api";
import type { CartLine, SaleExchange, SalePayment } from "../sale";
import { paymentLineMethodOf, toMinor } from "./exchange-documents";
import { type ExchangePlan, type ExchangeSettlement, moneyInRows } from "./exchange-plan";

const PENDING = "در حال محاسبهٔ تعویض";

type ExchangeState = {
  exchange: SaleExchange;
  /**
   * The exchange was sent but got no reply. The payments are then not checked against newly calculated amounts, which
   * would be wrong if the exchange was recorded.
   */
  isSent: boolean;
  items: readonly Pick<CartLine, "quantity" | "priceEdited">[];
  customerId: number | null;
  plan: ExchangePlan | null;
  planError: string | null;
  unit: CurrencyUnit | null;
  /** Undefined until the list has loaded. */
  methods: readonly PaymentMethod[] | undefined;
  payments: readonly SalePayment[];
  settlement: ExchangeSettlement | null;
};

/** Returns the first problem that prevents the exchange from being recorded, or null. */
export function exchangeProblem(state: ExchangeState): string | null {
  const { exchange, isSent, customerId, plan, planError, unit, methods, payments } = state;
  const cart = state.items.filter(({ quantity }) => quantity > 0);
  if (cart.length === 0) return "کالای جایگزین را اضافه کنید.";
  if (cart.some(({ priceEdited }) => priceEdited))
    return "در تعویض قیمت دستی پذیرفته نیست؛ قیمت کالاها از فهرست قیمت فروشگاه است.";
  const sums = plan && unit && methods ? { plan, unit, methods } : null;
  if (!sums && !isSent) return planError ?? PENDING;
  if (customerId !== exchange.customerId) return "مشتری تعویض باید همان مشتری فاکتور اصلی باشد.";
  if (payments.some(({ fromCredit }) => fromCredit)) return "در تعویض از اعتبار مشتری پرداخت نمی‌شود.";
  return sums && !isSent ? moneyProblem(state, sums) : null;
}

type Sums = { plan: ExchangePlan; unit: CurrencyUnit; methods: readonly PaymentMethod[] };

function moneyProblem(
  { exchange, payments, settlement }: ExchangeState,
  { plan: { difference }, unit, methods }: Sums,
): string | null {
  const isWalkIn = exchange.customerId === null;
  const paid = payments.reduce((sum, { amount }) => sum + toMinor(amount, unit.precision), 0n);
  if (isWalkIn && difference > 0n && paid < difference)
    return "مشتری متفرقه باید مابه‌التفاوت را کامل بپردازد.";
  if (difference < 0n) {
    if (!settlement) return "تکلیف مابه‌التفاوت را مشخص کنید.";
    if (isWalkIn && settlement.mode === "credit")
      return "برای مشتری متفرقه اعتبار نگه داشته نمی‌شود؛ وجه را برگردانید.";
  }

  const methodOf = (id: number) => methods.find((method) => method.id === id);
  for (const id of methodsInvolved(difference, payments, settlement)) {
    const problem = methodProblem(methodOf(id));
    if (problem) return problem;
  }
  // Check the payments even if nothing is due any more, because a card payment or transfer that was already received
  // must not be ignored.
  return moneyInRows(payments, maxAmount(difference, 0n), unit, methodOf)
    ? null
    : "پرداخت کارت یا حواله از مابه‌التفاوت بیشتر است؛ مبلغ آن را درست کنید.";
}

function methodsInvolved(
  difference: bigint,
  payments: readonly SalePayment[],
  settlement: ExchangeSettlement | null,
): number[] {
  if (difference > 0n) return payments.map(({ paymentMethodId }) => paymentMethodId);
  return difference < 0n && settlement?.mode === "refund" ? [settlement.paymentMethodId] : [];
}

function methodProblem(method: PaymentMethod | undefined): string | null {
  if (!method || !paymentLineMethodOf(method.type)) return "این روش پرداخت در تعویض پذیرفته نیست.";
  return method.moneyAccount
    ? null
    : `برای «${method.name}» در پنل وب حساب وجه تعیین کنید، یا مرجوعی و فروش را جدا ثبت کنید.`;
}
