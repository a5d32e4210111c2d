import { useQuery } from "@tanstack/react-query";
import { ScrollView, StyleSheet } from "react-native";
import Animated, { FadeIn, FadeOut } from "react-native-reanimated";
import type { ChatTask } from "@/domain/assistant/chat-task";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { chatApi } from "../../chats/api";
import { canFetchOutput } from "./trace-steps";

type StepOutputProps = { task: ChatTask; chatId?: string };

/** Shows a step's error, or else its output as JSON. */
export function StepOutput({ task, chatId }: StepOutputProps) {
  const { colors } = useTheme();
  const { data, isError } = useQuery({
    queryKey: ["chats", "task-response", chatId, task.id],
    // Wrap the output in an object, because a step may have none and TanStack Query treats `undefined` as a failure.
    queryFn: async ({ signal }) => ({
      response: await chatApi.getTaskResponse(chatId ?? "", task.id, signal),
    }),
    enabled: canFetchOutput(task, chatId),
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  });
  const output = task.response ?? data?.response;
  return (
    <Animated.View
      entering={FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
      exiting={FadeOut.duration(MOTION_TIMING.micro)}
      style={[BOX, { backgroundColor: colors.muted, borderColor: colors.border }]}
    >
      <ScrollView nestedScrollEnabled contentContainerStyle={INSET}>
        <Text
          className={`text-left text-[12px] ${task.error ? "text-danger-text" : ""}`}
          style={LEFT_TO_RIGHT}
        >
          {task.error || writeOutput(output, isError)}
        </Text>
      </ScrollView>
    </Animated.View>
  );
}

function writeOutput(output: unknown, hasFailed: boolean): string {
  if (output !== undefined && output !== null) return JSON.stringify(output, null, 2);
  return hasFailed ? "دریافت خروجی ناموفق بود" : "…";
}

const BOX = {
  maxHeight: 160,
  marginVertical: 4,
  borderWidth: StyleSheet.hairlineWidth,
  borderRadius: 8,
  overflow: "hidden",
} as const;
const INSET = { padding: 8 };
const LEFT_TO_RIGHT = { writingDirection: "ltr" } as const;
