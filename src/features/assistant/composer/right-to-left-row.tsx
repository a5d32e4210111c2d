import { Children, type ReactNode } from "react";
import { ScrollView, View } from "react-native";

/** A row that begins at the right edge and scrolls to the left: it is mirrored, and each piece mirrored back. */
export function RightToLeftRow({ children }: { children: ReactNode }) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={[MIRRORED, { marginTop: -ROOM_ABOVE }]}
      contentContainerStyle={{ gap: 8, paddingHorizontal: 16, paddingTop: ROOM_ABOVE }}
    >
      {Children.map(children, (child) => (child ? <View style={MIRRORED}>{child}</View> : null))}
    </ScrollView>
  );
}

const MIRRORED = { transform: [{ scaleX: -1 }], flexGrow: 0 };
/** A piece's button may reach over its corner; the row would cut it off. */
const ROOM_ABOVE = 8;
