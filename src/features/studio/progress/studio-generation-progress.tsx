/*
 * Shows a looping animation, a title for the phase and the running time since the start, and adds
 * a second hint once the wait gets long. The timer hook renders the view again every second, which
 * is what moves the clock and brings up that hint.
 */
import { View } from "react-native";
import { Text } from "@/ui/text";
import { EQUAL_DIGITS } from "@/ui/theme/fonts";
import type { ThemeColors } from "@/ui/theme/theme-colors";
import { studioClock } from "./build-progress";
import { StudioOperationLoader } from "./studio-operation-loader";
import { useSecondsSince } from "./use-seconds-since";

/**
 * The type of `phase` comes from these keys, so a new phase needs a title here.
 */
const TITLES = {
  preparing: "آماده‌سازی متن تصویر",
  submitting: "ارسال درخواست ساخت",
  QUEUED: "تصویر در صف ساخت است",
  RUNNING: "در حال ساخت تصویر",
};

/**
 * Counted from `startedAt`, not from when the view opens: a build started 95 seconds ago shows the
 * hint at once. Without a start time the count stays at 0 and the hint stays away.
 */
const LATE_SECONDS = 90;

type StudioGenerationProgressProps = {
  startedAt?: string | number | null;
  phase: keyof typeof TITLES;
  colors: Pick<ThemeColors, "accent" | "mutedForeground" | "foreground">;
};

/** Shown in place of a picture while it is being generated. */
export function StudioGenerationProgress({ startedAt, phase, colors }: StudioGenerationProgressProps) {
  const seconds = useSecondsSince(startedAt);
  return (
    <View className="items-center gap-3 p-5">
      <StudioOperationLoader
        operationType="SOCIAL_CONTENT"
        size={112}
        color={colors.accent}
        mutedColor={colors.mutedForeground}
      />
      <Text aria-live="polite" className="text-center font-medium text-[16px]">
        {TITLES[phase]}
      </Text>
      <Text className="text-center" style={EQUAL_DIGITS}>
        زمان سپری‌شده {studioClock(seconds)}
      </Text>
      <Hint text="تصویر به‌محض آماده‌شدن همین‌جا نمایش داده می‌شود." />
      {seconds >= LATE_SECONDS ? (
        <Hint text="ساخت این تصویر کمی بیشتر طول کشیده است؛ هنوز منتظر پاسخ هستیم." />
      ) : null}
    </View>
  );
}

const Hint = ({ text }: { text: string }) => (
  <Text className="max-w-[280px] text-center text-[12px] text-muted-foreground leading-[20px]">{text}</Text>
);
