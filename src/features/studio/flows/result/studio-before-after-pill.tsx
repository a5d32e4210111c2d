/*
 * Draws a two-segment pill whose coloured thumb lies under the selected label. The parent owns the
 * selection: a press only calls `onChange`, and the thumb slides once `showsOriginal` comes back
 * changed. The labels are drawn after the thumb in the same row, so they stay readable on top of
 * it.
 */
import { useEffect } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import Animated, { FadeIn, useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { Frosted } from "./frosted";

/**
 * Both the width of a segment and the distance the thumb travels, so the two must stay equal for
 * the thumb to cover a label exactly.
 */
const SEGMENT_WIDTH = 64;

type StudioBeforeAfterPillProps = {
  showsOriginal: boolean;
  onChange: (showsOriginal: boolean) => void;
  originalLabel?: string;
  resultLabel?: string;
};

/** A switch, shown on top of a picture, that toggles between the original photo and the finished picture. */
export function StudioBeforeAfterPill({
  showsOriginal,
  onChange,
  originalLabel = "قبل",
  resultLabel = "بعد",
}: StudioBeforeAfterPillProps) {
  const { colors, isDark } = useTheme();
  // The thumb rests at the right, over the original label. An offset of 0 keeps it there and -64
  // moves it one segment left, over the result. Starting from the prop avoids a slide on first
  // show.
  const place = useSharedValue(showsOriginal ? 0 : -SEGMENT_WIDTH);
  useEffect(() => {
    const timing = { duration: MOTION_TIMING.micro, easing: BRAND_EASING };
    place.set(withTiming(showsOriginal ? 0 : -SEGMENT_WIDTH, timing));
  }, [place, showsOriginal]);
  const slide = useAnimatedStyle(() => ({ transform: [{ translateX: place.get() }] }));

  return (
    <Animated.View
      entering={FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
      className="absolute top-3.5 right-3.5 rounded-full border border-border"
    >
      <View className="overflow-hidden rounded-full" style={StyleSheet.absoluteFill}>
        <Frosted intensity={30} />
      </View>
      <View
        className="flex-row-reverse rounded-full p-1"
        style={{ backgroundColor: isDark ? "rgba(13,17,23,0.55)" : "rgba(255,255,255,0.6)" }}
      >
        <Animated.View
          className="absolute top-1 right-1 rounded-full"
          style={[{ width: SEGMENT_WIDTH, height: 26, backgroundColor: colors.accent }, slide]}
        />
        {[
          { label: originalLabel, isOriginal: true },
          { label: resultLabel, isOriginal: false },
        ].map(({ label, isOriginal }) => {
          // With `showsOriginal` false, the second entry gives false === false and is the selected
          // one, so exactly one segment is selected at a time.
          const isSelected = isOriginal === showsOriginal;
          return (
            <Pressable
              key={label}
              accessibilityRole="button"
              accessibilityLabel={label}
              aria-selected={isSelected}
              onPress={() => {
                // A press on the selected segment gives no haptic and no call, so `onChange` only
                // ever receives the opposite of the current value.
                if (isSelected) return;
                haptic.selection();
                onChange(isOriginal);
              }}
              // Taller than the pill, to be easier to tap.
              className="-my-2 items-center justify-center"
              style={{ width: SEGMENT_WIDTH, height: 42 }}
            >
              <Text
                className={cn(
                  "text-center text-[11px] leading-[17px]",
                  // Grey text would be hard to read over a white picture.
                  isSelected ? "font-medium text-accent-foreground" : "text-foreground",
                )}
              >
                {label}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </Animated.View>
  );
}
