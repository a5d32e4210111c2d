import { useState } from "react";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ProductFormSelectorCard } from "@/ui/form/product-form-selector-card";
import type { IconComponent } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";

type TerminalFormOption = { value: string; label: string };

type TerminalFormSelectProps = {
  label: string;
  icon: IconComponent;
  value?: string;
  options: readonly TerminalFormOption[];
  onSelect: (value: string) => void;
  disabled?: boolean;
};

/** A form field whose options open in a sheet. */
export function TerminalFormSelect({
  label,
  icon,
  value,
  options,
  onSelect,
  disabled = false,
}: TerminalFormSelectProps) {
  const [isOpen, setIsOpen] = useState(false);
  const chosen = options.find((option) => option.value === value);
  return (
    <>
      <ProductFormSelectorCard
        title={label}
        icon={icon}
        subtitle={chosen?.label ?? `${label} را انتخاب کنید`}
        isFilled={chosen !== undefined}
        accessibilityLabel={`انتخاب ${label}`}
        disabled={disabled}
        onPress={() => setIsOpen(true)}
      />
      <AppSheet title={`انتخاب ${label}`} isOpen={isOpen} onClose={() => setIsOpen(false)}>
        <View accessibilityRole="radiogroup" accessibilityLabel={label}>
          {options.map((option, index) => (
            <OptionRow
              key={option.value}
              isFirst={index === 0}
              label={option.label}
              isChosen={option === chosen}
              disabled={disabled}
              onPress={() => {
                onSelect(option.value);
                setIsOpen(false);
              }}
            />
          ))}
        </View>
      </AppSheet>
    </>
  );
}

type OptionRowProps = {
  label: string;
  isFirst: boolean;
  isChosen: boolean;
  disabled: boolean;
  onPress: () => void;
};

function OptionRow({ label, isFirst, isChosen, disabled, onPress }: OptionRowProps) {
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isChosen}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-[52px] flex-row-reverse items-center gap-3 active:opacity-70",
        !isFirst && "border-separator border-t",
      )}
    >
      <View
        className={cn(
          "size-5 items-center justify-center rounded-full border-2",
          isChosen ? "border-accent" : "border-border",
        )}
      >
        {isChosen ? <View className="size-2.5 rounded-full bg-accent" /> : null}
      </View>
      <Text className={cn("flex-1", isChosen && "font-medium")}>{label}</Text>
    </Pressable>
  );
}
