/*
 * Renders a list from which the user picks one item, with an optional last entry for adding a new
 * one. That entry is an ordinary option with a reserved value, and the change handler tells it
 * apart from the rest and calls `onAddNew`. The component keeps no selection of its own: `value`
 * comes from the parent, which has to update it after `onValueChange`. Check marks depend on
 * `selectedValues` and not on `value`, so several items or none can be marked.
 */
import { Select } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import Plus from "lucide-react-native/icons/plus";
import type { ReactElement } from "react";
import { View } from "react-native";
import { SelectPopover } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Reserved: an item with this value would call `onAddNew` instead of `onValueChange`.
 */
const ADD_VALUE = "__add_new__";

export type SelectOrAddItem = { value: string; label: string; description?: string };

type SelectOrAddProps = {
  value: { value: string; label: string };
  items: readonly SelectOrAddItem[];
  /** The items with these values have a check mark. */
  selectedValues?: readonly string[];
  addLabel: string;
  /**
   * Receives the value of the chosen item, but not the reserved value of the add entry.
   */
  onValueChange: (value: string) => void;
  /** Called when the user selects the last item, labelled `addLabel`. If undefined, the list has no such item. */
  onAddNew?: () => void;
  width?: number;
  placement?: "top" | "bottom";
  triggerVariant?: "default" | "unstyled";
  /** The button that opens the list. */
  children: ReactElement;
};

export function SelectOrAdd({
  value,
  items,
  selectedValues = [],
  addLabel,
  onValueChange,
  onAddNew,
  width = 280,
  placement = "bottom",
  triggerVariant = "default",
  children,
}: SelectOrAddProps) {
  const { isDark } = useTheme();
  // The icons take their colour from here. The label of the add entry makes the same choice
  // through class names, so the two must be changed together.
  const ink = isDark ? "link" : "accent";
  return (
    <Select
      value={value}
      onValueChange={(option) => {
        // The handler may get no option, or an array when several can be chosen. Neither is a
        // single choice, so both are ignored.
        if (!option || Array.isArray(option)) return;
        if (option.value === ADD_VALUE) onAddNew?.();
        else onValueChange(option.value);
      }}
    >
      <Select.Trigger variant={triggerVariant} asChild>
        {children}
      </Select.Trigger>
      <SelectPopover width={width} placement={placement}>
        {items.map((item) => (
          <Select.Item key={item.value} value={item.value} label={item.label} style={OPTION}>
            <View className="w-[18px] items-center">
              {selectedValues.includes(item.value) ? (
                <Icon as={Check} size={ICON_SIZE.sm} color={ink} />
              ) : null}
            </View>
            <View className="flex-1">
              <Text>{item.label}</Text>
              {item.description ? (
                <Text className="text-[12px] text-muted-foreground">{item.description}</Text>
              ) : null}
            </View>
          </Select.Item>
        ))}
        {onAddNew ? (
          <Select.Item value={ADD_VALUE} label={addLabel} style={OPTION}>
            <View className="w-[18px] items-center">
              <Icon as={Plus} size={ICON_SIZE.sm} color={ink} />
            </View>
            <Text className={isDark ? "flex-1 text-link" : "flex-1 text-accent"}>{addLabel}</Text>
          </Select.Item>
        ) : null}
      </SelectPopover>
    </Select>
  );
}

// A plain object, because in a browser HeroUI's own classes override styles from `StyleSheet.create`.
const OPTION = {
  minHeight: 44,
  flexDirection: "row-reverse",
  alignItems: "center",
  justifyContent: "flex-start",
  gap: 8,
  paddingHorizontal: 10,
  paddingVertical: 6,
} as const;
