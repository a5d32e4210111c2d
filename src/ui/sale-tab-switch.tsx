import { useState } from "react";
import { Pressable, View } from "react-native";
import Animated, { useAnimatedStyle, withTiming, ZoomIn } from "react-native-reanimated";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "./cn";
import { closeKeyboard, returnFocus } from "./form/hand-scanner";
import { haptic } from "./haptic";
import { Text } from "./text";
import { BRAND_EASING, MOTION_TIMING } from "./theme/motion";
import { useReducedMotion } from "./theme/use-reduced-motion";

export type SaleTab = "catalog" | "cart";

const TABS: readonly SaleTab[] = ["catalog", "cart"];
const LABELS: Record<SaleTab, string> = { catalog: "کالاها", cart: "سبد" };
/** The space between the track's edge and its tabs, border included. */
const INSET = 4;

type SaleTabSwitchProps = {
  value: SaleTab;
  onChange: (tab: SaleTab) => void;
  cartCount: number;
  labels?: Partial<Record<SaleTab, string>>;
};

/** Switches between the products to choose from and those already chosen. */
export function SaleTabSwitch({ value, onChange, cartCount, labels }: SaleTabSwitchProps) {
  const [width, setWidth] = useState(0);
  return (
    <View
      accessibilityRole="tablist"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      className="h-11 flex-row-reverse rounded-xl border border-border bg-surface"
      style={{ padding: INSET - 1 }}
    >
      {width > 0 ? (
        <Indicator share={(width - 2 * INSET) / TABS.length} index={Math.max(0, TABS.indexOf(value))} />
      ) : null}
      {TABS.map((tab) => (
        <Tab
          key={tab}
          label={labels?.[tab] ?? LABELS[tab]}
          count={tab === "cart" ? cartCount : 0}
          isSelected={tab === value}
          onPress={() => {
            if (tab === value) return;
            haptic.selection();
            onChange(tab);
            closeKeyboard();
            returnFocus();
          }}
        />
      ))}
    </View>
  );
}

function Indicator({ share, index }: { share: number; index: number }) {
  const reducedMotion = useReducedMotion();
  const place = useAnimatedStyle(() => {
    const shift = -index * share;
    const moved = reducedMotion
      ? shift
      : withTiming(shift, { duration: MOTION_TIMING.micro, easing: BRAND_EASING });
    return { transform: [{ translateX: moved }] };
  });
  return (
    <Animated.View
      style={[
        { position: "absolute", top: INSET - 1, bottom: INSET - 1, right: INSET - 1, width: share },
        place,
      ]}
    >
      <View className="flex-1 rounded-lg bg-accent" />
    </Animated.View>
  );
}

type TabProps = { label: string; count: number; isSelected: boolean; onPress: () => void };

function Tab({ label, count, isSelected, onPress }: TabProps) {
  const reducedMotion = useReducedMotion();
  return (
    <Pressable
      accessibilityRole="tab"
      aria-selected={isSelected}
      onPress={onPress}
      // Extends over the padding of the track, so that a tap on the track's edge counts too.
      className="-my-[3px] flex-1 flex-row-reverse items-center justify-center gap-2"
    >
      <Text className={cn("font-medium", isSelected ? "text-accent-foreground" : "text-muted-foreground")}>
        {label}
      </Text>
      {count > 0 ? (
        <Animated.View entering={reducedMotion ? undefined : POP_IN}>
          <View
            className={cn(
              "h-5 min-w-5 items-center justify-center rounded-full px-1.5",
              isSelected ? "bg-accent-foreground" : "bg-accent-soft",
            )}
          >
            <Text
              className={cn(
                "font-num-medium text-[12px] leading-[18px]",
                isSelected ? "text-accent" : "text-accent-soft-foreground",
              )}
            >
              {faNumber(count)}
            </Text>
          </View>
        </Animated.View>
      ) : null}
    </Pressable>
  );
}

const POP_IN = ZoomIn.springify().damping(14).stiffness(220);
