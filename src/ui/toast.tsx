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

/** Returns a toast's texts. Errors and warnings may contain English server or platform texts, which are never shown. */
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

/**
 * Closes a toast that the user swipes. These props belong on the app's root view, because a toast lets all touches pass
 * through except those on its button.
 */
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
  // Claims the swipe, which would otherwise press whatever is below the toast.
  onMoveShouldSetResponderCapture: isSwipe,
  // Closes the toast only when the touch ends, because a press on its button may slip as far as a swipe and must still
  // work.
  onTouchEnd(event: GestureResponderEvent) {
    if (isSwipe(event)) sendAway();
    touched = null;
  },
  // A list below the toast cancels the touch when it starts to scroll with the same swipe, so close the toast here too.
  onTouchCancel: sendAway,
};

interface CardProps extends ToastComponentProps {
  tone: ToastTone;
  title?: string;
  description?: string;
  action?: { label: string; onPress: () => void };
}

function ToastCard({ id, index, total, tone, title, description, action }: CardProps) {
  // Only the newest toast is visible; once it is gone, the previous one shows for the rest of its duration.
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

/** A place that shows toasts: the app's main window, or a native modal over it. */
type Layer = { toast: Pick<Toaster, "show" | "hide">; palette: ToastPalette };
const layers = new Set<{ current: Layer }>();
let count = 0;
/** Toasts requested while the app is not active. They wait until the user returns, so that none expires unseen. */
const waiting = new Map<string, Exclude<ToastRequest, string>>();
clearOnSwitch("user", () => waiting.clear());

function draw(request: ToastRequest, id: string) {
  // Show the toast in every layer, because a modal hides the toasts below it, and removes its own when it closes.
  for (const { current } of layers) {
    current.toast.show({ ...buildToastShowOptions(request, current.palette), id });
  }
}

function drawWaiting() {
  const timeOf = ({ duration = DEFAULT_DURATION }) => duration;
  let duration = [...waiting.values()].reduce((sum, request) => sum + timeOf(request), 0);
  for (const [id, request] of waiting) {
    // Later toasts cover this one at first. Adding their durations leaves this toast its own duration afterwards.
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
    // Also postpone toasts while the app is "inactive", because on iOS the control centre or a call may then cover it.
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

/** Shows the error's own message, or a general one if that is not fit for the user. */
export const showFailure = (error: unknown) =>
  void Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });

/**
 * Registers the surrounding toast provider as a layer, and shows the waiting toasts when the user returns to the app.
 * Mounted once in the main window and in each `WindowToasts`.
 */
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

/** Lets presses through the toast container, which would otherwise block the whole screen while a toast shows. */
const letPressesThrough = (toasts: ReactNode) =>
  cloneElement(toasts as ReactElement<{ className: string }>, {
    className: "flex-1 pointer-events-box-none",
  });

/** Places toasts below the screen's header, whose buttons the user needs after an error. */
export const toastLayer = (topInset: number) => ({
  insets: { top: topInset + 72 },
  contentWrapper: letPressesThrough,
});

/** Shows toasts in a native modal. Must be its last child. Not needed on iOS, where toasts appear above all windows. */
export function WindowToasts() {
  const { top } = useSafeAreaInsets();
  if (Platform.OS === "ios") return null;
  return (
    <ToastProvider {...toastLayer(top)}>
      <ToastManager />
    </ToastProvider>
  );
}
