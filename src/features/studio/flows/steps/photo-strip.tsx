/*
 * Shows a row of thumbnails with a counter, and a dashed tile for adding more. The caller owns the
 * list and the key of the enlarged photo; pressing a thumbnail hands its key back through
 * `onShow`. Entering, leaving and moving tiles are animated separately, so the neighbours slide
 * into place when a photo is added or removed.
 */
import { Image } from "expo-image";
import Plus from "lucide-react-native/icons/plus";
import { Pressable, StyleSheet, View } from "react-native";
import Animated, { FadeIn, FadeOut, LinearTransition, ZoomIn } from "react-native-reanimated";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioUploadProgress } from "../../uploads/studio-upload-progress";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { photoKey } from "../engine/use-photo-picker";

type PhotoStripProps = {
  photos: readonly StudioInputImage[];
  /**
   * Must come from `photoKey`, as it is compared with the keys computed here. If it matches no
   * photo, no thumbnail is highlighted.
   */
  shownKey: string;
  /**
   * Appears in the counter but limits nothing here; whether the add tile is shown depends on
   * `canAdd`.
   */
  maxImages: number;
  canAdd: boolean;
  onShow: (key: string) => void;
  onAdd: () => void;
  onRetry: (localId: string) => void;
};

/**
 * Turns a number into Persian digits, so 3 becomes "۳".
 */
const count = (number: number) => convertEnglishToPersian(String(number));

/** Thumbnails of all chosen photos, and a button to add another one. */
export function PhotoStrip({ photos, shownKey, maxImages, canAdd, onShow, onAdd, onRetry }: PhotoStripProps) {
  return (
    <Animated.View entering={APPEARS} className="w-full gap-2.5">
      <View className="flex-row-reverse items-center justify-between">
        <Text className="font-medium">عکس‌های محصول</Text>
        <Text className="text-[12px] text-muted-foreground">
          {count(photos.length)} از {count(maxImages)}
        </Text>
      </View>
      <View className="flex-row-reverse gap-2.5">
        {photos.map((photo) => {
          // One key serves as React key, as the mark of the shown photo and as the argument of
          // `onShow`. It has to stay the same for a photo, or React would remount the tile and
          // play its animations again.
          const key = photoKey(photo);
          return (
            <Animated.View key={key} entering={ZOOMS_IN} exiting={GOES} layout={MOVES}>
              <Thumbnail
                photo={photo}
                isShown={key === shownKey}
                onPress={() => onShow(key)}
                onRetry={onRetry}
              />
            </Animated.View>
          );
        })}
        {canAdd ? (
          <Animated.View layout={MOVES}>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="افزودن عکس دیگر"
              onPress={onAdd}
              className="h-16 w-16 items-center justify-center rounded-[14px] border border-border border-dashed active:opacity-60"
            >
              <Icon as={Plus} color="mutedForeground" />
            </Pressable>
          </Animated.View>
        ) : null}
      </View>
    </Animated.View>
  );
}

/**
 * Created once for the module instead of on each render. They may stand below `PhotoStrip` because
 * they are read when it renders, after the module has finished loading.
 */
const APPEARS = FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
const ZOOMS_IN = ZoomIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
const GOES = FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING);
/**
 * Also set on the add tile, so that it glides along when the number of photos changes.
 */
const MOVES = LinearTransition.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);

type ThumbnailProps = {
  photo: StudioInputImage;
  isShown: boolean;
  onPress: () => void;
  onRetry: (localId: string) => void;
};

/**
 * The retry overlay is a sibling of the pressable rather than its child, so retrying isn't nested
 * inside the button that shows the photo.
 */
function Thumbnail({ photo, isShown, onPress, onRetry }: ThumbnailProps) {
  const { colors } = useTheme();
  const { localId, url } = photo;
  // The border is a separate layer, drawn last so that neither photo nor progress covers it. Going
  // from 1 to 2 points therefore doesn't resize the photo, and `pointerEvents` set to "none" lets
  // presses reach what lies beneath.
  return (
    <View className="h-16 w-16 overflow-hidden rounded-[14px] bg-surface-secondary">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="نمایش این عکس"
        aria-selected={isShown}
        onPress={onPress}
        style={StyleSheet.absoluteFill}
      >
        <Image
          source={{ uri: url }}
          style={StyleSheet.absoluteFill}
          contentFit="cover"
          accessibilityIgnoresInvertColors
        />
      </Pressable>
      {localId ? <StudioUploadProgress image={photo} onRetry={() => onRetry(localId)} /> : null}
      <View
        pointerEvents="none"
        className="rounded-[14px]"
        style={[
          StyleSheet.absoluteFill,
          { borderWidth: isShown ? 2 : 1, borderColor: isShown ? colors.accent : colors.border },
        ]}
      />
    </View>
  );
}
