import { useAmountText } from "@/money/amount";
import { RecordInlineChip } from "../kit/record-inline-chip";
import type { VoucherFormState } from "./use-voucher-form";
import { settleAmountFor } from "./voucher-options";

/** Takes over the amount that settles the party's account. */
export function SettleChip({ form, disabled }: { form: VoucherFormState; disabled: boolean }) {
  const amountText = useAmountText();
  const { direction, partyless, amount } = form.values;
  // A customer's cheque is passed on for what it is worth.
  const passesCheque = form.isChequePayment && !form.isOwnCheque;
  const owed = partyless || passesCheque ? 0 : settleAmountFor(direction, form.party?.net);
  // What is still to come in installments is part of the balance, and is collected in its contract.
  const { data: contracts, isLoading } = form.contracts;
  if (owed === 0 || owed === amount || contracts?.length) return null;
  return (
    <RecordInlineChip
      label={`تسویهٔ کامل: ${amountText(owed).text}`}
      disabled={disabled || isLoading}
      onPress={() => form.change({ amount: owed })}
    />
  );
}
