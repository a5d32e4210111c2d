import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { Pressable, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useSharedSalePricing } from "../sale-pricing-context";

/** If the service could not price the sale, shows the reason and a button to try again. */
export function PriceFailureNotice() {
  const { customerQuoteFailed, previewError, requestPreview } = useSharedSalePricing();
  if (!customerQuoteFailed) return null;
  return (
    <View
      accessibilityRole="alert"
      className="flex-row-reverse items-center gap-2.5 rounded-2xl border border-warning bg-surface px-3 py-2.5"
    >
      <Icon as={TriangleAlert} size={ICON_SIZE.sm} color="warningText" />
      <View className="flex-1">
        <Text className="font-medium text-[13px]">قیمت نهایی محاسبه نشد</Text>
        <Text className="text-[12px] text-muted-foreground">{previewError}</Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="بررسی دوباره قیمت‌ها"
        hitSlop={10}
        onPress={() => void requestPreview()}
        className="active:opacity-60"
      >
        <Text className="font-medium text-[13px] text-accent">بررسی دوباره</Text>
      </Pressable>
    </View>
  );
}
