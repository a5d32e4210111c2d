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
import { View } from "react-native";
import type { IconComponent } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { ACTION_GROUP, ActionRow } from "./action-row";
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
  /** Without one the sheet is closed, also when its image has just left the product. */
  image: PickerImage | undefined;
  onClose: () => void;
  /** Leads to the quick edits, where there are any. */
  onQuickEdit?: (image: PickerImage) => void;
};

export function ImageActionsSheet({ image, onClose, ...actions }: ImageActionsSheetProps) {
  const run = (action: () => void) => () => {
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
        <View className={ACTION_GROUP}>
          <ActionRow
            icon={Trash2}
            label="حذف از محصول"
            tone="danger"
            onPress={run(() => actions.onRemoveImage({ key: image.key, assetId: image.assetId }))}
          />
        </View>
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
      <View className={ACTION_GROUP}>
        {onOpenStudio ? (
          <ActionRow icon={Palette} label="ویرایش در استودیو" onPress={run(() => onOpenStudio(image))} />
        ) : null}
        {onQuickEdit ? (
          <ActionRow icon={WandSparkles} label="ویرایش سریع تصویر" onPress={run(() => onQuickEdit(image))} />
        ) : null}
        <ActionRow
          icon={Star}
          label="تنظیم به‌عنوان تصویر اصلی"
          onPress={run(() => actions.onMakeProductImage(assetId))}
        />
        <ActionRow
          icon={image.isActive ? EyeOff : Eye}
          label={image.isActive ? "غیرفعال کردن تصویر" : "فعال کردن تصویر"}
          onPress={run(() => actions.onToggleImageActive(assetId))}
        />
      </View>
      <Text className="-mb-2 font-medium text-[13px] text-muted-foreground">نوع تصویر</Text>
      <View className={ACTION_GROUP}>
        {TYPES.map(({ value, label, icon }) => (
          <ActionRow
            key={value}
            icon={icon}
            label={label}
            isSelected={value === image.imageType}
            onPress={run(() => actions.onChangeImageType(assetId, value))}
          />
        ))}
      </View>
    </>
  );
}
