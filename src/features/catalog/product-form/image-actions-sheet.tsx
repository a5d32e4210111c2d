import Check from "lucide-react-native/icons/check";
import Eye from "lucide-react-native/icons/eye";
import EyeOff from "lucide-react-native/icons/eye-off";
import Images from "lucide-react-native/icons/images";
import Package from "lucide-react-native/icons/package";
import PanelTop from "lucide-react-native/icons/panel-top";
import Shapes from "lucide-react-native/icons/shapes";
import Star from "lucide-react-native/icons/star";
import Trash2 from "lucide-react-native/icons/trash-2";
import { Pressable, View } from "react-native";
import { AppSheet } from "@/ui/app-sheet";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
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
  "onRemoveImage" | "onToggleImageActive" | "onMakeProductImage" | "onChangeImageType"
> & {
  /** Without one the sheet is closed, also when its image has just left the product. */
  image: PickerImage | undefined;
  onClose: () => void;
};

export function ImageActionsSheet({ image, onClose, ...actions }: ImageActionsSheetProps) {
  const run = (action: () => void) => () => {
    onClose();
    action();
  };
  return (
    <AppSheet isOpen={image !== undefined} onClose={onClose} title="عملیات تصویر" ground="background">
      {image?.uploadStatus === "error" ? (
        <Text className="text-danger-text">{image.uploadError ?? "آپلود تصویر کامل نشد."}</Text>
      ) : null}
      {image?.assetId ? <AssetActions image={image} assetId={image.assetId} run={run} {...actions} /> : null}
      {image ? (
        <View className={GROUP}>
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

const GROUP = "overflow-hidden rounded-2xl border border-border bg-surface";

type AssetActionsProps = Omit<ImageActionsSheetProps, "image" | "onClose"> & {
  image: PickerImage;
  assetId: string;
  run: (action: () => void) => () => void;
};

function AssetActions({ image, assetId, run, ...actions }: AssetActionsProps) {
  return (
    <>
      <View className={GROUP}>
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
      <View className={GROUP}>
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

type ActionRowProps = {
  icon: IconComponent;
  label: string;
  onPress: () => void;
  tone?: "default" | "danger";
  isSelected?: boolean;
};

function ActionRow({ icon, label, onPress, tone = "default", isSelected }: ActionRowProps) {
  const isDanger = tone === "danger";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-selected={isSelected}
      onPress={() => {
        haptic.selection();
        onPress();
      }}
      className="min-h-14 flex-row-reverse items-center gap-3 px-4 active:opacity-70"
    >
      <View className="size-9 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={icon} size={ICON_SIZE.sm} color={isDanger ? "danger" : "foreground"} />
      </View>
      <Text className={cn("flex-1", isDanger && "text-danger-text")}>{label}</Text>
      {isSelected ? <Icon as={Check} size={ICON_SIZE.sm} color="accent" /> : null}
    </Pressable>
  );
}
