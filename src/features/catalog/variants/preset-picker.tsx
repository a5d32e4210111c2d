/*
 * Loads the presets and offers them in a popover, passing the picked one to the parent as a whole
 * object. The parent keeps the choice and returns it as `chosen`. Until there are presets to
 * offer, a spinner, a retry link or nothing takes the popover's place.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { ActivityIndicator, Keyboard } from "react-native";
import { cn } from "@/ui/cn";
import { PopoverSelect } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { useVariantPresets } from "./api";
import type { VariantPreset } from "./types";

const PLACEHOLDER = "انتخاب از الگو";

type PresetPickerProps = { chosen: VariantPreset | undefined; onPick: (preset: VariantPreset) => void };

/**
 * Lets the user select a preset, which is a saved set of combinations. Hidden if there are no active presets, because
 * the user can also choose attributes with the chips below.
 */
export function PresetPicker({ chosen, onPick }: PresetPickerProps) {
  const { data: presets = [], isLoading, isError, refetch } = useVariantPresets(false);
  const { colors } = useTheme();
  if (isLoading) return <ActivityIndicator accessibilityLabel="در حال دریافت الگوها" color={colors.accent} />;
  // A failed refetch can leave earlier presets in `data`. They stay selectable, and the retry link
  // appears only when there is nothing to show.
  if (isError && presets.length === 0)
    return <TextLink label="دریافت الگوها ناموفق بود؛ تلاش دوباره" onPress={() => refetch()} />;
  // This must follow the two checks above, since `presets` is also empty while loading and after a
  // failed first load.
  if (presets.length === 0) return null;
  return (
    <PopoverSelect
      options={presets.map(({ id, name }) => ({ value: String(id), label: name }))}
      value={chosen && String(chosen.id)}
      onOpenChange={(isOpen) => isOpen && Keyboard.dismiss()}
      onChange={(id) => {
        // The popover works with string values, so preset 7 is offered as "7" and found again by
        // comparing strings.
        const picked = presets.find((preset) => String(preset.id) === id);
        if (picked) onPick(picked);
      }}
      placement="top"
      width={280}
      accessibilityLabel={PLACEHOLDER}
      className="min-h-12 flex-row-reverse items-center justify-between gap-2 rounded-xl border border-border bg-surface px-3 active:opacity-70"
    >
      <Text numberOfLines={1} className={cn("flex-1", !chosen && "text-muted-foreground")}>
        {chosen?.name ?? PLACEHOLDER}
      </Text>
      <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
    </PopoverSelect>
  );
}
