import { type ToastComponentProps, ToastProvider, useToast as useToaster } from "heroui-native/toast";
import {
  type ComponentRef,
  cloneElement,
  type ReactElement,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
} from "react";
import { AppState, type GestureResponderEvent, Platform, Pressable, View } from "react-native";
import Animated, { FadeInUp, FadeOutUp, useAnimatedStyle } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { GENERIC_ERROR_MESSAGE, getUserFacingErrorMessage, sanitizeUserFacingMessage } from "@/core/errors";
import { onForeground } from "@/core/on-foreground";
import { clearOnSwitch } from "@/core/session/belongings";
import { namesPhoneSettings, PHONE_SETTINGS_ACTION } from "./phone-settings";
import { useSaidAloud } from "./screen-reader";
import { Text } from "./text";
import { FONT } from "./theme/fonts";
import { FAST_OVERLAY_TIMING } from "./theme/motion";
import type { ThemeColors } from "./theme/theme-colors";
import { useTheme } from "./theme/use-theme";

export type ToastRequest =
  | string
  | {
      type?: "success" | "error" | "info" | "warning";
      text1?: string;
      text2?: string;
      duration?: number;
      action?: { label: string; onPress: () => void };
    };

type Toaster = ReturnType<typeof useToaster>["toast"];
type ToastVariant = "default" | "success" | "warning" | "danger";
type ToastTone = { background: string; title: string; description: string };
type ToastPalette = Record<ToastVariant, ToastTone>;

const VARIANT = { success: "success", error: "danger", info: "default", warning: "warning" } as const;
const DEFAULT_DURATION = 5000;

export function buildToastPalette(colors: ThemeColors): ToastPalette {
  const tone = (title: string) => ({
    background: colors.surface,
    title,
    description: colors.mutedForeground,
  });
  return {
    default: tone(colors.foreground),
    success: tone(colors.success),
    warning: tone(colors.warningText),
    danger: tone(colors.dangerText),
  };
}

type ToastTexts = { title?: string; description?: string };

/** What a notice says. Failures often carry English server or platform texts: those never reach the user. */
export function toastTexts(request: ToastRequest): ToastTexts {
  if (typeof request === "string") return { title: request };
  const { type, text1, text2 } = request;
  if (type !== "error" && type !== "warning") return { title: text1, description: text2 };
  const title = text1 ? sanitizeUserFacingMessage(text1) : undefined;
  const description = text2 ? sanitizeUserFacingMessage(text2) : undefined;
  if (text1 && !title) return { title: description || GENERIC_ERROR_MESSAGE };
  if (!title) return description ? { description } : { title: GENERIC_ERROR_MESSAGE };
  return description === title ? { title } : { title, description };
}

const cards = new Set<{ view: ComponentRef<typeof View>; hide: () => void }>();
const SWIPE = 16;
let touched: { x: number; y: number; hide: () => void } | null = null;

const sendAway = () => {
  touched?.hide();
  touched = null;
};

const isSwipe = ({ nativeEvent }: GestureResponderEvent) => {
  const [{ pageX, pageY }] = nativeEvent.changedTouches;
  return touched !== null && Math.hypot(pageX - touched.x, pageY - touched.y) > SWIPE;
};

/** Touches pass through a notice to what lies below it: the root of the app looks for swipes that begin on one. */
export const noticeSwipes = {
  onTouchStart({ nativeEvent }: GestureResponderEvent) {
    touched = null;
    const [{ pageX: x, pageY: y }] = nativeEvent.changedTouches;
    for (const { view, hide } of cards) {
      view.measureInWindow((left, top, width, height) => {
        if (x >= left && x <= left + width && y >= top && y <= top + height) touched = { x, y, hide };
      });
    }
  },
  // What lies below would be pressed by it.
  onMoveShouldSetResponderCapture: isSwipe,
  // Not earlier: a press on the notice's own button may slip that far, and has done its work by now.
  onTouchEnd(event: GestureResponderEvent) {
    if (isSwipe(event)) sendAway();
    touched = null;
  },
  // A list below has begun to scroll with the same swipe.
  onTouchCancel: sendAway,
};

interface CardProps extends ToastComponentProps {
  tone: ToastTone;
  title?: string;
  description?: string;
  action?: { label: string; onPress: () => void };
}

