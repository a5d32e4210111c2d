import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { faCount } from "@/domain/text/fa-count";
import { cn } from "./cn";
import { haptic } from "./haptic";
import { Text } from "./text";
import { useIsNarrow } from "./use-is-narrow";

export type SegmentedTabOption<Value extends string> = {
  value: Value;
  label: string;
  count?: number | null;
};

export type SegmentedTabsProps<Value extends string> = {
  options: readonly SegmentedTabOption<Value>[];
  /** Null while no tab is selected. */
  value: Value | null;
  onChange: (value: Value) => void;
  accessibilityLabel: string;
  /** By default a count above 99 reads "۹۹+". */
  countText?: (count: number) => string;
  style?: StyleProp<ViewStyle>;
};

/** A row of tabs, of which at most one is selected. The first is at the right. */
export function SegmentedTabs<Value extends string>({
  options,
  value,
  onChange,
  accessibilityLabel,
  countText = faCount,
  style,
}: SegmentedTabsProps<Value>) {
  // Equal widths, except on a narrow screen, where they would cut off the longer labels.
  const width = useIsNarrow() ? "shrink grow" : "flex-1";
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel={accessibilityLabel}
      className={`flex-row-reverse items-center gap-[3px] ${SEGMENT_TRACK_CLASS}`}
      style={[HAIRLINE, style]}
    >
      {options.map((option) => (
        <Segment
          key={option.value}
          option={option}
          value={value}
          onChange={onChange}
          countText={countText}
          className={width}
        />
      ))}
    </View>
  );
}

type SegmentProps<Value extends string> = Pick<SegmentedTabsProps<Value>, "value" | "onChange"> & {
  option: SegmentedTabOption<Value>;
  countText: (count: number) => string;
  className?: string;
};

export function Segment<Value extends string>({
  option: { value: ownValue, label, count },
  value,
  onChange,
  countText,
  className,
}: SegmentProps<Value>) {
  const isSelected = ownValue === value;
  const hasCount = count !== undefined && count !== null;
  return (
    <Pressable
      accessibilityRole="tab"
      accessibilityLabel={hasCount ? `${label}، ${countText(count)}` : label}
      aria-selected={isSelected}
      onPress={() => {
        if (isSelected) return;
        haptic.selection();
        onChange(ownValue);
      }}
      className={cn(
        "min-h-10 flex-row-reverse items-center justify-center gap-1.5 rounded-[10px] px-1",
        isSelected ? "border-border bg-surface" : "border-transparent",
        className,
      )}
      style={HAIRLINE}
    >
      <Text
        numberOfLines={1}
        className={cn(
          "shrink text-[12px] leading-[20px] text-center",
          isSelected ? "font-bold" : "font-medium text-muted-foreground",
        )}
      >
        {label}
      </Text>
      {hasCount && count > 0 ? (
        <View
          className={cn(
            "h-5 min-w-5 items-center justify-center rounded-full px-1",
            isSelected ? "bg-accent-soft" : "bg-surface-tertiary",
          )}
        >
          <Text
            className={cn(
              "font-medium text-[11px] leading-[16px] text-center",
              isSelected && "text-accent-soft-foreground",
            )}
          >
            {countText(count)}
          </Text>
        </View>
      ) : null}
    </Pressable>
  );
}

export const SEGMENT_TRACK_CLASS = "min-h-11 rounded-xl border-border bg-surface-secondary p-0.5";
const HAIRLINE = { borderWidth: StyleSheet.hairlineWidth };
