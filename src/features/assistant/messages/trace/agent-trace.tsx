import ChevronDown from "lucide-react-native/icons/chevron-down";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import { useEffect, useState } from "react";
import { Pressable, View } from "react-native";
import Animated, {
  FadeIn,
  FadeOut,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import type { ChatTask } from "@/domain/assistant/chat-task";
import { useCanInspectToolCalls } from "@/records/account/api";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { inOrder } from "@/ui/in-order";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { PopIn } from "./pop-in";
import { ShimmerText } from "./shimmer-text";
import { TraceStep } from "./trace-step";
import { shownSteps, type TraceState } from "./trace-steps";

type AgentTraceProps = {
  state: TraceState;
  title: string;
  /** Sorted by `ordinal`. */
  tasks: readonly ChatTask[];
  /** Needed to fetch the steps' outputs. */
  chatId?: string;
};

/** A summary of the assistant's work on a reply. It expands to show the steps. */
export function AgentTrace({ state, title, tasks, chatId }: AgentTraceProps) {
  const { colors } = useTheme();
  const isInspector = useCanInspectToolCalls();
  const [choice, setChoice] = useState<boolean | null>(null);
  const hasSteps = tasks.length > 0;
  const isOpen = hasSteps && (choice ?? state === "failed");
  const isRunning = state === "running";
  return (
    <View className="w-full">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={title}
        aria-expanded={isOpen}
        aria-busy={isRunning}
        disabled={!hasSteps}
        onPress={() => setChoice(!isOpen)}
        className="-my-1 min-h-10 max-w-full flex-row-reverse items-center gap-1.5 self-end active:opacity-60"
      >
        {isRunning ? null : <SummaryIcon key={state} state={state} />}
        <ShimmerText
          active={isRunning}
          color={colors.mutedForeground}
          highlight={colors.foreground}
          // An error message must not be cut off after the first line.
          numberOfLines={state === "failed" ? 4 : 1}
          containerStyle={SHRINKS}
        >
          {title}
        </ShimmerText>
        {hasSteps ? <TurningChevron isOpen={isOpen} /> : null}
      </Pressable>
      {isOpen ? (
        <Animated.View
          entering={FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
          exiting={FadeOut.duration(MOTION_TIMING.micro)}
          style={STEPS}
        >
          {inOrder(shownSteps(tasks, state, isInspector), (step, place) => {
            const { ordinal, toolName, id } = step.task;
            return (
              <TraceStep
                key={`${ordinal ?? place}-${toolName}-${id}`}
                {...step}
                chatId={chatId}
                isInspector={isInspector}
                runActive={isRunning}
              />
            );
          })}
        </Animated.View>
      ) : null}
    </View>
  );
}

const SHRINKS = { flexShrink: 1 };
const STEPS = { width: "100%", paddingRight: 4, paddingTop: 4, gap: 2 } as const;

const SummaryIcon = ({ state }: { state: TraceState }) => (
  <PopIn>
    {state === "failed" ? (
      <Icon as={CircleAlert} size={ICON_SIZE.sm} color="warningText" />
    ) : (
      <Icon as={CircleCheck} size={ICON_SIZE.sm} color="mutedForeground" />
    )}
  </PopIn>
);

function TurningChevron({ isOpen }: { isOpen: boolean }) {
  const angle = useSharedValue(isOpen ? 180 : 0);
  useEffect(() => {
    angle.set(withTiming(isOpen ? 180 : 0, { duration: MOTION_TIMING.micro, easing: BRAND_EASING }));
  }, [isOpen, angle]);
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${angle.get()}deg` }] }));
  return (
    <Animated.View style={turned}>
      <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
    </Animated.View>
  );
}
