/*
 * Renders the part of the installment offer that depends on one evaluated set of terms:
 * installment counts, down payment, guarantees, schedule and the reasons for a refusal. All
 * figures arrive through `state` and are only formatted here. The chosen count and the guarantee
 * entries are written to the sell-flow store, while adding a down payment is left to the parent
 * through `onAddDownPayment`. An evaluation that is already on the screen stays there while a
 * newer one loads.
 */
import { View } from "react-native";
import {
  INSTALLMENT_SALE_LABELS,
  type InstallmentEvaluation,
  scheduleRows,
} from "@/domain/orders/installment";
import type { GuaranteeEntry, InstallmentGuaranteeType } from "@/domain/orders/installment-guarantees";
import { faNumber } from "@/domain/text/fa-number";
import { SummaryRow } from "@/features/orders/money-sheet/summary-row";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { TitledCardDivider, TitledCardRow } from "../kit/titled-card";
import { useSellFlowStore } from "../store";
import { GuaranteeFields } from "./guarantee-fields";
import { InstallmentScheduleList } from "./installment-schedule-list";
import { RetryRow } from "./retry-row";
import type { InstallmentSaleState } from "./use-installment-sale";
import { WaitingRow } from "./waiting-row";

type ChosenTermsProps = {
  state: InstallmentSaleState;
  formatPrice: (amount: number) => string;
  disabled: boolean;
  /**
   * Called without an amount, so the parent has to work out the missing sum itself; the button
   * only displays it.
   */
  onAddDownPayment: () => void;
};

/**
 * Shows how the service evaluates the sale under the chosen terms. Lets the user choose the number of installments, and
 * asks for the missing part of the down payment and for guarantees.
 */
export function ChosenTerms({ state, formatPrice, disabled, onAddDownPayment }: ChosenTermsProps) {
  const { selectedRow, selectedLoading, selectedError, refetch } = state;
  // `shortfall` is the part of the minimum that is still unpaid, and its button disappears at 0.
  // For a sale of 2,000,000 with a minimum of 500,000 and nothing paid, the button offers 500,000.
  // The recorded down payment shown above it comes from the evaluation instead, so it changes only
  // once the service has evaluated the new payment.
  const { count, minDownPayment, shortfall, customerId } = state;
  const updateInstallment = useSellFlowStore((sale) => sale.updateInstallment);
  const { colors } = useTheme();
  // Only the first load replaces the whole section. With a row at hand, the waiting row is added
  // below the content instead, so the fields don't vanish while the user is typing.
  if (selectedLoading && !selectedRow) return <WaitingRow />;
  if (selectedError && !selectedRow)
    return (
      <RetryRow error={selectedError} accessibilityLabel="بررسی دوباره طرح انتخاب‌شده" onRetry={refetch} />
    );
  // Nothing is loading, nothing failed and no terms are selected, for example while several fit
  // and the user has yet to pick one.
  if (!selectedRow) return null;
  const { terms, evaluation } = selectedRow;
  // Reasons are listed only when the sale is not eligible. If the service refuses without giving
  // any, the row is left out rather than drawn empty.
  const { eligible, reasons, requiredGuarantees } = evaluation;
  return (
    <>
      <TitledCardDivider />
      <TitledCardRow>
        <Caption text={INSTALLMENT_SALE_LABELS.installmentCount} />
        <View className="mb-3 flex-row-reverse flex-wrap gap-2">
          {terms.installmentCounts.map((offered) => (
            <ChoiceChip
              key={offered}
              label={`${faNumber(offered)} قسط`}
              selected={offered === count}
              onPress={() => updateInstallment({ count: offered })}
            />
          ))}
        </View>
        <View className="gap-2">
          <SummaryRow label="حداقل پیش‌پرداخت" value={formatPrice(minDownPayment)} />
          <SummaryRow
            label="پیش‌پرداخت ثبت‌شده"
            value={formatPrice(evaluation.downPayment)}
            tone={colors.moneyIn}
          />
        </View>
        {shortfall > 0 ? (
          <AppButton
            variant="outline"
            className="mt-3"
            accessibilityLabel="ثبت پیش‌پرداخت"
            label={`ثبت پیش‌پرداخت ${formatPrice(shortfall)}`}
            labelClassName="font-num-medium"
            disabled={disabled}
            onPress={onAddDownPayment}
          />
        ) : null}
      </TitledCardRow>
      {requiredGuarantees.length > 0 ? (
        <Guarantees types={requiredGuarantees} buyerCustomerId={customerId} disabled={disabled} />
      ) : null}
      <Schedule evaluation={evaluation} formatPrice={formatPrice} />
      {selectedLoading ? <WaitingRow /> : null}
      {eligible || reasons.length === 0 ? null : (
        <TitledCardRow>
          {reasons.map((reason) => (
            <AlertLine key={reason} text={reason} />
          ))}
        </TitledCardRow>
      )}
    </>
  );
}

function Caption({ text }: { text: string }) {
  return <Text className="mb-2 text-[13px] text-muted-foreground">{text}</Text>;
}

type GuaranteesProps = {
  types: readonly InstallmentGuaranteeType[];
  buyerCustomerId: number | null;
  disabled: boolean;
};

function Guarantees({ types, buyerCustomerId, disabled }: GuaranteesProps) {
  // The fallback stands outside the selector. Inside it, each call would return a new object,
  // which the store would take for a change.
  const guarantees = useSellFlowStore((sale) => sale.installment?.guarantees) ?? {};
  const updateInstallment = useSellFlowStore((sale) => sale.updateInstallment);
  // Copies the other types and the other fields of this type, because `changes` holds just the
  // edited field. Typing a cheque number therefore keeps a guarantor that was already chosen.
  const change = (type: InstallmentGuaranteeType, changes: GuaranteeEntry) =>
    updateInstallment({ guarantees: { ...guarantees, [type]: { ...guarantees[type], ...changes } } });
  return (
    <>
      <TitledCardDivider />
      <TitledCardRow>
        <Caption text={INSTALLMENT_SALE_LABELS.guarantees} />
        <View className="gap-3">
          {types.map((type) => (
            <GuaranteeFields
              key={type}
              type={type}
              draft={guarantees[type] ?? {}}
              buyerCustomerId={buyerCustomerId}
              disabled={disabled}
              onChange={(changes) => change(type, changes)}
            />
          ))}
        </View>
      </TitledCardRow>
    </>
  );
}

type ScheduleProps = { evaluation: InstallmentEvaluation; formatPrice: (amount: number) => string };

function Schedule({ evaluation: { schedulePreview, financedAmount }, formatPrice }: ScheduleProps) {
  // Without a preview the divider is dropped too, so no empty row is left in the card.
  if (!schedulePreview) return null;
  return (
    <>
      <TitledCardDivider />
      <TitledCardRow>
        <InstallmentScheduleList
          rows={scheduleRows(schedulePreview)}
          financedAmount={financedAmount}
          profitAmount={schedulePreview.profitAmount}
          totalAmount={schedulePreview.totalAmount}
          formatPrice={formatPrice}
        />
      </TitledCardRow>
    </>
  );
}
