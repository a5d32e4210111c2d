/*
 * Turns the phase and start time of a build into a loading animation, a checklist, a time text and
 * a progress bar. The elapsed seconds tick once a second and go with the phase and estimate into
 * `studioBuildView`, whose percentage feeds both the animation and the bar. After a failure the
 * ticking and the animation stop, and a card with the reason takes the place of the checklist and
 * bar.
 */
import Circle from "lucide-react-native/icons/circle";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleCheck from "lucide-react-native/icons/circle-check";
import { useEffect } from "react";
import { ActivityIndicator, View } from "react-native";
import Animated, {
  FadeIn,
  FadeInUp,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { EQUAL_DIGITS } from "@/ui/theme/fonts";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { STUDIO_BUILD_CHECKLIST, studioBuildView } from "./build-view";
import type { StudioLoadingEffect } from "./effects/loading-effect";
import { StudioLoadingEffectView } from "./effects/studio-loading-effect-view";
import { useSecondsSince } from "./use-seconds-since";

type StudioGeneratingViewProps = {
  effect: StudioLoadingEffect;
  /** "submitting", "QUEUED", "RUNNING" or "FAILED". */
  phase: string;
  /**
   * While this is null the elapsed time counts as 0.
   */
  startedAt: string | null;
  estimatedSeconds: number | null;
  /**
   * Null and an empty string both lead to the general advice in the failure card.
   */
  errorMessage: string | null;
};

/** Shown in place of the picture until it is ready: the progress of the build, or why it failed. */
export function StudioGeneratingView({
  effect,
  phase,
  startedAt,
  estimatedSeconds,
  errorMessage,
}: StudioGeneratingViewProps) {
  const hasFailed = phase === "FAILED";
  // The second argument stops the timer after a failure, which also ends the render it causes
  // every second.
  const elapsed = useSecondsSince(startedAt, !hasFailed);
  const { percent, time } = studioBuildView(phase, elapsed, estimatedSeconds);
  // This is -1 for a phase that is not in the checklist. The label then falls back to a general
  // text, and the checklist shows no step as done or running.
  const stage = STUDIO_BUILD_CHECKLIST.findIndex(({ key }) => key === phase);
  return (
    // Smaller gaps after a failure, so that a small phone shows the reason without scrolling.
    <View className={cn("px-5", hasFailed ? "gap-4" : "gap-7 pt-5")}>
      <StudioLoadingEffectView
        effect={effect}
        animate={!hasFailed}
        progress={hasFailed ? 0 : percent / 100}
      />
      {hasFailed ? (
        <FailureCard message={errorMessage} />
      ) : (
        <>
          <Checklist stage={stage} />
          <View className="gap-2.5">
            <View className="flex-row-reverse items-center justify-between gap-3">
              <Text aria-live="polite" className="font-medium">
                {STUDIO_BUILD_CHECKLIST[stage]?.label ?? "ساخت تصویر"}
              </Text>
              <Text className="shrink text-[12px] text-muted-foreground" style={EQUAL_DIGITS}>
                {time}
              </Text>
            </View>
            <EstimateBar percent={percent} />
            <Text className="text-[12px] text-muted-foreground leading-[20px]">
              می‌توانید از این صفحه خارج شوید؛ ساخت ادامه دارد و نتیجه در بخش «ساخت‌های اخیر» استودیو منتظر
              شماست.
            </Text>
          </View>
        </>
      )}
    </View>
  );
}

/**
 * Fades in where the checklist was; the message is shown as it is passed in.
 */
function FailureCard({ message }: { message: string | null }) {
  return (
    <Animated.View
      entering={FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
      className="items-center gap-2 rounded-[20px] border border-border bg-surface-secondary p-5"
    >
      <Icon as={CircleAlert} size={ICON_SIZE.lg} color="dangerText" />
      <Text className="text-center font-medium text-[15px]">ساخت تصویر ناموفق بود</Text>
      <Text className="text-center text-[13px] text-muted-foreground leading-[21px]">
        {message || "دوباره تلاش کنید یا انتخاب‌ها را تغییر دهید."}
      </Text>
    </Animated.View>
  );
}

/**
 * Compares the index of each row with `stage`: at stage 1, row 0 has a check mark, row 1 a spinner
 * and later rows an empty circle. Rows enter one after the other, and their stable keys keep that
 * entrance from replaying when the stage changes.
 */
function Checklist({ stage }: { stage: number }) {
  const { colors } = useTheme();
  return (
    <View className="gap-3">
      {STUDIO_BUILD_CHECKLIST.map(({ key, label }, index) => (
        <Animated.View
          key={key}
          entering={FadeInUp.delay(index * MOTION_TIMING.micro)
            .duration(MOTION_TIMING.entrance)
            .easing(BRAND_EASING)}
          className="flex-row-reverse items-center gap-2.5"
        >
          <View className="w-[22px] items-center">
            {index < stage ? (
              <Icon as={CircleCheck} color="link" />
            ) : index === stage ? (
              <ActivityIndicator size="small" color={colors.link} />
            ) : (
              <Icon as={Circle} color="border" />
            )}
          </View>
          <Text
            className={cn(
              "flex-1 leading-[22px]",
              index === stage && "font-medium",
              (stage < 0 || index > stage) && "text-muted-foreground",
            )}
          >
            {label}
          </Text>
        </Animated.View>
      ))}
    </View>
  );
}

/** A progress bar that grows from the right. */
function EstimateBar({ percent }: { percent: number }) {
  // Starts at 0, so a view opened in the middle of a build fills up to the current level instead
  // of appearing there.
  const level = useSharedValue(0);
  useEffect(() => {
    // A new percentage animates from wherever the bar is at that moment. For example, 40 leads to
    // a horizontal scale of 0.4.
    level.set(withTiming(percent / 100, { duration: MOTION_TIMING.ambient, easing: BRAND_EASING }));
  }, [level, percent]);
  const grow = useAnimatedStyle(() => ({ transform: [{ scaleX: level.get() }] }));
  return (
    <View className="h-1.5 overflow-hidden rounded-[3px] bg-surface-tertiary">
      <Animated.View className="h-full w-full rounded-[3px] bg-accent" style={[FROM_THE_RIGHT, grow]} />
    </View>
  );
}

/**
 * Without this origin the bar would scale from its centre and grow in both directions.
 */
const FROM_THE_RIGHT = { transformOrigin: "right" } as const;
