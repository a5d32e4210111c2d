import { buildOrderCreatePayload } from "@/domain/orders/create-payload";
import { CUSTOMER_CREDIT_PAYMENT_TYPE } from "@/domain/orders/deposit";
import type { PaymentMethod } from "@/records/payment-methods/api";
import { snapshotSaleForTerminal } from "../../order-input";
import type { SalePricingQuote } from "../../pricing-quote";
import { useSellFlowStore } from "../../store";

/** Idempotency key of the unanswered submission that the seller was last warned about. */
let warnedKey: string | undefined;

/**
 * Returns the request body of the order that the service records after the card payment. Unlike the body for a sale
 * without a card terminal, it includes payments from the customer's credit.
 */
export function terminalSaleIntent(
  quote: SalePricingQuote,
  branchId: number,
  methods: readonly PaymentMethod[],
): object {
  const { unanswered } = useSellFlowStore.getState();
  if (unanswered && unanswered.commandKey !== warnedKey) {
    // A checkout has its own idempotency key, so only the seller can detect a duplicate sale. Warn only the first time.
    warnedKey = unanswered.commandKey;
    throw new Error(
      "ثبت قبلی این فروش بی‌پاسخ مانده است. اگر آن را در «سفارشات» نمی‌بینید، دوباره به کارتخوان بفرستید.",
    );
  }
  const { manualDiscountType, manualDiscountValue, payments, ...order } = snapshotSaleForTerminal(
    quote,
    branchId,
  );
  const body = buildOrderCreatePayload({
    ...order,
    manualDiscount: { type: manualDiscountType, value: manualDiscountValue },
    payments: withCreditMethod(payments ?? [], methods),
  });
  return JSON.parse(JSON.stringify(body));
}

/** Sets the customer-credit method on payments from credit, which would otherwise be recorded as money received. */
function withCreditMethod<Row>(payments: readonly Row[], methods: readonly PaymentMethod[]) {
  const rows = useSellFlowStore.getState().payments;
  if (!rows.some(({ fromCredit }) => fromCredit)) return payments;
  const creditMethod = methods.find(({ type }) => type === CUSTOMER_CREDIT_PAYMENT_TYPE);
  if (!creditMethod)
    throw new Error(
      "این فروشگاه روش پرداخت «اعتبار مشتری» ندارد؛ برای پرداخت با کارتخوان، ردیف «پرداخت از اعتبار مشتری» را حذف کنید.",
    );
  return payments.map((payment, index) =>
    rows[index].fromCredit ? { ...payment, paymentMethodId: creditMethod.id } : payment,
  );
}
