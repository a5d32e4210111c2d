import { useEffect, useEffectEvent, useRef } from "react";
import { type FlatList, Platform } from "react-native";
import { useAnimatedScrollHandler, useSharedValue } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";

const IS_WEB = Platform.OS === "web";
/** React Native Web does not report the end of a scroll, so a scroll counts as finished after this pause. */
const REST_MS = 120;

type CardCarouselOptions = {
  count: number;
  interval: number;
  /** Index of the selected card; -1 if it is not in the list. */
  selected: number;
  /** Called when the user has scrolled another card to the middle. */
  onSettle: (index: number) => void;
};

/** Scrolls the selected card to the middle, and selects the card that the user scrolls there. */
export function useCardCarousel({ count, interval, selected, onSettle }: CardCarouselOptions) {
  const list = useRef<FlatList>(null);
  const offset = useSharedValue(0);
  /** Offset that the user or a selection last scrolled to; null before the first scroll, which is not animated. */
  const lastTargetOffset = useRef<number | null>(null);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(rest.current), []);

  const target = selected < 0 ? null : selected * interval;
  useEffect(() => {
    if (target === null || target === lastTargetOffset.current) return;
    const frame = requestAnimationFrame(() => {
      list.current?.scrollToOffset({ offset: target, animated: lastTargetOffset.current !== null });
      lastTargetOffset.current = target;
    });
    return () => cancelAnimationFrame(frame);
  }, [target]);

  const settle = useEffectEvent((x: number) => {
    const index = Math.max(0, Math.min(Math.round(x / interval), count - 1));
    // React Native Web ignores `snapToInterval`, so scroll the card exactly to the middle.
    if (IS_WEB && x !== index * interval) {
      list.current?.scrollToOffset({ offset: index * interval, animated: true });
    }
    if (index === selected) return;
    lastTargetOffset.current = index * interval;
    onSettle(index);
  });
  const settled = useRef((x: number) => settle(x)).current;
  const rested = useRef((x: number) => {
    clearTimeout(rest.current);
    rest.current = setTimeout(() => settle(x), REST_MS);
  }).current;

  const onScroll = useAnimatedScrollHandler({
    onScroll: ({ contentOffset }) => {
      offset.set(contentOffset.x);
      if (IS_WEB) rested(contentOffset.x);
    },
    onEndDrag: ({ contentOffset }) => {
      // If the user releases the list exactly on a card, it does not glide on, so `onMomentumEnd` is not called.
      if (contentOffset.x % interval === 0) scheduleOnRN(settled, contentOffset.x);
    },
    onMomentumEnd: ({ contentOffset }) => {
      scheduleOnRN(settled, contentOffset.x);
    },
  });
  return { list, offset, onScroll };
}
