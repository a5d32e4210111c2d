import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import type { ChequeRecord } from "@/domain/accounting/records";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { Notice } from "../../kit/notice";
import { ChequeDueChip, ChequeStatusChip } from "./cheque-chips";
import { chequeAttention, isChequeWaiting } from "./cheque-status";

export function ChequeHero({ cheque }: { cheque: ChequeRecord }) {
  const { direction, party, amount, status, statusLabel, daysToDue } = cheque;
  const attention = chequeAttention(cheque);
  const side = direction === "RECEIVED" ? "چک دریافتی از" : "چک پرداختی به";
  return (
    <View className="mx-4 gap-2 rounded-2xl border border-border bg-surface p-4">
      <Text numberOfLines={2} className="text-[13px] text-muted-foreground">
        {`${side} ${party.displayName}`}
      </Text>
      <Amount value={amount} tone="plain" size="hero" />
      <View className="flex-row-reverse flex-wrap gap-2">
        <ChequeStatusChip status={status} label={statusLabel} />
        {isChequeWaiting(status) ? <ChequeDueChip daysToDue={daysToDue} /> : null}
      </View>
      {attention ? <Notice isAlert tone="warning" icon={TriangleAlert} text={attention} /> : null}
    </View>
  );
}
