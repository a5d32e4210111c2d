import {
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
  KEYBOARD_STATUS,
  useBottomSheetInternal,
} from "@gorhom/bottom-sheet";
import { BottomSheet } from "heroui-native/bottom-sheet";
import {
  type ComponentProps,
  createContext,
  memo,
  type ReactNode,
  type Ref,
  useCallback,
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from "react";
import { BackHandler, Platform, StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, { useAnimatedReaction, useAnimatedStyle, useSharedValue } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { FAST_BOTTOM_SHEET_OVERLAY_ANIMATION, FAST_BOTTOM_SHEET_TIMING_CONFIG } from "../theme/motion";
import { useTheme } from "../theme/use-theme";
import { useWasEver } from "../use-was-ever";
import { BottomSheetHeader, MOBILE_SHEET_HEIGHT, ScrollableSheetContent } from "./sheet";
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
  /** Stays under the scrolling content. */
  footer?: ReactNode;
  /** False for sheets that bring their own list (`BottomSheetFlatList`) or `SheetBody`. */
  scrolls?: boolean;
  /** True where lists of changing length come and go: the height then stays the same. */
  isTall?: boolean;
  children: ReactNode;
};

/**
 * A whole sheet: backdrop, panel, title bar and scrolling content, as high as the content needs. The content is built
 * anew at every opening, so its state starts fresh, and stays as it was while the sheet slides away.
 */
export function AppSheet(props: AppSheetProps) {
  return useWasEver(props.isOpen) ? <Sheet {...props} /> : null;
}

function Sheet({
  isOpen,
  onClose,
  closesByDrag = true,
  closesByBackdrop = true,
  closesByButton = true,
  movesByContent = true,
  footer,
  scrolls = true,
  isTall = false,
  children,
  ...header
}: AppSheetProps) {
  const [isMounted, setIsMounted] = useState(false);
  const [opening, setOpening] = useState(0);
  const [isMeasured, setIsMeasured] = useState(false);
  const { colors } = useTheme();
  const inScope = useContext(SheetScope);
  const { detents, takeHeight } = useFittingHeight(opening);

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
          backgroundStyle={{
            backgroundColor: colors.background,
            // In the dark theme the screen behind is hardly darker.
            borderWidth: StyleSheet.hairlineWidth,
            borderColor: colors.border,
          }}
          snapPoints={detents}
        >
          <WhenMeasured onMeasured={() => setIsMeasured(true)} />
          <AboveKeyboard isOpen={isOpen}>
            <KeptWhileClosing key={opening} isOpen={isOpen}>
              <BottomSheetHeader {...header} onClose={pressClose} />
              <TakeHeight value={isTall ? nothing : takeHeight}>
                {inScope(scrolls ? <SheetBody footer={footer}>{children}</SheetBody> : children)}
              </TakeHeight>
            </KeptWhileClosing>
          </AboveKeyboard>
        </ScrollableSheetContent>
      </BottomSheet.Portal>
    </BottomSheet>
  );
}

type SheetBodyProps = { ref?: Ref<BottomSheetScrollViewMethods>; footer?: ReactNode; children: ReactNode };

/** The scrolling content of a sheet, and what stays under it. */
export function SheetBody({ ref, footer, children }: SheetBodyProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const takeHeight = useContext(TakeHeight);
  return (
    <>
      <BottomSheetScrollView
        ref={ref}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        onContentSizeChange={(_, height) => takeHeight("body", height)}
        contentContainerStyle={{
          paddingHorizontal: 20,
          paddingTop: 8,
          paddingBottom: footer ? 16 : bottomInset + 16,
          gap: 16,
        }}
      >
        {children}
      </BottomSheetScrollView>
      {footer ? (
        <View onLayout={({ nativeEvent }) => takeHeight("footer", nativeEvent.layout.height)}>{footer}</View>
      ) : null}
    </>
  );
}

const nothing = () => {};
const TakeHeight = createContext<(part: "body" | "footer", height: number) => void>(nothing);

/**
 * A sheet is as high as its content, up to the standard height, which those with a list of their own always have. It
 * grows with what appears in it, but never shrinks under the finger.
 */
function useFittingHeight(opening: number) {
  const highest = (useWindowDimensions().height * Number.parseInt(MOBILE_SHEET_HEIGHT, 10)) / 100;
  const detents = useSharedValue<(string | number)[]>([MOBILE_SHEET_HEIGHT]);
  const parts = useRef({ opening, body: 0, footer: 0, shown: 0 });
  const takeHeight = useCallback(
    (part: "body" | "footer", height: number) => {
      if (parts.current.opening !== opening) parts.current = { opening, body: 0, footer: 0, shown: 0 };
      const sheet = parts.current;
      sheet[part] = height;
      const fitting = Math.min(ABOVE_BODY + sheet.body + sheet.footer, highest);
      if (sheet.body === 0 || fitting <= sheet.shown) return;
      sheet.shown = fitting;
      detents.set([fitting]);
    },
    [opening, highest, detents],
  );
  return { detents, takeHeight };
}

/** The handle and the title bar. */
const ABOVE_BODY = 24 + 4 + 48;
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
