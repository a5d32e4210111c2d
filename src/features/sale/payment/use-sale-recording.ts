import AsyncStorage from "@react-native-async-storage/async-storage";
import { useQueryClient } from "@tanstack/react-query";
import { useNavigation, useRouter } from "expo-router";
import { useState } from "react";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import { isSalePriceChangedFailure } from "@/features/orders/price-changed";
import { referenceRateKeys } from "@/money/live-prices";
import {
  resolveDraftOperationalBranchId,
  resolveOperationalBranchState,
} from "@/records/branches/operational-branch";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { DOUBLE_TAP_MS } from "@/ui/use-double-tap-guard";
import { titleOfSale } from "../completed-sale";
import { returnDraftKeyFor } from "../draft";
import type { ExchangeSettlement } from "../exchange/exchange-plan";
import type { ExchangeOutcome, useSaleExchange } from "../exchange/use-sale-exchange";
import type { InstallmentSaleState } from "../installment/use-installment-sale";
import type { SalePricingQuote } from "../pricing-quote";
import type { Sale, SaleExchange } from "../sale";
import { useSellFlowStore } from "../store";
import { type SaleSubmitOutcome, useSaleSubmit } from "../submit";
import type { useSaleBranch } from "../use-sale-branch";
import { useSaleDraftClear } from "../use-sale-draft";
import type { useSalePricing } from "../use-sale-pricing";
import { branchProblem, type CheckedSale, type SaleProblem, saleProblem } from "./sale-checks";

/** How long the bottom bar shows that the sale is recorded, before the receipt opens. */
const SUCCESS_MS = 450;

/** What `useSaleRecording` needs from the payment step. */
type PaymentStep = Pick<CheckedSale, "isWalkInCredit" | "deposit"> & {
  branch: ReturnType<typeof useSaleBranch>;
  pricing: ReturnType<typeof useSalePricing>;
  installment: InstallmentSaleState;
  exchange: ReturnType<typeof useSaleExchange>;
  settlement: ExchangeSettlement | null;
};

/** A failed attempt to record a deposit sale, with the sale's payments, customer and due date at that time. */
type Refusal = { message: string } & Pick<Sale, "payments" | "customerId" | "depositDueDate">;
type AlreadyRecorded = Pick<
  Extract<SaleSubmitOutcome, { status: "already_recorded" }>,
  "message" | "recorded"
>;

const sale = () => useSellFlowStore.getState();

function tell({ type, ...texts }: SaleProblem) {
  if (type === "info") haptic.warning();
  else haptic.error();
  Toast.show({ type, ...texts });
}

