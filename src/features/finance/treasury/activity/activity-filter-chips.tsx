/*
 * Shows one chip for each activity filter and reports the chosen one to its parent, which holds
 * the selection. The chips filter a feed that is already loaded, so their counts cover that feed
 * and not all documents of the shop. The counts are only in the accessibility labels.
 */
import { Pressable, ScrollView } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { ACTIVITY_FILTER_OPTIONS, type ActivityFilter, filterActivity } from "./activity-labels";
import type { ActivityItem } from "./recent-activity";

type ActivityFilterChipsProps = {
  feed: readonly ActivityItem[];
  value: ActivityFilter;
  onChange: (filter: ActivityFilter) => void;
};

export function ActivityFilterChips({ feed, value, onChange }: ActivityFilterChipsProps) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      accessibilityLabel="نوع فعالیت"
      style={KEEPS_HEIGHT}
      contentContainerStyle={STRIP}
    >
      {ACTIVITY_FILTER_OPTIONS.map((option) => {
        const isSelected = option.value === value;
        const count = filterActivity(feed, option.value).length;
        return (
          <Pressable
            key={option.value}
            accessibilityRole="tab"
            accessibilityLabel={`${option.label}، ${toPersianNumber(count)}`}
            aria-selected={isSelected}
            onPress={() => {
              // Pressing the selected chip gives no haptic feedback and does not call `onChange`.
              if (isSelected) return;
              haptic.selection();
              onChange(option.value);
            }}
            className={cn(
              "min-h-10 justify-center rounded-full border px-4 active:opacity-70",
              isSelected ? "border-accent bg-accent" : "border-border bg-surface",
            )}
          >
            <Text
              className={cn("text-[13px]", isSelected ? "font-bold text-accent-foreground" : "font-medium")}
            >
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

/**
 * A ScrollView grows and shrinks by default; without this, the strip would compete for height with
 * the list below it.
 */
const KEEPS_HEIGHT = { flexGrow: 0, flexShrink: 0 };
/**
 * `flexGrow` makes the content at least as wide as the strip, so the reversed row starts at the
 * strip's edge even if the chips do not fill it.
 */
const STRIP = {
  flexGrow: 1,
  flexDirection: "row-reverse",
  alignItems: "center",
  gap: 8,
  paddingHorizontal: 16,
  paddingVertical: 12,
} as const;
