import { View } from "react-native";
import { cn } from "@/ui/cn";

const STEPS = [1, 2, 3];

/** Shows which step of the sale the user has reached; the first step is on the right. */
export function StepProgress({ step }: { step: number }) {
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={`مرحله ${step} از ${STEPS.length}`}
      className="flex-row-reverse gap-1.5"
    >
      {STEPS.map((one) => (
        <View key={one} className={cn("h-1 flex-1 rounded-full", one <= step ? "bg-accent" : "bg-border")} />
      ))}
    </View>
  );
}
