import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import type { ChequeListView } from "./cheque-segments";

type ChequeViewChipsProps = {
  views: readonly ChequeListView[];
  value: string | null;
  onChange: (view: string) => void;
};

/** Chips that switch between the lists of a segment. */
export function ChequeViewChips({ views, value, onChange }: ChequeViewChipsProps) {
  return (
    <View accessibilityRole="tablist" className="flex-row-reverse gap-2 px-4 pt-3">
      {views.map(({ view, label }) => {
        const isSelected = view === value;
        return (
          <Pressable
            key={view}
            accessibilityRole="tab"
            accessibilityLabel={label}
            aria-selected={isSelected}
            hitSlop={4}
            onPress={() => {
              if (isSelected) return;
              haptic.selection();
              onChange(view);
            }}
            className={cn(
              "min-h-10 justify-center rounded-full border px-4 active:opacity-70",
              isSelected ? "border-transparent bg-accent-soft" : "border-border bg-surface",
            )}
          >
            <Text className={cn("text-[13px]", isSelected && "font-bold text-accent-soft-foreground")}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
