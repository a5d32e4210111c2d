import { Select } from "heroui-native/select";
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { useDeferredValue } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { SelectPopover } from "@/ui/form/select-popover";
import { MOBILE_HEADER_TITLE_PILL_CLASS, MobileListHeaderTitle } from "@/ui/header/header-content";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useIsNarrow } from "@/ui/use-is-narrow";
import type { ManageSection } from "./manage-sections";

// Less padding than in other titles, because on a small phone the header's four buttons leave little room for this one.
const PILL = cn(MOBILE_HEADER_TITLE_PILL_CLASS, "flex-row-reverse items-center justify-start gap-1 px-2");

type SectionSelectProps = {
  section: ManageSection;
  sections: readonly ManageSection[];
  onChange: (value: string) => void;
};

/** The title of the manage tab, which is also the menu for choosing its section. */
export function SectionSelect(props: SectionSelectProps) {
  // The select is slow to render, so it is deferred: the list below the header must not wait for it.
  const canChoose = useDeferredValue(true, false);
  if (canChoose) return <SectionChoice {...props} />;
  return (
    <View className={PILL}>
      <SectionTitle section={props.section} />
    </View>
  );
}

function SectionTitle({ section }: { section: ManageSection }) {
  const icon = useIsNarrow() ? undefined : section.icon;
  return (
    <>
      <MobileListHeaderTitle title={section.label} icon={icon} fit />
      <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
    </>
  );
}

function SectionChoice({ section, sections, onChange }: SectionSelectProps) {
  return (
    <Select
      value={section}
      onValueChange={(option) => {
        if (option && !Array.isArray(option)) onChange(option.value);
      }}
    >
      <Select.Trigger
        variant="unstyled"
        role="button"
        accessibilityLabel="انتخاب بخش ویترین"
        accessibilityValue={{ text: section.label }}
        className={PILL}
      >
        <SectionTitle section={section} />
      </Select.Trigger>
      <SelectPopover width={220}>
        {sections.map(({ value, label, icon }) => {
          const isShown = value === section.value;
          const ink = isShown ? "accentSoftForeground" : "mutedForeground";
          return (
            <Select.Item
              key={value}
              value={value}
              label={label}
              style={OPTION}
              className={cn(isShown && "bg-accent-soft")}
            >
              <Icon as={icon} color={ink} />
              <Text className={cn("flex-1", isShown && "font-medium text-accent-soft-foreground")}>
                {label}
              </Text>
              {isShown ? <Icon as={Check} size={ICON_SIZE.sm} color={ink} /> : null}
            </Select.Item>
          );
        })}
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
  gap: 10,
  paddingHorizontal: 10,
  paddingVertical: 4,
  borderRadius: 12,
} as const;
