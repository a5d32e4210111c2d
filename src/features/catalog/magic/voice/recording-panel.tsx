/*
 * Draws what the user sees during a voice recording: a status, the elapsed time, a row of level
 * bars and a hint. The panel keeps no state of its own; phase, duration and the armed cancel
 * arrive as props. The levels arrive in a shared value instead, and each bar reads its own entry
 * inside a Reanimated worklet, so a new level can move the bars without a render.
 */
import ArrowRight from "lucide-react-native/icons/arrow-right";
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import Animated, {
  ReduceMotion,
  type SharedValue,
  useAnimatedStyle,
  useDerivedValue,
  withTiming,
} from "react-native-reanimated";
import { formatVoiceDuration } from "@/domain/text/voice-duration";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { METER_SIZE } from "./use-voice-capture";
import type { ProductVoiceState } from "./voice-session";

/**
 * The bars never move or change in number, so their indexes can serve as keys: the levels shift
 * through fixed places.
 */
const BARS = Array.from({ length: METER_SIZE }, (_, index) => index);
/**
 * With reduced motion turned on in the system, a bar jumps to its new height instead of gliding.
 */
const GROWTH = { duration: MOTION_TIMING.micro, easing: BRAND_EASING, reduceMotion: ReduceMotion.System };

type RecordingPanelProps = {
  phase: ProductVoiceState["phase"];
  durationMillis: number;
  /**
   * Oldest level first, newest last.
   */
  levels: SharedValue<number[]>;
  isCancelArmed: boolean;
  isScreenReaderOn: boolean;
  onCancel: () => void;
};

/** Shows the recording's state, duration and sound level, and how to send or cancel it. */
export function RecordingPanel(props: RecordingPanelProps) {
  const { phase, durationMillis, levels, isCancelArmed, isScreenReaderOn, onCancel } = props;
  const { colors } = useTheme();
  // An armed cancel wins over the phase, because lifting the finger would then cancel in whichever
  // phase this is. The last text stands for the phases other than "recording" and "starting".
  const status = isCancelArmed
    ? "رها کنید تا لغو شود"
    : phase === "recording"
      ? "دارم گوش می‌دهم"
      : phase === "starting"
        ? "آماده‌سازی میکروفون"
        : "آماده‌سازی صدا";
  // The time is cut to whole seconds, so 1,999 ms is shown as 1,000 ms and the text does not
  // change with each reading. A screen reader's user cannot slide to cancel, and gets a cancel
  // button in place of the hint about sliding.
  return (
    <View
      className="w-full max-w-[340px] gap-2 rounded-3xl border bg-surface p-4 shadow-lg"
      style={{ borderColor: isCancelArmed ? colors.foreground : colors.border }}
    >
      <View className="flex-row-reverse items-center justify-between gap-2">
        <Text accessibilityLiveRegion="polite" className="font-medium">
          {status}
        </Text>
        <Text className="font-num-medium text-[14px]">
          {formatVoiceDuration(Math.floor(durationMillis / 1000) * 1000)}
        </Text>
      </View>
      <View aria-hidden className="h-16 flex-row items-center justify-center gap-1">
        {BARS.map((index) => (
          <MeterBar
            key={index}
            index={index}
            levels={levels}
            color={isCancelArmed ? colors.mutedForeground : colors.accent}
          />
        ))}
      </View>
      {isScreenReaderOn ? (
        <View className="flex-row-reverse items-center gap-2">
          <Text className="flex-1 text-[12px] text-muted-foreground">
            برای پایان و ارسال، دوباره میکروفون را بزنید.
          </Text>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="لغو ضبط"
            onPress={onCancel}
            className="size-11 items-center justify-center active:opacity-60"
          >
            <Icon as={X} />
          </Pressable>
        </View>
      ) : (
        <View className="flex-row-reverse items-center justify-center gap-1.5">
          <Text className="text-[12px] text-muted-foreground">
            رها کنید برای ارسال · به راست بکشید برای لغو
          </Text>
          <Icon as={ArrowRight} size={ICON_SIZE.xs} color="mutedForeground" />
        </View>
      )}
    </View>
  );
}

type MeterBarProps = { levels: SharedValue<number[]>; index: number; color: string };

/** The sound level at one moment of the recording. Older moments are fainter. */
export function MeterBar({ levels, index, color }: MeterBarProps) {
  // A silent bar keeps 8% of its height, so it stays visible. A level of 0.5 gives 0.08 + 0.46 =
  // 0.54, and a missing level counts as 0.
  const scale = useDerivedValue(() => withTiming(0.08 + 0.92 * (levels.get()[index] ?? 0), GROWTH));
  // Scaling leaves the layout untouched, while animating the height itself would lay out the row
  // again and again.
  const height = useAnimatedStyle(() => ({ transform: [{ scaleY: scale.get() }] }));
  // Runs from 0.3 for the first bar to 0.3 + 0.7 × 27 / 28 = 0.975 for the last of 28.
  const opacity = 0.3 + (0.7 * index) / METER_SIZE;
  return <Animated.View style={[BAR, { backgroundColor: color, opacity }, height]} />;
}

const BAR = { width: 4, height: 56, borderRadius: 8 };
