import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { View } from "react-native";
import type { GoalSnapshot } from "@/domain/assistant/goal-records";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type PendingBlockChipProps = { snapshot: GoalSnapshot; onPress: () => void };

/** A button that leads back to the step at which a guided chat is waiting for the user. */
export function PendingBlockChip({ snapshot: { steps, currentStep }, onPress }: PendingBlockChipProps) {
  const step = steps.find(({ code }) => code === currentStep);
  const label = step ? `برگشت به قدم «${step.title}»` : "برگشت به قدم فعلی";
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={withSelection(onPress)}
      className="min-h-11 flex-row-reverse items-center gap-2.5 rounded-xl border border-border bg-surface px-3.5"
    >
      <View className="size-2 rounded-full bg-accent" />
      <Text numberOfLines={1} className="min-w-0 flex-1 text-[13px]">
        {label}
      </Text>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </AnimatedPressable>
  );
}
