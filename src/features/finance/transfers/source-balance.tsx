import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { HintAmount } from "./hint-amount";
import { balanceAfterTransfer, transferBalanceWarning } from "./transfer-rules";
import type { TransferFormState } from "./use-transfer-form";

/** Shows the source account's balance now and after the transfer, and warns if it would be negative. */
export function SourceBalance({ form }: { form: TransferFormState }) {
  const { from, values } = form;
  if (from?.balance === undefined) return null;
  const fee = values.fee;
  const after = values.amount > 0 ? balanceAfterTransfer(from.balance, values.amount, fee) : null;
  const warning = transferBalanceWarning(from, values.amount, fee);
  return (
    <View className="flex-1 gap-1">
      <View className="flex-row-reverse flex-wrap gap-x-1">
        <HintAmount label="موجودی:" value={from.balance} />
        {after !== null ? <HintAmount label="· پس از انتقال:" value={after} /> : null}
      </View>
      {warning ? (
        <View accessibilityLiveRegion="polite" className="flex-row-reverse items-center gap-1.5">
          <Icon as={TriangleAlert} size={ICON_SIZE.sm} color="warningText" />
          <Text className="shrink text-[12px] text-warning-text">{warning}</Text>
        </View>
      ) : null}
    </View>
  );
}
