import { Select } from "heroui-native/select";
import Building2 from "lucide-react-native/icons/building-2";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { useState } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { FieldLabel } from "@/ui/form/field-label";
import { useControlFill } from "@/ui/form/form-card";
import { MOBILE_FORM_CONTROL_METRICS } from "@/ui/form/form-control";
import { SelectPopover } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type BranchSelectFieldProps = {
  label: string;
  branches: readonly { id: number; name: string }[];
  value: number | null;
  onChange: (branchId: number | null) => void;
  placeholder: string;
};

export function BranchSelectField({ label, branches, value, onChange, placeholder }: BranchSelectFieldProps) {
  const { isDark } = useTheme();
  const fill = useControlFill();
  const [width, setWidth] = useState(280);
  const selected = branches.find(({ id }) => id === value);
  return (
    <View className="gap-1.5" onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <FieldLabel rootClassName="self-end">{label}</FieldLabel>
      <Select
        value={selected && { value: String(selected.id), label: selected.name }}
        onValueChange={(option) => {
          if (!option || Array.isArray(option)) return;
          const id = Number.parseInt(option.value, 10);
          onChange(Number.isFinite(id) ? id : null);
        }}
      >
        <Select.Trigger
          variant="unstyled"
          accessibilityRole="button"
          accessibilityLabel={label}
          accessibilityValue={{ text: selected?.name ?? placeholder }}
          className={cn("flex-row-reverse items-center gap-2 border border-border active:opacity-70", fill)}
          style={MOBILE_FORM_CONTROL_METRICS}
        >
          <Icon as={Building2} size={ICON_SIZE.sm} color={selected ? "link" : "mutedForeground"} />
          <Text numberOfLines={1} className={cn("flex-1", !selected && "text-muted-foreground")}>
            {selected?.name ?? placeholder}
          </Text>
          <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
        </Select.Trigger>
        <SelectPopover width={width}>
          {branches.map(({ id, name }) => (
            <Select.Item key={id} value={String(id)} label={name} style={OPTION}>
              <Text numberOfLines={1} className="flex-1">
                {name}
              </Text>
              {id === value ? (
                <Icon as={Check} size={ICON_SIZE.sm} color={isDark ? "link" : "accent"} />
              ) : null}
            </Select.Item>
          ))}
        </SelectPopover>
      </Select>
    </View>
  );
}

// A plain object: the widget's own classes win over a style sheet's in a browser.
const OPTION = {
  minHeight: 44,
  flexDirection: "row-reverse",
  alignItems: "center",
  gap: 8,
  paddingHorizontal: 10,
  paddingVertical: 8,
} as const;
