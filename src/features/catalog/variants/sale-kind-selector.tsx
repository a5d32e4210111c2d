/*
 * Renders the sale kinds in `SALE_KIND_OPTIONS` as a wrapping row of chips that act as radio
 * buttons. The component keeps no state of its own: a press passes the option's value to
 * `onValueChange`. The check mark and the accent colours move only when the parent passes the new
 * `value` back.
 */
import Check from "lucide-react-native/icons/check";
import Globe from "lucide-react-native/icons/globe";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Store from "lucide-react-native/icons/store";
import { Pressable, View } from "react-native";
import type { SaleKind } from "@/domain/catalog/product-record";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { SALE_KIND_OPTIONS } from "../products/sale-kinds";

/**
 * Looked up by `option.value`, so an option whose value has no entry here would leave `Icon` with
 * undefined as its `as`.
 */
const ICONS = { BOTH: Globe, IN_PERSON_ONLY: Store, ONLINE_ONLY: ShoppingCart };

type SaleKindSelectorProps = {
  value: SaleKind;
  onValueChange: (saleKind: SaleKind) => void;
  disabled?: boolean;
};

/** Lets the user choose where a variant may be sold: online, in person or both. */
export function SaleKindSelector({ value, onValueChange, disabled = false }: SaleKindSelectorProps) {
  return (
    <View accessibilityRole="radiogroup" className="flex-row-reverse flex-wrap gap-2">
      {SALE_KIND_OPTIONS.map((option) => {
        // Derived on each render from `value`, so for "BOTH" the option with that value gets the
        // check mark. A press on the chosen option is not filtered out, so `onValueChange` can
        // receive the current value again.
        const isChosen = option.value === value;
        return (
          <Pressable
            key={option.value}
            role="radio"
            aria-label={option.label}
            aria-checked={isChosen}
            aria-disabled={disabled}
            disabled={disabled}
            onPress={withSelection(() => onValueChange(option.value))}
            className={cn(
              "min-h-11 flex-row-reverse items-center gap-1.5 rounded-xl border px-3 active:opacity-80",
              isChosen ? "border-accent bg-accent-soft" : "border-border bg-surface",
              disabled && "opacity-50",
            )}
          >
            <Icon
              as={ICONS[option.value]}
              size={ICON_SIZE.sm}
              color={isChosen ? "accentSoftForeground" : "mutedForeground"}
            />
            <Text className={cn("text-[13px]", isChosen && "font-medium text-accent-soft-foreground")}>
              {option.label}
            </Text>
            {isChosen ? (
              <View className="size-4 items-center justify-center rounded-full bg-accent">
                <Icon as={Check} size={10} strokeWidth={3} color="accentForeground" />
              </View>
            ) : null}
          </Pressable>
        );
      })}
    </View>
  );
}
