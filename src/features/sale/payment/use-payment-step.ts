/*
 * Combines the cart in the sale store, the shared pricing, the exchange plan, the instalment plan
 * and the terminal checkout into one object for the payment screen. The payments are first settled
 * against the amount due; the instalment, debt and deposit states build on that settlement, and
 * the recording hook receives the results. Once the store holds a terminal workflow id, the sale
 * is frozen, and its problem and debt flags follow the terminal instead of the cart. Nothing is
 * recorded while rendering: the caller gets the functions of the recording and terminal hooks.
 */
import { useState } from "react";
import { useShallow } from "zustand/react/shallow";
import { calculatePaymentSettlement } from "@/domain/orders/calculator";
import { DEFAULT_DEPOSIT_DUE_DAYS, DEPOSIT_TOLERANCE, depositDueDayFromDays } from "@/domain/orders/deposit";
import { sumOfAmounts } from "@/domain/terminals/amounts";
import { tm } from "@/features/bank-terminals/kit/messages";
import { usePriceFormatter } from "@/money/price-formatter";
import { useAvailablePaymentMethods, usePaymentMethods } from "@/records/payment-methods/api";
import { Toast } from "@/ui/toast";
import type { ExchangeSettlement } from "../exchange/exchange-plan";
import { useSaleExchange } from "../exchange/use-sale-exchange";
import { useInstallmentSale } from "../installment/use-installment-sale";
import { useSharedSalePricing } from "../sale-pricing-context";
import { useSellFlowStore } from "../store";
import { useSaleBranch } from "../use-sale-branch";
import { branchProblem } from "./sale-checks";
import { debtOf, depositProblem } from "./sale-debt";
import { terminalSaleIntent } from "./terminal/sale-intent";
import { useOrderTerminalPayment } from "./terminal/use-order-terminal-payment";
import { useSaleRecording } from "./use-sale-recording";

export type PaymentStep = ReturnType<typeof usePaymentStep>;

