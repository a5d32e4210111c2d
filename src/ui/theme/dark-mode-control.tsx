/*
 * Offers two ways to choose a light, dark or system colour scheme: a row with one button per
 * scheme, and a toggle that moves on to the next. Neither keeps state of its own: both read the
 * scheme from `useAppTheme` and hand the chosen one back to it. They share one list of schemes,
 * which supplies the values, labels and icons.
 */
import Moon from "lucide-react-native/icons/moon";
import Smartphone from "lucide-react-native/icons/smartphone";
import Sun from "lucide-react-native/icons/sun";
import { Pressable, View } from "react-native";
import { cn } from "../cn";
import { ICON_SIZE, Icon } from "../icon";
import { Text } from "../text";
import { type ColorScheme, useAppTheme } from "./theme-provider";

/**
 * The order here is both the order of the buttons and the order in which the toggle steps.
 * `satisfies` checks the values against `ColorScheme` but does not demand that each scheme is
 * listed.
 */
const SCHEMES = [
  { value: "light", label: "روشن", icon: Sun },
  { value: "dark", label: "تاریک", icon: Moon },
  { value: "system", label: "سیستم", icon: Smartphone },
] as const satisfies { value: ColorScheme; label: string; icon: unknown }[];

export function DarkModeSegmentedControl() {
  const { colorScheme, setColorScheme } = useAppTheme();
  return (
    <View className="flex-row rounded-xl border border-border bg-surface p-1">
      {SCHEMES.map(({ value, label, icon }) => {
        // Compares the setting itself, so "system" marks its own button and not the light or dark
        // one.
        const isSelected = value === colorScheme;
        return (
          <Pressable
            key={value}
            accessibilityRole="button"
            accessibilityLabel={`تنظیم پوسته ${label}`}
            aria-selected={isSelected}
            onPress={() => setColorScheme(value)}
            className={cn(
              "min-h-10 flex-1 flex-row items-center justify-center gap-1.5 rounded-lg",
              isSelected && "bg-accent",
            )}
          >
            <Icon as={icon} size={ICON_SIZE.sm} color={isSelected ? "accentForeground" : "mutedForeground"} />
            <Text
              className={cn(
                "font-medium text-[13px]",
                isSelected ? "text-accent-foreground" : "text-muted-foreground",
              )}
            >
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * `showLabel` matters only for the row, since the icon variant shows no text.
 */
type DarkModeToggleProps = { variant?: "icon" | "row"; showLabel?: boolean };

/** Steps through light, dark and system. */
export function DarkModeToggle({ variant = "icon", showLabel = true }: DarkModeToggleProps) {
  const { colorScheme, setColorScheme } = useAppTheme();
  // The current scheme must be in the list: otherwise the position is -1, `current` is undefined
  // and reading its icon throws.
  const position = SCHEMES.findIndex((scheme) => scheme.value === colorScheme);
  const current = SCHEMES[position];
  // The remainder leads from the last scheme back to the first: for "system" at 2, (2 + 1) % 3 =
  // 0, which is "light".
  const next = SCHEMES[(position + 1) % SCHEMES.length];
  if (variant === "icon") {
    // The icon shows the current scheme, while the accessibility label names the next one, which a
    // press sets.
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`تغییر پوسته به ${next.label}`}
        onPress={() => setColorScheme(next.value)}
        className="size-10 items-center justify-center active:opacity-70"
      >
        <Icon as={current.icon} size={ICON_SIZE.lg} />
      </Pressable>
    );
  }
  // The flexible view stays even without its label, so that the button keeps its place at the far
  // end.
  return (
    <View className="flex-row items-center gap-3 rounded-xl border border-border bg-surface p-3">
      <Icon as={current.icon} />
      <View className="flex-1">{showLabel ? <Text>{current.label}</Text> : null}</View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="تغییر پوسته"
        onPress={() => setColorScheme(next.value)}
        className="rounded-lg bg-accent px-4 py-2 active:opacity-85"
      >
        <Text className="font-medium text-accent-foreground">تغییر</Text>
      </Pressable>
    </View>
  );
}
