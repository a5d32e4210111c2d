/*
 * Renders the fields whose answer is picked from options. `SelectField` is a button that shows the
 * current choice and, while the parent keeps it open, a `Choices` list below it;
 * `MultiSelectField` shows its chips all the time. The answer is not stored here: a pick goes up
 * through `onChange` and returns as `value`. Only the search text is local state.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { matches, searchKey } from "@/domain/text/search";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import type { FormFieldProps } from "./form-field";
import { OptionChip } from "./option-chip";

/**
 * With 6 options there is no search box, with 7 there is. A city field has one at any length,
 * because a missing city is typed there.
 */
const SEARCH_FROM = 7;

export function SelectField({ field, value, error, onChange, isOpen, onToggle }: FormFieldProps) {
  const { type, label, options = [], placeholder } = field;
  const isCity = type === "city";
  // A city field has no options until its province is chosen.
  const isDisabled = isCity && options.length === 0;
  // A city that the user typed may match no option, so its own text serves as the label. For other
  // types an unknown value leaves this empty, and the placeholder shows instead.
  const chosen =
    options.find((option) => option.value === value)?.label ?? (isCity && value ? String(value) : "");
  return (
    <View className="gap-2.5">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={label}
        aria-expanded={isOpen}
        aria-disabled={isDisabled}
        disabled={isDisabled}
        onPress={onToggle}
        className={cn(
          "min-h-12 flex-row-reverse items-center gap-2 rounded-xl border px-3 active:opacity-70",
          isDisabled ? "bg-surface-secondary" : "bg-surface",
          error ? "border-danger" : "border-border",
        )}
      >
        <Text numberOfLines={1} className={cn("min-w-0 flex-1", !chosen && "text-muted-foreground")}>
          {chosen || placeholder || (isDisabled ? "ابتدا استان را انتخاب کن" : "انتخاب کن")}
        </Text>
        <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
      </Pressable>
      <Choices
        field={field}
        value={value}
        isOpen={isOpen && !isDisabled}
        onChange={onChange}
        onToggle={onToggle}
      />
    </View>
  );
}

function Choices({
  field: { type, label, options = [] },
  value,
  isOpen,
  onChange,
  onToggle,
}: Omit<FormFieldProps, "error">) {
  const [search, setSearch] = useState("");
  // `SelectField` renders this component even while closed, so the search text survives closing
  // and reopening. The return must stay below `useState`, since hooks have to run on each render.
  if (!isOpen) return null;
  const isCity = type === "city";
  const visible = options.filter((option) => matches(search, option.label));
  const typed = search.trim();
  // Compares search keys instead of raw text, so a spelling that `searchKey` maps to an existing
  // city is not offered as a new one.
  const isKnown = options.some((option) => searchKey(option.label) === searchKey(typed));
  const canAdd = isCity && typed !== "" && !isKnown;
  const choose = (chosen: unknown) => {
    // Without this, the list would still be filtered by the old search when it is opened again.
    setSearch("");
    onChange(chosen);
    // Acts as closing here, because an option can be pressed only while the list is open.
    onToggle();
  };
  return (
    <>
      {isCity || options.length >= SEARCH_FROM ? (
        <SheetInput
          accessibilityLabel={`جست‌وجو در ${label}`}
          placeholder="جست‌وجو…"
          value={search}
          onChangeText={setSearch}
          autoCorrect={false}
        />
      ) : null}
      <View className="flex-row-reverse flex-wrap gap-2">
        {visible.map((option) => (
          <OptionChip
            key={String(option.value)}
            label={option.label}
            selected={option.value === value}
            onPress={() => choose(option.value)}
          />
        ))}
        {canAdd ? (
          <OptionChip label={`افزودن «${typed}»`} selected={false} onPress={() => choose(typed)} />
        ) : null}
      </View>
      {visible.length === 0 && !canAdd ? (
        <Text className="text-[13px] text-muted-foreground">چیزی پیدا نشد</Text>
      ) : null}
    </>
  );
}

/**
 * Each press passes on a new array and leaves `value` unchanged. With `[1, 2]` chosen, pressing 2
 * gives `[1]` and pressing 3 gives `[1, 2, 3]`, so the values are in the order of choosing, not of
 * the options.
 */
export function MultiSelectField({ field: { options = [] }, value, onChange }: FormFieldProps) {
  // Anything but an array, such as the value of an unanswered field, counts as nothing chosen.
  const chosen: unknown[] = Array.isArray(value) ? value : [];
  return (
    <View className="flex-row-reverse flex-wrap gap-2">
      {options.map((option) => {
        const isChosen = chosen.includes(option.value);
        return (
          <OptionChip
            key={String(option.value)}
            label={option.label}
            selected={isChosen}
            onPress={() =>
              onChange(isChosen ? chosen.filter((one) => one !== option.value) : [...chosen, option.value])
            }
          />
        );
      })}
    </View>
  );
}
