/*
 * Shows a result picture in a frame fitted to the window, and lets the user compare it with the
 * original and enlarge it. Two local states drive everything: whether the original is wanted and
 * whether the full-screen viewer is open. The picture, its accessibility label and the viewer all
 * follow `shownBefore`, so zooming opens whichever image is on screen.
 */
import { Image } from "expo-image";
import Maximize2 from "lucide-react-native/icons/maximize-2";
import { useState } from "react";
import { Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, { FadeIn } from "react-native-reanimated";
import { ImageZoomViewer } from "@/media/pictures/image-zoom-viewer";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { Frosted } from "./frosted";
import { resultFrame } from "./result-frame";
import { StudioBeforeAfterPill } from "./studio-before-after-pill";
import { StudioProgressiveImage } from "./studio-progressive-image";

const PHOTO_LABEL = "عکس اصلی محصول";
const RESULT_LABEL = "تصویر ساخته‌شده";

/**
 * Without `beforeUrl` there is no switch. `aspectRatio` is width divided by height and describes
 * the result, not the original.
 */
type ResultPictureProps = {
  imageUrl: string;
  previewUrl?: string | null;
  beforeUrl?: string | null;
  aspectRatio?: number;
};

/** A finished picture, with a switch to the original photo. Tapping the picture opens it in full screen. */
export function ResultPicture({ imageUrl, previewUrl, beforeUrl, aspectRatio = 1 }: ResultPictureProps) {
  // Keeps its value when `imageUrl` changes while the component stays mounted, so a user comparing
  // originals goes on seeing the original.
  const [wantsBefore, setWantsBefore] = useState(false);
  const [isZoomed, setIsZoomed] = useState(false);
  const frame = resultFrame(useWindowDimensions(), aspectRatio);
  // Needs both the wish and a URL; if `beforeUrl` disappears while the original is shown, the
  // result comes back.
  const shownBefore = wantsBefore && beforeUrl ? beforeUrl : null;
  const zoom = () => setIsZoomed(true);
  // The original is laid over the result instead of replacing it, so the result stays mounted and
  // is there at once on switching back. Its opaque background hides the result around a photo that
  // does not fill the frame. The switch and the expand button are siblings after the pressable
  // picture, so they lie above it and take their own taps.
  return (
    <Animated.View
      entering={FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
      className="overflow-hidden rounded-3xl border border-border"
      style={frame}
    >
      <Pressable
        accessibilityRole="imagebutton"
        accessibilityLabel={shownBefore ? PHOTO_LABEL : RESULT_LABEL}
        accessibilityHint="برای نمایش تمام‌صفحه و بزرگ‌نمایی ضربه بزنید"
        onPress={zoom}
        style={StyleSheet.absoluteFill}
      >
        <StudioProgressiveImage
          key={imageUrl}
          uri={imageUrl}
          previewUri={previewUrl}
          accessibilityLabel={RESULT_LABEL}
        />
        {shownBefore ? (
          <Animated.View
            entering={FadeIn.duration(MOTION_TIMING.micro).easing(BRAND_EASING)}
            className="bg-surface-secondary"
            style={StyleSheet.absoluteFill}
          >
            <Image
              source={{ uri: shownBefore }}
              style={StyleSheet.absoluteFill}
              contentFit="contain"
              cachePolicy="memory-disk"
              accessibilityIgnoresInvertColors
            />
          </Animated.View>
        ) : null}
      </Pressable>
      {beforeUrl ? <StudioBeforeAfterPill showsOriginal={wantsBefore} onChange={setWantsBefore} /> : null}
      <ExpandButton isBesideSwitch={frame.width >= ROOM_FOR_BOTH} onPress={zoom} />
      <ImageZoomViewer
        visible={isZoomed}
        onClose={() => setIsZoomed(false)}
        {...(shownBefore
          ? { source: { uri: shownBefore }, aspectRatio: 1, title: "قبل", accessibilityLabel: PHOTO_LABEL }
          : {
              source: { uri: imageUrl },
              previewUri: previewUrl ?? undefined,
              aspectRatio,
              title: "بعد",
              accessibilityLabel: RESULT_LABEL,
            })}
      />
    </Animated.View>
  );
}

/**
 * Width of the switch and the expand button side by side, with margins. In a narrower picture, such as a story on a
 * small phone, the expand button is at the bottom.
 */
const ROOM_FOR_BOTH = 210;

type ExpandButtonProps = { isBesideSwitch: boolean; onPress: () => void };

/**
 * Moves to the bottom when the frame is too narrow for the switch beside it. In a window of 360 by
 * 640, a 9:16 picture is limited to a height of 332.8 and so to a width of 187.2, which is below
 * 210; a square one is 320 wide and keeps the button at the top.
 */
function ExpandButton({ isBesideSwitch, onPress }: ExpandButtonProps) {
  // The translucent tint follows the theme, so the icon stands out from the picture behind it.
  const { isDark } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="نمایش تمام‌صفحه"
      onPress={onPress}
      className={cn(
        "absolute left-3 size-10 items-center justify-center",
        isBesideSwitch ? "top-3" : "bottom-3",
      )}
    >
      <View
        className="size-9 items-center justify-center overflow-hidden rounded-full border border-border"
        style={{ backgroundColor: isDark ? "rgba(13,17,23,0.55)" : "rgba(255,255,255,0.6)" }}
      >
        <Frosted intensity={30} />
        <View>
          <Icon as={Maximize2} size={ICON_SIZE.sm} />
        </View>
      </View>
    </Pressable>
  );
}
