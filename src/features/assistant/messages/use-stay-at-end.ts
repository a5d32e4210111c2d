import { type RefObject, useEffect, useEffectEvent, useRef } from "react";
import type { LayoutChangeEvent, NativeScrollEvent, NativeSyntheticEvent, ScrollView } from "react-native";

/** As a part of the visible height. */
const NEAR = 0.2;
/** The list needs a moment to find the row that it opens at. */
const OPENING_MS = 150;

type List = { getNativeScrollRef: () => unknown };
type StayOptions = {
  isOn: boolean;
  sending: boolean;
  /** The last of the user's messages that wait below the answer. */
  lastWaitingId: string | number | undefined;
  roomBelow: number;
};

/**
 * Keeps a list at its end while it grows there, and never moves whoever has scrolled up to read. The list's own
 * following counts rows alone; an answer that is being written stands below them.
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
  // A browser does not count this room as a change of the content.
  const keepEnd = useEffectEvent(follow);
  // biome-ignore lint/correctness/useExhaustiveDependencies: more room below hides what stood there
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
