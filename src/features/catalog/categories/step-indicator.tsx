/*
 * Draws a row of labelled marks joined by thin lines, for tasks whose current step the caller
 * keeps as an index. The index is compared with each step's place to choose one of three states,
 * and that state picks the mark's colours from a shared table. Nothing is stored here, so the row
 * moves on when the caller passes another index.
 */
import Check from "lucide-react-native/icons/check";
import { Fragment } from "react";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

export type Step = { id: string; icon: IconComponent; label: string };

/** Shows the steps of a short task from right to left, with the current one highlighted. */
export function StepIndicator({ steps, current }: { steps: readonly Step[]; current: number }) {
  // With three steps and `current` 1, the marks are done, current and ahead. The line before a
  // step is coloured once that step is reached, so here the first line is accented and the second
  // is not.
  return (
    <View className="flex-row-reverse">
      {steps.map((step, index) => (
        <Fragment key={step.id}>
          {index > 0 ? (
            <View className={cn("mt-3.5 h-px flex-1", index <= current ? "bg-accent" : "bg-border")} />
          ) : null}
          <StepMark {...step} state={index === current ? "current" : index < current ? "done" : "ahead"} />
        </Fragment>
      ))}
    </View>
  );
}

/**
 * `ink` is a colour name handed to `Icon`, while the other two are class names.
 */
const LOOK = {
  current: { circle: "border-accent bg-accent", ink: "accentForeground", label: "text-foreground" },
  done: { circle: "border-accent bg-accent-soft", ink: "accent", label: "text-muted-foreground" },
  ahead: { circle: "border-border bg-surface", ink: "mutedForeground", label: "text-muted-foreground" },
};

function StepMark({ icon, label, state }: Step & { state: keyof typeof LOOK }) {
  const look = LOOK[state];
  return (
    <View
      accessible
      accessibilityLabel={label}
      aria-selected={state === "current"}
      className="w-[68px] items-center gap-1"
    >
      <View className={cn("size-7 items-center justify-center rounded-full border", look.circle)}>
        <Icon as={state === "done" ? Check : icon} size={ICON_SIZE.xs} color={look.ink} />
      </View>
      <Text className={cn("text-[10px] text-center", look.label)}>{label}</Text>
    </View>
  );
}
