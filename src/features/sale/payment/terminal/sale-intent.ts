import { buildOrderCreatePayload } from "@/domain/orders/create-payload";
import { CUSTOMER_CREDIT_PAYMENT_TYPE } from "@/domain/orders/deposit";
import type { PaymentMethod } from "@/records/payment-methods/api";
import { snapshotSaleForTerminal } from "../../order-input";
import type { SalePricingQuote } from "../../pricing-quote";
import { useSellFlowStore } from "../../store";

/** Of the submission without an answer that the seller was last told of. */
let toldKey: string | undefined;

/** The order that the service records once the card is paid: the same one that a cash sale would post. */
export function terminalSaleIntent(
  quote: SalePricingQuote,
  branchId: number,
  methods: readonly PaymentMethod[],
): object {
  const { unanswered } = useSellFlowStore.getState();
  if (unanswered && unanswered.commandKey !== toldKey) {
    // A checkout has a key of its own, so only the seller can tell; once asked, they may go on.
    toldKey = unanswered.commandKey;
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

/** Under any other method the service would book the customer's credit as money that came in. */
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
