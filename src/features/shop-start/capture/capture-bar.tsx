/*
 * Draws the controls under the camera preview and reports presses to its parent, holding no photo
 * state of its own. The queue supplies the photos and the intake's condition, from which the strip
 * and a single warning are derived. Whether the buttons work is decided by the parent through
 * `canShoot` and `canPick`.
 */
import Images from "lucide-react-native/icons/images";
import { useRef } from "react";
import { Pressable, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { faNumber } from "@/domain/text/fa-number";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { QueueState } from "./capture-queue";
import type { Shot } from "./shot";
import { ShotThumb } from "./shot-thumb";

type CaptureBarProps = {
  queue: Pick<QueueState, "shots" | "intake" | "intakeProblem">;
  /**
   * This only adds the spoken hint that the limit is reached; the shutter itself is disabled by
   * `canShoot`.
   */
  isFull: boolean;
  canShoot: boolean;
  canPick: boolean;
  onShoot: () => void;
  onPick: () => void;
  onPressShot: (shot: Shot) => void;
  onRetryIntake: () => void;
};

/** The bar below the camera preview: a warning if something failed, the photos so far, gallery and shutter buttons. */
export function CaptureBar({
  queue,
  isFull,
  canShoot,
  canPick,
  onShoot,
  onPick,
  onPressShot,
  onRetryIntake,
}: CaptureBarProps) {
  const { bottom } = useSafeAreaInsets();
  // The empty view at the end of the button row is as wide as the gallery button, so
  // `justify-between` puts the shutter in the middle.
  return (
    <View className="gap-3 bg-background pt-3" style={{ paddingBottom: bottom + 16 }}>
      <Warning queue={queue} onRetryIntake={onRetryIntake} />
      {queue.shots.length > 0 ? <Strip shots={queue.shots} onPressShot={onPressShot} /> : null}
      <View className="flex-row-reverse items-center justify-between px-8">
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="انتخاب عکس از گالری"
          disabled={!canPick}
          onPress={onPick}
          className="w-16 items-center gap-0.5 py-2 active:opacity-60"
          style={{ opacity: canPick ? 1 : 0.4 }}
        >
          <Icon as={Images} size={24} />
          <Text className="text-[12px]">گالری</Text>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="گرفتن عکس"
          accessibilityHint={isFull ? "به سقف عکس‌ها رسیده‌ای" : undefined}
          disabled={!canShoot}
          onPress={onShoot}
          className="size-[72px] items-center justify-center rounded-full border-4 border-accent active:opacity-70"
          style={{ opacity: canShoot ? 1 : 0.4 }}
        >
          <View className="size-14 rounded-full bg-accent" />
        </Pressable>
        <View className="w-16" />
      </View>
    </View>
  );
}

function Strip({ shots, onPressShot }: { shots: Shot[]; onPressShot: (shot: Shot) => void }) {
  const scroller = useRef<ScrollView>(null);
  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      // Show the newest photo, which is at the left end.
      onContentSizeChange={() => scroller.current?.scrollTo({ x: 0, animated: true })}
      contentContainerStyle={STRIP}
      className="grow-0"
    >
      {shots.map((shot, index) => (
        <ShotThumb key={shot.key} shot={shot} index={index} onPress={onPressShot} />
      ))}
    </ScrollView>
  );
}

/**
 * The full minimum width makes a few photos start at the right edge; without it, the reversed row
 * would be only as wide as its content and sit at the left. The constant may stand below `Strip`
 * because it is read only when that renders.
 */
const STRIP = { minWidth: "100%", flexDirection: "row-reverse", gap: 8, paddingHorizontal: 16 } as const;

function Warning({ queue, onRetryIntake }: Pick<CaptureBarProps, "queue" | "onRetryIntake">) {
  const { shots, intake, intakeProblem } = queue;
  // A problem with the intake comes before failed photos, and counts only while there is no
  // intake. A refusal shows its own message, other problems a general one; pressing either tries
  // again.
  if (!intake && intakeProblem) {
    const text = intakeProblem.refused
      ? intakeProblem.message
      : "آماده‌سازی عکس‌ها انجام نشد؛ برای تلاش دوباره بزن.";
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={text}
        accessibilityHint="تلاش دوباره"
        onPress={withImpact(onRetryIntake)}
        className="active:opacity-60"
      >
        <WarningText>{text}</WarningText>
      </Pressable>
    );
  }
  const text = textOfFailed(shots.filter(({ status }) => status === "failed"));
  return text ? <WarningText>{text}</WarningText> : null;
}

/**
 * A refused photo's message replaces the count, because it states a reason. With three failed
 * photos and no refusal, the text says that ۳ photos did not arrive and uses the plural word; with
 * one it uses the singular. No failures give null, and so no warning.
 */
function textOfFailed(failed: Shot[]): string | null {
  if (failed.length === 0) return null;
  const refusal = failed.find(({ refused }) => refused)?.error;
  const place = failed.length > 1 ? "رویشان" : "رویش";
  return refusal ?? `${faNumber(failed.length)} عکس نرسید؛ برای فرستادن دوباره ${place} بزن.`;
}

/**
 * The polite live region lets Android's screen reader announce a changed warning without
 * interrupting what it is saying.
 */
const WarningText = ({ children }: { children: string }) => (
  <Text
    accessibilityLiveRegion="polite"
    numberOfLines={3}
    className="px-4 text-center font-num text-[13px] text-warning-text"
  >
    {children}
  </Text>
);
