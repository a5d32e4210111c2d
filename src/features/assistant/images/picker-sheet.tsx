/*
 * Wraps a bottom sheet modal that is opened by method calls, so that a parent can drive it with
 * `isOpen`. One effect presents the sheet and takes over the hardware back button while it is
 * open; a second moves it to the requested height. Dismissals are reported through `onClose` and
 * height changes through `onSnap`.
 */
import { BottomSheetBackdrop, type BottomSheetBackdropProps, BottomSheetModal } from "@gorhom/bottom-sheet";
import { type ReactNode, useEffect, useEffectEvent, useRef } from "react";
import { BackHandler } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "@/ui/motion";
import { BottomSheetHeader } from "@/ui/sheet";
import { useTheme } from "@/ui/use-theme";

type PickerSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  title: string;
  /** As high as its row of cards; a second height lets it be drawn up. */
  snapPoints: (number | string)[];
  snapIndex: number;
  onSnap: (index: number) => void;
  children: ReactNode;
};

/** A low sheet. It may lie over another one. */
export function PickerSheet({
  isOpen,
  onClose,
  title,
  snapPoints,
  snapIndex,
  onSnap,
  children,
}: PickerSheetProps) {
  const sheet = useRef<BottomSheetModal>(null);
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  // Reaches the latest `onClose` without making it a dependency; otherwise a new callback from the
  // parent would dismiss and present the sheet again.
  const close = useEffectEvent(onClose);

  useEffect(() => {
    if (!isOpen) return;
    sheet.current?.present();
    const back = BackHandler.addEventListener("hardwareBackPress", () => {
      close();
      // Marks the press as handled, so that it does not also leave the screen.
      return true;
    });
    // When the parent closes the sheet, `dismiss` leads to `onDismiss`, so `onClose` must tolerate
    // a call after `isOpen` is already false.
    return () => {
      back.remove();
      sheet.current?.dismiss();
    };
  }, [isOpen]);
  useEffect(() => {
    if (isOpen && snapIndex > 0) sheet.current?.snapToIndex(snapIndex);
  }, [isOpen, snapIndex]);

  return (
    <BottomSheetModal
      ref={sheet}
      stackBehavior="push"
      snapPoints={snapPoints}
      topInset={top}
      enableDynamicSizing={false}
      enableOverDrag={false}
      enablePanDownToClose
      animationConfigs={FAST_BOTTOM_SHEET_TIMING_CONFIG}
      backdropComponent={Backdrop}
      backgroundStyle={{ backgroundColor: colors.panel, borderRadius: 28 }}
      handleIndicatorStyle={{ backgroundColor: colors.border, width: 40 }}
      onChange={onSnap}
      onDismiss={onClose}
    >
      <BottomSheetHeader title={title} onClose={onClose} />
      {children}
    </BottomSheetModal>
  );
}

const Backdrop = (props: BottomSheetBackdropProps) => (
  <BottomSheetBackdrop {...props} appearsOnIndex={0} disappearsOnIndex={-1} opacity={0.3} />
);
