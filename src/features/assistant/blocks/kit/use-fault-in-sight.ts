import type { BottomSheetScrollViewMethods } from "@gorhom/bottom-sheet";
import { useRef } from "react";
import type { LayoutChangeEvent } from "react-native";

const ROOM_ABOVE = 16;

/** Leads the user of a long sheet to the part at which something is missing. */
export function useFaultInSight() {
  const body = useRef<BottomSheetScrollViewMethods>(null);
  const places = useRef(new Map<string | number, number>());
  return {
    body,
    /** For the view that holds this part. */
    placeOf: (part: string | number) => ({
      onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
        places.current.set(part, nativeEvent.layout.y);
      },
    }),
    show: (part: string | number) =>
      body.current?.scrollTo({ y: (places.current.get(part) ?? 0) - ROOM_ABOVE }),
  };
}
