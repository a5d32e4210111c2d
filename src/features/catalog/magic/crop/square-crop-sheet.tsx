/*
 * Shows one picked photo in a sheet and reports a single choice: the cropped photo, the whole
 * photo, or null on closing. Confirming reads the square from the cropper through a ref and passes
 * it to `applySquareCrop`. All three ways out go through `report`, which answers first and closes
 * afterwards.
 */
import Crop from "lucide-react-native/icons/crop";
import { useRef, useState } from "react";
import { View } from "react-native";
import type { ImageSelection } from "@/media/pictures/pick-image";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { applySquareCrop } from "./apply-square-crop";
import { SquareImageCropper, type SquareImageCropperHandle } from "./square-image-cropper";

type ProductSquareCropSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  selection: ImageSelection | undefined;
  /** Receives the cropped photo, the whole photo, or null if the user closed the sheet without choosing. */
  onResolve: (outcome: ImageSelection | null) => void;
};

/** Lets the user crop a newly picked photo to a square. */
export function ProductSquareCropSheet(props: ProductSquareCropSheetProps) {
  const { isOpen, onOpenChange, selection, onResolve } = props;
  const { colors } = useTheme();
  const cropper = useRef<SquareImageCropperHandle>(null);
  const [busyWith, setBusyWith] = useState<ImageSelection>();
  // Busy belongs to one photo, so a new selection starts with working buttons. The first test is
  // needed because without a selection both values are undefined and would count as equal.
  const isBusy = selection !== undefined && busyWith === selection;
  const shown = useRef(selection);
  // Updated at each render, so that `crop`, which still holds the selection it started with, can
  // see after its wait which photo is current.
  shown.current = selection;

  const report = (outcome: ImageSelection | null) => {
    // In `useSquareCrop` this resolves a promise. The code waiting for it resumes only after
    // `report` has returned, so the closing delay is already set when the next photo is offered.
    onResolve(outcome);
    onOpenChange(false);
  };
  const crop = async () => {
    if (!selection || isBusy) return;
    haptic.selection();
    setBusyWith(selection);
    // If cropping fails, the whole photo is used, so the user's pick is not lost. The rectangle is
    // undefined when no cropper is mounted, and null when the cropper has no size yet.
    const cropped = await applySquareCrop(selection, cropper.current?.getCropRect()).catch(() => selection);
    setBusyWith(undefined);
    // By now, the sheet may be showing another photo, which must not get this result.
    if (shown.current === selection) report(cropped);
  };

  return (
    <AppSheet
      isOpen={isOpen && selection !== undefined}
      onClose={() => report(null)}
      titleContent={
        <View className="flex-row-reverse items-center gap-2">
          <Icon as={Crop} size={ICON_SIZE.sm} />
          <Text accessibilityRole="header" className="font-medium text-[15px] leading-[24px]">
            برش تصویر محصول
          </Text>
        </View>
      }
      scrolls={false}
      movesByContent={false}
    >
      <View className="flex-1">
        {selection?.width && selection.height ? (
          <SquareImageCropper
            ref={cropper}
            uri={selection.uri}
            sourceWidth={selection.width}
            sourceHeight={selection.height}
            maskColor={colors.card}
            disabled={isBusy}
          />
        ) : null}
      </View>
      <SheetFooterActions
        primaryLabel={isBusy ? "در حال برش…" : "تأیید برش"}
        primaryDisabled={isBusy || !selection}
        onPrimaryPress={crop}
        secondaryLabel="استفاده از عکس کامل"
        secondaryDisabled={isBusy || !selection}
        onSecondaryPress={() => {
          haptic.selection();
          // Hands back the same object that came in, with no image work.
          if (selection) report(selection);
        }}
      />
    </AppSheet>
  );
}
