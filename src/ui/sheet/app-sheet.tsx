import {
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
  KEYBOARD_STATUS,
  useBottomSheetInternal,
} from "@gorhom/bottom-sheet";
import { BottomSheet } from "heroui-native/bottom-sheet";
import {
  type ComponentProps,
  memo,
  type ReactNode,
  type Ref,
  useContext,
  useEffect,
  useEffectEvent,
  useState,
} from "react";
import { BackHandler, Platform } from "react-native";
import Animated, { useAnimatedReaction, useAnimatedStyle } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { FAST_BOTTOM_SHEET_OVERLAY_ANIMATION, FAST_BOTTOM_SHEET_TIMING_CONFIG } from "../theme/motion";
import { useTheme } from "../theme/use-theme";
import { BottomSheetHeader, ScrollableSheetContent } from "./sheet";
import { SheetScope } from "./sheet-scope";

type AppSheetProps = Omit<ComponentProps<typeof BottomSheetHeader>, "onClose"> & {
  isOpen: boolean;
  /** Called once for each closing that the user asks for; the screen then clears `isOpen`. */
  onClose: () => void;
  /** The ways out that the user has. Android's back button counts as the close button. */
  closesByDrag?: boolean;
  closesByBackdrop?: boolean;
  closesByButton?: boolean;
  /** False where a finger on the content moves the content. */
  movesByContent?: boolean;
  /** "background" for sheets that hold cards and white fields, as a screen does. */
  ground?: "panel" | "background";
  /** False for sheets that bring their own list (`BottomSheetFlatList`) or a footer under a `SheetBody`. */
  scrolls?: boolean;
  children: ReactNode;
};

/**
 * A whole sheet: backdrop, panel, title bar and scrolling content. The content is built anew at every
 * opening, so its state starts fresh, and stays as it was while the sheet slides away.
 */
export function AppSheet({
  isOpen,
  onClose,
  closesByDrag = true,
  closesByBackdrop = true,
  closesByButton = true,
  movesByContent = true,
  ground = "panel",
  scrolls = true,
  children,
  ...header
}: AppSheetProps) {
  const [isMounted, setIsMounted] = useState(false);
  const [opening, setOpening] = useState(0);
  const [isMeasured, setIsMeasured] = useState(false);
  const { colors } = useTheme();
  const inScope = useContext(SheetScope);

  useEffect(() => {
    if (isOpen) {
      setIsMounted(true);
      setOpening((count) => count + 1);
      return;
    }
    const timer = setTimeout(() => {
      setIsMounted(false);
      setIsMeasured(false);
    }, FAST_BOTTOM_SHEET_TIMING_CONFIG.duration + 80);
    return () => clearTimeout(timer);
  }, [isOpen]);

  const close = () => {
    if (isOpen) onClose();
  };
  const pressClose = () => {
    if (closesByButton) close();
  };
  const goBack = useEffectEvent(pressClose);
  useEffect(() => {
    // A sheet that can be dragged away takes the back button itself.
    if (Platform.OS !== "android" || !isOpen || closesByDrag) return;
    const back = BackHandler.addEventListener("hardwareBackPress", () => {
      goBack();
      return true;
    });
    return () => back.remove();
  }, [isOpen, closesByDrag]);

  if (!isMounted) return null;
  return (
    <BottomSheet
      isOpen={isOpen && isMeasured}
      onOpenChange={(open) => !open && close()}
      style={TAKES_NO_ROOM}
    >
      <BottomSheet.Portal>
        <BottomSheet.Overlay
          animation={FAST_BOTTOM_SHEET_OVERLAY_ANIMATION}
          isCloseOnPress={closesByBackdrop}
          style={BACKDROP}
        />
        <ScrollableSheetContent
          keyboardBlurBehavior="restore"
          android_keyboardInputMode="adjustResize"
          enablePanDownToClose={closesByDrag}
          enableContentPanningGesture={movesByContent}
          backgroundStyle={ground === "background" && { backgroundColor: colors.background }}
        >
          <WhenMeasured onMeasured={() => setIsMeasured(true)} />
          <AboveKeyboard isOpen={isOpen}>
            <KeptWhileClosing key={opening} isOpen={isOpen}>
              <BottomSheetHeader {...header} onClose={pressClose} />
              {inScope(scrolls ? <SheetBody>{children}</SheetBody> : children)}
            </KeptWhileClosing>
          </AboveKeyboard>
        </ScrollableSheetContent>
      </BottomSheet.Portal>
    </BottomSheet>
  );
}

type SheetBodyProps = { ref?: Ref<BottomSheetScrollViewMethods>; hasFooter?: boolean; children: ReactNode };

/** The scrolling content of a sheet. */
export function SheetBody({ ref, hasFooter = false, children }: SheetBodyProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  return (
    <BottomSheetScrollView
      ref={ref}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={{
        paddingHorizontal: 20,
        paddingTop: 8,
        paddingBottom: hasFooter ? 16 : bottomInset + 16,
        gap: 16,
      }}
    >
      {children}
    </BottomSheetScrollView>
  );
}

/** Where a sheet stands among fields, it must not part them. */
const TAKES_NO_ROOM = { position: "absolute" } as const;
const BACKDROP = { backgroundColor: "rgba(0, 0, 0, 0.3)" };

/**
 * The panel reaches down behind the keyboard; its content does not. While the panel slides away its buttons are dead:
 * a second press must not do the same again.
 */
function AboveKeyboard({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  const { animatedKeyboardState } = useBottomSheetInternal();
  const room = useAnimatedStyle(() => {
    const { status, heightWithinContainer } = animatedKeyboardState.get();
    return { paddingBottom: status === KEYBOARD_SHOWN ? heightWithinContainer : 0 };
  });
  return (
    <Animated.View aria-hidden={!isOpen} pointerEvents={isOpen ? "auto" : "none"} style={[FILLS, room]}>
      {children}
    </Animated.View>
  );
}

// A worklet can hold the number, but not the list of states.
const KEYBOARD_SHOWN = KEYBOARD_STATUS.SHOWN;
const FILLS = { flex: 1 };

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
