/*
 * Draws one approval request as a list row: the summary as title, the kind and the maker as
 * subtitle, then the date, the status and the amount on a line that can wrap.
 */
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { memo } from "react";
import { View } from "react-native";
import type { ApprovalRequest } from "@/domain/accounting/records";
import { formatJalaliShort, toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { FinanceListRow } from "../../kit/list-row";
import { ApprovalStatusChip } from "../../kit/status-chip";

type ApprovalRowProps = {
  request: ApprovalRequest;
  /**
   * Takes the id rather than closing over it, so that a list can hand the same function to all its
   * rows. A new function on each render would defeat the `memo` below.
   */
  onPress: (approvalId: string) => void;
  separator: boolean;
};

/** The summary takes the full width, so the amount is below it, not beside it. */
export const ApprovalRow = memo(function ApprovalRow({ request, onPress, separator }: ApprovalRowProps) {
  const { id, summary, kindLabel, maker, createdAt, status, statusLabel, amount } = request;
  // A missing maker name is filtered out before the join, so the subtitle is then the kind label
  // alone, without a trailing dot. Pending requests get no status chip, while decided ones do.
  return (
    <FinanceListRow
      title={toPersianNumber(summary)}
      // The summary contains an amount, which must not be truncated.
      titleLines={3}
      subtitle={[kindLabel, maker?.name && `درخواست: ${maker.name}`].filter(Boolean).join(" · ")}
      meta={
        <View className="w-full flex-row-reverse flex-wrap items-center gap-x-2">
          <Text className="text-[12px] text-muted-foreground">{formatJalaliShort(createdAt)}</Text>
          {status === "PENDING" ? null : <ApprovalStatusChip status={status} label={statusLabel} />}
          <View className="max-w-full grow items-start">
            <Amount value={amount} tone="plain" align="left" />
          </View>
        </View>
      }
      leadingIcon={ShieldCheck}
      onPress={() => onPress(id)}
      separator={separator}
    />
  );
});
