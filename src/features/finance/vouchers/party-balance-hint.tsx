/*
 * Renders the party's balance, with warnings below it when they apply. The balance, amount and
 * open contracts all come from the shared form state, so the hint holds no state of its own and
 * follows each edit. A payment shows no contract warning, because the form looks up contracts only
 * for a receipt from a party. The only way out of the hint is a contract chip, which opens that
 * contract's page.
 */
import { useRouter } from "expo-router";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { parseMoney, partyBalanceLabel, partyBalanceTone } from "@/domain/accounting/money-values";
import type { MoneyValue } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount, useAmountText } from "@/money/amount";
import { Text } from "@/ui/text";
import { Remark } from "../kit/notice";
import { RecordInlineChip } from "../kit/record-inline-chip";
import type { VoucherFormState } from "./use-voucher-form";
import { excessOf } from "./voucher-options";

type PartyBalanceHintProps = {
  form: VoucherFormState;
  /**
   * Blocks only the contract chips. The balance and the warnings stay visible.
   */
  disabled: boolean;
  /**
   * Whether the voucher was recorded, or may have been because its response was lost. The balance may then already
   * include the amount, so the two are not compared.
   */
  isRecorded: boolean;
};

/**
 * Shows the party's balance. Warns if the amount exceeds the debt or, for a receipt, if the party has open installment
 * contracts.
 */
export function PartyBalanceHint({ form, disabled, isRecorded }: PartyBalanceHintProps) {
  const router = useRouter();
  const amountText = useAmountText();
  const { direction, amount, method } = form.values;
  // Null covers both no party and a party whose balance is not known. It must stay distinct from
  // zero, which `Balance` reports as a settled account.
  const net = form.party?.net ?? null;
  // For a receipt with a `net` of 500 and an amount of 700, the excess is 200 and the warning
  // names that sum. A payment of 700 to the same party gives 0, since the shop owes nothing that
  // could be exceeded.
  const excess = isRecorded ? 0 : excessOf(direction, net, amount);
  // While the contracts load, the list is empty and no warning shows. The record screen keeps its
  // record button disabled during that time.
  const contracts = form.contracts.data ?? [];
  return (
    <View className="min-w-0 flex-1 gap-1.5">
      <Balance net={net} />
      {excess > 0 ? (
        <Warning
          text={`${amountText(excess).text} ${
            direction === "RECEIPT"
              ? "بیشتر از طلب شماست و بدهی شما به او می‌شود."
              : "بیشتر از بدهی شماست و طلب شما از او می‌شود."
          }`}
        />
      ) : null}
      {contracts.length > 0 ? (
        <>
          <Warning
            text={
              method === "CHEQUE"
                ? "قرارداد اقساطی باز دارد. چک قسط را اینجا ثبت نکنید؛ پس از وصول، قسط را در خود قرارداد دریافت کنید."
                : "قرارداد اقساطی باز دارد؛ قسط را در خود قرارداد دریافت کنید."
            }
          />
          <View className="flex-row-reverse flex-wrap gap-2">
            {contracts.map(({ id, number }) => (
              <RecordInlineChip
                key={id}
                label={`قرارداد ${toPersianNumber(number)}`}
                disabled={disabled}
                onPress={() => router.push(`/installments/${id}`)}
              />
            ))}
          </View>
        </>
      ) : null}
    </View>
  );
}

const Warning = ({ text }: { text: string }) => (
  <Remark icon={TriangleAlert} tone="warning" text={text} textClassName="text-[12px]" />
);

function Balance({ net }: { net: MoneyValue | null }) {
  // This check must come before `parseMoney`, so that an unknown balance is never shown as
  // settled.
  if (net === null) return null;
  if (parseMoney(net) === 0) {
    return <Text className="text-[12px] text-muted-foreground">حساب تسویه است.</Text>;
  }
  return (
    <View className="flex-row-reverse items-center gap-1">
      <Text className="text-[12px] text-muted-foreground">مانده:</Text>
      <Amount
        value={net}
        tone={partyBalanceTone(net)}
        label={partyBalanceLabel(net)}
        size="sm"
        weight="medium"
      />
    </View>
  );
}
