import {
  ANIMATION_SOURCE,
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
  KEYBOARD_STATUS,
  useBottomSheet,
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
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { BackHandler, Keyboard, Platform, StyleSheet, View } from "react-native";
import { State } from "react-native-gesture-handler";
import { type SharedValue, useAnimatedReaction, useSharedValue } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { scheduleOnRN } from "react-native-worklets";
import { InFront } from "../in-front";
import { SecondTapCover } from "../second-tap-cover";
import { FAST_BOTTOM_SHEET_OVERLAY_ANIMATION, FAST_BOTTOM_SHEET_TIMING_CONFIG } from "../theme/motion";
import { useTheme } from "../theme/use-theme";
import { useWasEver } from "../use-was-ever";
import { BottomSheetHeader, MOBILE_SHEET_HEIGHT, ScrollableSheetContent, TellTyping } from "./sheet";
import { SheetScope } from "./sheet-scope";

type AppSheetProps = Omit<ComponentProps<typeof BottomSheetHeader>, "onClose"> & {
  isOpen: boolean;
  /** Called once for each closing that the user asks for; the screen then clears `isOpen`. */
  onClose: () => void;
  /** The ways out that the user has. Android's back button counts as the close button. */
  closesByDrag?: boolean;
  closesByBackdrop?: boolean;
  closesByButton?: boolean;
  /** What was typed counts already. Elsewhere a slip would throw it away: then only the buttons close the sheet. */
  savesTyping?: boolean;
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
  savesTyping = false,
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
  const [wasTypedIn, setWasTypedIn] = useState(false);
  // While it is being sent, when no button closes the sheet, it is lost no more.
  const holdsTyping = wasTypedIn && !savesTyping && closesByButton;
  const mayBeDragged = closesByDrag && !holdsTyping;
  const { colors } = useTheme();
  const inScope = useContext(SheetScope);
  const topInset = useSafeAreaInsets().top;
  const content = useContentHeight();
  const snapPoints = useSharedValue<(string | number)[]>([MOBILE_SHEET_HEIGHT]);
  const startMeasuring = useEffectEvent(content.forget);

  useEffect(() => {
    if (isOpen) {
      startMeasuring();
      setIsMounted(true);
      setIsMeasured(false);
      setWasTypedIn(false);
      setOpening((count) => count + 1);
      return;
    }
    const timer = setTimeout(() => setIsMounted(false), FAST_BOTTOM_SHEET_TIMING_CONFIG.duration + 140);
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
    if (Platform.OS !== "android" || !isOpen || mayBeDragged) return;
    const back = BackHandler.addEventListener("hardwareBackPress", () => {
      goBack();
      return true;
    });
    return () => back.remove();
  }, [isOpen, mayBeDragged]);

  if (!isMounted) return null;
  return (
    <BottomSheet
      // One that is told to open while it still slides away would stay out of sight.
      key={opening}
      isOpen={isOpen && isMeasured}
      onOpenChange={(open) => !open && close()}
      style={TAKES_NO_ROOM}
    >
      {/* In a window of its own an iPhone keeps it above all that it opens: share menu, photo library, browser. */}
      <BottomSheet.Portal disableFullWindowOverlay>
        <InFront isOpen={isOpen} onBack={pressClose} isKept={holdsTyping || !closesByBackdrop} />
        <BottomSheet.Overlay
          animation={FAST_BOTTOM_SHEET_OVERLAY_ANIMATION}
          tabIndex={-1}
          isCloseOnPress={closesByBackdrop && !holdsTyping}
          onPress={holdsTyping ? Keyboard.dismiss : undefined}
          style={BACKDROP}
        />
        <ScrollableSheetContent
          keyboardBlurBehavior="restore"
          // Android's window reaches behind the keyboard like an iPhone's: the sheet has to rise, else a low one is covered.
          android_keyboardInputMode="adjustPan"
          topInset={topInset}
          enablePanDownToClose={mayBeDragged}
          enableContentPanningGesture={movesByContent}
          activeOffsetY={MOVES_UP_OR_DOWN}
          backgroundStyle={{
            backgroundColor: colors.background,
            // In the dark theme the screen behind is hardly darker.
            borderWidth: StyleSheet.hairlineWidth,
            borderColor: colors.border,
          }}
          snapPoints={snapPoints}
        >
          <FitsContent
            isOpen={isOpen && isMeasured}
            contentHeight={content.height}
            snapPoints={snapPoints}
            onMeasured={() => setIsMeasured(true)}
            onDraggedAway={close}
          />
          <View
            // While the panel slides away its buttons are dead: a second press must not do the same again.
            pointerEvents={isOpen ? "auto" : "none"}
            aria-hidden={!isOpen}
            className="flex-1"
          >
            <KeptWhileClosing isOpen={isOpen}>
              <BottomSheetHeader {...header} onClose={pressClose} />
              <TellTyping value={setWasTypedIn}>
                <TakeHeight value={isTall ? nothing : content.take}>
                  {inScope(scrolls ? <SheetBody footer={footer}>{children}</SheetBody> : children)}
                </TakeHeight>
              </TellTyping>
            </KeptWhileClosing>
          </View>
        </ScrollableSheetContent>
        <SecondTapCover key={String(isOpen)} />
      </BottomSheet.Portal>
    </BottomSheet>
  );
}

type SheetBodyProps = { ref?: Ref<BottomSheetScrollViewMethods>; footer?: ReactNode; children: ReactNode };

/** The scrolling content of a sheet, and what stays under it. */
export function SheetBody({ ref, footer, children }: SheetBodyProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const takeHeight = useContext(TakeHeight);
  useLayoutEffect(() => takeHeight("body", 0), [takeHeight]);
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

/** Adds up what stands in the sheet: 0 while nothing tells its height, as with lists; negative until it is known. */
function useContentHeight() {
  const height = useSharedValue(0);
  const parts = useRef({ body: 0, footer: 0, highest: 0 });
  const take = useCallback(
    (part: "body" | "footer", partHeight: number) => {
      const sheet = parts.current;
      sheet[part] = partHeight;
      // It grows with what appears in it, but never shrinks under the finger.
      if (sheet.body > 0) sheet.highest = Math.max(sheet.highest, ABOVE_BODY + sheet.body + sheet.footer);
      height.set(sheet.highest || -1);
    },
    [height],
  );
  const forget = () => {
    parts.current = { body: 0, footer: 0, highest: 0 };
    height.set(0);
  };
  return { height, take, forget };
}

/** The handle and the title bar. */
const ABOVE_BODY = 24 + 4 + 48;
/** On Android it would otherwise take the finger from a row that scrolls sideways. */
const MOVES_UP_OR_DOWN: [number, number] = [-10, 10];
/** Where a sheet stands among fields, it must not part them. */
const TAKES_NO_ROOM = { position: "absolute" } as const;
const BACKDROP = { backgroundColor: "rgba(0, 0, 0, 0.3)" };

type FitsContentProps = {
  isOpen: boolean;
  contentHeight: SharedValue<number>;
  snapPoints: SharedValue<(string | number)[]>;
  onMeasured: () => void;
  onDraggedAway: () => void;
};

/**
 * As high as the content, up to the greatest height. A panel that is told to open before it knows its height stays
 * where it is, out of sight.
 */
function FitsContent({ isOpen, contentHeight, snapPoints, onMeasured, onDraggedAway }: FitsContentProps) {
  const { snapToIndex } = useBottomSheet();
  const panel = useBottomSheetInternal();
  const { animatedLayoutState, animatedAnimationState, animatedDetentsState, animatedPosition } = panel;
  const { isInTemporaryPosition, animatedContentGestureState, animatedHandleGestureState } = panel;
  const { animatedKeyboardState, animateToPosition } = panel;
  useAnimatedReaction(
    () => {
      const { containerHeight, handleHeight } = animatedLayoutState.get();
      const wanted = contentHeight.get();
      if (containerHeight <= 0 || handleHeight < 0 || wanted < 0) return 0;
      const highest = containerHeight * GREATEST_SHARE;
      return wanted === 0 ? highest : Math.min(wanted, highest);
    },
    (height, lastHeight) => {
      if (height === 0 || height === lastHeight) return;
      snapPoints.set([height]);
      scheduleOnRN(onMeasured);
    },
  );
  const place = useSharedValue<"closed" | "open" | "dragged" | "lost">("closed");
  useLayoutEffect(() => place.set(isOpen ? "open" : "closed"), [isOpen, place]);
  // A height that changes just as the panel sets out leaves it at the old one, with its end out of sight, or below the
  // screen, where its backdrop would take every press.
  useAnimatedReaction(
    () => ({
      animation: animatedAnimationState.get(),
      place: place.get(),
      isBelow: animatedPosition.get() >= (animatedDetentsState.get().closedDetentPosition ?? 0),
      isHeld:
        animatedContentGestureState.get() === State.ACTIVE ||
        animatedHandleGestureState.get() === State.ACTIVE,
    }),
    ({ animation, isBelow, isHeld }) => {
      const isDragged = isHeld || animation.source === ANIMATION_SOURCE.GESTURE;
      if (isDragged && place.get() !== "closed") place.set(isHeld && isBelow ? "lost" : "dragged");
      if (isHeld || animation.nextPosition !== undefined) return;
      const { detents = [], closedDetentPosition = 0 } = animatedDetentsState.get();
      const position = animatedPosition.get();
      if (position < closedDetentPosition) {
        if (!isInTemporaryPosition.get() && !detents.includes(position)) scheduleOnRN(snapToIndex, 0);
      } else if (place.get() === "open") scheduleOnRN(snapToIndex, 0);
      // Let go below the screen, it has no way left to go, and the sheet would not learn that it is closed.
      else if (place.get() === "lost") scheduleOnRN(onDraggedAway);
    },
  );
  // A field that takes the focus as it appears brings the keyboard while the panel is still closed, and the panel
  // would then open behind it.
  useAnimatedReaction(
    () => {
      const { status, heightWithinContainer } = animatedKeyboardState.get();
      const { nextPosition } = animatedAnimationState.get();
      return { nextPosition, covered: status === KEYBOARD_STATUS.SHOWN ? heightWithinContainer : 0 };
    },
    ({ nextPosition, covered }) => {
      const position = nextPosition ?? animatedPosition.get();
      const isDragged =
        animatedContentGestureState.get() === State.ACTIVE ||
        animatedHandleGestureState.get() === State.ACTIVE;
      if (covered === 0 || isDragged || !animatedDetentsState.get().detents?.includes(position)) return;
      isInTemporaryPosition.set(true);
      animateToPosition(Math.max(0, position - covered), ANIMATION_SOURCE.KEYBOARD);
    },
  );
  return null;
}

const GREATEST_SHARE = Number.parseInt(MOBILE_SHEET_HEIGHT, 10) / 100;

const KeptWhileClosing = memo(
  ({ children }: { isOpen: boolean; children: ReactNode }) => children,
  (_, next) => !next.isOpen,
);
