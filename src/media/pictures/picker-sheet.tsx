import {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  BottomSheetModal,
  BottomSheetModalProvider,
} from "@gorhom/bottom-sheet";
import { Portal } from "heroui-native/portal";
import { type ReactNode, useEffect, useEffectEvent, useId, useRef, useState } from "react";
import { BackHandler, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { closeKeyboard } from "@/ui/form/hand-scanner";
import { InFront } from "@/ui/in-front";
import { SecondTapCover } from "@/ui/second-tap-cover";
import { BottomSheetHeader, SILENT_FRAME } from "@/ui/sheet/sheet";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

type PickerSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  title: string;
  /** The height that fits the row of buttons and, if the user can expand the sheet, a second height. */
  snapPoints: (number | string)[];
  snapIndex: number;
  onSnap: (index: number) => void;
  children: ReactNode;
};

/** A bottom sheet. It may open over another sheet, so it has its own portal for as long as it is visible. */
export function PickerSheet(props: PickerSheetProps) {
  const name = useId();
  const [isSeen, setIsSeen] = useState(false);
  if (props.isOpen && !isSeen) setIsSeen(true);
  if (!isSeen) return null;
  const goAway = () => {
    setIsSeen(false);
    props.onClose();
  };
  return (
    <Portal name={name}>
      <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
        <InFront isOpen={props.isOpen} onBack={props.onClose} />
        <BottomSheetModalProvider>
          <Sheet {...props} onGone={goAway} />
        </BottomSheetModalProvider>
        <SecondTapCover key={String(props.isOpen)} />
      </View>
    </Portal>
  );
}

function Sheet({
  isOpen,
  onClose,
  title,
  snapPoints,
  snapIndex,
  onSnap,
  onGone,
  children,
}: PickerSheetProps & { onGone: () => void }) {
  const sheet = useRef<BottomSheetModal>(null);
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const close = useEffectEvent(onClose);

  useEffect(() => {
    if (!isOpen) return;
    closeKeyboard();
    sheet.current?.present();
    const back = BackHandler.addEventListener("hardwareBackPress", () => {
      close();
      return true;
    });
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
      // Otherwise screen readers treat the sheet as a single element, and do not find its buttons.
      accessible={false}
      {...SILENT_FRAME}
      stackBehavior="push"
      snapPoints={snapPoints}
      topInset={top}
      enableDynamicSizing={false}
      enableOverDrag={false}
      enablePanDownToClose
      animationConfigs={FAST_BOTTOM_SHEET_TIMING_CONFIG}
      backdropComponent={Backdrop}
      backgroundStyle={{ backgroundColor: colors.panel, borderRadius: 28 }}
      onChange={onSnap}
      onDismiss={onGone}
    >
      <BottomSheetHeader title={title} onClose={onClose} />
      {children}
    </BottomSheetModal>
  );
}

const Backdrop = (props: BottomSheetBackdropProps) => (
  <BottomSheetBackdrop
    {...props}
    accessible={false}
    accessibilityRole="none"
    appearsOnIndex={0}
    disappearsOnIndex={-1}
    opacity={0.3}
  />
);
