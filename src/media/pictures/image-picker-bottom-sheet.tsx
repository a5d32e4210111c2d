/*
 * Offers buttons for the camera, the photo library and files in a bottom sheet, and optionally a
 * grid of the business's own pictures. Each choice goes through `run`, which closes the sheet,
 * waits for it to leave and reports errors as a toast. `deliver` builds on it and passes the
 * picked items to `onSelect` one at a time. `isBusy` disables the buttons meanwhile, and
 * `snapIndex` decides between the row of buttons and the grid.
 */
import Camera from "lucide-react-native/icons/camera";
import FileImage from "lucide-react-native/icons/file-image";
import Images from "lucide-react-native/icons/images";
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import PackagePlus from "lucide-react-native/icons/package-plus";
import { useEffect, useRef, useState } from "react";
import { Pressable, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import { cn } from "@/ui/cn";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";
import { Toast } from "@/ui/toast";
import { useIsNarrow } from "@/ui/use-is-narrow";
import { useBusinessGalleryList } from "../gallery/api";
import { BusinessPhotoGallery } from "../gallery/business-photo-gallery";
import { useGalleryListProps } from "../gallery/gallery-list-props";
import { type BusinessGalleryPhoto, flattenBusinessGalleryPages } from "../gallery/gallery-photos";
import {
  type FileSelection,
  type ImageSelection,
  pickFileFromDevice,
  pickImagesFromFiles,
  pickImagesFromLibrary,
  takePhotoWithCamera,
} from "./pick-image";
import { PickerSheet } from "./picker-sheet";

/**
 * `kind` tells which payload is there: `selection` for something picked on the device, `photo` for
 * a picture from the gallery. Check it before reading either.
 */
export type ImagePickerResult =
  | { kind: "image"; source: "camera" | "gallery" | "files"; selection: ImageSelection }
  | { kind: "file"; source: "files"; selection: FileSelection }
  /** A picture that is already on the server. */
  | { kind: "business-photo"; source: "business-gallery"; photo: BusinessGalleryPhoto };

type ImagePickerBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  /** Called once per picked item, each time after the previous call has finished. */
  onSelect: (result: ImagePickerResult) => void | Promise<void>;
  /**
   * Called with true when picking starts, and with false when `onSelect` has handled all items, or when there are none.
   * Must be a stable function, such as a state setter.
   */
  onBusyChange?: (isBusy: boolean) => void;
  /** If set, the sheet has a button for adding a product; with `includeBusinessGallery`, only once it is expanded. */
  onAddProduct?: () => void | Promise<void>;
  title?: string;
  disabled?: boolean;
  /** Lets the user expand the sheet to choose from the pictures that the business already has on the server. */
  includeBusinessGallery?: boolean;
  /**
   * Affects only the files button: "images" allows up to `selectionLimit` pictures, "all" gives a
   * single file of any type.
   */
  fileMode?: "images" | "all";
  /**
   * Passed on to the camera, library and image file pickers, but not to the picker for any file.
   */
  deferCompression?: boolean;
  /**
   * Does not matter for the camera, which gives at most one photo.
   */
  selectionLimit?: number;
  includeCamera?: boolean;
};

/**
 * A sheet in which the user takes or picks pictures or, if `fileMode` is "all", any file. The sheet closes before the
 * system's camera or picker opens.
 */
