import { useFocusEffect, useRouter } from "expo-router";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { useCallback, useEffectEvent, useRef, useState } from "react";
import { BackHandler, View } from "react-native";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { OrderStickyBar } from "@/money/order-sticky-bar";
import { OperationalBranchNotice } from "@/records/branches/operational-branch-notice";
import { AlertLine } from "@/ui/alert-line";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { KeyboardAwareScrollView } from "@/ui/keyboard";
import { EmptyState } from "@/ui/list/empty-state";
import { useBlockParentSwipeBack } from "@/ui/use-block-parent-swipe-back";
import { useSafeBack } from "@/ui/use-safe-back";
import { StepProgress } from "../kit/step-progress";
import { SaleRateNotice } from "../products/sale-rate-notice";
import { PaymentCards } from "./cards/payment-cards";
import { type OpenSheet, PaymentSheets } from "./payment-sheets";
import { RecordedBar } from "./recorded-bar";
import { useMissingGoods } from "./use-missing-goods";
import { type PaymentStep, usePaymentStep } from "./use-payment-step";

/** The last step of a sale: the user chooses how it is paid, and records it. */
export function OrderPaymentScreen() {
  const router = useRouter();
  const goBack = useSafeBack("/order/customer");
  const [sheet, setSheet] = useState<OpenSheet>(null);
  const [isAskingOverpaid, setIsAskingOverpaid] = useState(false);
  const [barHeight, setBarHeight] = useState(0);
  const now = usePaymentStep({ isPaymentSheetOpen: sheet?.name === "payment" });
  const { recording, terminal, isFrozen, isSaving } = now;
  useBlockParentSwipeBack(isFrozen);
  const isEmpty = now.items.length === 0 && !isFrozen;
  // Recording a sale empties the cart. Recording an exchange also changes its totals, because the exchanged products
  // then count as already returned. Keep showing the old values until the receipt opens.
  const isKept = (isEmpty || now.exchange !== null) && (isSaving || recording.isRecorded);
  const step = { ...useKept(now, isKept), isSaving };
  // Recording the sale lowers the stock, and the products just sold would then seem to be missing. So do not update
  // the warning while saving.
  const missingGoods = useKept(useMissingGoods(now), isSaving);
  const { pricing, branch, sums } = step;

  const leave = () => {
    // The earlier steps cannot be opened while the sale is frozen for a card terminal or being recorded, so go to the
    // dashboard instead.
    if (isFrozen || isSaving) router.dismissTo("/(tabs)/dashboard");
    else goBack();
  };
  const pressBack = useEffectEvent(() => {
    if (!terminal.busy && !isFrozen) return false;
    // Stay while a terminal operation is running, because a remounted screen could no longer cancel the card payment.
    if (!terminal.busy) leave();
    return true;
  });
  useFocusEffect(
    useCallback(() => {
      const back = BackHandler.addEventListener("hardwareBackPress", () => pressBack());
      return () => back.remove();
    }, []),
  );

  const submit = () => {
    if (isFrozen) return void terminal.finalize();
    if (now.exchange || !now.settlement.isOverpaid) return void recording.record();
    if (recording.check()) setIsAskingOverpaid(true);
  };
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title="پرداخت"
        rightAction={<HeaderBackButton disabled={terminal.busy} onPress={leave} />}
      />
      <View className="gap-3 px-4 py-3">
        <StepProgress step={3} />
        {branch.activeBranch ? null : (
          <OperationalBranchNotice
            state={branch.branchState === "ready" ? "selection" : branch.branchState}
            onRetry={() => void branch.refetchBranches()}
            onCreateBranch={() => router.push("/branch")}
            onSelectBranch={() => router.dismissTo("/order")}
          />
        )}
        <SaleRateNotice />
      </View>
      <KeyboardAwareScrollView
        bottomOffset={barHeight + 24}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: barHeight + 16, gap: 20 }}
      >
        {missingGoods ? <AlertLine text={missingGoods} /> : null}
        {step.items.length > 0 || isFrozen ? (
          <PaymentCards step={step} onOpen={setSheet} onSelectCustomer={goBack} />
        ) : (
          <EmptyState
            icon={ShoppingCart}
            title="سبد خالی است"
            message="برای فروش بعدی کالاها را انتخاب کنید."
            actionLabel="انتخاب کالا"
            onAction={() => router.dismissTo("/order")}
          />
        )}
      </KeyboardAwareScrollView>
      {recording.alreadyRecorded ? (
        <RecordedBar {...recording.alreadyRecorded} />
      ) : (
        <OrderStickyBar
          label={labelOf(step)}
          itemCount={lineCountOf(step)}
          discountTotal={pricing.discountTotal}
          total={sums.total}
          formatPrice={step.formatPrice}
          disabledReason={recording.isRecorded ? null : step.problem}
          isSaving={isSaving}
          isSuccess={recording.isRecorded}
          onSubmit={submit}
          onMeasure={setBarHeight}
        />
      )}
      <PaymentSheets
        step={now}
        sheet={sheet}
        onClose={() => setSheet(null)}
        isAskingOverpaid={isAskingOverpaid}
        onAnswerOverpaid={() => setIsAskingOverpaid(false)}
      />
    </View>
  );
}

/** Returns `value`. While `isKept` is true, keeps returning the last `value` from before. */
function useKept<T>(value: T, isKept: boolean): T {
  const kept = useRef(value);
  if (!isKept) kept.current = value;
  return kept.current;
}

function labelOf({ exchange, installment, deposit, debt }: PaymentStep): string {
  if (exchange) return "ثبت تعویض";
  if (installment.active) return INSTALLMENT_SALE_LABELS.saveAsInstallment;
  if (deposit) return "ثبت بیعانه";
  return debt.hasOpenTerms ? "ثبت نسیه" : "ثبت سفارش";
}

const lineCountOf = ({ terminal, pricing }: PaymentStep) =>
  terminal.checkout?.salePreview.items.length ?? pricing.lineCount;
