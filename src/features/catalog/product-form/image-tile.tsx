/*
 * Draws one product image as a square and covers it according to its state. The picture lies at
 * the bottom and takes presses; above it come the badges and the options button once the image is
 * ready, a spinner while it uploads, or a failure message that can be pressed. A running studio
 * edit adds a loader on top of the badges. The tile keeps no state, so what it displays follows
 * from the props alone.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import Star from "lucide-react-native/icons/star";
import { ActivityIndicator, Pressable, View } from "react-native";
import { StudioOperationLoader } from "@/features/studio/progress/studio-operation-loader";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { PickerImage, ProductImageType } from "./draft-images";

/**
 * The `Record` type makes the compiler ask for a label when an image type is added. The tile shows
 * a label for the types other than `PRODUCT`, which goes without a badge.
 */
export const IMAGE_TYPE_LABELS: Record<ProductImageType, string> = {
  PRODUCT: "محصول",
  BANNER: "بنر",
  SLIDER: "اسلایدر",
  OTHER: "سایر",
};

/**
 * Shorter than React Native's default of 500 ms, so the options open sooner.
 */
const LONG_PRESS_MS = 240;
/**
 * Must stay a six-digit hex color, because the studio loader's muted color is made by appending an
 * alpha of `99` (60%) to it.
 */
const WHITE = "#FFFFFF";

type ImageTileProps = {
  image: PickerImage;
  side: number;
  isMain: boolean;
  /** The studio operation in progress on this image, if any. The preview can be opened meanwhile. */
  runningEdit?: string;
  /**
   * A short press on the picture. It is not called while the image uploads or after the upload
   * failed.
   */
  onPress: () => void;
  /**
   * Reached in three ways: a long press on the picture, the options button, and a press on the
   * failure message.
   */
  onMore: () => void;
};

/**
 * Later children lie above earlier ones. The edit loader ignores touches, so the picture and the
 * options button below it still respond, while the failure cover takes the presses itself because
 * the picture is disabled then.
 */
export function ImageTile({ image, side, isMain, runningEdit, onPress, onMore }: ImageTileProps) {
  const hasFailed = image.uploadStatus === "error";
  // Badges and options need an image that has an asset id. Without one, and with no upload or
  // failure, the bare picture is displayed and can still be pressed.
  const isReady = image.assetId !== null && !image.isUploading && !hasFailed;
  return (
    <View className="overflow-hidden rounded-2xl bg-surface-tertiary" style={{ width: side, height: side }}>
      <Pressable
        accessibilityRole="imagebutton"
        accessibilityLabel={isMain ? "تصویر اصلی محصول" : "تصویر محصول"}
        disabled={image.isUploading || hasFailed}
        delayLongPress={LONG_PRESS_MS}
        onPress={onPress}
        onLongPress={onMore}
        className="flex-1"
      >
        <CachedProductImage uri={image.uri} thumbnailUri={image.thumbnailUri ?? image.uri} style={FILLS} />
      </Pressable>
      {isReady ? (
        <>
          {isMain ? <TileBadge text="اصلی" icon={Star} className="top-1.5 right-1.5" /> : null}
          {image.isActive ? null : <TileBadge text="غیر فعال" className="bottom-1.5 left-1.5" />}
          {image.imageType === "PRODUCT" ? null : (
            <TileBadge text={IMAGE_TYPE_LABELS[image.imageType]} className="right-1.5 bottom-1.5" />
          )}
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="گزینه‌های تصویر"
            onPress={onMore}
            className="absolute top-0 left-0 size-10 items-center justify-center active:opacity-70"
          >
            <View className="size-7 items-center justify-center rounded-full bg-black/55">
              <Icon as={Ellipsis} size={ICON_SIZE.sm} color={WHITE} />
            </View>
          </Pressable>
        </>
      ) : null}
      {image.isUploading ? (
        <View className="absolute inset-0 items-center justify-center bg-black/45">
          <ActivityIndicator size="small" color={WHITE} accessibilityLabel="در حال فرستادن تصویر" />
        </View>
      ) : null}
      {runningEdit ? (
        <View
          pointerEvents="none"
          accessible
          accessibilityRole="progressbar"
          accessibilityLabel="در حال ویرایش تصویر"
          className="absolute inset-0 items-center justify-center bg-black/45"
        >
          <StudioOperationLoader
            operationType={runningEdit}
            size={side * 0.6}
            color={WHITE}
            mutedColor={`${WHITE}99`}
          />
        </View>
      ) : null}
      {hasFailed ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="مدیریت خطای آپلود تصویر"
          onPress={onMore}
          className="absolute inset-0 items-center justify-center gap-1 bg-black/60 active:opacity-80"
        >
          <Icon as={CircleAlert} color={WHITE} />
          <Text numberOfLines={1} className="text-[12px] text-white">
            آپلود ناموفق
          </Text>
        </Pressable>
      ) : null}
    </View>
  );
}

/**
 * The caller chooses the corner through `className`. Touches pass through the badge, so pressing
 * it acts on the picture behind it.
 */
function TileBadge({ text, icon, className }: { text: string; icon?: IconComponent; className: string }) {
  return (
    <View
      pointerEvents="none"
      className={cn(
        "absolute flex-row-reverse items-center gap-1 rounded-full bg-black/55 px-2 py-0.5",
        className,
      )}
    >
      {icon ? <Icon as={icon} size={11} color={WHITE} fill={WHITE} /> : null}
      <Text className="text-[11px] leading-[16px] text-white">{text}</Text>
    </View>
  );
}

/**
 * Stretches the picture over the whole pressable area, which in turn fills the square.
 */
const FILLS = { width: "100%", height: "100%" } as const;
