import { Select } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { type ReactNode, useRef } from "react";
import { Keyboard, Pressable, ScrollView } from "react-native";
import { cn } from "../cn";
import { SelectPopover } from "../form/select-popover";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";

export type FilterOption = { value: string; label: string };

/** Returns the option with this value, or the first option if there is none, such as after a category was deleted. */
export function getSelectedOption<Option extends FilterOption>(options: readonly Option[], value: string) {
  return options.find((option) => option.value === value) ?? options[0];
}

type FilterSelectProps = {
  icon: IconComponent;
  placeholder: string;
  value: FilterOption | undefined;
  options: readonly FilterOption[];
  onValueChange: (value: string) => void;
  width?: number;
  isActive?: boolean;
  disabled?: boolean;
};

export function FilterSelect({
  icon,
  placeholder,
  value,
  options,
  onValueChange,
  width = 180,
  isActive = false,
  disabled = false,
}: FilterSelectProps) {
  const { isDark } = useTheme();
  const activeIcon = isDark ? "accentSoftForeground" : "accent";
  return (
    <Select
      value={value}
      onValueChange={(option) => {
        if (option && !Array.isArray(option)) onValueChange(option.value);
      }}
      // The keyboard would cover the end of the list of options.
      onOpenChange={(isOpen) => isOpen && Keyboard.dismiss()}
      isDisabled={disabled}
    >
      <Select.Trigger
        variant="unstyled"
        role="button"
        accessibilityLabel={`${placeholder}: ${value?.label ?? ""}`}
        aria-disabled={disabled}
        className={cn(
          "min-h-11 flex-row-reverse items-center gap-1.5 rounded-full border px-3.5",
          isActive ? "border-accent bg-accent-soft" : "border-border bg-surface",
          disabled && "opacity-50",
        )}
      >
        <Icon as={icon} size={ICON_SIZE.sm} color={isActive ? activeIcon : "mutedForeground"} />
        <Text className="font-medium text-[12px]">{value?.label || placeholder}</Text>
        <Icon as={ChevronDown} size={ICON_SIZE.xs} color="mutedForeground" />
      </Select.Trigger>
      <SelectPopover width={width}>
        {options.map((option) => (
          <Select.Item key={option.value} value={option.value} label={option.label} style={OPTION}>
            {option.value === value?.value ? (
              <Icon as={Check} size={ICON_SIZE.sm} color={isDark ? "link" : "accent"} />
            ) : null}
            <Text className="flex-1 text-[14px]">{option.label}</Text>
          </Select.Item>
        ))}
      </SelectPopover>
    </Select>
  );
}

/** A right-to-left row across the whole screen width; scrolls sideways if its content is wider. */
export function FilterRow({ children }: { children: ReactNode }) {
  const scroller = useRef<ScrollView>(null);
  const isMoved = useRef(false);
  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      // Otherwise a long list on the same screen would shrink this row, which would cut off its buttons.
      style={{ flexGrow: 0, flexShrink: 0 }}
      contentContainerStyle={ROW}
      onScrollBeginDrag={() => {
        isMoved.current = true;
      }}
      onContentSizeChange={() => {
        // Show the right end, even after content is added at the left, unless the user has already scrolled the row.
        if (!isMoved.current) scroller.current?.scrollToEnd({ animated: false });
      }}
    >
      {children}
    </ScrollView>
  );
}

type FilterBarProps = { visible: boolean; active: boolean; onReset: () => void; children: ReactNode };

/** The filters of a list: shown on demand, and for as long as one of them is set. */
export function FilterBar({ visible, active, onReset, children }: FilterBarProps) {
  if (!visible && !active) return null;
  return (
    <FilterRow>
      {children}
      {active ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="پاک کردن فیلترها"
          onPress={onReset}
          className="min-h-11 justify-center px-2"
        >
          <Text className="font-medium text-[12px] text-link">پاک کردن فیلترها</Text>
        </Pressable>
      ) : null}
    </FilterRow>
  );
}

const ROW = {
  flexGrow: 1,
  flexDirection: "row-reverse",
  alignItems: "center",
  gap: 8,
  paddingHorizontal: 16,
  paddingTop: 12,
  // Small, because the list below has its own top padding.
  paddingBottom: 4,
} as const;
// A plain object, because in a browser HeroUI's own classes would override styles from `StyleSheet.create`.
const OPTION = {
  minHeight: 44,
  flexDirection: "row-reverse",
  alignItems: "center",
  justifyContent: "flex-start",
  gap: 8,
  paddingHorizontal: 10,
  paddingVertical: 8,
} as const;
