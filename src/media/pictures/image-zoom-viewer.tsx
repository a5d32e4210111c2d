/*
 * Shows a zoomable image in a transparent modal over a black backdrop. `ZoomStage` fits a box to
 * the window from the image's ratio and hands it to `useZoomGestures`, whose animated styles move
 * the image and the backdrop. A tap shows or hides `Chrome`, the close button and texts on top.
 * The ratio comes from the caller until the image has loaded, then from the image itself.
 */
import { Image, type ImageSource } from "expo-image";
import X from "lucide-react-native/icons/x";
import { useEffect, useState } from "react";
import { Modal, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { GestureDetector, GestureHandlerRootView } from "react-native-gesture-handler";
import Animated, { FadeIn, FadeOut } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { withImpact } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { CoverAfterClose, SecondTapCover } from "@/ui/second-tap-cover";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useWindow } from "@/ui/windows";
import { DOUBLE_TAP_SCALE, fitBox } from "./image-zoom";
import { useZoomGestures } from "./use-zoom-gestures";

type ImageZoomViewerProps = {
  visible: boolean;
  /** Must include the session's headers if the URL requires them. */
  source?: ImageSource | null;
  /** A smaller image, shown until the full one has loaded. */
  previewUri?: string;
  /**
   * Width divided by height, used until the image has loaded. Without it, the image is taken as
   * square.
   */
  aspectRatio?: number;
  title?: string;
  /** Shown at the bottom of the screen, above the hint on how to zoom and close. */
  caption?: string;
  accessibilityLabel?: string;
  onClose: () => void;
};

/** Shows one image full screen: pinch or double tap to zoom, swipe up or down to close. */
export function ImageZoomViewer({ visible, onClose, ...props }: ImageZoomViewerProps) {
  useWindow(visible, onClose);
  // The key changes with `visible`, so the cover inside the modal is mounted afresh at each
  // opening. `CoverAfterClose` stands outside the modal, because it has to work once the modal is
  // gone.
  return (
    <>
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
          <SecondTapCover key={String(visible)} />
        </GestureHandlerRootView>
      </Modal>
      <CoverAfterClose isOpen={visible} />
    </>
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
  // The address is kept with the ratio, so that the ratio of an earlier image is not applied to a
  // new `source`.
  const [loaded, setLoaded] = useState<{ uri: string; ratio: number }>();
  const window = { width, height };
  const uri = source?.uri;
  // In a window of 400 by 800, a ratio of 2 gives a box of 400 by 200, and a ratio of 0.25 gives
  // 200 by 800.
  const box = fitBox(window, loaded && loaded.uri === uri ? loaded.ratio : aspectRatio);
  // Phones load an image no larger than its frame. So make the frame as large as the image is after a double tap, and
  // scale it down until then. Otherwise, the zoomed image would be blurred.
  const frame = { width: box.width * DOUBLE_TAP_SCALE, height: box.height * DOUBLE_TAP_SCALE };

  // Shared by the close button and the gestures. The system's back request goes to the plain
  // `onClose` of the modal.
  const close = withImpact(onClose);
  // The gestures get `box`, the size at scale 1, not the larger `frame`. For a box of 400 by 200
  // the frame is 1000 by 500, so the image at rest is drawn at 1 / 2.5 = 0.4 of its frame.
  const { gestures, backdropLook, imageLook } = useZoomGestures({
    visible,
    window,
    box,
    onClose: close,
    // The updater form reads the current state, so it toggles correctly even if a gesture holds
    // the handler of an earlier render.
    onTap: () => setIsChromeShown((shown) => !shown),
  });
  // A tap may have hidden the button and texts before the viewer was closed, so each opening shows
  // them again.
  useEffect(() => {
    if (visible) setIsChromeShown(true);
  }, [visible]);

  // The detector covers the whole stage, so a gesture may also begin beside the image. `Chrome`
  // comes last and outside the detector, which keeps the close button above the image and its taps
  // apart from the zoom gestures.
  return (
    <View style={styles.fill}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.backdrop, backdropLook]} />
      <GestureDetector gesture={gestures}>
        <View style={styles.stage}>
          <Animated.View pointerEvents="none" style={[frame, imageLook]}>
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
                  // A size of zero would make the ratio 0, infinite or NaN, and `fitBox` could not
                  // give a usable box.
                  if (across > 0 && down > 0) {
                    // An image of 1200 by 800 gives 1.5. The new state renders again and fits the
                    // box to that ratio.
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
  // Both bars take the same fade. The exit animation runs because the parent removes this
  // component instead of hiding it.
  const fade = {
    entering: FadeIn.duration(MOTION_TIMING.micro),
    exiting: FadeOut.duration(MOTION_TIMING.micro),
  };
  // With "box-none", the bar itself takes no touches but its button does, so a tap beside the
  // button still reaches the image. The hint takes none at all.
  return (
    <>
      <Animated.View {...fade} pointerEvents="box-none" style={[styles.topBar, { top: insets.top + 8 }]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن"
          hitSlop={12}
          onPress={onClose}
          style={[styles.closeButton, styles.ground]}
        >
          <Icon as={X} color="#ffffff" />
        </Pressable>
        {title ? (
          <View pointerEvents="none" style={styles.title}>
            <Text
              numberOfLines={1}
              className="font-medium text-[15px] leading-[24px] text-[#ffffff]"
              style={[styles.ground, styles.words]}
            >
              {title}
            </Text>
          </View>
        ) : null}
      </Animated.View>
      <Animated.View
        {...fade}
        pointerEvents="none"
        style={[styles.hint, styles.ground, styles.words, { bottom: insets.bottom + 20 }]}
      >
        {caption ? <Text className="text-center text-[#ffffff]">{caption}</Text> : null}
        <Text className="text-[12px] leading-[18px] text-center text-[#ffffff]">
          برای بزرگ‌نمایی دو بار ضربه بزنید؛ برای بستن به پایین بکشید
        </Text>
      </Animated.View>
    </>
  );
}

/**
 * `stage` centres the frame, which the offsets from the centre rely on, and cuts off what reaches
 * beyond the screen.
 */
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
  },
  title: { flex: 1, alignItems: "flex-end" },
  hint: { position: "absolute", left: 24, right: 24 },
  words: { borderRadius: 12, paddingHorizontal: 12, paddingVertical: 6 },
  // Keeps the white text readable over a white image, such as a receipt.
  ground: { backgroundColor: "rgba(0,0,0,0.6)" },
});