export function ImagePickerBottomSheet({
  isOpen,
  onOpenChange,
  onSelect,
  onBusyChange,
  onAddProduct,
  title = "افزودن تصویر",
  disabled = false,
  includeBusinessGallery = false,
  fileMode = "images",
  deferCompression = false,
  selectionLimit = 1,
  includeCamera = true,
}: ImagePickerBottomSheetProps) {
  const [isBusy, setIsBusy] = useState(false);
  // Used to ignore a second tap that arrives before the next render disables the buttons.
  const isRunning = useRef(false);
  // The false is sent by the cleanup, so the parent also gets it if the sheet unmounts while busy.
  // Nothing is sent on the first render.
  useEffect(() => {
    if (!isBusy) return;
    onBusyChange?.(true);
    return () => onBusyChange?.(false);
  }, [isBusy, onBusyChange]);

  // Runs one action at a time and does nothing while disabled. The promise does not reject when
  // the action fails, because the error ends in the toast, so callers need not catch it.
  const run = async (action: () => unknown) => {
    if (disabled || isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    onOpenChange(false);
    try {
      // Gives the sheet the time of its exit animation, so that the system's picker does not open
      // over a sheet that is still moving.
      await new Promise((resolve) => setTimeout(resolve, FAST_OVERLAY_TIMING.exit));
      await action();
    } catch (error) {
      Toast.show({
        type: "error",
        text1: "خطا",
        text2: getUserFacingErrorMessage(error, "خطا در انتخاب تصویر"),
      });
    } finally {
      // Reset after a failure too; otherwise every later tap would be ignored.
      isRunning.current = false;
      setIsBusy(false);
    }
  };

  const images = (source: "camera" | "gallery" | "files", selections: ImageSelection[]) =>
    selections.map((selection) => ({ kind: "image" as const, source, selection }));
  const options = { deferCompression };
  const fromCamera = async () => {
    const photo = await takePhotoWithCamera(options);
    return photo ? images("camera", [photo]) : [];
  };
  // An empty array means that nothing was picked; `deliver` then calls `onSelect` for nothing.
  const fromFiles = async (): Promise<ImagePickerResult[]> => {
    if (fileMode === "images") return images("files", await pickImagesFromFiles(selectionLimit, options));
    const selection = await pickFileFromDevice();
    return selection ? [{ kind: "file", source: "files", selection }] : [];
  };

  // Both picking and handling happen inside `run`, so an error in either shows the toast. If
  // `onSelect` fails on the second of three items, the third is not delivered.
  const deliver = (pick: () => Promise<ImagePickerResult[]>) =>
    run(async () => {
      for (const result of await pick()) await onSelect(result);
    });

  const { width } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  // For a window 390 wide: (390 - 32 - 24) / 4 = 83.5, rounded down to 83 so that four cards and
  // their gaps never exceed the row.
  const side = Math.floor((width - 2 * SIDE - (COLUMNS - 1) * GAP) / COLUMNS);
  // With a side of 83 and a bottom inset of 34, the sum is 72 + 83 + 34 + 16 = 205, so the least
  // height of 226 is used.
  const height = Math.max(LEAST_HEIGHT, HEADER + side + bottom + SIDE);
  const [snapIndex, setSnapIndex] = useState(0);
  // Index 1 is the "100%" snap point, which exists only with the business gallery.
  const isExpanded = includeBusinessGallery && snapIndex === 1;
  // Also returns to the small snap point, so that the sheet does not open expanded the next time.
  const close = () => {
    setSnapIndex(0);
    onOpenChange(false);
  };

  const isOff = disabled || isBusy;
  const cards: (PickerActionCardProps & { isShown: boolean })[] = [
    { label: "دوربین", icon: Camera, onPress: () => deliver(fromCamera), isShown: includeCamera },
    {
      label: "گالری",
      icon: Images,
      onPress: () =>
        deliver(async () => images("gallery", await pickImagesFromLibrary(selectionLimit, options))),
      isShown: true,
    },
    { label: "فایل‌ها", icon: FileImage, onPress: () => deliver(fromFiles), isShown: true },
    {
      label: "نمایش همه",
      icon: LayoutGrid,
      // Does not go through `run`, because the sheet has to stay open here.
      onPress: () => setSnapIndex(1),
      disabled: isExpanded,
      isShown: includeBusinessGallery,
    },
    {
      label: "افزودن محصول",
      icon: PackagePlus,
      // Uses `run` rather than `deliver`, because there is no picked item for `onSelect`.
      onPress: () => run(async () => onAddProduct?.()),
      isShown: Boolean(onAddProduct) && (isExpanded || !includeBusinessGallery),
    },
  ];
  // `isShown` is taken out before the spread, since the card has no such prop. The label serves as
  // the key, so no two cards may share one.
  const shown = cards
    .filter(({ isShown }) => isShown)
    .map(({ isShown, ...card }) => ({
      key: card.label,
      content: <PickerActionCard {...card} disabled={isOff || card.disabled} />,
    }));

  // The same cards appear in both states: as a row of squares, or as the first cells of the grid.
  // Snap indexes below 0 count as 0.
  return (
    <PickerSheet
      isOpen={isOpen}
      onClose={close}
      title={title}
      snapPoints={includeBusinessGallery ? [height, "100%"] : [height]}
      snapIndex={snapIndex}
      onSnap={(index) => setSnapIndex(Math.max(0, index))}
    >
      {isExpanded ? (
        <GalleryInSheet
          side={side}
          leadingItems={shown}
          onPhotoPress={(photo) =>
            deliver(async () => [{ kind: "business-photo", source: "business-gallery", photo }])
          }
        />
      ) : (
        <View className="flex-row-reverse" style={{ gap: GAP, paddingHorizontal: SIDE }}>
          {shown.map(({ key, content }) => (
            <View key={key} style={{ width: side, height: side }}>
              {content}
            </View>
          ))}
        </View>
      )}
    </PickerSheet>
  );
}

/**
 * Shared by the row and the grid, so that cards keep their size when the sheet expands. `HEADER`
 * and `LEAST_HEIGHT` matter only for the small snap point.
 */
const COLUMNS = 4;
const SIDE = 16;
const GAP = 8;
const HEADER = 72;
const LEAST_HEIGHT = 226;

type GalleryInSheetProps = {
  side: number;
  leadingItems: { key: string; content: React.ReactNode }[];
  onPhotoPress: (photo: BusinessGalleryPhoto) => void;
};

/** A separate component, so that the pictures are requested only once the sheet is expanded. */
function GalleryInSheet({ side, leadingItems, onPhotoPress }: GalleryInSheetProps) {
  const list = useBusinessGalleryList();
  return (
    <BusinessPhotoGallery
      mode="full"
      sheetAware
      numColumns={COLUMNS}
      itemSize={side}
      leadingItems={leadingItems}
      photos={flattenBusinessGalleryPages(list.data?.pages)}
      {...useGalleryListProps(list)}
      onPhotoPress={onPhotoPress}
    />
  );
}

type PickerActionCardProps = { label: string; icon: IconComponent; disabled?: boolean; onPress: () => void };

/**
 * Fills its parent, so whoever places the card must give it a size.
 */
function PickerActionCard({ label, icon, disabled = false, onPress }: PickerActionCardProps) {
  const isNarrow = useIsNarrow();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="flex-1 items-center justify-center gap-1 rounded-2xl border border-border bg-surface-secondary active:opacity-70"
      style={disabled && { opacity: 0.5 }}
    >
      <View
        className={cn(
          "items-center justify-center rounded-xl bg-accent-soft",
          isNarrow ? "size-8" : "size-10",
        )}
      >
        <Icon as={icon} color="accentSoftForeground" />
      </View>
      <Text numberOfLines={1} className="font-medium text-[12px] leading-[18px]">
        {label}
      </Text>
    </Pressable>
  );
}
