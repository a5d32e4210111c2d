import { useEffect, useEffectEvent, useRef } from "react";
import { type FlatList, Platform } from "react-native";
import { useAnimatedScrollHandler, useSharedValue } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";

const IS_WEB = Platform.OS === "web";
/** A browser does not tell when a scroll has come to rest. */
const REST_MS = 120;

type CardCarouselOptions = {
  count: number;
  interval: number;
  /** Of the chosen card; -1 when it is not in the list. */
  selected: number;
  /** The user has brought another card to the middle. */
  onSettle: (index: number) => void;
};

/** Keeps the chosen card in the middle, and chooses the card that the user brings there. */
export function useCardCarousel({ count, interval, selected, onSettle }: CardCarouselOptions) {
  const list = useRef<FlatList>(null);
  const offset = useSharedValue(0);
  /** Where the list was last brought, by the user or by a choice. */
  const broughtTo = useRef<number | null>(null);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(rest.current), []);

  const target = selected < 0 ? null : selected * interval;
  useEffect(() => {
    if (target === null || target === broughtTo.current) return;
    const frame = requestAnimationFrame(() => {
      list.current?.scrollToOffset({ offset: target, animated: broughtTo.current !== null });
      broughtTo.current = target;
    });
    return () => cancelAnimationFrame(frame);
  }, [target]);

  const settle = useEffectEvent((x: number) => {
    const index = Math.max(0, Math.min(Math.round(x / interval), count - 1));
    // Nor does a browser bring a card quite to the middle.
    if (IS_WEB && x !== index * interval) {
      list.current?.scrollToOffset({ offset: index * interval, animated: true });
    }
    if (index === selected) return;
    broughtTo.current = index * interval;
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
      // Let go exactly on a card, the list has no way left to glide.
      if (contentOffset.x % interval === 0) scheduleOnRN(settled, contentOffset.x);
    },
    onMomentumEnd: ({ contentOffset }) => {
      scheduleOnRN(settled, contentOffset.x);
    },
  });
  return { list, offset, onScroll };
}
