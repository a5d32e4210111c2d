import { useEffect, useRef, useState } from "react";
import { type NativeScrollEvent, type NativeSyntheticEvent, Platform, type ScrollView } from "react-native";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";

const STAY_MS = 5000;
/** In a browser, `onMomentumScrollEnd` never fires, so scrolling counts as ended after this time without `onScroll`. */
const REST_MS = 120;

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/**
 * Keeps track of the current slide, and advances the slides automatically, except while the user drags them or if
 * reduced motion is on.
 */
export function useSlidePager(count: number, width: number) {
  const list = useRef<ScrollView>(null);
  const [index, setIndex] = useState(0);
  const [isPaused, setIsPaused] = useState(false);
  const isStill = useReducedMotion();
  const current = Math.max(0, Math.min(index, count - 1));

  useEffect(() => {
    if (isStill || isPaused || count < 2) return;
    const timer = setTimeout(() => {
      const next = (current + 1) % count;
      list.current?.scrollTo({ x: next * width, animated: true });
      setIndex(next);
    }, STAY_MS);
    return () => clearTimeout(timer);
  }, [current, isPaused, isStill, count, width]);

  const settle = (x: number) => {
    setIndex(Math.max(0, Math.min(Math.round(x / width), count - 1)));
    setIsPaused(false);
  };
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(rest.current), []);

  const scrolling = {
    onScrollBeginDrag: () => setIsPaused(true),
    onScrollEndDrag: ({ nativeEvent: { contentOffset } }: ScrollEvent) => {
      // If the list is released exactly on a page, it does not glide on and `onMomentumScrollEnd` does not fire.
      if (contentOffset.x % width === 0) settle(contentOffset.x);
    },
    onMomentumScrollEnd: ({ nativeEvent }: ScrollEvent) => settle(nativeEvent.contentOffset.x),
    onScroll: ({ nativeEvent: { contentOffset } }: ScrollEvent) => {
      if (Platform.OS !== "web") return;
      clearTimeout(rest.current);
      rest.current = setTimeout(() => settle(contentOffset.x), REST_MS);
    },
  };
  return { list, current, scrolling };
}
