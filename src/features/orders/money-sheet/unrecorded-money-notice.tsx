import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Both amounts are formatted for display. */
export type UnrecordedMoney = { recorded: string; unrecorded: string };

/** The texts for when a customer has paid more than was owed. The excess was not recorded, so staff must return it. */
export const unrecordedMoneyTexts = ({ recorded, unrecorded }: UnrecordedMoney) => ({
  title: `${unrecorded} ثبت نشد`,
  text: `فقط ${recorded} روی سند ثبت شد؛ مانده کمتر از مبلغ واردشده بود. ${unrecorded} دریافت نشده است و باید به مشتری برگردانده شود.`,
});

export function UnrecordedMoneyNotice(money: UnrecordedMoney) {
  const { title, text } = unrecordedMoneyTexts(money);
  return (
    <View
      accessibilityLiveRegion="polite"
      className="gap-1.5 rounded-2xl border border-warning bg-surface p-3"
    >
      <View className="flex-row-reverse items-center gap-2">
        <Icon as={TriangleAlert} color="warningText" />
        <Text className="shrink font-bold text-warning-text">{title}</Text>
      </View>
      <Text className="text-[13px]">{text}</Text>
    </View>
  );
}
