/*
 * Runs quick edits on the form's pictures in place and hands a chosen picture over to the studio
 * screens. A finished quick edit drops the old picture's upload and swaps the new asset into the
 * form values. For the studio, opening only stores a target picture, which makes the sheet
 * visible; picking a mode there navigates with that picture and the form's key. Editing is offered
 * only if the user may create in the studio or the permissions are still unknown.
 */
import { type Href, useRouter } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { Toast } from "@/ui/toast";
import { useQuickImageOp } from "../magic/quick-image/use-quick-image-op";
import type { PickerImage } from "./draft-images";
import { withReplacedImage } from "./form-values";
import type { ProductImagePickerProps } from "./image-picker";
import { studioProductKey } from "./owner-key";
import { DEFAULT_QUICK_IMAGE_OP_PRESET_ID } from "./quick-image-presets";
import type { ProductFormState } from "./use-product-form";

type EditProps = Pick<
  ProductImagePickerProps,
  "onQuickImageOp" | "quickImageOpRunning" | "quickImageOpPresetId" | "onOpenStudio"
>;

/** Removes the upload of a removed or replaced picture, so that the picture is not added to the form again. */
export function forgetUpload({ values, uploads }: ProductFormState, assetId: string) {
  const upload = values.images.find((image) => image.assetId === assetId)?.localAssetStoreId;
  if (upload) uploads.removeImage(upload);
}

/** Lets the user edit the form's pictures with the studio, either in the form or on the studio's own screens. */
export function useImageEdits(form: ProductFormState) {
  const router = useRouter();
  const { unknown, can } = usePermissions();
  const mayEdit = unknown || can("studio.create");
  const [presetId, setPresetId] = useState(DEFAULT_QUICK_IMAGE_OP_PRESET_ID);
  const [target, setTarget] = useState<Pick<PickerImage, "assetId" | "uri">>();
  const { runningByAssetId, run } = useQuickImageOp({
    onSuccess: ({ inputAssetId: previousAssetId, ...output }) => {
      forgetUpload(form, previousAssetId);
      form.setValues((held) => withReplacedImage(held, { previousAssetId, ...output }));
    },
    onError: ({ message }) => Toast.show({ type: "error", text1: "تصویر ویرایش نشد", text2: message }),
  });

  const tellOfEdits = useEffectEvent(() => {
    if (runningByAssetId.size === 0) return;
    Toast.show({
      type: "info",
      text1: "ویرایش تصویر تمام نشده بود و در محصول نمی‌آید. نتیجه در «ساخت‌های اخیر» استودیو می‌ماند.",
    });
  });
  // The empty dependency list runs this cleanup when the form unmounts, and the effect event lets
  // it read the latest running edits instead of those of the first render.
  useEffect(() => () => tellOfEdits(), []);

  const editProps: EditProps = mayEdit
    ? {
        quickImageOpRunning: runningByAssetId,
        quickImageOpPresetId: presetId,
        onQuickImageOp: (inputAssetId, preset) => {
          setPresetId(preset.id);
          void run({ inputAssetId, preset });
        },
        onOpenStudio: ({ isUploading, ...image }) => {
          // A picture that is still uploading or has no asset id is ignored, since the studio
          // receives its input by asset id.
          if (!isUploading && image.assetId) setTarget(image);
        },
      }
    : {};
  const studioSheet = {
    visible: target !== undefined,
    onClose: () => setTarget(undefined),
    onPick: (mode: string) => {
      setTarget(undefined);
      // `target` still holds the picture here, because `setTarget` only affects the next render.
      if (!target?.assetId) return;
      // `useGatheredImages` reads the studio's queue under the same `studioProductKey`, so the two
      // keys must match.
      const params = {
        mode,
        inputAssetId: target.assetId,
        inputAssetUrl: target.uri,
        sourceProductId: studioProductKey(form.ownerKey),
      };
      router.push({ pathname: "/studio/flow", params } as Href);
    },
  };
  return { editProps, studioSheet };
}
