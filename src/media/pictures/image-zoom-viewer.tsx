import { Image, type ImageSource } from "expo-image";
import X from "lucide-react-native/icons/x";
import { useEffect, useState } from "react";
import { Modal, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { Gesture, GestureDetector, GestureHandlerRootView } from "react-native-gesture-handler";
import Animated, {
  FadeIn,
  FadeOut,
  useAnimatedStyle,
  useSharedValue,
  withDecay,
  withTiming,
} from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { haptic, withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import {
  clamp,
  DOUBLE_TAP_SCALE,
  dismisses,
  doubleTapOffset,
  fitBox,
  isZoomed,
  type PinchStart,
  panLimits,
  pinch,
} from "./image-zoom";

type ImageZoomViewerProps = {
  visible: boolean;
  /** With the headers of the signed-in user where the address asks for them. */
  source?: ImageSource | null;
  /** A smaller image, shown until the full one has loaded. */
  previewUri?: string;
  aspectRatio?: number;
  title?: string;
  /** Below the image, above the hint. */
  caption?: string;
  accessibilityLabel?: string;
  onClose: () => void;
};

const MICRO = { duration: MOTION_TIMING.micro };

/** One image over the whole screen: pinch or double tap to zoom, swipe up or down to close. */
export function ImageZoomViewer({ visible, onClose, ...props }: ImageZoomViewerProps) {
  return (
    <Modal
      visible={visible}
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      animationType="fade"
      onRequestClose={onClose}
    >
      <GestureHandlerRootView style={styles.fill}>
        <ZoomStage {...props} visible={visible} onClose={onClose} />
      </GestureHandlerRootView>
    </Modal>
  );
}

function ZoomStage({
  visible,
  source,
  previewUri,
  aspectRatio = 1,
  title,
  caption,
  accessibilityLabel,
  onClose,
}: ImageZoomViewerProps) {
  const { width, height } = useWindowDimensions();
  const [isChromeShown, setIsChromeShown] = useState(true);
  const [loaded, setLoaded] = useState<{ uri: string; ratio: number }>();
  const window = { width, height };
  const uri = source?.uri;
  const box = fitBox(window, loaded && loaded.uri === uri ? loaded.ratio : aspectRatio);

  const scale = useSharedValue(1);
  const translateX = useSharedValue(0);
  const translateY = useSharedValue(0);
  const dismissY = useSharedValue(0);
  const isPinching = useSharedValue(false);
  const start = useSharedValue<PinchStart>({ scale: 1, offset: { x: 0, y: 0 }, focal: { x: 0, y: 0 } });

  useEffect(() => {
    if (!visible) return;
    scale.set(1);
    translateX.set(0);
    translateY.set(0);
    dismissY.set(0);
    setIsChromeShown(true);
  }, [visible, scale, translateX, translateY, dismissY]);

  const close = withImpact(onClose);
  const toggleChrome = () => setIsChromeShown((shown) => !shown);

  const glideTo = (x: number, y: number) => {
    "worklet";
    translateX.set(withTiming(x, MICRO));
    translateY.set(withTiming(y, MICRO));
  };
  const fromCentre = (x: number, y: number) => {
    "worklet";
    return { x: x - width / 2, y: y - height / 2 };
  };

  const pinchGesture = Gesture.Pinch()
    .onStart((event) => {
      isPinching.set(true);
      start.set({
        scale: scale.get(),
        offset: { x: translateX.get(), y: translateY.get() },
        focal: fromCentre(event.focalX, event.focalY),
      });
    })
    .onUpdate((event) => {
      const next = pinch(start.get(), event.scale, fromCentre(event.focalX, event.focalY));
      scale.set(next.scale);
      translateX.set(next.offset.x);
      translateY.set(next.offset.y);
    })
    .onEnd(() => {
      isPinching.set(false);
      if (scale.get() < 1) {
        scale.set(withTiming(1, MICRO));
        glideTo(0, 0);
        return;
      }
      const limits = panLimits(box, window, scale.get());
      glideTo(clamp(translateX.get(), -limits.x, limits.x), clamp(translateY.get(), -limits.y, limits.y));
    });

  const panGesture = Gesture.Pan()
    .averageTouches(true)
    .onChange((event) => {
      if (isPinching.get()) return;
      if (isZoomed(scale.get())) {
        translateX.set(translateX.get() + event.changeX);
        translateY.set(translateY.get() + event.changeY);
      } else {
        dismissY.set(dismissY.get() + event.changeY);
      }
    })
    .onEnd((event) => {
      if (isPinching.get()) return;
      if (isZoomed(scale.get())) {
        const limits = panLimits(box, window, scale.get());
        translateX.set(withDecay({ velocity: event.velocityX, clamp: [-limits.x, limits.x] }));
        translateY.set(withDecay({ velocity: event.velocityY, clamp: [-limits.y, limits.y] }));
      } else if (dismisses(dismissY.get(), event.velocityY)) {
        scheduleOnRN(close);
      } else {
        dismissY.set(withTiming(0, MICRO));
      }
    });

  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .onEnd((event) => {
      if (isZoomed(scale.get())) {
        scale.set(withTiming(1, MICRO));
        glideTo(0, 0);
      } else {
        const limits = panLimits(box, window, DOUBLE_TAP_SCALE);
        const offset = doubleTapOffset(fromCentre(event.x, event.y), limits);
        scale.set(withTiming(DOUBLE_TAP_SCALE, MICRO));
        glideTo(offset.x, offset.y);
      }
      scheduleOnRN(haptic.selection);
    });
  const singleTap = Gesture.Tap().onEnd(() => scheduleOnRN(toggleChrome));

  const gestures = Gesture.Simultaneous(pinchGesture, panGesture, Gesture.Exclusive(doubleTap, singleTap));

  const backdropLook = useAnimatedStyle(() => ({
    opacity: 1 - Math.min(Math.abs(dismissY.get()) / (height * 0.5), 0.8),
  }));
  const imageLook = useAnimatedStyle(() => ({
    transform: [
      { translateX: translateX.get() },
      { translateY: translateY.get() + dismissY.get() },
      { scale: scale.get() * (1 - Math.min(Math.abs(dismissY.get()) / height, 0.3)) },
    ],
  }));

  return (
    <View style={styles.fill}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.backdrop, backdropLook]} />
      <GestureDetector gesture={gestures}>
        <View style={styles.stage}>
          <Animated.View pointerEvents="none" style={[box, imageLook]}>
            {source && uri ? (
              <Image
                source={source}
                placeholder={previewUri ? { uri: previewUri } : undefined}
                placeholderContentFit="contain"
                contentFit="contain"
                cachePolicy="memory-disk"
                accessibilityLabel={accessibilityLabel}
                accessibilityIgnoresInvertColors
                style={styles.fill}
                onLoad={({ source: { width: across, height: down } }) => {
                  if (across > 0 && down > 0) {
                    setLoaded({ uri, ratio: across / down });
                  }
                }}
              />
            ) : null}
          </Animated.View>
        </View>
      </GestureDetector>
      {isChromeShown ? <Chrome title={title} caption={caption} onClose={close} /> : null}
    </View>
  );
}

