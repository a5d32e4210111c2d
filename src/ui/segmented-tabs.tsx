import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { faCount } from "@/domain/text/fa-count";
import { cn } from "./cn";
import { haptic } from "./haptic";
import { Text } from "./text";

export type SegmentedTabOption<Value extends string> = { value: Value; label: string; count?: number };

type SegmentedTabsProps<Value extends string> = {
  options: readonly SegmentedTabOption<Value>[];
  value: Value;
  onChange: (value: Value) => void;
  accessibilityLabel: string;
  style?: StyleProp<ViewStyle>;
};

/** Equal segments of which one is selected, the first at the right. */
export function SegmentedTabs<Value extends string>({
  options,
  value,
  onChange,
  accessibilityLabel,
  style,
}: SegmentedTabsProps<Value>) {
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel={accessibilityLabel}
      className="min-h-11 flex-row-reverse items-center gap-[3px] rounded-xl border-border bg-surface-secondary p-0.5"
      style={[HAIRLINE, style]}
    >
      {options.map((option) => (
        <Segment
          key={option.value}
          option={option}
          isSelected={option.value === value}
          onPress={() => {
            if (option.value === value) return;
            haptic.selection();
            onChange(option.value);
          }}
        />
      ))}
    </View>
  );
}

type SegmentProps = { option: SegmentedTabOption<string>; isSelected: boolean; onPress: () => void };

function Segment({ option: { label, count }, isSelected, onPress }: SegmentProps) {
  return (
    <Pressable
      accessibilityRole="tab"
      accessibilityLabel={count === undefined ? label : `${label}، ${faCount(count)}`}
      accessibilityState={{ selected: isSelected }}
      onPress={onPress}
      className={cn(
        "min-h-[38px] flex-1 flex-row-reverse items-center justify-center gap-1.5 rounded-[10px] px-1",
        isSelected ? "border-border bg-surface" : "border-transparent",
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
      {count ? (
        <View
          className={cn(
            "h-5 min-w-5 items-center justify-center rounded-full px-1",
            isSelected ? "bg-accent-soft" : "bg-surface-tertiary",
          )}
        >
          <Text
            className={cn(
              "font-medium text-[11px] leading-[16px] text-center",
              isSelected ? "text-accent-soft-foreground" : "text-muted-foreground",
            )}
          >
            {faCount(count)}
          </Text>
        </View>
      ) : null}
    </Pressable>
  );
}

const HAIRLINE = { borderWidth: StyleSheet.hairlineWidth };
