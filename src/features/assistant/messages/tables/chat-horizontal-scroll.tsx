import { type ReactNode, useCallback, useEffect, useRef } from "react";
import { ScrollView, type ScrollViewProps, type StyleProp, type ViewStyle } from "react-native";

type ChatHorizontalScrollProps = {
  /** Names what is shown: other content begins at its right end again. */
  rtlStartKey: string;
  contentContainerStyle?: StyleProp<ViewStyle>;
  onScroll?: ScrollViewProps["onScroll"];
  children: ReactNode;
};

/** Scrolls sideways within a message, from the right. */
export function ChatHorizontalScroll({
  rtlStartKey,
  contentContainerStyle,
  onScroll,
  children,
}: ChatHorizontalScrollProps) {
  const scroller = useRef<ScrollView>(null);
  const isMoved = useRef(false);
  // What is still being written grows to the left; its beginning stays in sight until the user moves it.
  const showStart = useCallback(() => {
    if (!isMoved.current) requestAnimationFrame(() => scroller.current?.scrollToEnd({ animated: false }));
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other content begins anew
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
