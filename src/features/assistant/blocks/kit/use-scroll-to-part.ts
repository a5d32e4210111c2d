import type { BottomSheetScrollViewMethods } from "@gorhom/bottom-sheet";
import { useRef } from "react";
import type { LayoutChangeEvent } from "react-native";

const ROOM_ABOVE = 16;

/** Lets a long sheet scroll to one of its parts, such as the first invalid field. */
export function useScrollToPart() {
  const body = useRef<BottomSheetScrollViewMethods>(null);
  const places = useRef(new Map<string | number, number>());
  return {
    body,
    /**
     * Returns props for the view of `part`. They record its position in its parent, so the parent must begin at the top
     * of `body`.
     */
    placeOf: (part: string | number) => ({
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        places.current.set(part, nativeEvent.layout.y);
      },
    }),
    show: (part: string | number) =>
      body.current?.scrollTo({ y: (places.current.get(part) ?? 0) - ROOM_ABOVE }),
  };
}
