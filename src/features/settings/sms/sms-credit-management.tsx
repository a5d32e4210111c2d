/*
 * Draws the part of the SMS sheet where credit is bought. One `useCreditPurchase` result is shared
 * by the package choice, the error with its retry button, the check button and the list of recent
 * purchases, so they agree on what is busy or blocked. Retrying after an error and pressing the
 * check button both run the same check of pending payments.
 */
import { View } from "react-native";
import { Text } from "@/ui/text";
import { ActionButton, RetryState } from "./credit-widgets";
import { PackageChoice } from "./package-choice";
import { RecentPurchases } from "./recent-purchases";
import { useCreditPurchase } from "./use-credit-purchase";

type SmsCreditManagementProps = {
  enabled: boolean;
  /** If false, nothing is rendered, but pending payments are still checked. */
  visible: boolean;
};

export function SmsCreditManagement({ enabled, visible }: SmsCreditManagementProps) {
  const purchase = useCreditPurchase(enabled);
  const { errorText, isBusy, isReconciling, reconcile } = purchase;
  // This must stay below the hook call: the hook's check of payments works as long as the
  // component is mounted, even when it draws nothing.
  if (!visible) return null;
  return (
    <>
      <View className="gap-1">
        <Text className="font-bold text-[15px]">شارژ اعتبار پیامک</Text>
        <Text className="text-[13px] text-muted-foreground">
          اعتبار پس از تأیید پرداخت اضافه می‌شود. هر پیامک بر اساس بخش‌های متن و تعداد گیرنده‌ها از اعتبار کم
          می‌شود.
        </Text>
      </View>
      <PackageChoice purchase={purchase} />
      {errorText ? <RetryState message={errorText} onRetry={reconcile} /> : null}
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="font-bold text-[15px]">خریدهای اخیر</Text>
        <ActionButton
          label={isReconciling ? "در حال بررسی" : "بررسی پرداخت‌ها"}
          disabled={isBusy}
          onPress={reconcile}
        />
      </View>
      <RecentPurchases purchase={purchase} />
    </>
  );
}
