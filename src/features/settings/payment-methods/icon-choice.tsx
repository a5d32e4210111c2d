import { Pressable, View } from "react-native";
import {
  type PaymentMethodAvailabilitySettings,
  type PaymentMethodIconKey,
  type PaymentMethodType,
  paymentMethodIconKeys,
} from "@/domain/payments/payment-methods";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { paymentIcons, paymentStyles } from "./payment-widgets";
import { iconOfType } from "./type-summary";

type IconChoiceProps = {
  type: PaymentMethodType;
  settings: PaymentMethodAvailabilitySettings;
  /** The payment method's name as customers see it, for the preview. */
  label: string;
  disabled: boolean;
  onChange: (icon: PaymentMethodIconKey) => void;
};

/** Lets the user choose the icon of a payment method, and previews it next to the method's name. */
export function IconChoice({ type, settings, label, disabled, onChange }: IconChoiceProps) {
  const chosen = iconOfType(settings, type);
  return (
    <View className={paymentStyles.group}>
      <Text className={paymentStyles.label}>آیکن</Text>
      <View
        accessibilityRole="radiogroup"
        accessibilityLabel="آیکن"
        className="flex-row-reverse flex-wrap gap-2"
      >
        {paymentMethodIconKeys.map((key) => (
          <Pressable
            key={key}
            accessibilityRole="radio"
            accessibilityLabel={paymentIcons[key].name}
            aria-checked={key === chosen}
            disabled={disabled}
            onPress={() => onChange(key)}
            className={cn(
              "size-11 items-center justify-center rounded-xl border active:opacity-70 disabled:opacity-50",
              key === chosen
                ? "border-accent-soft-foreground bg-accent-soft"
                : "border-border bg-surface-secondary",
            )}
          >
            <Icon
              as={paymentIcons[key].icon}
              color={key === chosen ? "accentSoftForeground" : "mutedForeground"}
            />
          </Pressable>
        ))}
      </View>
      <View className="gap-2 rounded-xl bg-surface-secondary p-3">
        <Text className="text-[12px] text-muted-foreground">پیش‌نمایش</Text>
        <View className={paymentStyles.row}>
          <Icon as={paymentIcons[chosen].icon} />
          <Text numberOfLines={1} className="min-w-0 flex-1 font-medium">
            {label}
          </Text>
        </View>
      </View>
    </View>
  );
}
