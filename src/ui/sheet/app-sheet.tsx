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
import { closeKeyboard } from "../form/hand-scanner";
import { InFront } from "../in-front";
import { SecondTapCover } from "../second-tap-cover";
import { FAST_BOTTOM_SHEET_OVERLAY_ANIMATION, FAST_BOTTOM_SHEET_TIMING_CONFIG } from "../theme/motion";
import { useTheme } from "../theme/use-theme";
import { useWasEver } from "../use-was-ever";
import { BottomSheetHeader, MOBILE_SHEET_HEIGHT, ScrollableSheetContent, TellTyping } from "./sheet";
import { SheetScope } from "./sheet-scope";

type AppSheetProps = Omit<ComponentProps<typeof BottomSheetHeader>, "onClose"> & {
  isOpen: boolean;
  /** Called once each time the user closes the sheet; the parent must then set `isOpen` to false. */
  onClose: () => void;
  /** These three props say how the user can close the sheet. Android's back button counts as the close button. */
  closesByDrag?: boolean;
  closesByBackdrop?: boolean;
  closesByButton?: boolean;
  /**
   * True if closing the sheet does not discard what was typed. Otherwise, once something is typed, only the buttons
   * close the sheet, so that a stray tap or drag loses nothing.
   */
  savesTyping?: boolean;
  /** True if the user goes on typing behind the sheet. Otherwise the keyboard, which would cover it, closes. */
  keepsKeyboard?: boolean;
  /** False if dragging the content must not drag the sheet, such as for a picture that the user moves. */
  movesByContent?: boolean;
  /** Fixed below the scrolling content. */
  footer?: ReactNode;
  /** False if the content must not scroll or scrolls by itself, such as a `BottomSheetFlatList` or `SheetBody`. */
  scrolls?: boolean;
  /** True for lists whose length changes, such as search results: the sheet then always has its maximum height. */
  isTall?: boolean;
  children: ReactNode;
};

/**
 * A complete sheet: backdrop, panel, title bar and scrolling content, as high as the content needs. The content mounts
 * again at every opening, so its state starts fresh, and keeps its last props while the sheet slides away.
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
  keepsKeyboard = false,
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
  // `closesByButton` is false only while a request is in flight. What was typed has then been sent, so a tap outside
  // may close the sheet.
  const wouldLoseTyping = wasTypedIn && !savesTyping && closesByButton;
  const mayBeDragged = closesByDrag && !wouldLoseTyping;
  const { colors } = useTheme();
  const inScope = useContext(SheetScope);
  const topInset = useSafeAreaInsets().top;
  const content = useContentHeight();
  const snapPoints = useSharedValue<(string | number)[]>([MOBILE_SHEET_HEIGHT]);
  const startOpening = useEffectEvent(() => {
    content.forget();
    if (!keepsKeyboard) closeKeyboard();
  });

  useEffect(() => {
    if (isOpen) {
      startOpening();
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
    // For a sheet that can be dragged away, the sheet library handles the back button.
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
      // A new sheet for each opening, because a sheet that is reopened while it still slides away would stay hidden.
      key={opening}
      isOpen={isOpen && isMeasured}
      onOpenChange={(open) => !open && close()}
      style={TAKES_NO_ROOM}
    >
      {/* On iOS, a separate window would keep the sheet above what it opens: share menu, photo library, browser. */}
      <BottomSheet.Portal disableFullWindowOverlay>
        <InFront isOpen={isOpen} onBack={pressClose} isKept={wouldLoseTyping || !closesByBackdrop} />
        <BottomSheet.Overlay
          animation={FAST_BOTTOM_SHEET_OVERLAY_ANIMATION}
          tabIndex={-1}
          isCloseOnPress={closesByBackdrop && !wouldLoseTyping}
          onPress={wouldLoseTyping ? Keyboard.dismiss : undefined}
          style={BACKDROP}
        />
        <ScrollableSheetContent
          keyboardBlurBehavior="restore"
          // Android's window extends behind the keyboard, as on iOS, so a low sheet must move up to stay visible.
          android_keyboardInputMode="adjustPan"
          topInset={topInset}
          enablePanDownToClose={mayBeDragged}
          enableContentPanningGesture={movesByContent}
          activeOffsetY={MOVES_UP_OR_DOWN}
          backgroundStyle={{
            backgroundColor: colors.background,
            // In the dark theme the screen behind is hardly darker than the sheet, so a border sets them apart.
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
            // Ignore presses while the panel slides away, so that a second press does not repeat the action.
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

/** The scrolling content of a sheet, and the footer fixed below it. */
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

/**
 * Tracks the height that the sheet needs for its title bar, body and footer. The height is 0 if the content does not
 * report any, as with lists, and -1 until the body has been measured.
 */
function useContentHeight() {
  const height = useSharedValue(0);
  const parts = useRef({ body: 0, footer: 0, highest: 0 });
  const take = useCallback(
    (part: "body" | "footer", partHeight: number) => {
      const sheet = parts.current;
      sheet[part] = partHeight;
      // An open sheet grows with its content but never shrinks, so that its buttons do not move away from the finger.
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

/** Height of the handle, the padding below it and the title bar. */
const ABOVE_BODY = 24 + 4 + 48;
/**
 * The sheet reacts only to drags of more than 10 points up or down. On Android it would otherwise take sideways drags
 * from a row that scrolls sideways.
 */
const MOVES_UP_OR_DOWN: [number, number] = [-10, 10];
/** A sheet rendered between the fields of a form must not add a gap there. */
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
 * Makes the sheet as high as its content, up to the maximum height, and corrects its position if the height changes or
 * the keyboard would cover it. Calls `onMeasured` once the height is known, because a panel that opens earlier would
 * stay off-screen. Calls `onDraggedAway` if the library misses that the user has dragged the sheet away.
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
  // If the height changes just as the panel starts to move, the panel stops at the old height with its end off-screen,
  // or stays below the screen while its backdrop catches every press. So move it to its place again.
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
      // A panel released below the screen has no distance left to animate, so the sheet would never report its closing.
      else if (place.get() === "lost") scheduleOnRN(onDraggedAway);
    },
  );
  // Move the panel above the keyboard. A field with `autoFocus` opens the keyboard while the panel is still closed, and
  // the panel would then open behind it.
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
