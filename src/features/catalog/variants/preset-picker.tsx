import { Select } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { ActivityIndicator, Keyboard } from "react-native";
import { cn } from "@/ui/cn";
import { SelectPopover } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { useVariantPresets } from "./api";
import type { VariantPreset } from "./types";

const PLACEHOLDER = "انتخاب از الگو";

type PresetPickerProps = { chosen: VariantPreset | undefined; onPick: (preset: VariantPreset) => void };

/** Combinations that were kept for several products. Without them the chips still do. */
export function PresetPicker({ chosen, onPick }: PresetPickerProps) {
  const { data: presets = [], isLoading, isError, refetch } = useVariantPresets(false);
  const { colors } = useTheme();
  if (isLoading) return <ActivityIndicator accessibilityLabel="در حال دریافت الگوها" color={colors.accent} />;
  if (isError) return <TextLink label="دریافت الگوها ناموفق بود؛ تلاش دوباره" onPress={() => refetch()} />;
  if (presets.length === 0) return null;
  return (
    <Select
      value={chosen ? { value: String(chosen.id), label: chosen.name } : undefined}
      onOpenChange={(isOpen) => isOpen && Keyboard.dismiss()}
      onValueChange={(option) => {
        const picked = presets.find((one) => !Array.isArray(option) && String(one.id) === option?.value);
        if (picked) onPick(picked);
      }}
    >
      <Select.Trigger
        variant="unstyled"
        accessibilityRole="button"
        accessibilityLabel={PLACEHOLDER}
        className="min-h-12 flex-row-reverse items-center justify-between gap-2 rounded-xl border border-border bg-surface-secondary px-3 active:opacity-70"
      >
        <Text numberOfLines={1} className={cn("flex-1", !chosen && "text-muted-foreground")}>
          {chosen?.name ?? PLACEHOLDER}
        </Text>
        <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
      </Select.Trigger>
      <SelectPopover placement="top" width={280}>
        {presets.map((preset) => (
          <Select.Item key={preset.id} value={String(preset.id)} label={preset.name} style={OPTION}>
            <Text numberOfLines={1} className="flex-1">
              {preset.name}
            </Text>
            {preset.id === chosen?.id ? (
              <Icon as={Check} size={ICON_SIZE.sm} color="accentSoftForeground" />
            ) : null}
          </Select.Item>
        ))}
      </SelectPopover>
    </Select>
  );
}

// A plain object: the widget's own classes win over a style sheet's in a browser.
const OPTION = {
  minHeight: 44,
  flexDirection: "row-reverse",
  alignItems: "center",
  gap: 8,
  paddingHorizontal: 10,
} as const;
