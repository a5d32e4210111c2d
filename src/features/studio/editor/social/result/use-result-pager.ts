import { useEffect, useRef } from "react";
import { type FlatList, type NativeScrollEvent, type NativeSyntheticEvent, Platform } from "react-native";

/** A browser does not tell when a scroll has come to rest. */
const REST_MS = 120;

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/** Keeps the page in front and the selection together, whichever of them moves. */
export function useResultPager(selected: number, width: number, onSelect: (index: number) => void) {
  const list = useRef<FlatList>(null);
  const shown = useRef(selected);
  useEffect(() => {
    if (shown.current === selected) return;
    shown.current = selected;
    // A new version has its page only after the next drawing.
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
