import { Select } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { View } from "react-native";
import { cn } from "../cn";
import { ICON_SIZE, Icon } from "../icon";
import { Text } from "../text";
import { useTheme } from "../theme/use-theme";
import { FieldLabel } from "./field-label";
import { useControlFill } from "./form-card";
import { MOBILE_FORM_CONTROL_METRICS } from "./form-control";
import { SelectPortal } from "./select-popover";

type FormSelectProps<Value extends string> = {
  label: string;
  required?: boolean;
  options: readonly { value: Value; label: string }[];
  /** If `options` does not contain this value, the field asks the user to choose. */
  value: string;
  onChange: (value: Value) => void;
};

/** A select field of a full-screen form. Its options open in a dialog. */
export function FormSelect<Value extends string>({
  label,
  required = false,
  options,
  value,
  onChange,
}: FormSelectProps<Value>) {
  const { colors } = useTheme();
  const fill = useControlFill();
  const chosen = options.find((option) => option.value === value);
  return (
    <View className="gap-1.5">
      <FieldLabel rootClassName="self-end">{required ? `${label} *` : label}</FieldLabel>
      <Select
        presentation="dialog"
        value={chosen}
        onValueChange={(option) => {
          const picked = options.find((one) => !Array.isArray(option) && one.value === option?.value);
          if (picked) onChange(picked.value);
        }}
      >
        <Select.Trigger
          variant="unstyled"
          accessibilityRole="button"
          accessibilityLabel={`${label}: ${chosen?.label ?? "انتخاب کنید"}`}
          className={cn(
            "flex-row-reverse items-center justify-between border border-border active:opacity-70",
            fill,
          )}
          style={MOBILE_FORM_CONTROL_METRICS}
        >
          <Text className={chosen ? undefined : "text-muted-foreground"}>
            {chosen?.label ?? "انتخاب کنید"}
          </Text>
          <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
        </Select.Trigger>
        <SelectPortal>
          <Select.Overlay tabIndex={-1} className="bg-backdrop" />
          <Select.Content presentation="dialog" style={{ padding: 8, backgroundColor: colors.panel }}>
            <Text className="px-3 py-2 font-medium text-[13px] text-muted-foreground">{label}</Text>
            {options.map((option) => (
              <Select.Item key={option.value} value={option.value} label={option.label} style={OPTION}>
                <Text className="flex-1">{option.label}</Text>
                {option === chosen ? <Icon as={Check} size={ICON_SIZE.sm} color="accent" /> : null}
              </Select.Item>
            ))}
          </Select.Content>
        </SelectPortal>
      </Select>
    </View>
  );
}

// A plain object, because in a browser HeroUI's own classes override styles from `StyleSheet.create`.
const OPTION = {
  minHeight: 48,
  flexDirection: "row-reverse",
  alignItems: "center",
  paddingHorizontal: 12,
} as const;
