import { type RefObject, useEffect, useEffectEvent, useRef } from "react";
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollView } from "react-native";

/** How far from the end still counts as the end, as a fraction of the visible height. */
const NEAR = 0.2;
/** After loading, the list still needs this long to scroll to its initial row. */
const OPENING_MS = 150;

type List = { getNativeScrollRef: () => unknown };
type StayOptions = {
  isOn: boolean;
  sending: boolean;
  /** Id of the last message that waits for the current answer to end, and is shown below that answer. */
  lastWaitingId: string | number | undefined;
  roomBelow: number;
};

/**
 * Keeps a list scrolled to its end as it grows, unless the user has scrolled up to read. Sending a message or an answer
 * scrolls back to the end. FlashList's `autoscrollToBottomThreshold` is not enough, because it ignores the reply
 * that is being written below the rows.
 */
export function useStayAtEnd(
  list: RefObject<List | null>,
  { isOn, sending, lastWaitingId, roomBelow }: StayOptions,
) {
  const seen = useRef({ offset: 0, height: 0, content: 0 });
  const isOpening = useRef(true);
  const isFollowing = useRef(false);

  const isNearEnd = () => {
    const { offset, height, content } = seen.current;
    return content - offset - height <= NEAR * height;
  };
  const follow = () => {
    if (!isOn || !isFollowing.current) return;
    (list.current?.getNativeScrollRef() as ScrollView | null)?.scrollToEnd({ animated: false });
  };
  const showOwnMessage = useEffectEvent(() => {
    isFollowing.current = true;
    follow();
  });
  useEffect(() => {
    if (sending) showOwnMessage();
  }, [sending]);
  useEffect(() => {
    if (lastWaitingId !== undefined) showOwnMessage();
  }, [lastWaitingId]);
  // In browsers, a change of `roomBelow` alone does not trigger `onContentSizeChange`.
  const keepEnd = useEffectEvent(follow);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a composer that grows covers the end of the list
  useEffect(() => keepEnd(), [roomBelow]);

  return {
    onLoad: () => {
      setTimeout(() => {
        isOpening.current = false;
        isFollowing.current ||= isNearEnd();
      }, OPENING_MS);
    },
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      const before = seen.current;
      const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
      seen.current = {
        offset: contentOffset.y,
        height: layoutMeasurement.height,
        content: contentSize.height,
      };
      if (isOpening.current) return;
      const hasMovedUp = contentOffset.y < before.offset && contentSize.height === before.content;
      if (isNearEnd()) isFollowing.current = true;
      else if (hasMovedUp) isFollowing.current = false;
    },
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      seen.current.height = nativeEvent.layout.height;
      follow();
    },
    onContentSizeChange: (_width: number, content: number) => {
      seen.current.content = content;
      follow();
    },
  };
}
