import Check from "lucide-react-native/icons/check";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type FinanceFilterSectionProps = { title: string; hint?: string; children: ReactNode };

/** One filter in the filter sheet. */
export function FinanceFilterSection({ title, hint, children }: FinanceFilterSectionProps) {
  return (
    <View className="gap-2">
      <Text accessibilityRole="header" className="font-bold text-[14px]">
        {title}
      </Text>
      {children}
      {hint ? <Text className="text-[12px] text-muted-foreground">{hint}</Text> : null}
    </View>
  );
}

type FilterChipGroupProps = { title: string; isRadio: boolean; children: ReactNode };

export function FilterChipGroup({ title, isRadio, children }: FilterChipGroupProps) {
  return (
    <View
      accessibilityRole={isRadio ? "radiogroup" : undefined}
      accessibilityLabel={title}
      className="flex-row-reverse flex-wrap gap-2"
    >
      {children}
    </View>
  );
}

type FilterChipProps = {
  label: string;
  selected: boolean;
  onPress: () => void;
  role: "radio" | "checkbox";
  icon?: IconComponent;
};

export function FilterChip({ label, selected, onPress, role, icon }: FilterChipProps) {
  const shownIcon = selected && role === "checkbox" ? Check : icon;
  return (
    <Pressable
      accessibilityRole={role}
      accessibilityLabel={label}
      aria-checked={selected}
      onPress={withSelection(onPress)}
      className={cn(
        "min-h-11 max-w-full flex-row-reverse items-center gap-1.5 rounded-xl border px-3.5 active:opacity-80",
        selected ? "border-accent-soft-foreground bg-accent-soft" : "border-border bg-surface",
      )}
    >
      {shownIcon ? (
        <Icon
          as={shownIcon}
          size={ICON_SIZE.sm}
          color={selected ? "accentSoftForeground" : "mutedForeground"}
        />
      ) : null}
      <Text
        numberOfLines={1}
        className={cn("shrink text-[13px]", selected && "font-medium text-accent-soft-foreground")}
      >
        {label}
      </Text>
    </Pressable>
  );
}
