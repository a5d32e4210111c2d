import { Children, type ReactNode } from "react";
import { ScrollView, View } from "react-native";

type SideScrollProps = { gap?: number; inset?: number; children: ReactNode };

/** A row that begins at the right edge and scrolls to the left: it is mirrored, and each piece mirrored back. */
export function SideScroll({ gap = 10, inset = 16, children }: SideScrollProps) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={MIRRORED}
      contentContainerStyle={{ gap, paddingHorizontal: inset }}
    >
      {Children.map(children, (child) => (child ? <View style={MIRRORED}>{child}</View> : null))}
    </ScrollView>
  );
}

const MIRRORED = { transform: [{ scaleX: -1 }], flexGrow: 0 };
