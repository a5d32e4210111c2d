/*
 * Shows a payment receipt in an opaque full-screen modal and lets the user enlarge and move it.
 * `Stage` lays out the image, the close button and the caption, while `useZoom` owns the scale and
 * position as shared values. Gestures write those values, and the animated style reads them.
 * `start` remembers the state at the end of a gesture, so every gesture must leave it up to date
 * for the next.
 */
import { Image, type ImageSource } from "expo-image";
import X from "lucide-react-native/icons/x";
import { useEffect } from "react";
import { Modal, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { Gesture, GestureDetector, GestureHandlerRootView } from "react-native-gesture-handler";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { clamp, panLimits } from "./image-zoom";

/**
 * The limits of a pinch. These and the double tap scale belong to this viewer and differ from
 * those in `image-zoom`.
 */
const MIN_SCALE = 1;
const MAX_SCALE = 6;
/** A double tap on an image enlarged further than this shows it whole again. */
const ENLARGED = 1.2;
const DOUBLE_TAP_SCALE = 3;
const MICRO = { duration: MOTION_TIMING.micro };

type PaymentReceiptImageViewerProps = {
  visible: boolean;
  onClose: () => void;
  /** With the headers of the signed-in user where the address asks for them. */
  source: ImageSource | null;
  caption?: string;
  imageAccessibilityLabel?: string;
  closeAccessibilityLabel?: string;
};

/** One receipt over the whole screen, to be read closely: pinch, double tap and move. */
export function PaymentReceiptImageViewer({ visible, onClose, ...props }: PaymentReceiptImageViewerProps) {
  // The content of a modal lies outside the app's own gesture root on Android, so the gestures
  // need this root inside it.
  return (
    <Modal
      visible={visible}
      statusBarTranslucent
      navigationBarTranslucent
      animationType="fade"
      onRequestClose={onClose}
    >
      <GestureHandlerRootView style={styles.ground}>
        <Stage {...props} visible={visible} onClose={onClose} />
      </GestureHandlerRootView>
    </Modal>
  );
}

function Stage({
  visible,
  onClose,
  source,
  caption,
  imageAccessibilityLabel = "تصویر رسید پرداخت",
  closeAccessibilityLabel = "بستن تصویر رسید",
}: PaymentReceiptImageViewerProps) {
  const frame = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const { gesture, look } = useZoom(frame, visible);
  // The button and caption are outside the detector, so they neither scale with the image nor
  // start its gestures.
  return (
    <>
      <GestureDetector gesture={gesture}>
        <View style={[frame, styles.frame]}>
          {source ? (
            <Animated.View style={[styles.fill, look]}>
              <Image
                source={source}
                contentFit="contain"
                cachePolicy="memory-disk"
                transition={120}
                accessible
                accessibilityLabel={imageAccessibilityLabel}
                accessibilityIgnoresInvertColors
                style={styles.fill}
              />
            </Animated.View>
          ) : null}
        </View>
      </GestureDetector>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={closeAccessibilityLabel}
        hitSlop={12}
        onPress={() => {
          haptic.impact();
          onClose();
        }}
        style={[styles.closeButton, { top: insets.top + 8 }]}
      >
        <Icon as={X} color="#ffffff" />
      </Pressable>
      {caption ? (
        <View pointerEvents="none" style={[styles.caption, { bottom: insets.bottom + 20 }]}>
          <Text className="text-center text-[#ffffff]">{caption}</Text>
          <Text className="text-center text-[12px] text-[rgba(255,255,255,0.65)]">
            برای بزرگ‌نمایی دوبار ضربه بزنید
          </Text>
        </View>
      ) : null}
    </>
  );
}

/**
 * Returns the combined gesture and the style that shows its result. `frame` is the size of the
 * image's view as well as of the screen.
 */
function useZoom(frame: { width: number; height: number }, visible: boolean) {
  const scale = useSharedValue(1);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  /** Where the last gesture left the image: the next one goes on from there. */
  const start = useSharedValue({ scale: 1, x: 0, y: 0 });

  // Each opening returns to the whole image. `start` is reset as well; otherwise the next pinch
  // would go on from the scale of the last viewing.
  useEffect(() => {
    if (!visible) return;
    scale.set(withTiming(1, MICRO));
    x.set(withTiming(0, MICRO));
    y.set(withTiming(0, MICRO));
    start.set({ scale: 1, x: 0, y: 0 });
  }, [visible, scale, x, y, start]);

  /** The edge of the image comes no further in than the edge of the screen. */
  const settle = () => {
    "worklet";
    // The frame is passed as both box and window. At scale 3 and a width of 400, x may reach (1200
    // - 400) / 2 = 400 either way; at scale 1 the limit is 0, which centres the image.
    const limits = panLimits(frame, frame, scale.get());
    x.set(clamp(x.get(), -limits.x, limits.x));
    y.set(clamp(y.get(), -limits.y, limits.y));
    // Stores only the position. The scale in `start` is set by the pinch and the double tap.
    start.set({ scale: start.get().scale, x: x.get(), y: y.get() });
  };

  // `event.scale` counts from the beginning of the pinch, so it multiplies the stored scale, not
  // the current one, which would compound. From 2, a factor of 4 gives 8 and is held at 6.
  const pinch = Gesture.Pinch()
    .onUpdate((event) => scale.set(clamp(start.get().scale * event.scale, MIN_SCALE, MAX_SCALE)))
    .onEnd(() => {
      // Must come before `settle`, which carries over the scale it finds in `start`. Settling is
      // needed because a smaller scale also has narrower limits.
      start.set({ ...start.get(), scale: scale.get() });
      settle();
    });
  // Averaging the touches keeps the image from jumping when a finger is added or lifted. The
  // limits are applied only at the end, so the image can be dragged past them meanwhile.
  const pan = Gesture.Pan()
    .averageTouches(true)
    .onUpdate((event) => {
      // An image at its smallest scale already fits the screen and stays in place.
      if (scale.get() <= MIN_SCALE) return;
      x.set(start.get().x + event.translationX);
      y.set(start.get().y + event.translationY);
    })
    .onEnd(settle);
  // At scale 1.1 the image still counts as whole and grows to 3; at 1.5 it goes back to 1 and to
  // the centre.
  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .onEnd(() => {
      const isWhole = scale.get() <= ENLARGED;
      const target = isWhole ? DOUBLE_TAP_SCALE : 1;
      scale.set(withTiming(target, MICRO));
      if (!isWhole) {
        x.set(withTiming(0, MICRO));
        y.set(withTiming(0, MICRO));
      }
      // Stores the target rather than `scale.get()`, because the animation has only just begun and
      // the current value is still near the old one.
      start.set(isWhole ? { ...start.get(), scale: target } : { scale: target, x: 0, y: 0 });
      // Gesture callbacks run on the UI thread, so the haptic call is handed over to the
      // JavaScript thread.
      scheduleOnRN(haptic.selection);
    });

  // The translations come before the scale, so x and y stay in screen points, as `panLimits`
  // expects, and are not multiplied by the scale.
  const look = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));
  // Two fingers can enlarge and move the image at once, because no gesture waits for another or
  // cancels it.
  return { gesture: Gesture.Simultaneous(pinch, pan, doubleTap), look };
}

const styles = StyleSheet.create({
  ground: { flex: 1, alignItems: "center", justifyContent: "center", backgroundColor: "#000000" },
  frame: { overflow: "hidden" },
  fill: { width: "100%", height: "100%" },
  closeButton: {
    position: "absolute",
    right: 16,
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "rgba(255,255,255,0.14)",
  },
  caption: { position: "absolute", left: 24, right: 24, gap: 2 },
});
