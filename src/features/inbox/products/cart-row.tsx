import Minus from "lucide-react-native/icons/minus";
import Plus from "lucide-react-native/icons/plus";
import Trash2 from "lucide-react-native/icons/trash-2";
import { Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { useLivePrices } from "@/money/live-prices";
import { usePriceFormatter } from "@/money/price-formatter";
import { QUANTITY_STEPPER_LAYOUT } from "@/ui/form/quantity-stepper";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { countNextTap, ignoreNextTap } from "@/ui/second-tap-cover";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { type CartLine, MAX_QUANTITY } from "./choice";
import { shopPrice, variantLabel, variantTitle } from "./variant-texts";

type CartRowProps = { line: CartLine; onStep: (step: 1 | -1) => void };

export function CartRow({ line: { variant, quantity }, onStep }: CartRowProps) {
  const { formatPrice } = usePriceFormatter();
  const { liveOf } = useLivePrices();
  const name = variantTitle(variant);
  const price = shopPrice(variant, liveOf);
  const label = variantLabel(variant);
  const isLast = quantity === 1;
  return (
    <View className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3">
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium">
          {name}
        </Text>
        {label ? (
          <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
            {label}
          </Text>
        ) : null}
        {price ? (
          <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
            {formatPrice(price.amount * quantity, price.currencyCode)}
          </Text>
        ) : null}
      </View>
      <View className="gap-1" style={QUANTITY_STEPPER_LAYOUT}>
        <StepButton
          icon={isLast ? Trash2 : Minus}
          color={isLast ? "dangerText" : "link"}
          label={isLast ? `حذف ${name} از سبد` : `کاهش تعداد ${name}`}
          variant={label}
          onPress={() => {
            if (isLast) ignoreNextTap();
            onStep(-1);
          }}
        />
        <Text className="min-w-8 text-center font-num-bold">{faNumber(quantity)}</Text>
        <StepButton
          icon={Plus}
          color="link"
          label={`افزایش تعداد ${name}`}
          variant={label}
          disabled={quantity >= MAX_QUANTITY}
          onPress={() => onStep(1)}
        />
      </View>
    </View>
  );
}

type StepButtonProps = {
  icon: IconComponent;
  color: string;
  label: string;
  variant: string | null;
  disabled?: boolean;
  onPress: () => void;
};

const StepButton = ({ icon, color, label, variant, disabled = false, onPress }: StepButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityValue={spokenValue("", variant)}
    aria-disabled={disabled}
    disabled={disabled}
    hitSlop={6}
    onTouchStart={countNextTap}
    onPress={onPress}
    className="size-9 items-center justify-center rounded-xl bg-surface-secondary active:opacity-70"
    style={disabled && { opacity: 0.45 }}
  >
    <Icon as={icon} size={ICON_SIZE.sm} color={color} />
  </Pressable>
);
