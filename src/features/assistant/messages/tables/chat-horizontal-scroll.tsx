import { type ReactNode, useCallback, useEffect, useRef } from "react";
import { ScrollView, type ScrollViewProps, type StyleProp, type ViewStyle } from "react-native";

type ChatHorizontalScrollProps = {
  /** Identifies the content. When it changes, the view scrolls back to the right end. */
  rtlStartKey: string;
  contentContainerStyle?: StyleProp<ViewStyle>;
  onScroll?: ScrollViewProps["onScroll"];
  children: ReactNode;
};

/** Scrolls horizontally within a message, starting at the right end. */
export function ChatHorizontalScroll({
  rtlStartKey,
  contentContainerStyle,
  onScroll,
  children,
}: ChatHorizontalScrollProps) {
  const scroller = useRef<ScrollView>(null);
  const isMoved = useRef(false);
  // Content that is still being written grows to the left, so keep its right end visible until the user scrolls.
  const showStart = useCallback(() => {
    if (!isMoved.current) requestAnimationFrame(() => scroller.current?.scrollToEnd({ animated: false }));
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: new content starts at the right end again
  useEffect(() => {
    isMoved.current = false;
    showStart();
  }, [rtlStartKey, showStart]);
  return (
    <ScrollView
      ref={scroller}
      horizontal
      nestedScrollEnabled
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      onScrollBeginDrag={() => {
        isMoved.current = true;
      }}
      scrollEventThrottle={32}
      onScroll={onScroll}
      onLayout={showStart}
      onContentSizeChange={showStart}
      contentContainerStyle={[FILLS, contentContainerStyle]}
    >
      {children}
    </ScrollView>
  );
}

const FILLS = { flexGrow: 1 };
