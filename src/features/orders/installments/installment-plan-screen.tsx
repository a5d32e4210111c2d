/*
 * Shows an installment contract from the plan id in the route and lets the user collect its
 * installments. The screen owns the query, the selected installment and the open state of the
 * collect sheet; the plan view below only reports which row was tapped. Both the list and the
 * sheet read the same plan, so fresh data reaches both. The sheet is rendered beside the list, not
 * inside it, and so depends on there being a plan and not on which state the list area shows.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { useState } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import { isRefusedForReason } from "@/core/http/reply";
import { installmentCollectAmount, isInstallmentCollectable } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { haptic } from "@/ui/haptic";
import { ListLoading, ListNotice, type ListRefresh, useListRefresh } from "@/ui/list/list-states";
import { Text } from "@/ui/text";
import { MoneyScreenHeader } from "../money-screen-header";
import { type InstallmentPlan, type InstallmentPlanItem, useInstallmentPlan } from "./api";
import { InstallmentCollectSheet } from "./installment-collect-sheet";
import { InstallmentRow } from "./installment-row";
import { PlanSummary } from "./plan-summary";

/** One installment contract: its amounts, what has been paid, and when each installment is due. */
export function InstallmentPlanScreen() {
  const { planId } = useLocalSearchParams<{ planId: string }>();
  const { data: plan, isLoading, error, refetch } = useInstallmentPlan(planId);
  const refresh = useListRefresh(refetch);
  // Keeps the id and not the installment itself, so that the sheet looks up the current row after
  // each refetch instead of holding on to old amounts.
  const [selectedId, setSelectedId] = useState<InstallmentPlanItem["id"] | null>(null);
  // Separate from the selection: closing the sheet clears only this flag, so the sheet keeps its
  // installment and doesn't go blank as it closes.
  const [isCollecting, setIsCollecting] = useState(false);
  // The order of the cases matters. Loading comes first; then a refusal hides the contract even if
  // a plan is still held; any other error leaves a held plan on screen. With no plan, the notice
  // shows the error's message, or says that the contract wasn't found if there is no error.
  return (
    <View className="flex-1 bg-background">
      <MoneyScreenHeader
        title={plan ? `قرارداد اقساطی ${faNumber(plan.number)}` : "قرارداد اقساطی"}
        summary={plan && `${plan.party.displayName} · ${plan.statusLabel}`}
      />
      {isLoading ? (
        <ListLoading text="در حال بارگذاری..." />
      ) : isRefusedForReason(error) || !plan ? (
        <ListNotice
          icon={CircleAlert}
          tone="danger"
          title={error ? getUserFacingErrorMessage(error) : "قرارداد اقساطی پیدا نشد."}
          refreshLabel="تلاش دوباره"
          refresh={refresh}
        />
      ) : (
        <Plan
          plan={plan}
          refresh={refresh}
          onCollect={(id) => {
            haptic.impact();
            // The selection and the open flag are set in the same handler, so React renders them
            // together and the sheet opens with the tapped installment.
            setSelectedId(id);
            setIsCollecting(true);
          }}
        />
      )}
      {plan ? (
        // Stays mounted if refetching the plan fails, so that a collection can be retried.
        <CollectSheet
          plan={plan}
          selectedId={selectedId}
          isOpen={isCollecting}
          onOpenChange={setIsCollecting}
        />
      ) : null}
    </View>
  );
}

type PlanProps = {
  plan: InstallmentPlan;
  refresh: ListRefresh;
  /**
   * Gets the id of the tapped row; opening the sheet is left to the screen.
   */
  onCollect: (id: InstallmentPlanItem["id"]) => void;
};

function Plan({ plan, refresh, onCollect }: PlanProps) {
  const router = useRouter();
  // Added to the base padding of 16, so the last row can scroll clear of the system area: an inset
  // of 34 gives 50.
  const bottomInset = useSafeAreaInsets().bottom;
  const { formatPrice } = usePriceFormatter();
  const { can, unknown } = usePermissions();
  // In any other status no row offers collection, whatever the permissions are.
  const isOpenForCollection = ["ACTIVE", "DEFAULTED"].includes(plan.status);
  // While `unknown` is true, the action is offered without asking `can`; the permission decides
  // only after that.
  const mayCollect = isOpenForCollection && (unknown || can("payments.record"));
  // An installment may be paid without its late fee, which is still owed then.
  const isOwed = (one: InstallmentPlanItem) =>
    isInstallmentCollectable(one) || installmentCollectAmount({ ...one, remaining: 0 }, plan.lateFees) > 0;
  // In `isOwed`, setting the remainder to 0 leaves only the late fee in the computed amount: a
  // paid installment with a fee of 20 yields 20 and can still be collected, and one without a fee
  // yields 0. Rows that aren't owed, or that the user may not collect, get undefined instead of a
  // handler.
  return (
    <ScrollView
      refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
      contentContainerStyle={{ gap: 10, padding: 16, paddingBottom: bottomInset + 16 }}
    >
      <PlanSummary
        plan={plan}
        formatPrice={formatPrice}
        onOpenOrder={(orderId) => {
          haptic.impact();
          router.push(`/orders/${orderId}`);
        }}
      />
      <Text accessibilityRole="header" className="mt-2.5 font-bold text-[15px]">
        جدول اقساط
      </Text>
      {plan.installments.map((installment) => (
        <InstallmentRow
          key={installment.id}
          installment={installment}
          formatPrice={formatPrice}
          onCollect={mayCollect && isOwed(installment) ? () => onCollect(installment.id) : undefined}
        />
      ))}
    </ScrollView>
  );
}

type CollectSheetProps = {
  plan: InstallmentPlan;
  /**
   * Null until a row is tapped for the first time.
   */
  selectedId: InstallmentPlanItem["id"] | null;
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
};

function CollectSheet({ plan, selectedId, ...sheet }: CollectSheetProps) {
  const { formatPrice, businessCurrencyCode } = usePriceFormatter();
  const { methods } = useAvailablePaymentMethods();
  // Falls back to null if nothing is selected or if a refetched plan no longer contains the id.
  // The suggested amount is then 0, and the sheet can't be submitted.
  const selected = plan.installments.find(({ id }) => id === selectedId) ?? null;
  return (
    <InstallmentCollectSheet
      {...sheet}
      planId={plan.id}
      installment={selected}
      suggestedAmount={selected ? installmentCollectAmount(selected, plan.lateFees) : 0}
      customerName={plan.party.displayName}
      methods={methods}
      formatPrice={formatPrice}
      currencyCode={businessCurrencyCode}
    />
  );
}
