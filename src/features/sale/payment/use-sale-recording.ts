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

/** The bar shows its success for this long. */
const SUCCESS_MS = 450;

/** The payment step as the user sees it at the press. */
type PaymentStep = Pick<CheckedSale, "isWalkInCredit" | "deposit"> & {
  branch: ReturnType<typeof useSaleBranch>;
  pricing: ReturnType<typeof useSalePricing>;
  installment: InstallmentSaleState;
  exchange: ReturnType<typeof useSaleExchange>;
  settlement: ExchangeSettlement | null;
};

/** A deposit sale that the service refused, as it stood then. */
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

/** Checks the sale of the payment step, records it, and keeps what the service made of it. */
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

  /** Null when the sale cannot go on in its branch; the user knows why. */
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
    // Whoever has gone back meanwhile finds the cart empty, and must not sell it again.
    const { lastSale } = sale();
    if (lastSale) Toast.show({ type: "success", text1: titleOfSale(lastSale) });
  }

  /** For what this screen shows or asks: whoever has gone back meanwhile does not see it. */
  function tellIfLeft(text1: string, text2?: string) {
    if (!navigation.isFocused()) Toast.show({ type: "warning", text1, text2 });
  }

  function askForReason(message: string, refusedReason?: string) {
    // The sheet is open already and would look as if nothing had happened.
    if (refusedReason) Toast.show({ type: "error", text1: "با این دلیل هم ثبت نشد", text2: message });
    else tellIfLeft("فروش ثبت نشد", message);
    setCreditLimitMessage(message);
  }

  async function showNewPrice() {
    const { payments, customerId, exchange: origin } = sale();
    // A second press would make a debtor of who has paid what was asked.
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
    // The second of two presses must not agree to a price that nobody has read yet.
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

    // It is recorded: from here on nothing may fail, and the cart goes in the same step as its draft.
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
    // What an earlier attempt failed of must not stand over the receipt.
    Toast.hide();
    const { exchange: origin, items } = sale();
    const branchId = await confirmBranch();
    if (branchId === null) return;
    if (!origin) return recordSale(branchId, acceptedQuote, creditOverrideReason);
    // Whoever went on changing the cart meanwhile does not want this exchange any more.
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
    /** With a reason for a customer who may owe more than the limit. */
    record,
    showReceipt,
    isSaving: isSubmitting || isSaleUnderWay || exchange.isSubmitting,
    isRecorded,
    /** Set while the user is asked for such a reason. */
    creditLimitMessage,
    closeCreditLimit: () => setCreditLimitMessage(null),
    /** Why the service refused this very deposit sale. */
    refusalMessage: refusal && isRefusalOfNow ? refusal.message : null,
    clearRefusal: () => setRefusal(null),
    alreadyRecorded,
    /** The one before, of which no answer came, while the user is asked whether this cart is another. */
    earlierSale,
    closeEarlierSale: () => setEarlierSale({ ...earlierSale, isAsking: false }),
  };
}
