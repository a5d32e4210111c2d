import { Toast as ToastCard, useToast as useToaster } from "heroui-native/toast";
import { useEffect, useLayoutEffect, useMemo, useRef } from "react";
import { Pressable, View } from "react-native";
import { GENERIC_ERROR_MESSAGE, sanitizeUserFacingMessage } from "@/core/errors";
import { Text } from "./text";
import { FONT } from "./theme/fonts";
import { TOAST_ANIMATION } from "./theme/motion";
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
type ToastManagerHandle = Pick<Toaster, "show" | "hide">;
type ToastVariant = "default" | "success" | "warning" | "danger";
type ToastPalette = Record<ToastVariant, { background: string; title: string; description: string }>;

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

/** Failures often carry English server or platform texts: those never reach the user. */
export function toastTexts(request: ToastRequest): { title?: string; description?: string } {
  if (typeof request === "string") return { title: request };
  const { type, text1, text2 } = request;
  if (type !== "error" && type !== "warning") return { title: text1, description: text2 };
  const title = text1 ? sanitizeUserFacingMessage(text1) : undefined;
  const description = text2 ? sanitizeUserFacingMessage(text2) : undefined;
  if (text1 && !title) return { title: description || GENERIC_ERROR_MESSAGE };
  if (!title) return description ? { description } : { title: GENERIC_ERROR_MESSAGE };
  return { title, description: description === title ? undefined : description };
}

export function buildToastShowOptions(request: ToastRequest, palette: ToastPalette) {
  const { title, description } = toastTexts(request);
  const { type = "info", duration = DEFAULT_DURATION, action } = typeof request === "string" ? {} : request;
  const variant = VARIANT[type];
  const tone = palette[variant];
  const component: Extract<Parameters<Toaster["show"]>[0], { component: unknown }>["component"] = (props) => (
    <ToastCard
      {...props}
      variant={variant}
      animation={TOAST_ANIMATION}
      style={{ backgroundColor: tone.background, alignItems: "stretch" }}
    >
      <View className="flex-row-reverse items-center gap-3">
        <View className="flex-1">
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
            hitSlop={10}
            onPress={() => {
              props.hide(props.id);
              action.onPress();
            }}
            style={({ pressed }) => ({ opacity: pressed ? 0.6 : 1 })}
          >
            <Text style={{ color: tone.title, fontFamily: FONT.medium, fontSize: 13 }}>{action.label}</Text>
          </Pressable>
        ) : null}
      </View>
    </ToastCard>
  );
  return { component, duration };
}

const hideToast = (manager: ToastManagerHandle, id?: string) => manager.hide(id ?? "all");

let globalManager: ToastManagerHandle | null = null;
let globalPalette: ToastPalette | null = null;

export function setGlobalToastManager(manager: ToastManagerHandle | null) {
  globalManager = manager;
}

const warnNoManager = () =>
  console.warn("Toast manager not initialized. Make sure ToastManager is rendered in your app.");

/** Notices from code outside the screens, such as the handlers of server requests. */
export const Toast = {
  show(request: ToastRequest): string {
    if (globalManager && globalPalette) {
      return globalManager.show(buildToastShowOptions(request, globalPalette));
    }
    warnNoManager();
    return "";
  },
  hide(id?: string) {
    if (globalManager) hideToast(globalManager, id);
    else warnNoManager();
  },
};

/** Keeps one identity, although the host's toaster changes with every toast: effects may depend on it. */
export function useToast() {
  const { toast } = useToaster();
  const { colors } = useTheme();
  const current = useRef({ toast, colors });
  useLayoutEffect(() => {
    current.current = { toast, colors };
  }, [toast, colors]);
  return useMemo(
    () => ({
      show: (request: ToastRequest) =>
        current.current.toast.show(buildToastShowOptions(request, buildToastPalette(current.current.colors))),
      hide: (id?: string) => hideToast(current.current.toast, id),
    }),
    [],
  );
}

/** Mounted once, inside the widget library's provider. */
export function ToastManager() {
  const { toast } = useToaster();
  const { colors } = useTheme();
  useEffect(() => {
    setGlobalToastManager(toast);
    return () => setGlobalToastManager(null);
  }, [toast]);
  useEffect(() => {
    globalPalette = buildToastPalette(colors);
  }, [colors]);
  return null;
}
