import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CirclePlus from "lucide-react-native/icons/circle-plus";
import { Pressable, View } from "react-native";
import { isolateLtr } from "@/domain/text/persian";
import { PriceText } from "@/money/price-text";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { percentText } from "../../adjustments/adjustment-rows";
import { TitledCard } from "../../kit/titled-card";
import { useSellFlowStore } from "../../store";
import type { PaymentStep } from "../use-payment-step";

/** The sale's discount codes and manual discount. */
export function DiscountCard({ step, onEdit }: { step: PaymentStep; onEdit: () => void }) {
  const { pricing, formatPrice, isSaving: disabled } = step;
  const codes = useSellFlowStore((sale) => sale.appliedDiscountCodes);
  const manualType = useSellFlowStore((sale) => sale.manualDiscountType);
  const manualValue = useSellFlowStore((sale) => sale.manualDiscountValue);
  const isPercent = manualType === "POS_CUSTOM_PERCENTAGE";
  const parts = codes.map((code) => isolateLtr(code));
  if (manualType && manualValue > 0)
    parts.push(isPercent ? `${percentText(manualValue)} تخفیف دستی` : "تخفیف دستی");
  const hasDiscount = parts.length > 0;
  return (
    <TitledCard title="تخفیف">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={hasDiscount ? "ویرایش تخفیف" : "افزودن تخفیف"}
        disabled={disabled}
        onPress={withImpact(onEdit)}
        className={cn(
          "min-h-12 flex-row-reverse items-center gap-2 px-4 py-2 active:opacity-70",
          disabled && "opacity-50",
        )}
      >
        {hasDiscount ? (
          <>
            <View className="min-w-0 flex-1">
              <Text numberOfLines={2} className="font-num-medium">
                {parts.join("، ")}
              </Text>
            </View>
            {pricing.discountTotal > 0 ? (
              <PriceText className="text-money-in" unitClassName="text-money-in">
                {formatPrice(-pricing.discountTotal)}
              </PriceText>
            ) : null}
            <Icon as={ChevronLeft} color="mutedForeground" />
          </>
        ) : (
          <>
            <Icon as={CirclePlus} color="link" />
            <Text className="font-medium text-link">افزودن کد یا تخفیف دستی</Text>
          </>
        )}
      </Pressable>
    </TitledCard>
  );
}
