import PenLine from "lucide-react-native/icons/pen-line";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import type { TradeChoice } from "@/domain/sandbox/sandbox-model";
import type { BusinessCategory } from "@/domain/sandbox/trades";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BusinessCategoryIcon } from "./business-category-icon";

type TradeCardsProps = {
  categories: BusinessCategory[];
  chosen: TradeChoice | null;
  onChoose: (choice: TradeChoice) => void;
  disabled: boolean;
};

/** What the shop sells: the server's categories, and a way out for the rest. */
export function TradeCards({ categories, chosen, onChoose, disabled }: TradeCardsProps) {
  const chosenId = chosen?.kind === "category" ? chosen.category.id : null;
  const isOther = chosen?.kind === "other";
  const choose = (choice: TradeChoice) => () => {
    haptic.selection();
    onChoose(choice);
  };
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel="دستهٔ فروشگاه"
      className="flex-row-reverse flex-wrap justify-between gap-y-2.5"
    >
      {categories.map((category) => {
        const isChosen = category.id === chosenId;
        return (
          <TradeCard
            key={category.id}
            label={category.name}
            isChosen={isChosen}
            disabled={disabled}
            onPress={choose({ kind: "category", category })}
          >
            <BusinessCategoryIcon icon={category.icon} color={isChosen ? "accent" : "mutedForeground"} />
          </TradeCard>
        );
      })}
      <TradeCard label="چیز دیگر" isChosen={isOther} disabled={disabled} onPress={choose({ kind: "other" })}>
        <Icon as={PenLine} color={isOther ? "accent" : "mutedForeground"} />
      </TradeCard>
    </View>
  );
}

type TradeCardProps = {
  label: string;
  isChosen: boolean;
  disabled: boolean;
  onPress: () => void;
  children: ReactNode;
};

function TradeCard({ label, isChosen, disabled, onPress, children }: TradeCardProps) {
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-14 w-[48.5%] flex-row-reverse items-center gap-2.5 rounded-xl border px-3 py-2 active:opacity-75",
        isChosen ? "border-accent bg-accent-soft" : "border-border bg-surface",
      )}
    >
      {children}
      <Text numberOfLines={2} className={cn("flex-1 text-[13px]", isChosen && "font-bold")}>
        {label}
      </Text>
    </Pressable>
  );
}
