/*
 * Offers camera, gallery and file cards in a sheet and turns whatever is picked into a list of
 * tagged results. Each card hands `run` a function that does the picking; `run` closes the sheet,
 * waits, picks, and passes the results to `onSelect` in order. A ref and a state both record that
 * a pick is under way: the ref blocks a second start at once, while the state dims the cards.
 */
import Camera from "lucide-react-native/icons/camera";
import FileImage from "lucide-react-native/icons/file-image";
import Images from "lucide-react-native/icons/images";
import { useRef, useState } from "react";
import { Pressable, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AppSheet } from "@/ui/app-sheet";
import { Icon, type IconComponent } from "@/ui/icon";
import { FAST_OVERLAY_TIMING } from "@/ui/motion";
import { Text } from "@/ui/text";
import { useToast } from "@/ui/toast";
import {
  type FileSelection,
  type ImageSelection,
  pickFileFromDevice,
  pickImagesFromFiles,
  pickImagesFromLibrary,
  takePhotoWithCamera,
} from "./pick-image";

/**
 * `kind` decides the type of `selection`. The source alone is not enough, because "files" can come
 * with either kind.
 */
export type ImagePickerResult =
  | { kind: "image"; source: "camera" | "gallery" | "files"; selection: ImageSelection }
  | { kind: "file"; source: "files"; selection: FileSelection };

type ImagePickerBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  /** Called for one result after the other; each is waited for. */
  onSelect: (result: ImagePickerResult) => void | Promise<void>;
  title?: string;
  disabled?: boolean;
  fileMode?: "images" | "all";
  deferCompression?: boolean;
  /**
   * Passed to the gallery and image-file pickers. The camera gives at most one photo whatever the
   * limit, and so does the "all" file mode with its single file.
   */
  selectionLimit?: number;
  includeCamera?: boolean;
};

/** Where a photo can come from. The sheet has gone before the phone's own picker opens. */
export function ImagePickerBottomSheet({
  isOpen,
  onOpenChange,
  onSelect,
  title = "افزودن تصویر",
  disabled = false,
  fileMode = "images",
  deferCompression = false,
  selectionLimit = 1,
  includeCamera = true,
}: ImagePickerBottomSheetProps) {
  const toast = useToast();
  const [isBusy, setIsBusy] = useState(false);
  // Two presses can come before the next drawing.
  const isRunning = useRef(false);

  const run = async (pick: () => Promise<ImagePickerResult[]>) => {
    if (disabled || isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    onOpenChange(false);
    try {
      await new Promise((resolve) => setTimeout(resolve, FAST_OVERLAY_TIMING.exit));
      // `pick` is awaited once, before the loop, and an empty list makes no call to `onSelect`. If
      // the second of three results throws, the first stays delivered, the third is never sent,
      // and the toast appears.
      for (const result of await pick()) await onSelect(result);
    } catch (error) {
      toast.show({
        type: "error",
        text1: "خطا",
        text2: getUserFacingErrorMessage(error, "خطا در انتخاب تصویر"),
      });
    } finally {
      // Reset after a failure too; otherwise the ref would stay true and later presses would
      // return at the top of `run`.
      isRunning.current = false;
      setIsBusy(false);
    }
  };

  // `as const` keeps `kind` a literal type, which the `ImagePickerResult` union needs to tell its
  // members apart.
  const images = (source: "camera" | "gallery" | "files", selections: ImageSelection[]) =>
    selections.map((selection) => ({ kind: "image" as const, source, selection }));
  const options = { deferCompression };
  const fromCamera = async () => {
    const photo = await takePhotoWithCamera(options);
    return photo ? images("camera", [photo]) : [];
  };
  const fromFiles = async (): Promise<ImagePickerResult[]> => {
    // The mode changes only the file card. Image mode honours the limit and the compression
    // option; the other mode uses neither and tags its result as a file.
    if (fileMode === "images") return images("files", await pickImagesFromFiles(selectionLimit, options));
    const selection = await pickFileFromDevice();
    return selection ? [{ kind: "file", source: "files", selection }] : [];
  };

  const isOff = disabled || isBusy;
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title={title}>
      <View className="flex-row-reverse gap-2">
        {includeCamera ? (
          <PickerActionCard label="دوربین" icon={Camera} disabled={isOff} onPress={() => run(fromCamera)} />
        ) : null}
        <PickerActionCard
          label="گالری"
          icon={Images}
          disabled={isOff}
          onPress={() =>
            run(async () => images("gallery", await pickImagesFromLibrary(selectionLimit, options)))
          }
        />
        <PickerActionCard label="فایل‌ها" icon={FileImage} disabled={isOff} onPress={() => run(fromFiles)} />
      </View>
    </AppSheet>
  );
}

type PickerActionCardProps = { label: string; icon: IconComponent; disabled: boolean; onPress: () => void };

function PickerActionCard({ label, icon, disabled, onPress }: PickerActionCardProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="aspect-square max-w-[120px] flex-1 items-center justify-center gap-2 rounded-2xl border border-border bg-surface-secondary active:opacity-70"
      style={disabled && { opacity: 0.5 }}
    >
      <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={icon} color="accentSoftForeground" />
      </View>
      <Text className="font-medium text-[13px]">{label}</Text>
    </Pressable>
  );
}
