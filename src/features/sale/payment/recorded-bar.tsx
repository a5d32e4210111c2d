/*
 * Draws a bar at the bottom of the screen with a warning and one button that leaves the payment
 * step. `recorded` decides both the label and the destination: a deposit leads to the open
 * balances, a sale to the orders tab.
 */
import { useRouter } from "expo-router";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type RecordedBarProps = { message: string; recorded: "sale" | "deposit" };

/** Shown when the service had already recorded the sale, with a button to the list that contains it. */
export function RecordedBar({ message, recorded }: RecordedBarProps) {
  // `dismissTo` below returns to the list instead of stacking it on top, so the finished payment
  // step does not stay underneath.
  const router = useRouter();
  const isDeposit = recorded === "deposit";
  return (
    <BottomBar accessibilityLiveRegion="polite" className="absolute inset-x-0 bottom-0 gap-3">
      <View className="flex-row-reverse items-center gap-2.5">
        <Icon as={TriangleAlert} color="warningText" />
        <Text className="flex-1 text-[13px]">{message}</Text>
      </View>
      <AppButton
        size="lg"
        label={isDeposit ? `مشاهده در «${OPEN_BALANCE_LABELS.title}»` : "مشاهده در فهرست فروش‌ها"}
        onPress={() => router.dismissTo(isDeposit ? "/orders/open-balances" : "/(tabs)/orders")}
      />
    </BottomBar>
  );
}
