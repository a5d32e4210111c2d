import { useEffect, useMemo } from "react";
import {
  downPaymentShortfall,
  type EligibilityRow,
  eligibilityLines,
  type InstallmentSelection,
  installmentSubmitProblem,
  resolveInstallmentCount,
  scheduleRows,
} from "@/domain/orders/installment";
import { type GuaranteeInput, guaranteeInputs } from "@/domain/orders/installment-guarantees";
import { useInstallmentEligibility, useInstallmentsAvailable } from "@/features/orders/installments/api";
import type { InstallmentSalePreview } from "../sale";
import { useSellFlowStore } from "../store";

export type InstallmentSaleRequest = {
  termsId: number | string;
  installmentCount: number;
  guarantees: GuaranteeInput[];
};

type CurrentSale = {
  /** Whether a card-terminal checkout is in progress for this sale. */
  frozen: boolean;
  pricingReady: boolean;
  total: number;
  /** The amount paid so far, which counts as the down payment. */
  paid: number;
  unitPriceOf: (variantId: number) => number | null | undefined;
};

export type InstallmentSaleState = ReturnType<typeof useInstallmentSale>;

/** A sale in installments: which terms the service offers for it, what was chosen, and what is still missing. */
export function useInstallmentSale({ frozen, pricingReady, total, paid, unitPriceOf }: CurrentSale) {
  const customerId = useSellFlowStore((sale) => sale.customerId);
  const items = useSellFlowStore((sale) => sale.items);
  const selection = useSellFlowStore((sale) => sale.installment);
  const available = useInstallmentsAvailable().available && !frozen;
  const active = available && selection !== null;
  const termsId = selection?.termsId ?? null;

  const lines = eligibilityLines(items, unitPriceOf);
  const wholeTotal = Math.round(total);
  const isAsked = active && customerId !== null && pricingReady && lines.length > 0 && wholeTotal > 0;
  const request = isAsked ? { customerId, items: lines, total: wholeTotal } : null;
  const list = useInstallmentEligibility(request);
  const rows = (request && list.data) || NO_ROWS;
  const isListSettled = request !== null && list.isSuccess && !list.isPlaceholderData;
  useValidTerms(rows, isListSettled, termsId);

  const chosen = rows.find(({ terms }) => terms.id === termsId);
  const count = resolveInstallmentCount(chosen?.terms, selection?.count);
  const choice =
    request && chosen && count !== null
      ? { ...request, termsId: chosen.terms.id, count, downPayment: Math.round(paid) }
      : null;
  const detail = useInstallmentEligibility(choice);
  const selectedRow = (choice && detail.data?.find(({ terms }) => terms.id === termsId)) || null;
  const selectedLoading = choice !== null && detail.isFetching;
  // Until the service has evaluated the current sale, the previous evaluation is only displayed, never used to submit.
  const judgedRow = detail.isPlaceholderData ? null : selectedRow;

  const minDownPayment = (selectedRow ?? chosen)?.evaluation.minDownPayment ?? 0;
  const guarantees = selection?.guarantees ?? {};
  return {
    available,
    active,
    customerId,
    selection,
    /** Whether installments are selected, and the sale has all that the service needs to evaluate the terms. */
    isAsked,
    rows,
    listLoading: request !== null && list.isPending,
    listError: request && list.error,
    refetch: () => {
      if (request) void list.refetch();
      if (choice) void detail.refetch();
    },
    selectedRow,
    selectedLoading,
    selectedError: choice && detail.error,
    count,
    minDownPayment,
    shortfall: termsId === null ? 0 : downPaymentShortfall(minDownPayment, paid),
    problem: active
      ? installmentSubmitProblem({
          customerId,
          loading: (request !== null && list.isFetching) || selectedLoading,
          row: judgedRow,
          guarantees,
        })
      : null,
    request:
      active && judgedRow && count !== null ? requestOf(judgedRow, count, guarantees, customerId) : null,
    preview: judgedRow && count !== null ? previewOf(judgedRow, count) : null,
  };
}

const NO_ROWS: readonly EligibilityRow[] = [];

/** Deselects terms that are no longer offered. If none are selected and only one set of terms fits, selects it. */
function useValidTerms(
  rows: readonly EligibilityRow[],
  isSettled: boolean,
  termsId: InstallmentSelection["termsId"],
) {
  const updateInstallment = useSellFlowStore((sale) => sale.updateInstallment);
  const onlyTermsId = useMemo(() => {
    const eligible = rows.filter(({ evaluation }) => evaluation.eligible);
    return eligible.length === 1 ? eligible[0].terms.id : null;
  }, [rows]);
  useEffect(() => {
    if (!isSettled) return;
    const isOffered = rows.some(({ terms }) => terms.id === termsId);
    if (termsId !== null && !isOffered) updateInstallment({ termsId: null, count: null });
    else if (termsId === null && onlyTermsId !== null)
      updateInstallment({ termsId: onlyTermsId, count: null });
  }, [isSettled, rows, termsId, onlyTermsId, updateInstallment]);
}

const requestOf = (
  { terms, evaluation }: EligibilityRow,
  installmentCount: number,
  guarantees: InstallmentSelection["guarantees"],
  buyerId: number | null,
): InstallmentSaleRequest => ({
  termsId: terms.id,
  installmentCount,
  guarantees: guaranteeInputs(evaluation.requiredGuarantees, guarantees, buyerId),
});

function previewOf({ terms, evaluation }: EligibilityRow, count: number): InstallmentSalePreview {
  const { downPayment, financedAmount, schedulePreview } = evaluation;
  return {
    termsName: terms.name,
    count,
    downPayment,
    financedAmount,
    totalAmount: schedulePreview?.totalAmount ?? financedAmount,
    schedule: scheduleRows(schedulePreview),
  };
}
