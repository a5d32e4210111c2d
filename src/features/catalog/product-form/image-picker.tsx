import { useEffect, useRef, useState } from "react";
import { Keyboard } from "react-native";
import type { PickerImage, ProductImageType } from "./draft-images";
import { ImageActionsSheet } from "./image-actions-sheet";
import { ImagePreview } from "./image-preview";
import { ImageStrip } from "./image-strip";
import { ImageTile } from "./image-tile";
import { QuickEditSheet } from "./quick-edit-sheet";
import type { QuickImageOpPreset } from "./quick-image-presets";

/** How long the preview cannot be opened after a long press, because releasing the finger must not open it too. */
const TAP_GUARD_MS = 700;
/** Lets one sheet or preview close before the next one opens. */
const OVERLAY_PAUSE_MS = 180;

export type ProductImagePickerProps = {
  /** The first is the product's main image. */
  images: readonly PickerImage[];
  onPickImage: () => void;
  onRemoveImage: (image: Pick<PickerImage, "key" | "assetId">) => void;
  onToggleImageActive: (assetId: string) => void;
  onMakeProductImage: (assetId: string) => void;
  onChangeImageType: (assetId: string, type: ProductImageType) => void;
  /** If undefined, there are no buttons that open the studio. */
  onOpenStudio?: (image: Pick<PickerImage, "assetId" | "uri" | "isUploading">) => void;
  /** If undefined, there are no quick edits. */
  onQuickImageOp?: (assetId: string, preset: QuickImageOpPreset) => void;
  /** The operation types of the quick edits in progress, by the asset id of the image. */
  quickImageOpRunning?: ReadonlyMap<string, string>;
  quickImageOpPresetId?: string;
  isUploading: boolean;
};

/** The images of a product, with a preview and the actions for each image. */
export function ProductImagePicker(props: ProductImagePickerProps) {
  const { images, onPickImage, isUploading, onQuickImageOp, quickImageOpRunning } = props;
  const [actionsKey, setActionsKey] = useState<string | null>(null);
  const [quickEditKey, setQuickEditKey] = useState<string | null>(null);
  const [previewIndex, setPreviewIndex] = useState<number | null>(null);
  const guardedUntil = useRef(0);
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  const previewable = images.filter((image) => !image.isUploading && image.uploadStatus !== "error");
  const imageOf = (key: string | null) => images.find((image) => image.key === key);
  const afterPause = (openNext: () => void) => {
    clearTimeout(pause.current);
    pause.current = setTimeout(openNext, OVERLAY_PAUSE_MS);
  };
  const askForActions = (image: PickerImage) => {
    if (image.isUploading) return;
    guardedUntil.current = Date.now() + TAP_GUARD_MS;
    setActionsKey(image.key);
  };
  const openPreview = (image: PickerImage) => {
    if (image.isUploading || Date.now() < guardedUntil.current) return;
    Keyboard.dismiss();
    setPreviewIndex(Math.max(0, previewable.indexOf(image)));
  };

  return (
    <>
      <ImageStrip
        images={images}
        onPickImage={onPickImage}
        isUploading={isUploading}
        renderTile={(image, index, side) => (
          <ImageTile
            key={image.key}
            image={image}
            side={side}
            isMain={index === 0}
            runningEdit={quickImageOpRunning?.get(image.assetId ?? "")}
            onPress={() => openPreview(image)}
            onMore={() => askForActions(image)}
          />
        )}
      />
      <ImageActionsSheet
        {...props}
        image={imageOf(actionsKey)}
        onClose={() => setActionsKey(null)}
        onQuickEdit={onQuickImageOp && (({ key }) => afterPause(() => setQuickEditKey(key)))}
      />
      <QuickEditSheet {...props} image={imageOf(quickEditKey)} onClose={() => setQuickEditKey(null)} />
      <ImagePreview
        images={previewable}
        index={previewIndex}
        onIndexChange={setPreviewIndex}
        onClose={() => setPreviewIndex(null)}
        onMore={(image) => {
          setPreviewIndex(null);
          afterPause(() => askForActions(image));
        }}
      />
    </>
  );
}
