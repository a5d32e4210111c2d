import { BottomSheetScrollView, useBottomSheetInternal } from "@gorhom/bottom-sheet";
import { BottomSheet } from "heroui-native/bottom-sheet";
import { type ComponentProps, memo, type ReactNode, useEffect, useState } from "react";
import { useAnimatedReaction } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { FAST_BOTTOM_SHEET_OVERLAY_ANIMATION, FAST_BOTTOM_SHEET_TIMING_CONFIG } from "./motion";
import { BottomSheetHeader, ScrollableSheetContent } from "./sheet";

type AppSheetProps = Omit<ComponentProps<typeof BottomSheetHeader>, "onClose"> & {
  isOpen: boolean;
  /** Called once for each closing that the user asks for; the screen then clears `isOpen`. */
  onClose: () => void;
  /** False for sheets that bring their own list (`BottomSheetFlatList`). */
  scrolls?: boolean;
  children: ReactNode;
};

/**
 * A whole sheet: backdrop, panel, title bar and scrolling content. The content is built anew at every
 * opening, so its state starts fresh, and stays as it was while the sheet slides away.
 */
export function AppSheet({ isOpen, onClose, scrolls = true, children, ...header }: AppSheetProps) {
  const [isMounted, setIsMounted] = useState(false);
  const [isMeasured, setIsMeasured] = useState(false);
  const bottomInset = useSafeAreaInsets().bottom;

  useEffect(() => {
    if (isOpen) {
      setIsMounted(true);
      return;
    }
    const timer = setTimeout(() => {
      setIsMounted(false);
      setIsMeasured(false);
    }, FAST_BOTTOM_SHEET_TIMING_CONFIG.duration + 80);
    return () => clearTimeout(timer);
  }, [isOpen]);

  if (!isMounted) return null;
  const close = () => {
    if (isOpen) onClose();
  };
  return (
    <BottomSheet isOpen={isOpen && isMeasured} onOpenChange={(open) => !open && close()}>
      <BottomSheet.Portal>
        <BottomSheet.Overlay animation={FAST_BOTTOM_SHEET_OVERLAY_ANIMATION} />
        <ScrollableSheetContent keyboardBlurBehavior="restore" android_keyboardInputMode="adjustResize">
          <WhenMeasured onMeasured={() => setIsMeasured(true)} />
          <KeptWhileClosing isOpen={isOpen}>
            <BottomSheetHeader {...header} onClose={close} />
            {scrolls ? (
              <BottomSheetScrollView
                keyboardShouldPersistTaps="handled"
                contentContainerStyle={{
                  paddingHorizontal: 20,
                  paddingTop: 8,
                  paddingBottom: bottomInset + 16,
                  gap: 16,
                }}
              >
                {children}
              </BottomSheetScrollView>
            ) : (
              children
            )}
          </KeptWhileClosing>
        </ScrollableSheetContent>
      </BottomSheet.Portal>
    </BottomSheet>
  );
}

/** A panel that is told to open before it knows its height stays where it is, out of sight. */
function WhenMeasured({ onMeasured }: { onMeasured: () => void }) {
  const { animatedLayoutState, animatedDetentsState } = useBottomSheetInternal();
  useAnimatedReaction(
    () => {
      const { containerHeight, handleHeight } = animatedLayoutState.get();
      return containerHeight > 0 && handleHeight >= 0 && animatedDetentsState.get().detents !== undefined;
    },
    (isReady, wasReady) => {
      if (isReady && !wasReady) scheduleOnRN(onMeasured);
    },
  );
  return null;
}

const KeptWhileClosing = memo(
  ({ children }: { isOpen: boolean; children: ReactNode }) => children,
  (_, next) => !next.isOpen,
);
