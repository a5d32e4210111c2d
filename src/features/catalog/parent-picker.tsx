/*
 * Shows the current parent in a button and, while open, a radio group beneath it with "no parent"
 * first and then the records. The caller owns the selection: a press on an option goes out through
 * `onChange` and comes back as `parentId`. Only whether the list is open is kept here.
 */
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import CircleMinus from "lucide-react-native/icons/circle-minus";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { FieldLabel } from "@/ui/form/field-label";
import { useControlFill } from "@/ui/form/form-card";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type ParentPickerProps = {
  label: string;
  /**
   * Used for the button and for each record; the option without a parent has an icon of its own.
   */
  icon: IconComponent;
  /**
   * Names the option without a parent, and also fills the button while no parent is found.
   */
  noParentText: string;
  records: readonly { id: number; name: string }[];
  /** Id of the record being edited, which cannot be its own parent. */
  ownId?: number;
  /**
   * Null is a real choice, namely no parent, and not a missing value.
   */
  parentId: number | null;
  onChange: (parentId: number | null) => void;
};

/** Lets the user select the parent of a branch or category from a list that opens inside the form. */
export function ParentPicker({
  label,
  icon,
  noParentText,
  records,
  ownId,
  parentId,
  onChange,
}: ParentPickerProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Searches all records, before the record's own entry is filtered out. An id that is not among
  // them shows the same text as no parent.
  const chosen = records.find(({ id }) => id === parentId)?.name ?? noParentText;
  // Builds the row for "no parent" and those for the records alike, so both report their id, or
  // null, and close the list in the same way.
  const option = (id: number | null, name: string, optionIcon: IconComponent) => (
    <ParentOption
      key={id}
      name={name}
      icon={optionIcon}
      isChosen={id === parentId}
      onPress={() => {
        // Also called when the current option is pressed again, so the caller may receive the
        // value it already has.
        onChange(id);
        setIsOpen(false);
      }}
    />
  );
  // The list is part of the normal layout and pushes the rest of the form down. The button's label
  // stays the field's name, and the chosen parent is announced as its value.
  return (
    <View className="gap-1.5">
      <FieldLabel rootClassName="self-end">{label}</FieldLabel>
      <View className={cn("overflow-hidden rounded-xl border border-border", useControlFill())}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={label}
          accessibilityValue={{ text: chosen }}
          aria-expanded={isOpen}
          onPress={() => setIsOpen(!isOpen)}
          className="min-h-12 flex-row-reverse items-center gap-3 px-3"
        >
          <Icon as={icon} color={parentId === null ? "mutedForeground" : "accent"} />
          <Text numberOfLines={1} className="flex-1">
            {chosen}
          </Text>
          <Icon as={isOpen ? ChevronUp : ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
        {isOpen ? (
          <View accessibilityRole="radiogroup" className="border-t border-separator p-1.5">
            {option(null, noParentText, CircleMinus)}
            {records.filter(({ id }) => id !== ownId).map(({ id, name }) => option(id, name, icon))}
          </View>
        ) : null}
      </View>
    </View>
  );
}

type ParentOptionProps = { name: string; icon: IconComponent; isChosen: boolean; onPress: () => void };

/**
 * Marks the chosen option by background, text weight and a check, and tells screen readers through
 * `aria-checked`.
 */
function ParentOption({ name, icon, isChosen, onPress }: ParentOptionProps) {
  // Shared by the icon and the check, so that both match the chosen row's text.
  const ink = isChosen ? "accentSoftForeground" : "mutedForeground";
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isChosen}
      onPress={onPress}
      className={cn(
        "min-h-11 flex-row-reverse items-center gap-3 rounded-lg px-3 active:opacity-70",
        isChosen && "bg-accent-soft",
      )}
    >
      <Icon as={icon} size={ICON_SIZE.sm} color={ink} />
      <Text numberOfLines={1} className={cn("flex-1", isChosen && "font-medium text-accent-soft-foreground")}>
        {name}
      </Text>
      {isChosen ? <Icon as={Check} size={ICON_SIZE.sm} color={ink} /> : null}
    </Pressable>
  );
}
