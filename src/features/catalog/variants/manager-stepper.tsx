import Check from "lucide-react-native/icons/check";
import { Pressable, View } from "react-native";
import { faCount } from "@/domain/text/fa-count";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { ManagerState } from "./manager";

type Step = ManagerState["step"];

type ManagerStepperProps = {
  step: Step;
  hasCards: boolean;
  onPressSelection: () => void;
  onPressCards: () => void;
};

/** The two steps of `VariantManagerSheet`: choosing how the variants differ, then editing the variants. */
export function ManagerStepper({ step, hasCards, onPressSelection, onPressCards }: ManagerStepperProps) {
  const isAtCards = step === "cards";
  return (
    <View className="flex-row-reverse items-center gap-2 px-5 pb-3">
      <StepButton
        number={1}
        label="انتخاب تنوع‌ها"
        isCurrent={!isAtCards}
        isDone={isAtCards}
        onPress={onPressSelection}
      />
      <View className={cn("h-0.5 flex-1 rounded-full", isAtCards ? "bg-accent" : "bg-border")} />
      <StepButton
        number={2}
        label="قیمت و موجودی"
        isCurrent={isAtCards}
        disabled={!isAtCards && !hasCards}
        onPress={onPressCards}
      />
    </View>
  );
}

type StepButtonProps = {
  number: number;
  label: string;
  isCurrent: boolean;
  isDone?: boolean;
  disabled?: boolean;
  onPress: () => void;
};

function StepButton({ number, label, isCurrent, isDone, disabled = false, onPress }: StepButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`مرحله ${faCount(number)}: ${label}`}
      aria-selected={isCurrent}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "min-h-11 flex-row-reverse items-center gap-2 active:opacity-70",
        disabled && "opacity-50",
      )}
    >
      <View
        className={cn(
          "size-7 items-center justify-center rounded-full border",
          isDone ? "border-accent bg-accent" : isCurrent ? "border-accent bg-accent-soft" : "border-border",
        )}
      >
        {isDone ? (
          <Icon as={Check} size={ICON_SIZE.xs} strokeWidth={2.5} color="accentForeground" />
        ) : (
          <Text
            className={cn(
              "font-num-medium text-[13px] leading-[18px] text-center",
              isCurrent ? "text-accent-soft-foreground" : "text-muted-foreground",
            )}
          >
            {faCount(number)}
          </Text>
        )}
      </View>
      <Text
        numberOfLines={1}
        className={cn("text-[13px]", isCurrent ? "font-medium" : "text-muted-foreground")}
      >
        {label}
      </Text>
    </Pressable>
  );
}
