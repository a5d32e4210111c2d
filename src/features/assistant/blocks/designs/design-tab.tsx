import type { GalleryDesign } from "@/domain/assistant/block-props";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

type DesignTabProps = { design: GalleryDesign; selected: boolean; disabled: boolean; onPress: () => void };

export const DesignTab = ({ design: { name }, selected, disabled, onPress }: DesignTabProps) => (
  <AnimatedPressable
    accessibilityRole="tab"
    accessibilityLabel={name}
    aria-selected={selected}
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    className={cn(
      "min-h-11 min-w-0 flex-1 justify-center rounded-xl border px-2",
      selected ? "border-accent bg-accent-soft" : "border-border bg-surface",
    )}
  >
    <Text
      numberOfLines={1}
      className={cn("text-center font-medium text-[13px]", selected && "text-accent-soft-foreground")}
    >
      {name}
    </Text>
  </AnimatedPressable>
);
