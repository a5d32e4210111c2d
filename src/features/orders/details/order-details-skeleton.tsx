/*
 * Draws grey blocks in the rough shape of the order page and lets them pulse until the order
 * arrives. One shared opacity value is created at the top and handed to each block, which reads it
 * in its own animated style. Small layout helpers arrange the blocks into cards and rows. With
 * reduced motion the opacity is constant and no animation is started.
 */
import { type ReactNode, useEffect } from "react";
import { type DimensionValue, View } from "react-native";
import Animated, {
  cancelAnimation,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * A radius far above half the height of any block that uses it, so the ends become fully round: a
 * block 24 high needs only 12.
 */
const PILL = 999;
/**
 * The texts serve only as React keys, and the length of the list sets the number of placeholder
 * rows.
 */
const TWO = ["first", "second"];
const THREE = [...TWO, "third"];

/** Placeholders for the order's cards while it is loading. */
export function OrderDetailsSkeleton() {
  const pulse = usePulse();
  // A plain function that returns an element, not a component. As a component defined during
  // render it would have a new type each time, and React would remount all blocks.
  const block = (width: DimensionValue, height: number, top = 0, radius = 8) => (
    <Block pulse={pulse} width={width} height={height} top={top} radius={radius} />
  );
  // The outer view is one accessible element, so a screen reader announces a single busy progress
  // bar and not a series of empty boxes.
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="در حال بارگذاری سفارش"
      aria-busy
      className="gap-3.5 p-4"
    >
      <Card>
        <Ends>
          {block(120, 18)}
          {block(72, 24, 0, PILL)}
        </Ends>
        <Ends top={12}>
          {block(96, 24, 0, PILL)}
          {block(80, 24, 0, PILL)}
        </Ends>
      </Card>
      <Card>
        {block("55%", 16)}
        {block("100%", 12, 16)}
        {block("100%", 12, 10)}
        {block("100%", 1, 14)}
        <Ends top={14}>
          {block(80, 16)}
          {block(130, 22)}
        </Ends>
      </Card>
      <Card>
        {block("40%", 16)}
        {THREE.map((step, index) => (
          <Line key={step} top={index === 0 ? 16 : 14}>
            {block(22, 22, 0, 11)}
            <View className="flex-1 items-end">
              {block("45%", 13)}
              {block("30%", 10, 6)}
            </View>
          </Line>
        ))}
      </Card>
      <Card>
        {block("35%", 16)}
        {TWO.map((item, index) => (
          <Line key={item} top={index === 0 ? 16 : 14}>
            {block(46, 46, 0, 12)}
            <View className="flex-1 items-end">
              {block("70%", 13)}
              {block("40%", 10, 6)}
            </View>
            {block(64, 14)}
          </Line>
        ))}
      </Card>
    </View>
  );
}

/** Returns the opacity shared by all blocks, so that they brighten and dim together. */
function usePulse(): SharedValue<number> {
  const reducedMotion = useReducedMotion();
  const pulse = useSharedValue(0.5);
  // If reduced motion is turned on while the skeleton is visible, the cleanup of the previous run
  // stops the loop first, and then the constant opacity is set.
  useEffect(() => {
    if (reducedMotion) {
      pulse.set(0.7);
      return;
    }
    // The repeat runs back and forth between the value at its start and 1. Setting 0.5 first fixes
    // the lower end; after reduced motion it would otherwise be 0.7.
    pulse.set(0.5);
    // -1 repeats without end, and `true` reverses every second run, so the opacity glides back
    // down and does not jump from 1 to 0.5.
    pulse.set(withRepeat(withTiming(1, { duration: MOTION_TIMING.ambient }), -1, true));
    // An endless animation does not finish by itself, so it must be cancelled on unmount and
    // before the effect runs again.
    return () => cancelAnimation(pulse);
  }, [reducedMotion, pulse]);
  return pulse;
}

type BlockProps = {
  pulse: SharedValue<number>;
  width: DimensionValue;
  height: number;
  top: number;
  radius: number;
};

function Block({ pulse, width, height, top, radius }: BlockProps) {
  const { colors } = useTheme();
  // The opacity is read inside the animated style, so each frame updates the view without
  // rendering the React component again.
  const look = useAnimatedStyle(() => ({ opacity: pulse.get() }));
  const shape = { width, height, marginTop: top, borderRadius: radius, backgroundColor: colors.surface3 };
  return <Animated.View style={[shape, look]} />;
}

const Card = ({ children }: { children: ReactNode }) => (
  <View className="items-end rounded-2xl bg-surface p-3.5">{children}</View>
);

/**
 * `top` is the margin above the row, and 0 if omitted. The rows have no gap of their own, so their
 * callers set the vertical spacing.
 */
type RowProps = { top?: number; children: ReactNode };

/**
 * Pushes its children to opposite ends of the row. The reversed direction puts the first child
 * where the last would normally be, to match the right-to-left page.
 */
const Ends = ({ top = 0, children }: RowProps) => (
  <View className="w-full flex-row-reverse items-center justify-between" style={{ marginTop: top }}>
    {children}
  </View>
);

/**
 * Unlike the row above, this one keeps its children together with a fixed gap, and a `flex-1`
 * child takes up the space that is left.
 */
const Line = ({ top = 0, children }: RowProps) => (
  <View className="w-full flex-row-reverse items-center gap-3" style={{ marginTop: top }}>
    {children}
  </View>
);
