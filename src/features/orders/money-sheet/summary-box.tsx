import type { ReactNode } from "react";
import { View } from "react-native";

/** The box at the top of a money sheet that sums up what the sheet is about. */
export function SummaryBox({ children }: { children: ReactNode }) {
  return <View className="gap-2 rounded-2xl border border-border bg-surface p-3.5">{children}</View>;
}
