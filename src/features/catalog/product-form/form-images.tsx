import { useState } from "react";
import { StudioToolPickSheet } from "@/features/studio/tools/tool-pick-sheet";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import type { ImageSelection } from "@/media/pictures/pick-image";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { checkProductImageSize } from "@/records/products/image-rules";
import { SideScroll } from "@/ui/side-scroll";
import { Toast } from "@/ui/toast";
import { ProductSquareCropSheet } from "../magic/crop/square-crop-sheet";
import { useSquareCrop } from "../magic/crop/use-square-crop";
import {
  addGalleryPhoto,
  buildPickerImages,
  type DraftImage,
  normalizeDraftImageOrder,
  type PickerImage,
} from "./draft-images";
import { withoutImage } from "./form-values";
import { ProductImagePicker } from "./image-picker";
import { forgetUpload, useImageEdits } from "./use-image-edits";
import type { ProductFormState } from "./use-product-form";

const MAX_PICKED = 10;

/** Shows a warning if the photo's resolution is low. If it is too small to use, shows an error and returns false. */
function isLargeEnough(photo: ImageSelection): boolean {
  const { ok, error, warnings } = checkProductImageSize(photo);
  const [text1 = error] = warnings;
  if (text1) Toast.show({ type: ok ? "warning" : "error", text1 });
  return ok;
}

type FormImagesProps = { form: ProductFormState; onBusyChange: (isBusy: boolean) => void };

/** The product's images, including those that are being uploaded, and the sheet for adding more. */
export function FormImages({ form, onBusyChange }: FormImagesProps) {
  const { values, setValues, uploads, isSaving } = form;
  const [isPicking, setIsPicking] = useState(false);
  const changeImages = (change: (images: DraftImage[]) => DraftImage[]) =>
    setValues((held) => ({ ...held, images: normalizeDraftImageOrder(change(held.images)) }));
  const changeImage = (assetId: string, change: (image: DraftImage) => Partial<DraftImage>) =>
    changeImages((images) =>
      images.map((image) => (image.assetId === assetId ? { ...image, ...change(image) } : image)),
    );

  const { cropToSquare, sheet: cropSheet } = useSquareCrop();
  const { editProps, studioSheet } = useImageEdits(form);
  const remove = ({ key, assetId }: Pick<PickerImage, "key" | "assetId">) => {
    if (assetId === null) return uploads.removeImage(key);
    forgetUpload(form, assetId);
    setValues((held) => withoutImage(held, assetId));
  };

  return (
    <>
      <ProductImagePicker
        images={buildPickerImages(values.images, uploads.assets)}
        isUploading={uploads.isUploading}
        {...editProps}
        onPickImage={() => setIsPicking(true)}
        onRemoveImage={remove}
        onToggleImageActive={(assetId) => changeImage(assetId, ({ isActive }) => ({ isActive: !isActive }))}
        onChangeImageType={(assetId, imageType) => changeImage(assetId, () => ({ imageType }))}
        onMakeProductImage={(assetId) =>
          changeImages((images) => [
            ...images.filter((image) => image.assetId === assetId),
            ...images.filter((image) => image.assetId !== assetId),
          ])
        }
      />
      <ImagePickerBottomSheet
        isOpen={isPicking}
        onOpenChange={setIsPicking}
        title="افزودن تصویر محصول"
        disabled={isSaving || uploads.isUploading}
        selectionLimit={MAX_PICKED}
        includeBusinessGallery
        onBusyChange={onBusyChange}
        onSelect={async (picked) => {
          if (picked.kind === "business-photo") {
            return changeImages((images) => addGalleryPhoto(images, picked.photo));
          }
          if (picked.kind !== "image") return;
          if (!isLargeEnough(picked.selection)) return;
          const photo = await cropToSquare(picked.selection);
          // Do not wait for the upload before handling the next photo. The image's tile shows that it is in progress.
          if (photo) void uploads.addImage(photo.uri, photo.fileName, photo.mimeType);
        }}
      />
      <ProductSquareCropSheet {...cropSheet} />
      <StudioToolPickSheet {...studioSheet} />
    </>
  );
}

/** Read-only images, for users who may not change them. */
export function ImageThumbnails({ images }: { images: readonly DraftImage[] }) {
  if (images.length === 0) return null;
  return (
    <SideScroll gap={8} inset={0}>
      {images.map(({ assetId, thumbnailUri, uri }) => (
        <CachedProductImage key={assetId} uri={thumbnailUri ?? uri} style={THUMBNAIL} />
      ))}
    </SideScroll>
  );
}

const THUMBNAIL = { width: 96, height: 96, borderRadius: 12 };
