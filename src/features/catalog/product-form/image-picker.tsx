import ImagePlus from "lucide-react-native/icons/image-plus";
import Plus from "lucide-react-native/icons/plus";
import { useEffect, useRef, useState } from "react";
import { Keyboard, Pressable, ScrollView, useWindowDimensions, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { PickerImage, ProductImageType } from "./draft-images";
import { ImageActionsSheet } from "./image-actions-sheet";
import { ImagePreview } from "./image-preview";
import { ImageTile } from "./image-tile";

const SINGLE_TILE = 120;
/** The release of a long press must not open the preview as well. */
const TAP_GUARD_MS = 700;
/** One overlay has gone before the next one comes. */
const OVERLAY_PAUSE_MS = 180;

export type ProductImagePickerProps = {
  /** The first is the product's main image. */
  images: readonly PickerImage[];
  onPickImage: () => void;
  onRemoveImage: (image: Pick<PickerImage, "key" | "assetId">) => void;
  onToggleImageActive: (assetId: string) => void;
  onMakeProductImage: (assetId: string) => void;
  onChangeImageType: (assetId: string, type: ProductImageType) => void;
  isUploading: boolean;
};

/** The pictures of a product, and what can be done with each. */
export function ProductImagePicker(props: ProductImagePickerProps) {
  const { images, onPickImage, isUploading } = props;
  const [actionsKey, setActionsKey] = useState<string | null>(null);
  const [previewIndex, setPreviewIndex] = useState<number | null>(null);
  const guardedUntil = useRef(0);
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  const previewable = images.filter((image) => !image.isUploading && image.uploadStatus !== "error");
  const askForActions = (image: PickerImage) => {
    if (image.isUploading) return;
    Keyboard.dismiss();
    guardedUntil.current = Date.now() + TAP_GUARD_MS;
    setActionsKey(image.key);
  };
  const openPreview = (image: PickerImage) => {
    if (image.isUploading || Date.now() < guardedUntil.current) return;
    Keyboard.dismiss();
    setPreviewIndex(Math.max(0, previewable.indexOf(image)));
  };

  const tile = (image: PickerImage, index: number, side: number) => (
    <ImageTile
      key={image.key}
      image={image}
      side={side}
      isMain={index === 0}
      onPress={() => openPreview(image)}
      onMore={() => askForActions(image)}
    />
  );

  return (
    <>
      <ImageStrip images={images} onPickImage={onPickImage} isUploading={isUploading} renderTile={tile} />
      <ImageActionsSheet
        {...props}
        image={images.find((image) => image.key === actionsKey)}
        onClose={() => setActionsKey(null)}
      />
      <ImagePreview
        images={previewable}
        index={previewIndex}
        onIndexChange={setPreviewIndex}
        onClose={() => setPreviewIndex(null)}
        onMore={(image) => {
          setPreviewIndex(null);
          pause.current = setTimeout(() => askForActions(image), OVERLAY_PAUSE_MS);
        }}
      />
    </>
  );
}

type ImageStripProps = Pick<ProductImagePickerProps, "images" | "onPickImage" | "isUploading"> & {
  renderTile: (image: PickerImage, index: number, side: number) => React.ReactNode;
};

function ImageStrip({ images, onPickImage, isUploading, renderTile }: ImageStripProps) {
  const { width } = useWindowDimensions();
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
      <ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        className="-mx-4"
        contentContainerStyle={STRIP}
        // The first image stands at the right edge.
        onContentSizeChange={() => scroller.current?.scrollToEnd({ animated: false })}
      >
        {images.map((image, index) => renderTile(image, index, side))}
        <AddTile side={side} disabled={isUploading} onPress={onPickImage} />
      </ScrollView>
    </View>
  );
}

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

const STRIP = { flexGrow: 1, flexDirection: "row-reverse", gap: 8, paddingHorizontal: 16 } as const;
