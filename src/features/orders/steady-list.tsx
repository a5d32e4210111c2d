import { FlashList, type FlashListProps } from "@shopify/flash-list";
import { useState } from "react";

/** Up to here the first row is in sight. */
const TOP = 100;

/** A list that may be read anew under the finger: at its top new rows come into sight, further down none moves. */
export function SteadyList<Row>(props: FlashListProps<Row>) {
  const [isAtTop, setIsAtTop] = useState(true);
  return (
    <FlashList
      {...props}
      maintainVisibleContentPosition={{ disabled: isAtTop }}
      onScroll={({ nativeEvent }) => setIsAtTop(nativeEvent.contentOffset.y < TOP)}
    />
  );
}