type ChromeProps = Pick<ImageZoomViewerProps, "title" | "caption" | "onClose">;

function Chrome({ title, caption, onClose }: ChromeProps) {
  const insets = useSafeAreaInsets();
  const fade = { entering: FadeIn.duration(MICRO.duration), exiting: FadeOut.duration(MICRO.duration) };
  return (
    <>
      <Animated.View {...fade} pointerEvents="box-none" style={[styles.topBar, { top: insets.top + 8 }]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن"
          hitSlop={12}
          onPress={onClose}
          style={styles.closeButton}
        >
          <Icon as={X} color="#ffffff" />
        </Pressable>
        {title ? (
          <View pointerEvents="none" style={styles.title}>
            <Text numberOfLines={1} className="font-medium text-[15px] leading-[24px] text-[#ffffff]">
              {title}
            </Text>
          </View>
        ) : null}
      </Animated.View>
      <Animated.View {...fade} pointerEvents="none" style={[styles.hint, { bottom: insets.bottom + 20 }]}>
        {caption ? <Text className="text-center text-[#ffffff]">{caption}</Text> : null}
        <Text className="text-[12px] leading-[18px] text-center text-[rgba(255,255,255,0.65)]">
          برای بزرگ‌نمایی دو بار ضربه بزنید؛ برای بستن به پایین بکشید
        </Text>
      </Animated.View>
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  backdrop: { backgroundColor: "#000000" },
  stage: { flex: 1, alignItems: "center", justifyContent: "center", overflow: "hidden" },
  topBar: {
    position: "absolute",
    left: 16,
    right: 16,
    flexDirection: "row-reverse",
    alignItems: "center",
    gap: 12,
  },
  closeButton: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "rgba(255,255,255,0.14)",
  },
  title: { flex: 1 },
  hint: { position: "absolute", left: 24, right: 24 },
});