/** Returns functions that check and record the sale of the payment step, and the outcome for the screen to show. */
export function useSaleRecording(step: PaymentStep) {
  const { branch, pricing, installment, exchange, settlement, deposit } = step;
  const client = useQueryClient();
  const router = useRouter();
  const navigation = useNavigation();
  const businessId = useBusinessId();
  const { methods } = useAvailablePaymentMethods();
  const { submit: submitSale, isSubmitting: isSaleUnderWay } = useSaleSubmit();
  const { clearDraft } = useSaleDraftClear();
  const [isRecorded, setIsRecorded] = useState(false);
  const [creditLimitMessage, setCreditLimitMessage] = useState<string | null>(null);
  const [refusal, setRefusal] = useState<Refusal | null>(null);
  const [alreadyRecorded, setAlreadyRecorded] = useState<AlreadyRecorded | null>(null);
  const [earlierSale, setEarlierSale] = useState({ isAsking: false, isRecorded: true });

  function check(): boolean {
    const { items, payments, depositDueDate, exchange: origin } = sale();
    const found = saleProblem({
      items,
      payments,
      depositDueDate,
      exchange: origin,
      branchState: branch.branchState,
      hasActiveBranch: branch.activeBranch !== null,
      pricing,
      isWalkInCredit: step.isWalkInCredit,
      deposit,
      installment,
    });
    if (found) tell(found);
    return found === null;
  }

  /**
   * Returns the branch id, or null if the sale cannot continue in its branch. The user is told why, except after a
   * business switch.
   */
  async function confirmBranch(): Promise<number | null> {
    const { data, isError } = await branch.refetchBranches();
    if (useBusinessStore.getState().currentBusinessId !== businessId) return null;
    const branches = data ?? (branch.branches.length > 0 ? branch.branches : undefined);
    const state = resolveOperationalBranchState(branches, isError);
    const currentBranchId = sale().branchId;
    const branchId =
      branches && state === "ready" ? resolveDraftOperationalBranchId({ branches, currentBranchId }) : null;
    if (branchId === null) {
      tell(branchProblem(state));
      return null;
    }
    if (branchId === currentBranchId) return branchId;
    sale().setBranchId(branchId);
    tell({
      type: "info",
      text1: "شعبه سفارش تغییر کرد",
      text2: "کالاها و پرداخت شعبه قبلی پاک شد؛ سفارش را دوباره بررسی کنید",
    });
    router.replace("/order");
    return null;
  }

  async function showReceipt() {
    setIsRecorded(true);
    await new Promise((resolve) => setTimeout(resolve, SUCCESS_MS));
    if (navigation.isFocused()) return router.replace("/order/done");
    // The user has left this screen and will find an empty cart. Without a toast, they might enter the sale again.
    const { lastSale } = sale();
    if (lastSale) Toast.show({ type: "success", text1: titleOfSale(lastSale) });
  }

  /** Shows a toast if the user has already left this screen, and so cannot see its message or question. */
  function tellIfLeft(text1: string, text2?: string) {
    if (!navigation.isFocused()) Toast.show({ type: "warning", text1, text2 });
  }

  function askForReason(message: string, refusedReason?: string) {
    // The sheet that asks for a reason is still open, so without a toast, nothing would seem to have happened.
    if (refusedReason) Toast.show({ type: "error", text1: "با این دلیل هم ثبت نشد", text2: message });
    else tellIfLeft("فروش ثبت نشد", message);
    setCreditLimitMessage(message);
  }

  async function showNewPrice() {
    const { payments, customerId, exchange: origin } = sale();
    // If the customer has paid the old price, the next attempt would record the difference as debt, so warn the seller.
    const isOnAccount = payments.length > 0 && customerId !== null && !installment.active && !deposit;
    const discount = origin ? "" : " یا تخفیف بدهید";
    Toast.show({
      type: "info",
      text1: "قیمت سفارش به‌روزرسانی شد",
      text2: isOnAccount
        ? `اگر چیزی مانده است، آن را بگیرید${discount}؛ وگرنه با ثبت دوباره به حساب مشتری می‌رود.`
        : "قیمت جدید را بررسی کنید و دوباره ثبت کنید",
    });
    void client.invalidateQueries({ queryKey: referenceRateKeys.all });
    await pricing.requestPreview();
    // Stay busy for the length of a double tap. Otherwise, its second tap could accept the new price before it is read.
    await new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP_MS));
  }

  async function recordExchange(origin: SaleExchange, creditOverrideReason?: string) {
    const { payments } = sale();
    const problem = exchange.problemOf(payments, settlement);
    if (problem) return tell({ type: "error", text1: "تعویض آماده نیست", text2: problem });
    let outcome: ExchangeOutcome;
    try {
      outcome = await exchange.submit(payments, settlement, creditOverrideReason);
    } catch (error) {
      if (isSalePriceChangedFailure(error)) {
        haptic.warning();
        return showNewPrice();
      }
      const reason = (error instanceof Error && error.message) || "دوباره تلاش کنید";
      return tell({ type: "error", text1: "تعویض ثبت نشد", text2: reason });
    }
    if (outcome.status === "credit_limit") {
      haptic.warning();
      return askForReason(outcome.message, creditOverrideReason);
    }

    // The exchange is recorded, so nothing may fail from here on. Empty the cart before waiting for the deletion of the
    // draft. Otherwise, the cart could be changed or sold in the meantime.
    setCreditLimitMessage(null);
    haptic.success();
    const { orderId, summary } = outcome;
    const cleared = clearDraft().catch(() => {});
    AsyncStorage.removeItem(returnDraftKeyFor(businessId, origin.originOrderId)).catch(() => {});
    if (sale().draftBusinessId === businessId)
      sale().completeSale({
        orderId,
        total: summary.saleTotal,
        count: pricing.lineCount,
        firstSale: false,
        exchange: summary,
      });
    await cleared;
    await showReceipt();
  }

  async function recordSale(
    branchId: number,
    acceptedPricing: SalePricingQuote,
    creditOverrideReason?: string,
  ) {
    setRefusal(null);
    setAlreadyRecorded(null);
    const { payments, customerId, depositDueDate } = sale();
    const { active, request, preview } = installment;
    const outcome = await submitSale({
      branchId,
      total: pricing.total,
      count: pricing.lineCount,
      paymentMethodType: methods.find(({ id }) => id === payments[0]?.paymentMethodId)?.type,
      entryMode: "catalog",
      acceptedPricing,
      installment: active && request && preview ? { request, preview } : undefined,
      creditOverrideReason,
      adjustments: pricing.adjustments,
      deposit: deposit && depositDueDate ? { dueDate: depositDueDate } : undefined,
    });
    if (outcome.status === "credit_limit") return askForReason(outcome.message, creditOverrideReason);
    if (outcome.status === "refused")
      return setRefusal({ message: outcome.message, payments, customerId, depositDueDate });

    setCreditLimitMessage(null);
    if (outcome.status === "created") await showReceipt();
    if (outcome.status === "already_recorded") {
      tellIfLeft(outcome.message);
      setAlreadyRecorded(outcome);
    }
    if (outcome.status === "recorded_before_change" || outcome.status === "perhaps_recorded") {
      const isRecorded = outcome.status === "recorded_before_change";
      tellIfLeft(
        isRecorded ? "فروش قبلی ثبت شده است" : "شاید فروش قبلی ثبت شده باشد",
        "سبد فعلی هنوز ثبت نشده است.",
      );
      setEarlierSale({ isAsking: true, isRecorded });
    }
    if (outcome.status === "stale_pricing")
      tell({
        type: "info",
        text1: "قیمت سفارش تغییر کرده است",
        text2: "پس از محاسبه دوباره، سفارش را مجددا ثبت کنید",
      });
    if (outcome.status === "price_changed") await showNewPrice();
  }

  const { submit: record, isSubmitting } = useSubmitOnce(async (creditOverrideReason?: string) => {
    const { acceptedQuote } = pricing;
    if (!check() || !acceptedQuote) return;
    // The error of an earlier attempt must not cover the receipt.
    Toast.hide();
    const { exchange: origin, items } = sale();
    const branchId = await confirmBranch();
    if (branchId === null) return;
    if (!origin) return recordSale(branchId, acceptedQuote, creditOverrideReason);
    // If the user changed the cart while the branch was being checked, they no longer want this exchange.
    if (sale().items === items) await recordExchange(origin, creditOverrideReason);
  });

  const isRefusalOfNow = useSellFlowStore(
    (now) =>
      now.payments === refusal?.payments &&
      now.customerId === refusal.customerId &&
      now.depositDueDate === refusal.depositDueDate,
  );
  return {
    check,
    /** Records the sale. With a reason, the sale may exceed the customer's credit limit. */
    record,
    showReceipt,
    isSaving: isSubmitting || isSaleUnderWay || exchange.isSubmitting,
    isRecorded,
    /** The service's message while the user is asked for a reason to exceed the credit limit, otherwise null. */
    creditLimitMessage,
    closeCreditLimit: () => setCreditLimitMessage(null),
    /** Why the deposit sale could not be recorded. Null once its payments, customer or due date have changed. */
    refusalMessage: refusal && isRefusalOfNow ? refusal.message : null,
    clearRefusal: () => setRefusal(null),
    alreadyRecorded,
    /** For the dialog that asks whether to record this cart separately, after an earlier submission got no reply. */
    earlierSale,
    closeEarlierSale: () => setEarlierSale({ ...earlierSale, isAsking: false }),
  };
}
