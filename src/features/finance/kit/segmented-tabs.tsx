import { useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import {
  SEGMENT_TRACK_CLASS,
  Segment,
  type SegmentedTabsProps,
  SegmentedTabs as Tabs,
} from "@/ui/segmented-tabs";

type FinanceTabsProps<Value extends string> = Omit<SegmentedTabsProps<Value>, "countText">;

/** The app's `SegmentedTabs`, but with counts above 99 shown in full. */
export function SegmentedTabs<Value extends string>(props: FinanceTabsProps<Value>) {
  return <Tabs {...props} countText={toPersianNumber} />;
}

/** Tabs that scroll sideways, for more views than fit the width. */
export function ScrollableSegmentedTabs<Value extends string>({
  options,
  value,
  onChange,
  accessibilityLabel,
  style,
}: FinanceTabsProps<Value>) {
  const scroller = useRef<ScrollView>(null);
  const visibleWidth = useRef(0);
  return (
    <View className={SEGMENT_TRACK_CLASS} style={[HAIRLINE, style]}>
      <ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        accessibilityRole="tablist"
        accessibilityLabel={accessibilityLabel}
        onLayout={({ nativeEvent }) => {
          visibleWidth.current = nativeEvent.layout.width;
        }}
        onContentSizeChange={(width) => {
          // Show the first tabs, which are at the right end.
          if (width > visibleWidth.current + 1) scroller.current?.scrollToEnd({ animated: false });
        }}
        contentContainerStyle={CONTENT}
      >
        {options.map((option) => (
          <Segment
            key={option.value}
            option={option}
            value={value}
            onChange={onChange}
            countText={toPersianNumber}
            className="grow px-3"
          />
        ))}
      </ScrollView>
    </View>
  );
}

const HAIRLINE = { borderWidth: StyleSheet.hairlineWidth };
const CONTENT = { flexGrow: 1, flexDirection: "row-reverse", alignItems: "center", gap: 3 } as const;
