import Circle from "lucide-react-native/icons/circle";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import { useState } from "react";
import { Pressable, View } from "react-native";
import Animated, { FadeIn } from "react-native-reanimated";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { PopIn } from "./pop-in";
import { ShimmerText } from "./shimmer-text";
import { Spinner } from "./spinner";
import { StepDuration } from "./step-duration";
import { StepOutput } from "./step-output";
import { taskLabel } from "./task-label";
import { canOpenStep, type ShownStep } from "./trace-steps";

type TraceStepProps = ShownStep & { chatId?: string; isInspector: boolean; runActive: boolean };

/** One step with its state. Users who may inspect tool calls also see its duration and can open its output. */
export function TraceStep({ task, count, status, chatId, isInspector, runActive }: TraceStepProps) {
  const { colors } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  const isUnderWay = status === "IN_PROGRESS";
  const canOpen = isInspector && canOpenStep(task, chatId);
  const label = taskLabel(task);
  const color = status === "FAILED" ? "warningText" : isUnderWay ? "foreground" : "mutedForeground";
  return (
    <Animated.View
      entering={runActive ? FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING) : undefined}
    >
      <Pressable
        accessibilityRole={canOpen ? "button" : "text"}
        aria-expanded={canOpen ? isOpen : undefined}
        disabled={!canOpen}
        onPress={() => setIsOpen(!isOpen)}
        className={cn(
          "flex-row-reverse items-center gap-2 active:opacity-60",
          canOpen ? "min-h-10" : "min-h-8",
        )}
      >
        <StepIcon key={status} status={status} />
        <ShimmerText
          active={isUnderWay}
          color={colors[color]}
          highlight={colors.foreground}
          numberOfLines={1}
          style={LABEL}
          containerStyle={[FILLS, status === "PENDING" && { opacity: 0.7 }]}
        >
          {count > 1 ? `${label} (${convertEnglishToPersian(String(count))})` : label}
        </ShimmerText>
        {isInspector ? <StepDuration task={task} isUnderWay={isUnderWay} /> : null}
      </Pressable>
      {isOpen && canOpen ? <StepOutput task={task} chatId={chatId} /> : null}
    </Animated.View>
  );
}

const LABEL = { fontSize: 13 };
const FILLS = { flex: 1, minWidth: 0 };

function StepIcon({ status }: { status: string }) {
  if (status === "IN_PROGRESS") return <Spinner size={ICON_SIZE.sm} color="link" />;
  if (status === "PENDING" || status === "SKIPPED") {
    return (
      <View className="opacity-50">
        <Icon as={Circle} size={ICON_SIZE.sm} color="mutedForeground" />
      </View>
    );
  }
  return (
    <PopIn>
      {status === "FAILED" ? (
        <Icon as={CircleAlert} size={ICON_SIZE.sm} color="warningText" />
      ) : (
        <Icon as={CircleCheck} size={ICON_SIZE.sm} color="mutedForeground" />
      )}
    </PopIn>
  );
}
