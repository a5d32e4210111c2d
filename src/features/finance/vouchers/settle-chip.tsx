import { useAmountText } from "@/money/amount";
import { RecordInlineChip } from "../kit/record-inline-chip";
import type { VoucherFormState } from "./use-voucher-form";
import { settleAmountFor } from "./voucher-options";

/** Fills in the amount that settles the party's balance. */
export function SettleChip({ form, disabled }: { form: VoucherFormState; disabled: boolean }) {
  const amountText = useAmountText();
  const { direction, partyless, amount } = form.values;
  // A received cheque is passed on as a whole, so the amount is fixed.
  const passesCheque = form.isChequePayment && !form.isOwnCheque;
  const owed = partyless || passesCheque ? 0 : settleAmountFor(direction, form.party?.net);
  // The balance includes outstanding installments. They must be collected in their contract, so there is no chip if the
  // party has an open contract.
  const { data: contracts, isLoading } = form.contracts;
  if (owed === 0 || owed === amount || contracts?.length) return null;
  return (
    <RecordInlineChip
      label={`تسویهٔ کامل: ${amountText(owed).text}`}
      // Until the party has been refetched, its balance may lack the last payment.
      disabled={disabled || isLoading || form.isPartyFetching}
      onPress={() => form.change({ amount: owed })}
    />
  );
}
