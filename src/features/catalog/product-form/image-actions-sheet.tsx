import Eye from "lucide-react-native/icons/eye";
import EyeOff from "lucide-react-native/icons/eye-off";
import Images from "lucide-react-native/icons/images";
import Package from "lucide-react-native/icons/package";
import Palette from "lucide-react-native/icons/palette";
import PanelTop from "lucide-react-native/icons/panel-top";
import Shapes from "lucide-react-native/icons/shapes";
import Star from "lucide-react-native/icons/star";
import Trash2 from "lucide-react-native/icons/trash-2";
import WandSparkles from "lucide-react-native/icons/wand-sparkles";
import { haptic } from "@/ui/haptic";
import type { IconComponent } from "@/ui/icon";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import type { PickerImage, ProductImageType } from "./draft-images";
import type { ProductImagePickerProps } from "./image-picker";

const TYPES: { value: ProductImageType; label: string; icon: IconComponent }[] = [
  { value: "PRODUCT", label: "تصویر محصول", icon: Package },
  { value: "BANNER", label: "بنر", icon: PanelTop },
  { value: "SLIDER", label: "اسلایدر", icon: Images },
  { value: "OTHER", label: "سایر", icon: Shapes },
];

type ImageActionsSheetProps = Pick<
  ProductImagePickerProps,
  "onRemoveImage" | "onToggleImageActive" | "onMakeProductImage" | "onChangeImageType" | "onOpenStudio"
> & {
  /** If undefined, the sheet is closed. This also happens when the image is removed from the product. */
  image: PickerImage | undefined;
  onClose: () => void;
  /** Opens the quick edits. Undefined if there are none. */
  onQuickEdit?: (image: PickerImage) => void;
};

export function ImageActionsSheet({ image, onClose, ...actions }: ImageActionsSheetProps) {
  const run = (action: () => void) => () => {
    haptic.selection();
    onClose();
    action();
  };
  return (
    <AppSheet isOpen={image !== undefined} onClose={onClose} title="عملیات تصویر">
      {image?.uploadStatus === "error" ? (
        <Text className="text-danger-text">{image.uploadError ?? "آپلود تصویر کامل نشد."}</Text>
      ) : null}
      {image?.assetId ? <AssetActions image={image} assetId={image.assetId} run={run} {...actions} /> : null}
      {image ? (
        <ActionRows
          rows={[
            {
              icon: Trash2,
              label: "حذف از محصول",
              destructive: true,
              onPress: run(() => actions.onRemoveImage({ key: image.key, assetId: image.assetId })),
            },
          ]}
        />
      ) : null}
    </AppSheet>
  );
}

type AssetActionsProps = Omit<ImageActionsSheetProps, "image" | "onClose"> & {
  image: PickerImage;
  assetId: string;
  run: (action: () => void) => () => void;
};

function AssetActions({ image, assetId, run, onOpenStudio, onQuickEdit, ...actions }: AssetActionsProps) {
  return (
    <>
      <ActionRows
        rows={[
          onOpenStudio && {
            icon: Palette,
            label: "ویرایش در استودیو",
            onPress: run(() => onOpenStudio(image)),
          },
          onQuickEdit && {
            icon: WandSparkles,
            label: "ویرایش سریع تصویر",
            onPress: run(() => onQuickEdit(image)),
          },
          {
            icon: Star,
            label: "تنظیم به‌عنوان تصویر اصلی",
            onPress: run(() => actions.onMakeProductImage(assetId)),
          },
          {
            icon: image.isActive ? EyeOff : Eye,
            label: image.isActive ? "غیرفعال کردن تصویر" : "فعال کردن تصویر",
            onPress: run(() => actions.onToggleImageActive(assetId)),
          },
        ]}
      />
      <Text className="-mb-2 font-medium text-[13px] text-muted-foreground">نوع تصویر</Text>
      <ActionRows
        rows={TYPES.map(({ value, ...type }) => ({
          ...type,
          selected: value === image.imageType,
          onPress: run(() => actions.onChangeImageType(assetId, value)),
        }))}
      />
    </>
  );
}
