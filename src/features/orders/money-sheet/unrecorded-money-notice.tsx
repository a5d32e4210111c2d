import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Both amounts as texts. */
type UnrecordedMoneyNoticeProps = { recorded: string; unrecorded: string };

/** Less was owed than the customer handed over: the rest must go back. */
export function UnrecordedMoneyNotice({ recorded, unrecorded }: UnrecordedMoneyNoticeProps) {
  return (
    <View
      accessibilityLiveRegion="polite"
      className="gap-1.5 rounded-2xl border border-warning bg-surface p-3"
    >
      <View className="flex-row-reverse items-center gap-2">
        <Icon as={TriangleAlert} color="warningText" />
        <Text className="shrink font-bold text-warning-text">{`${unrecorded} ثبت نشد`}</Text>
      </View>
      <Text className="text-[13px]">
        {`فقط ${recorded} روی سند ثبت شد؛ مانده کمتر از مبلغ واردشده بود. ${unrecorded} دریافت نشده است و باید به مشتری برگردانده شود.`}
      </Text>
    </View>
  );
}
