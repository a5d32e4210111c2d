import { LinearGradient } from "expo-linear-gradient";
import type { ReactNode } from "react";
import { View } from "react-native";

/** Fades the left and right edges of a horizontally scrolling strip into the background colour `ground`. */
export function EdgeFades({ ground, children }: { ground: string; children: ReactNode }) {
  const clear = `${ground}00`;
  return (
    <View>
      {children}
      <LinearGradient {...ALONG} colors={[ground, clear]} style={[EDGE, { left: 0 }]} />
      <LinearGradient {...ALONG} colors={[clear, ground]} style={[EDGE, { right: 0 }]} />
    </View>
  );
}

const ALONG = { pointerEvents: "none", start: { x: 0, y: 0 }, end: { x: 1, y: 0 } } as const;
const EDGE = { position: "absolute", top: 0, bottom: 0, width: 16 } as const;
