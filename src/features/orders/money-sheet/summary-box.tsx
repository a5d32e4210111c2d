import type { ReactNode } from "react";
import { View } from "react-native";

/** A box in a money sheet for the amounts and other facts that the user needs to know. */
export function SummaryBox({ children }: { children: ReactNode }) {
  return <View className="gap-2 rounded-2xl border border-border bg-surface p-3.5">{children}</View>;
}
