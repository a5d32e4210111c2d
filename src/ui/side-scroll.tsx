import { Children, type ReactNode } from "react";
import { ScrollView, View } from "react-native";

type SideScrollProps = {
  gap?: number;
  inset?: number;
  /** Space above the items in points, so that the row does not cut off a button that overlaps an item's corner. */
  roomAbove?: number;
  children: ReactNode;
};

/** A row that begins at the right edge and scrolls to the left: it is mirrored, and each item is mirrored back. */
export function SideScroll({ gap = 10, inset = 16, roomAbove = 0, children }: SideScrollProps) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={[MIRRORED, { marginTop: -roomAbove }]}
      contentContainerStyle={{ gap, paddingHorizontal: inset, paddingTop: roomAbove }}
    >
      {Children.map(children, (child) => (child ? <View style={MIRRORED}>{child}</View> : null))}
    </ScrollView>
  );
}

const MIRRORED = { transform: [{ scaleX: -1 }], flexGrow: 0 };
