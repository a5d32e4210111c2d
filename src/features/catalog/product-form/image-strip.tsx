/*
 * Lays out a product's images in one of three ways: a wide dashed button when there are none, a
 * fixed-size tile beside an add tile for one, and a counted header above a horizontal strip for
 * two or more. The list belongs to the caller, which also draws each tile through `renderTile`;
 * this component only decides the tile size and the order. Presses on the add buttons go to
 * `onPickImage`, and a picked image shows up here once the caller passes a longer list.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ImagePlus from "lucide-react-native/icons/image-plus";
import Plus from "lucide-react-native/icons/plus";
import { useRef } from "react";
import { Pressable, ScrollView, useWindowDimensions, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { PickerImage } from "./draft-images";
import { EdgeFades } from "./edge-fades";

/**
 * The side of both the image tile and the add tile while there is exactly one image, whatever the
 * window width.
 */
const SINGLE_TILE = 120;

/**
 * `isUploading` disables the add buttons beside existing images and greys their plus icons.
 */
type ImageStripProps = {
  images: readonly PickerImage[];
  onPickImage: () => void;
  isUploading: boolean;
  /**
   * The tile must be drawn with the given `side` to line up with the add tile next to it. In the
   * strip the results form an array, so the caller has to put a `key` on the element it returns.
   */
  renderTile: (image: PickerImage, index: number, side: number) => React.ReactNode;
};

/** The image tiles and a button to add an image. The layout depends on the number of images. */
export function ImageStrip({ images, onPickImage, isUploading, renderTile }: ImageStripProps) {
  // The hooks have to stay above the early returns below. The number of images changes between
  // renders, and React needs the same hooks to run each time.
  const { width } = useWindowDimensions();
  const { colors } = useTheme();
  const scroller = useRef<ScrollView>(null);
  if (images.length === 0) {
    return (
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="افزودن تصویر محصول"
        onPress={onPickImage}
        className="min-h-[88px] flex-row-reverse items-center gap-3 rounded-2xl border border-border border-dashed bg-surface p-4 active:opacity-70"
      >
        <View className="size-12 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={ImagePlus} size={ICON_SIZE.lg} color="accentSoftForeground" />
        </View>
        <View className="flex-1">
          <Text className="font-bold text-[15px]">افزودن تصویر محصول</Text>
          <Text className="text-[12px] text-muted-foreground">برای انتخاب تصویر ضربه بزنید</Text>
        </View>
        <Icon as={ChevronLeft} color="mutedForeground" />
      </Pressable>
    );
  }
  if (images.length === 1) {
    return (
      <View className="flex-row-reverse gap-2">
        {renderTile(images[0], 0, SINGLE_TILE)}
        <AddTile side={SINGLE_TILE} disabled={isUploading} onPress={onPickImage} />
      </View>
    );
  }
  // Three tiles fill the window: the 48 is the padding of 16 on both sides plus two gaps of 8 from
  // `STRIP`. A width of 390 gives (390 - 48) / 3 = 114. Below a width of 264 the minimum of 72
  // applies and the third tile runs past the edge.
  const side = Math.max(72, (width - 48) / 3);
  return (
    <View className="gap-2.5">
      <View className="flex-row-reverse items-center justify-between">
        <View>
          <Text className="font-bold text-[15px]">تصاویر محصول</Text>
          <Text className="font-num text-[12px] text-muted-foreground">{`${images.length} تصویر`}</Text>
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="افزودن تصویر"
          aria-disabled={isUploading}
          disabled={isUploading}
          onPress={onPickImage}
          className="min-h-11 flex-row-reverse items-center gap-1.5 rounded-xl border border-border border-dashed px-3 active:opacity-70"
        >
          <Icon as={Plus} size={ICON_SIZE.sm} color={isUploading ? "mutedForeground" : "accent"} />
          <Text className="font-medium text-[13px]">افزودن</Text>
        </Pressable>
      </View>
      <View className="-mx-4">
        <EdgeFades ground={colors.background}>
          <ScrollView
            ref={scroller}
            horizontal
            showsHorizontalScrollIndicator={false}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={STRIP}
            // The images run from right to left, so the first one is at the end of the scroll range.
            onContentSizeChange={() => scroller.current?.scrollToEnd({ animated: false })}
          >
            {images.map((image, index) => renderTile(image, index, side))}
            <AddTile side={side} disabled={isUploading} onPress={onPickImage} />
          </ScrollView>
        </EdgeFades>
      </View>
    </View>
  );
}

/**
 * A square of the same side as the image tiles, placed after the last of them.
 */
function AddTile({ side, disabled, onPress }: { side: number; disabled: boolean; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="افزودن"
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="items-center justify-center gap-1 rounded-2xl border border-border border-dashed bg-surface active:opacity-70"
      style={{ width: side, height: side }}
    >
      <Icon as={Plus} color={disabled ? "mutedForeground" : "accent"} />
      <Text className="text-[13px] text-muted-foreground">افزودن</Text>
    </Pressable>
  );
}

/**
 * Because of `flexGrow`, the content is at least as wide as the strip, so a short row still starts
 * at the right edge. Change the gap or the padding together with the 48 in the calculation of
 * `side`.
 */
const STRIP = { flexGrow: 1, flexDirection: "row-reverse", gap: 8, paddingHorizontal: 16 } as const;
