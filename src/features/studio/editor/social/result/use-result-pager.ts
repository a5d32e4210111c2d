import { useEffect, useRef } from "react";
import { type FlatList, type NativeScrollEvent, type NativeSyntheticEvent, Platform } from "react-native";

/** In a browser, `onMomentumScrollEnd` is never called, so a scroll counts as finished after this pause. */
const REST_MS = 120;

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/** Keeps the visible page and the selection in sync: a swipe selects, and a new selection scrolls. */
export function useResultPager(selected: number, width: number, onSelect: (index: number) => void) {
  const list = useRef<FlatList>(null);
  const shown = useRef(selected);
  useEffect(() => {
    if (shown.current === selected) return;
    shown.current = selected;
    // Wait for the next frame, because the page of a new version has not been rendered yet.
    const frame = requestAnimationFrame(() =>
      list.current?.scrollToOffset({ offset: selected * width, animated: true }),
    );
    return () => cancelAnimationFrame(frame);
  }, [selected, width]);

  const settle = ({ nativeEvent }: ScrollEvent) => {
    const index = Math.round(nativeEvent.contentOffset.x / width);
    if (index === shown.current) return;
    shown.current = index;
    onSelect(index);
  };
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(rest.current), []);

  return {
    ref: list,
    onMomentumScrollEnd: settle,
    onScroll(event: ScrollEvent) {
      if (Platform.OS !== "web") return;
      const { contentOffset } = event.nativeEvent;
      clearTimeout(rest.current);
      rest.current = setTimeout(
        () => settle({ ...event, nativeEvent: { ...event.nativeEvent, contentOffset } }),
        REST_MS,
      );
    },
  };
}
