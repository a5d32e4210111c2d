/*
 * Draws a horizontal strip of product photos, followed by two tiles that add more while the list
 * is shorter than `MAX_SOURCE_IMAGES`. The list itself lives in `uploads`; the strip holds no
 * copy, and moving or removing a photo goes through `setSourceImages` with a function of the
 * current list. Uploading and retrying are left to `uploads`, while the two add actions come from
 * the parent as callbacks.
 */
import { Image } from "expo-image";
import ImagePlus from "lucide-react-native/icons/image-plus";
import Package from "lucide-react-native/icons/package";
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, View } from "react-native";
import Animated, { FadeIn, FadeOut, LinearTransition } from "react-native-reanimated";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { withSelection } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { RemoveButton } from "../../../frame/remove-button";
import { StudioUploadProgress } from "../../../uploads/studio-upload-progress";
import { MAX_SOURCE_IMAGES, type StudioInputImage } from "../../../uploads/upload-queue";
import type { StudioUploads } from "../../../uploads/use-studio-uploads";
import { moveImage } from "./move-image";

/**
 * Identifies a photo both as the React key and when it is removed, so the two agree on which tile
 * is meant. Photos that were already on the server are added with just `id` and `url`, hence the
 * fallback to `id`.
 */
const keyOf = ({ localId, id }: StudioInputImage) => localId ?? id;

type SourceImagesProps = {
  uploads: StudioUploads;
  isAddingProduct: boolean;
  onAddProduct: () => void;
  onAddImage: () => void;
};

/** The product photos in the order in which they are sent, with buttons to add more. */
export function SourceImages({ uploads, isAddingProduct, onAddProduct, onAddImage }: SourceImagesProps) {
  // `setSourceImages` is given updater functions below, so a press works on the list as it is then
  // and not on the one from this render.
  const { sourceImages, setSourceImages, retry } = uploads;
  // The wrapper of the add tiles is mirrored back as one unit, so its content would run from left
  // to right. `flex-row-reverse` inside it puts the product tile on the right, next to the last
  // photo.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={MIRRORED}
      contentContainerStyle={{ gap: 10, paddingHorizontal: 16 }}
    >
      {sourceImages.map((image, index) => (
        <Animated.View key={keyOf(image)} entering={APPEARS} exiting={GOES} layout={MOVES} style={MIRRORED}>
          <SourceImage
            image={image}
            number={index + 1}
            onMove={withSelection(() => setSourceImages((current) => moveImage(current, index)))}
            onRemove={() =>
              setSourceImages((current) => current.filter((one) => keyOf(one) !== keyOf(image)))
            }
            onRetry={() => image.localId && retry(image.localId)}
          />
        </Animated.View>
      ))}
      {sourceImages.length < MAX_SOURCE_IMAGES ? (
        <Animated.View layout={MOVES} className="flex-row-reverse gap-2.5" style={MIRRORED}>
          <AddTile icon={Package} label="انتخاب محصول" isBusy={isAddingProduct} onPress={onAddProduct} />
          <AddTile icon={ImagePlus} label="افزودن تصویر" onPress={onAddImage} />
        </Animated.View>
      ) : null}
    </ScrollView>
  );
}

/** Mirrors the row, so that the first photo is on the right, and mirrors each item back. */
const MIRRORED = { transform: [{ scaleX: -1 }], flexGrow: 0 };
const APPEARS = FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
const GOES = FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING);
/**
 * Also set on the wrapper of the add tiles, so that they slide along when a photo enters or
 * leaves.
 */
const MOVES = LinearTransition.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);

type SourceImageProps = {
  image: StudioInputImage;
  /**
   * Position counted from 1: the photo at index 0 gets number 1.
   */
  number: number;
  /**
   * Called on a long press. Where the photo goes is decided by `moveImage`, which gets the list
   * and the index of this photo.
   */
  onMove: () => void;
  onRemove: () => void;
  /**
   * Has no effect for a photo without a `localId`, since `retry` needs one.
   */
  onRetry: () => void;
};

/**
 * The order of the children matters, because later ones lie on top. The pressable photo fills the
 * tile, the upload progress covers it, and the remove button comes last so that it stays
 * reachable. The number badge ignores touches, so a long press on it still reaches what is below.
 */
function SourceImage({ image, number, onMove, onRemove, onRetry }: SourceImageProps) {
  const place = convertEnglishToPersian(String(number));
  return (
    <View className="h-28 w-28 overflow-hidden rounded-2xl border border-border bg-surface-secondary">
      <Pressable
        accessibilityLabel={`تصویر ${place}`}
        accessibilityHint="برای جابه‌جایی نگه دارید"
        onLongPress={onMove}
        style={StyleSheet.absoluteFill}
      >
        <Image
          source={{ uri: image.url }}
          style={StyleSheet.absoluteFill}
          contentFit="cover"
          accessibilityIgnoresInvertColors
        />
      </Pressable>
      <StudioUploadProgress image={image} onRetry={onRetry} />
      <View pointerEvents="none" className="absolute right-1.5 bottom-1.5 rounded-full bg-surface px-2">
        <Text className="font-medium text-[11px]">{place}</Text>
      </View>
      <RemoveButton label={`حذف تصویر ${number}`} onPress={onRemove} className="absolute top-0.5 left-0.5" />
    </View>
  );
}

type AddTileProps = { icon: IconComponent; label: string; isBusy?: boolean; onPress: () => void };

/**
 * `isBusy` swaps the icon for a spinner and is announced, but the tile can still be pressed, so
 * `onPress` has to cope with that.
 */
function AddTile({ icon, label, isBusy = false, onPress }: AddTileProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={isBusy}
      onPress={onPress}
      className="h-28 w-28 items-center justify-center gap-2 rounded-2xl border border-border border-dashed bg-surface active:opacity-70"
    >
      {isBusy ? <ActivityIndicator color={colors.accent} /> : <Icon as={icon} color="accent" />}
      <Text className="text-[12px]">{label}</Text>
    </Pressable>
  );
}
