/*
 * Renders a labelled dropdown for picking one branch. The popover works with string values, so
 * numeric ids become strings on the way in and numbers again before `onChange`. The selection
 * belongs to the caller; the only state kept here is the measured width that the popover receives.
 */
import Building2 from "lucide-react-native/icons/building-2";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { useState } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { FieldLabel } from "@/ui/form/field-label";
import { useControlFill } from "@/ui/form/form-card";
import { MOBILE_FORM_CONTROL_METRICS } from "@/ui/form/form-control";
import { PopoverSelect } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type BranchSelectFieldProps = {
  label: string;
  branches: readonly { id: number; name: string }[];
  value: number | null;
  /**
   * Unlike `value`, never null: the field can replace a selection but not clear it.
   */
  onChange: (branchId: number) => void;
  placeholder: string;
};

export function BranchSelectField({ label, branches, value, onChange, placeholder }: BranchSelectFieldProps) {
  const fill = useControlFill();
  // 280 serves only until the first layout; `onLayout` then stores the real width of the wrapping
  // view, and does so again whenever that layout changes.
  const [width, setWidth] = useState(280);
  // Undefined for null and also for an id that is not in the list. With branches 1 and 2, a
  // `value` of 7 shows the placeholder in the muted colour, and screen readers get the same
  // placeholder as the value.
  const selected = branches.find(({ id }) => id === value);
  return (
    <View className="gap-1.5" onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <FieldLabel rootClassName="self-end">{label}</FieldLabel>
      <PopoverSelect
        options={branches.map(({ id, name }) => ({ value: String(id), label: name }))}
        value={String(value)}
        onChange={(id) => onChange(Number(id))}
        width={width}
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
      </PopoverSelect>
    </View>
  );
}
