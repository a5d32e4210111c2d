/*
 * Holds the look that the payment settings components share: the icon for each icon key, common
 * class names, an outlined button and an error box. The icon table is typed as a full record, so a
 * new icon key does not compile until it has an icon and a name here.
 */
import BadgePercent from "lucide-react-native/icons/badge-percent";
import Banknote from "lucide-react-native/icons/banknote";
import CreditCard from "lucide-react-native/icons/credit-card";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Landmark from "lucide-react-native/icons/landmark";
import Truck from "lucide-react-native/icons/truck";
import Wallet from "lucide-react-native/icons/wallet";
import type { ComponentProps } from "react";
import { View } from "react-native";
import type { PaymentMethodIconKey } from "@/domain/payments/payment-methods";
import { AppButton } from "@/ui/app-button";
import type { IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

/** The icons that a payment method can have; `name` is for screen readers. */
export const paymentIcons: Readonly<Record<PaymentMethodIconKey, { icon: IconComponent; name: string }>> = {
  banknote: { icon: Banknote, name: "اسکناس" },
  "credit-card": { icon: CreditCard, name: "کارت" },
  landmark: { icon: Landmark, name: "بانک" },
  truck: { icon: Truck, name: "تحویل" },
  "badge-percent": { icon: BadgePercent, name: "اقساط" },
  "hand-coins": { icon: HandCoins, name: "پرداخت در محل" },
  wallet: { icon: Wallet, name: "کیف پول" },
};

export const paymentStyles = {
  label: "font-medium text-[13px] text-muted-foreground",
  title: "font-bold text-[15px]",
  row: "flex-row-reverse items-center gap-3",
  group: "gap-2.5",
  notice: "gap-3 rounded-2xl border border-border bg-surface p-4",
};

/**
 * `variant` is not among the accepted props, so a caller cannot replace the outline through the
 * spread that follows it.
 */
export const PaymentSettingsButton = (
  props: Pick<ComponentProps<typeof AppButton>, "label" | "onPress" | "disabled" | "icon">,
) => <AppButton variant="outline" {...props} />;

/**
 * The alert role marks the message for screen readers. Without `onRetry` there is no button, which
 * suits errors that a second attempt cannot solve.
 */
export function PaymentSettingsError({ message, onRetry }: { message: string; onRetry?: () => void }) {
  return (
    <View accessibilityRole="alert" className={paymentStyles.notice}>
      <Text className="text-danger-text">{message}</Text>
      {onRetry ? <PaymentSettingsButton label="تلاش دوباره" onPress={onRetry} /> : null}
    </View>
  );
}
