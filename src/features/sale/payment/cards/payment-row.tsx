import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Banknote from "lucide-react-native/icons/banknote";
import CreditCard from "lucide-react-native/icons/credit-card";
import Trash from "lucide-react-native/icons/trash-2";
import Wallet from "lucide-react-native/icons/wallet";
import { Pressable, View } from "react-native";
import { PriceText } from "@/money/price-text";
import { haptic } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { SalePayment } from "../../sale";

const ICONS: Record<string, IconComponent> = { CASH: Banknote, POS_TERMINAL: CreditCard };

type PaymentRowProps = {
  payment: SalePayment;
  methodType?: string;
  formatPrice: (amount: number) => string;
  /** Absent while the payments cannot be changed. */
  onRemove?: () => void;
};

export function PaymentRow({ payment, methodType = "", formatPrice, onRemove }: PaymentRowProps) {
  const { paymentMethodLabel: label, amount, details, fromCredit } = payment;
  return (
    <View className="flex-row-reverse items-center gap-3 py-2.5 pr-4 pl-2">
      <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={fromCredit ? Wallet : (ICONS[methodType] ?? ArrowLeftRight)} color="accentSoftForeground" />
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium">
          {label}
        </Text>
        {details ? (
          <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
            {details}
          </Text>
        ) : null}
      </View>
      <PriceText>{formatPrice(amount)}</PriceText>
      {onRemove ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`حذف ردیف ${label}`}
          hitSlop={6}
          onPress={() => {
            haptic.warning();
            onRemove();
          }}
          className="size-9 items-center justify-center active:opacity-70"
        >
          <Icon as={Trash} color="danger" />
        </Pressable>
      ) : (
        <View className="w-2" />
      )}
    </View>
  );
}
