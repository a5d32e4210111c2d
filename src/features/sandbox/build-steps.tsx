/*
 * Draws a build job as a column of labelled steps. `sandboxBuildStepStates` derives the steps from
 * the job, and each step's state then decides its spoken words, its text style and its mark.
 */
import Check from "lucide-react-native/icons/check";
import Circle from "lucide-react-native/icons/circle";
import { ActivityIndicator, View } from "react-native";
import {
  type SandboxBuildStepState,
  type SandboxJob,
  sandboxBuildStepStates,
} from "@/domain/sandbox/sandbox-model";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * Spoken after the label, because a row is a single accessible element and its spinner or icon
 * would otherwise tell a screen reader nothing about the state.
 */
const STATE_WORDS = { done: "انجام شد", current: "در حال انجام", pending: "مانده" };

/** Shows the server's progress in building a practice copy. */
export const SandboxBuildSteps = ({ job }: { job?: SandboxJob | null }) => (
  <View className="gap-2">
    {sandboxBuildStepStates(job).map(({ key, label, state }) => (
      <View
        key={key}
        accessible
        accessibilityLabel={`${label}: ${STATE_WORDS[state]}`}
        className="flex-row-reverse items-center gap-2.5"
      >
        <View className="size-5 items-center justify-center">
          <StepMark state={state} />
        </View>
        <Text
          className={cn(state === "current" && "font-bold", state === "pending" && "text-muted-foreground")}
        >
          {label}
        </Text>
      </View>
    ))}
  </View>
);

/**
 * The marks differ in size (16 for the check, 14 for the circle), so the caller centres them in a
 * fixed box to keep the labels aligned.
 */
function StepMark({ state }: Pick<SandboxBuildStepState, "state">) {
  const { colors } = useTheme();
  if (state === "current") return <ActivityIndicator size="small" color={colors.link} />;
  return state === "done" ? (
    <Icon as={Check} size={16} color="success" />
  ) : (
    <Icon as={Circle} size={14} color="mutedForeground" />
  );
}
