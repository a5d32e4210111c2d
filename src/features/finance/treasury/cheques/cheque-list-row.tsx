import Receipt from "lucide-react-native/icons/receipt";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { memo } from "react";
import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { ChequeRecord } from "@/domain/accounting/records";
import { dueLabel, formatJalaliLabel } from "@/domain/dates/finance-labels";
import { usePriceFormatter } from "@/money/price-formatter";
import { Text } from "@/ui/text";
import { FinanceListRow } from "../../kit/list-row";
import { ChequeDueChip, ChequeStatusChip } from "./cheque-chips";
import { chequeIdentityLine } from "./cheque-identity";
import { chequeAttention, isChequeWaiting } from "./cheque-status";

type ChequeListRowProps = {
  cheque: ChequeRecord;
  onPress: (chequeId: string) => void;
  separator?: boolean;
};

export const ChequeListRow = memo(function ChequeListRow({
  cheque,
  onPress,
  separator = true,
}: ChequeListRowProps) {
  const { id, party, amount, dueDate, daysToDue, status, statusLabel } = cheque;
  const { formatPrice } = usePriceFormatter();
  const isWaiting = isChequeWaiting(status);
  const attention = chequeAttention(cheque);
  const identity = chequeIdentityLine(cheque);
  const dueDay = formatJalaliLabel(dueDate);
  const spoken = [
    party.displayName,
    identity,
    formatPrice(parseMoney(amount)),
    `سررسید ${dueDay}`,
    isWaiting ? dueLabel(daysToDue) : "",
    statusLabel,
    attention,
  ];
  return (
    <FinanceListRow
      title={party.displayName}
      subtitle={identity}
      leadingIcon={attention ? TriangleAlert : Receipt}
      iconColor={attention ? "warningText" : "foreground"}
      meta={
        <View className="mt-1 max-w-full flex-row-reverse flex-wrap items-center gap-x-2 gap-y-1">
          <Text className="text-[12px] text-muted-foreground">{dueDay}</Text>
          {isWaiting ? <ChequeDueChip daysToDue={daysToDue} /> : null}
        </View>
      }
      amount={amount}
      amountTone="plain"
      amountCaption={
        <View className="mt-1 flex-row">
          <ChequeStatusChip status={status} label={statusLabel} />
        </View>
      }
      onPress={() => onPress(id)}
      separator={separator}
      accessibilityLabel={spoken.filter(Boolean).join("، ")}
    />
  );
});
