import Palette from "lucide-react-native/icons/palette";
import Scissors from "lucide-react-native/icons/scissors";
import Sparkles from "lucide-react-native/icons/sparkles";
import { View } from "react-native";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { ACTION_GROUP, ActionRow } from "./action-row";
import type { PickerImage } from "./draft-images";
import type { ProductImagePickerProps } from "./image-picker";
import {
  DEFAULT_QUICK_IMAGE_OP_PRESET_ID,
  findQuickImageOpPreset,
  QUICK_IMAGE_OP_PRESETS,
} from "./quick-image-presets";

type QuickEditSheetProps = Pick<
  ProductImagePickerProps,
  "onOpenStudio" | "onQuickImageOp" | "quickImageOpPresetId"
> & {
  /** Without one the sheet is closed. */
  image: PickerImage | undefined;
  onClose: () => void;
};

/** One press changes the photo where it stands. */
export function QuickEditSheet({
  image,
  onClose,
  onOpenStudio,
  onQuickImageOp,
  quickImageOpPresetId = DEFAULT_QUICK_IMAGE_OP_PRESET_ID,
}: QuickEditSheetProps) {
  const chosen = findQuickImageOpPreset(quickImageOpPresetId);
  const assetId = image?.assetId;
  return (
    <AppSheet isOpen={image !== undefined} onClose={onClose} title="ویرایش سریع تصویر">
      <Text numberOfLines={1} className="text-[13px] text-muted-foreground">
        نتیجه جایگزین می‌شود؛ پردازش تا ۱ دقیقه.
      </Text>
      <View className={ACTION_GROUP}>
        {QUICK_IMAGE_OP_PRESETS.map((preset) => (
          <ActionRow
            key={preset.id}
            icon={preset.operationType === "REMOVE_BG" ? Scissors : Sparkles}
            label={preset.label}
            isSelected={preset === chosen}
            onPress={() => {
              onClose();
              if (assetId) onQuickImageOp?.(assetId, preset);
            }}
          />
        ))}
      </View>
      {image && onOpenStudio ? (
        <>
          <Text className="-mb-2 font-medium text-[13px] text-muted-foreground">گزینه‌های بیشتر</Text>
          <View className={ACTION_GROUP}>
            <ActionRow
              icon={Palette}
              label="ویرایش در استودیو"
              onPress={() => {
                onClose();
                onOpenStudio(image);
              }}
            />
          </View>
        </>
      ) : null}
    </AppSheet>
  );
}
