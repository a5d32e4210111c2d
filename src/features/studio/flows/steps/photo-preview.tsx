/*
 * Draws the large square of the product step in its two forms: the chosen photo with its upload
 * progress and remove button, or a dashed invitation to pick one. Both take their size from the
 * same hook, so replacing one with the other doesn't shift what lies below. Neither holds state;
 * removing, retrying and picking are passed to the caller.
 */
import { Image } from "expo-image";
import Images from "lucide-react-native/icons/images";
import Plus from "lucide-react-native/icons/plus";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, { FadeIn, ZoomIn } from "react-native-reanimated";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { RemoveButton } from "../../frame/remove-button";
import { StudioUploadProgress } from "../../uploads/studio-upload-progress";
import type { StudioInputImage } from "../../uploads/upload-queue";

const MAX_SIDE = 360;

/**
 * Follows the window width, so it also adapts to rotation. As a hook it must run on each render,
 * which is why both components call it unconditionally.
 */
function useSquare() {
  // Leaves 40 points free beside the square and caps it on wide screens: a window of 390 gives
  // 350, one of 800 gives 360.
  const side = Math.min(useWindowDimensions().width - 40, MAX_SIDE);
  return { width: side, height: side };
}

type PhotoPreviewProps = {
  photo: StudioInputImage;
  /**
   * Applies to the remove button; retrying an upload is not affected.
   */
  disabled: boolean;
  onRemove: () => void;
  onRetry: (localId: string) => void;
};

/** The selected photo, enlarged. */
export function PhotoPreview({ photo, disabled, onRemove, onRetry }: PhotoPreviewProps) {
  // A photo without a `localId` gets no progress overlay, as there would be no id to retry it by.
  const { localId, url } = photo;
  // The order of the children matters: the photo fills the square and the later ones are drawn
  // over it. "contain" shows the whole photo, so other shapes leave part of the background
  // visible.
  return (
    <Animated.View
      entering={FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
      className="overflow-hidden rounded-3xl border border-border bg-surface-secondary"
      style={useSquare()}
    >
      <Image
        source={{ uri: url }}
        style={StyleSheet.absoluteFill}
        contentFit="contain"
        transition={MOTION_TIMING.entrance}
        accessibilityIgnoresInvertColors
      />
      {localId ? <StudioUploadProgress image={photo} onRetry={() => onRetry(localId)} /> : null}
      <RemoveButton
        label="حذف این عکس"
        disabled={disabled}
        onPress={onRemove}
        className="absolute top-2 left-2"
      />
    </Animated.View>
  );
}

/** Shown instead of the preview while there is no photo. */
export function PhotoInvitation({ disabled, onPress }: { disabled: boolean; onPress: () => void }) {
  // The whole square is one button. The pill at the bottom looks like a button but is a plain
  // view, so pressing it triggers the same `onPress` and is disabled together with the rest.
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel="انتخاب عکس محصول"
      disabled={disabled}
      onPress={onPress}
      className="items-center justify-center gap-2 rounded-3xl border border-border border-dashed bg-surface"
      style={useSquare()}
    >
      <Animated.View
        entering={ZoomIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
        className="mb-2 h-[72px] w-[72px] items-center justify-center rounded-3xl bg-accent-soft"
      >
        <Icon as={Images} size={ICON_SIZE.xl} color="accentSoftForeground" />
      </Animated.View>
      <Text className="text-center font-medium text-[16px]">عکس محصول را انتخاب کنید</Text>
      <Text className="text-center text-[13px] text-muted-foreground">
        از دوربین، گالری یا عکس‌های فروشگاه
      </Text>
      <View className="mt-2 flex-row-reverse items-center gap-1.5 rounded-full bg-accent px-4 py-2">
        <Icon as={Plus} size={ICON_SIZE.sm} color="accentForeground" />
        <Text className="font-medium text-[13px] text-accent-foreground">انتخاب عکس</Text>
      </View>
    </AnimatedPressable>
  );
}
