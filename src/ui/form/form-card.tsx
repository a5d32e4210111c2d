import { createContext, type ReactNode, useContext } from "react";
import { View } from "react-native";
import { cn } from "../cn";

/** The background class of form controls. Differs inside a `FormCard`, so that the controls stand out from the card. */
const ControlFillContext = createContext("bg-surface");
export const useControlFill = () => useContext(ControlFillContext);

/** A card around fields that belong together. */
export function FormCard({ className, children }: { className?: string; children: ReactNode }) {
  return (
    <View className={cn("gap-4 rounded-2xl border border-border bg-surface p-4", className)}>
      <ControlFillContext value="bg-surface-secondary">{children}</ControlFillContext>
    </View>
  );
}
