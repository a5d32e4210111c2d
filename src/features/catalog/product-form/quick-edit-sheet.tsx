import Palette from "lucide-react-native/icons/palette";
import Scissors from "lucide-react-native/icons/scissors";
import Sparkles from "lucide-react-native/icons/sparkles";
import { haptic } from "@/ui/haptic";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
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
  /** If undefined, the sheet is closed. */
  image: PickerImage | undefined;
  onClose: () => void;
};

/** Offers image edits that take one tap. The result replaces the image in the form. */
export function QuickEditSheet({
  image,
  onClose,
  onOpenStudio,
  onQuickImageOp,
  quickImageOpPresetId = DEFAULT_QUICK_IMAGE_OP_PRESET_ID,
}: QuickEditSheetProps) {
  const chosen = findQuickImageOpPreset(quickImageOpPresetId);
  const assetId = image?.assetId;
  const run = (action: () => void) => () => {
    haptic.selection();
    onClose();
    action();
  };
  return (
    <AppSheet isOpen={image !== undefined} onClose={onClose} title="ویرایش سریع تصویر">
      <Text numberOfLines={1} className="text-[13px] text-muted-foreground">
        نتیجه جایگزین می‌شود؛ پردازش تا ۱ دقیقه.
      </Text>
      <ActionRows
        rows={QUICK_IMAGE_OP_PRESETS.map((preset) => ({
          icon: preset.operationType === "REMOVE_BG" ? Scissors : Sparkles,
          label: preset.label,
          selected: preset === chosen,
          onPress: run(() => assetId && onQuickImageOp?.(assetId, preset)),
        }))}
      />
      {image && onOpenStudio ? (
        <>
          <Text className="-mb-2 font-medium text-[13px] text-muted-foreground">گزینه‌های بیشتر</Text>
          <ActionRows
            rows={[{ icon: Palette, label: "ویرایش در استودیو", onPress: run(() => onOpenStudio(image)) }]}
          />
        </>
      ) : null}
    </AppSheet>
  );
}