/** The state and the actions of a sale's last step, in which the sale is paid and recorded. */
export function usePaymentStep({ isPaymentSheetOpen }: { isPaymentSheetOpen: boolean }) {
  // The selector builds a new object on each call, so `useShallow` compares its fields. Without
  // it, any change in the store would look like a change here.
  const sale = useSellFlowStore(
    useShallow((state) => ({
      items: state.items,
      payments: state.payments,
      customerId: state.customerId,
      exchange: state.exchange,
      orderChannel: state.orderChannel,
      shipping: state.shipping,
      depositDueDate: state.depositDueDate,
      isFrozen: state.terminalWorkflowId !== null,
    })),
  );
  const { payments, isFrozen } = sale;
  const branch = useSaleBranch();
  const pricing = useSharedSalePricing();
  const { businessCurrencyCode, formatPrice, moneyReady } = usePriceFormatter();
  const { methods } = useAvailablePaymentMethods();
  const { data: allMethods = [] } = usePaymentMethods();
  // While the price is being validated, the plan gets null, so that it cannot build on a total
  // that may still change.
  const exchangeState = useSaleExchange({ ...sale, cartTotal: pricing.isValidating ? null : pricing.total });
  const [exchangeSettlement, setExchangeSettlement] = useState<ExchangeSettlement | null>(null);

  // A missing plan and a negative difference both count as 0 due. With a difference of 300 and
  // payments of 100, the payments are settled against 300; with a difference of -200, against 0.
  // `sums.total` below keeps the sign.
  const exchangeDue = Math.max(0, exchangeState.plan?.view.difference ?? 0);
  const settlement = sale.exchange ? calculatePaymentSettlement(exchangeDue, payments) : pricing.settlement;
  const installment = useInstallmentSale({
    frozen: isFrozen,
    pricingReady: pricing.pricingState.status === "ready",
    total: pricing.total,
    paid: settlement.paidAmount,
    unitPriceOf: (variantId) => pricing.resolvedLines.get(variantId)?.unitPrice,
  });
  const debt = debtOf({ ...sale, settlement, isInstallment: installment.active });
  // A due date left in the store has no effect while the debt cannot be a deposit.
  const deposit = sale.depositDueDate !== null && debt.canBeDeposit ? depositProblem(sale) : null;

  const recording = useSaleRecording({
    branch,
    pricing,
    installment,
    exchange: exchangeState,
    settlement: exchangeSettlement,
    isWalkInCredit: debt.isWalkIn,
    deposit,
  });
  // The payments already entered in the cart go in as `initialCollected`. The checkout keeps them
  // apart from what the terminal collects, so `sums.paid` has to add the two.
  const terminal = useOrderTerminalPayment({
    branchId: branch.branchId,
    enabled: isPaymentSheetOpen,
    total: pricing.total,
    initialCollected: sumOfAmounts(payments.map(({ amount }) => String(amount))),
    currencyCode: businessCurrencyCode,
    // Throws instead of returning nothing, so no card payment can start from a sale without an
    // active branch or an accepted quote.
    createSaleIntent: () => {
      if (!branch.activeBranch || !pricing.acceptedQuote)
        throw new Error("قیمت نهایی آماده نیست؛ دوباره بررسی کنید");
      return terminalSaleIntent(pricing.acceptedQuote, branch.activeBranch.id, allMethods);
    },
    // Goes straight to the receipt without calling `record`. `showReceipt` waits before it
    // navigates, and nothing here depends on its end.
    onComplete: () => {
      Toast.hide();
      void recording.showReceipt();
    },
    // The service may have rejected the checkout because of an outdated price, so request the price again.
    onRelease: () => void pricing.requestPreview(),
  });

  const { checkout } = terminal;
  // The draft of a frozen sale may be lost, but its checkout still has the customer.
  const customerId = sale.customerId ?? checkout?.salePreview.customerId ?? null;
  /** Returns the first problem that prevents the sale from being recorded, or null. */
  const problem = (): string | null => {
    // The branch, price, instalment and exchange checks further down do not apply to a frozen
    // sale; only its checkout decides.
    if (isFrozen) {
      const isBeingClosed = terminal.busy && !terminal.paymentContext;
      if (checkout?.state === "REFUNDING") return tm.refundBegun;
      if (!terminal.canFinalize) return isBeingClosed ? null : tm.resultFirst;
      // A remainder up to the tolerance counts as paid. Anything above it needs a customer who can
      // owe it.
      const isOwedByNobody = customerId === null && terminal.remaining > DEPOSIT_TOLERANCE;
      return isOwedByNobody && checkout?.state === "OPEN" ? tm.restOrRefund : null;
    }
    if (!branch.activeBranch) return branchProblem(branch.branchState).text2;
    // The order sets the priority: the user sees only the first problem, and a later one appears
    // once the earlier ones are solved.
    return (
      pricing.pricingDisabledReason ??
      (moneyReady ? null : "در حال دریافت واحد پول فروشگاه") ??
      installment.problem ??
      deposit?.problem ??
      exchangeState.problemOf(payments, exchangeSettlement)
    );
  };

  /** The total, paid and remaining amounts. For a frozen sale, they come from its checkout once that is loaded. */
  const sums = checkout
    ? {
        total: Number(checkout.totalAmount),
        paid: sumOfAmounts([checkout.initialCollectedAmount, String(terminal.collected)]),
        remaining: terminal.remaining,
      }
    : {
        total: sale.exchange ? (exchangeState.plan?.view.difference ?? 0) : pricing.total,
        paid: settlement.paidAmount,
        remaining: Math.max(0, settlement.remainingAmount),
      };
  // Once its card payments are settled, a frozen sale can be recorded although it is not fully paid. The customer then
  // owes the rest.
  const isRestOwed = terminal.canFinalize && customerId !== null && sums.remaining > DEPOSIT_TOLERANCE;
  return {
    ...sale,
    branch,
    pricing,
    methods,
    currencyCode: businessCurrencyCode,
    formatPrice,
    installment,
    exchangeState,
    exchangeSettlement,
    setExchangeSettlement,
    debt: isFrozen
      ? { hasOpenTerms: isRestOwed, isWalkIn: false, canBeDeposit: false, isDepositToSend: false }
      : debt,
    deposit,
    // Choosing the deposit again keeps a date that is already set. Leaving it clears the date, so
    // the next choice starts from the default number of days.
    chooseDeposit: (isDeposit: boolean) => {
      const day = sale.depositDueDate ?? depositDueDayFromDays(DEFAULT_DEPOSIT_DUE_DAYS);
      useSellFlowStore.getState().setDepositDueDate(isDeposit ? day : null);
    },
    recording,
    terminal,
    isSaving: recording.isSaving || terminal.busy,
    problem: problem(),
    settlement,
    sums,
  };
}