function ToastCard({ id, index, total, tone, title, description, action }: CardProps) {
  // Only the newest shows; when it has gone, the one before has the rest of its time.
  const covered = useAnimatedStyle(() => ({ display: index < total.get() - 1 ? "none" : "flex" }));
  const close = () => Toast.hide(id);
  useSaidAloud([title, description].filter(Boolean).join("، "));
  return (
    <Animated.View
      ref={(view: ComponentRef<typeof View> | null) => {
        if (!view) return;
        const card = { view, hide: close };
        cards.add(card);
        return () => void cards.delete(card);
      }}
      role="status"
      aria-live="polite"
      entering={FadeInUp.duration(FAST_OVERLAY_TIMING.enter)}
      exiting={FadeOutUp.duration(FAST_OVERLAY_TIMING.exit)}
      className="pointer-events-box-none absolute inset-x-0 top-0 flex-row-reverse items-center gap-3 rounded-3xl border border-border p-4 shadow-overlay dark:border-muted"
      style={[{ backgroundColor: tone.background }, covered]}
    >
      <View className="flex-1" style={{ pointerEvents: "none" }}>
        <Text style={{ color: tone.title }}>{title ?? ""}</Text>
        {description ? (
          <Text className="text-[13px]" style={{ color: tone.description }}>
            {description}
          </Text>
        ) : null}
      </View>
      {action ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={action.label}
          cancelable={false}
          hitSlop={10}
          onPress={() => {
            close();
            action.onPress();
          }}
          style={({ pressed }) => ({ opacity: pressed ? 0.6 : 1 })}
        >
          <Text style={{ color: tone.title, fontFamily: FONT.medium, fontSize: 13 }}>{action.label}</Text>
        </Pressable>
      ) : null}
    </Animated.View>
  );
}

export function buildToastShowOptions(request: ToastRequest, palette: ToastPalette) {
  const texts = toastTexts(request);
  const toSettings = namesPhoneSettings(`${texts.title} ${texts.description}`);
  const {
    type = "info",
    duration = DEFAULT_DURATION,
    action = toSettings ? PHONE_SETTINGS_ACTION : undefined,
  } = typeof request === "string" ? {} : request;
  const component = (props: ToastComponentProps) => (
    <ToastCard {...props} {...texts} tone={palette[VARIANT[type]]} action={action} />
  );
  return { component, duration };
}

/** Where notices stand: the app's own window, and each native one that lies over it. */
type Layer = { toast: Pick<Toaster, "show" | "hide">; palette: ToastPalette };
const layers = new Set<{ current: Layer }>();
let count = 0;
/** What came while the app was away: shown then, it would be gone before anybody looks. */
const waiting = new Map<string, Exclude<ToastRequest, string>>();
clearOnSwitch("user", () => waiting.clear());

function draw(request: ToastRequest, id: string) {
  // A window hides the notices below it, and takes its own along when it closes.
  for (const { current } of layers) {
    current.toast.show({ ...buildToastShowOptions(request, current.palette), id });
  }
}

function drawWaiting() {
  const timeOf = ({ duration = DEFAULT_DURATION }) => duration;
  let duration = [...waiting.values()].reduce((sum, request) => sum + timeOf(request), 0);
  for (const [id, request] of waiting) {
    // The later ones lie over it: it has its own time when they have gone.
    draw({ ...request, duration }, id);
    duration -= timeOf(request);
  }
  waiting.clear();
}

export const Toast = {
  show(request: ToastRequest): string {
    if (layers.size === 0) console.warn("No ToastManager is there to show a notice.");
    count += 1;
    const id = `notice-${count}`;
    // An iPhone's control centre and calls lie over an app that is merely "inactive".
    if (AppState.currentState !== "active")
      waiting.set(id, typeof request === "string" ? { text1: request } : request);
    else draw(request, id);
    return id;
  },
  hide(id = "all") {
    if (id === "all") waiting.clear();
    else waiting.delete(id);
    for (const { current } of layers) current.toast.hide(id);
  },
};

export const useToast = () => Toast;

/** A failure in its own words, as far as the user can read them. */
export const showFailure = (error: unknown) =>
  void Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });

/** Mounted once in each layer, inside the widget library's provider. */
export function ToastManager() {
  const { toast } = useToaster();
  const { colors } = useTheme();
  const layer = useRef<Layer>({ toast, palette: buildToastPalette(colors) });
  useLayoutEffect(() => {
    layer.current = { toast, palette: buildToastPalette(colors) };
  }, [toast, colors]);
  useLayoutEffect(() => {
    layers.add(layer);
    return () => void layers.delete(layer);
  }, []);
  useEffect(() => onForeground(drawWaiting), []);
  return null;
}

/** The toasts' layer fills the screen: without this nothing below could be pressed while one shows. */
const letPressesThrough = (toasts: ReactNode) =>
  cloneElement(toasts as ReactElement<{ className: string }>, {
    className: "flex-1 pointer-events-box-none",
  });

/** Below the headers, whose buttons the user needs after a refusal. */
export const toastLayer = (topInset: number) => ({
  insets: { top: topInset + 72 },
  contentWrapper: letPressesThrough,
});

/** Comes last in a native window. An iPhone shows notices above all windows by itself. */
export function WindowToasts() {
  const { top } = useSafeAreaInsets();
  if (Platform.OS === "ios") return null;
  return (
    <ToastProvider {...toastLayer(top)}>
      <ToastManager />
    </ToastProvider>
  );
}
