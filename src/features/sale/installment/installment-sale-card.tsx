/*
 * Draws the installment section of a sale: a switch, and below it the offer while installments are
 * active. The switch writes to the sell-flow store but displays `state.active`, so the change
 * becomes visible when it comes back through `state`. The offer shows one stage at a time, from
 * the missing customer through pricing and loading to the terms that can be chosen. Customer
 * selection and the down payment are handled by the parent through callbacks.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { AppSwitch } from "@/ui/form/app-switch";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TitledCard, TitledCardDivider, TitledCardRow } from "../kit/titled-card";
import { useSellFlowStore } from "../store";
import { ChosenTerms } from "./chosen-terms";
import { RetryRow } from "./retry-row";
import { TermsOptions } from "./terms-options";
import type { InstallmentSaleState } from "./use-installment-sale";
import { WaitingRow } from "./waiting-row";

type InstallmentSaleCardProps = {
  /**
   * The same object is passed down to the options and the chosen terms, so all parts of the card
   * show the same evaluation.
   */
  state: InstallmentSaleState;
  formatPrice: (amount: number) => string;
  /** True while the sale is being recorded or a card payment is starting. */
  disabled: boolean;
  onSelectCustomer: () => void;
  onAddDownPayment: () => void;
};

/**
 * Lets the user turn the sale into an installment sale and choose its terms. The customer makes a down payment now, and
 * pays the rest later in installments.
 */
export function InstallmentSaleCard(props: InstallmentSaleCardProps) {
  const { state, disabled } = props;
  const setInstallmentEnabled = useSellFlowStore((sale) => sale.setInstallmentEnabled);
  return (
    <TitledCard title={INSTALLMENT_SALE_LABELS.installmentSale}>
      <TitledCardRow>
        <View className="flex-row-reverse items-center gap-3">
          <View className="min-w-0 flex-1">
            <Text className="font-medium">{INSTALLMENT_SALE_LABELS.installmentSale}</Text>
            <Text className="text-[12px] text-muted-foreground">پیش‌پرداخت حالا، مانده در چند قسط</Text>
          </View>
          <AppSwitch
            accessibilityLabel={INSTALLMENT_SALE_LABELS.installmentSale}
            isSelected={state.active}
            isDisabled={disabled}
            onSelectedChange={(enabled) => {
              haptic.selection();
              setInstallmentEnabled(enabled);
            }}
          />
        </View>
      </TitledCardRow>
      {state.active ? (
        <>
          <TitledCardDivider />
          <Offer {...props} />
        </>
      ) : null}
    </TitledCard>
  );
}

/**
 * The order of the checks matters. An empty list means that no terms are defined only after the
 * customer is known, the request was made, and it has finished without an error. Checked earlier,
 * an unfinished or failed request could be reported as a shop without terms.
 */
function Offer(props: InstallmentSaleCardProps) {
  const { state, onSelectCustomer } = props;
  const { customerId, isAsked, listLoading, listError, rows, refetch } = state;
  // Compares with null, because only a missing customer should lead to this prompt. The whole row
  // can be pressed and opens the customer selection.
  if (customerId === null) {
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="انتخاب مشتری برای فروش اقساطی"
        onPress={onSelectCustomer}
        className="flex-row-reverse items-center gap-3 px-4 py-3 active:opacity-70"
      >
        <View className="min-w-0 flex-1">
          <Text className="font-medium">مشتری انتخاب نشده</Text>
          <Text className="text-[12px] text-muted-foreground">
            فروش اقساطی فقط برای مشتری مشخص ثبت می‌شود.
          </Text>
        </View>
        <Icon as={ChevronLeft} color="mutedForeground" />
      </Pressable>
    );
  }
  // The terms are evaluated for the final price, so until that is known there is neither a result
  // nor a load to wait for.
  if (!isAsked) return <Note text="طرح‌های اقساط پس از محاسبهٔ قیمت نهایی نشان داده می‌شود." />;
  if (listLoading) return <WaitingRow text="در حال بررسی طرح‌های اقساط…" />;
  // Covers the list of terms only. A failure for the selected terms is shown by `ChosenTerms`,
  // whose retry calls the same `refetch`.
  if (listError) {
    return <RetryRow error={listError} accessibilityLabel="بررسی دوباره طرح‌های اقساط" onRetry={refetch} />;
  }
  if (rows.length === 0)
    return <Note text="طرح اقساطی برای اپ موبایل تعریف نشده است؛ طرح‌ها را در پنل فروشگاه بسازید." />;
  return (
    <>
      <TermsOptions {...props} />
      <ChosenTerms {...props} />
    </>
  );
}

function Note({ text }: { text: string }) {
  return (
    <TitledCardRow>
      <Text className="text-[13px] text-muted-foreground">{text}</Text>
    </TitledCardRow>
  );
}
