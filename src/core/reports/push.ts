import AsyncStorage from "@react-native-async-storage/async-storage";
import Constants from "expo-constants";
import { usePathname } from "expo-router";
import { useEffect } from "react";
import { asRecord } from "../errors";
import { api } from "../http/api";
import { readReply } from "../http/reply";
import { anything } from "../http/shape";
import { logWarning } from "../log";
import { onForeground } from "../on-foreground";
import { useAuth } from "../session/auth-store";
import { useBusinessId } from "../session/business-store";
import { deviceModule, notificationsModule } from "./native-modules";
import { isWatchedStudioRunPush } from "./watched-studio-run";

/** The channel for push messages without one, also set in app.json. The app sets the channel's name and options. */
export const ANDROID_NOTIFICATION_CHANNEL_ID = "expo_notifications_fallback_notification_channel";
const TOKEN_KEY = "push-token";
const ASKED_KEY = "push-asked";
const LAST_START_KEY = "push-last-start";

type PushPermission = "granted" | "denied" | "undetermined";

export function isPushAvailable(): boolean {
  return notificationsModule() !== null;
}

export async function getPushPermissionStatus(): Promise<PushPermission | null> {
  try {
    const permission = await notificationsModule()?.getPermissionsAsync();
    if (permission?.status !== "denied") return permission?.status ?? null;
    // Android 13 also reports "denied" before the user was ever asked.
    return permission.canAskAgain && !(await AsyncStorage.getItem(ASKED_KEY)) ? "undetermined" : "denied";
  } catch {
    return null;
  }
}

let permissionRequest: Promise<boolean> | undefined;

/** Shows the system's permission dialog. Simultaneous callers share one dialog and its result. */
export function requestPushPermission(): Promise<boolean> {
  permissionRequest ??= askForPermission().finally(() => {
    permissionRequest = undefined;
  });
  return permissionRequest;
}

async function askForPermission(): Promise<boolean> {
  const notifications = notificationsModule();
  if (!notifications) return false;
  await ensureAndroidNotificationChannel();
  try {
    const { status } = await notifications.requestPermissionsAsync();
    await AsyncStorage.setItem(ASKED_KEY, "1").catch(() => {});
    return status === "granted";
  } catch {
    return false;
  }
}

export async function ensureAndroidNotificationChannel(): Promise<void> {
  const notifications = notificationsModule();
  if (!notifications) return;
  try {
    await notifications.setNotificationChannelAsync(ANDROID_NOTIFICATION_CHANNEL_ID, {
      name: "اعلان‌های پارمل",
      description: "سفارش‌ها، پرداخت‌ها، موجودی و پیام‌های دستیار",
      importance: notifications.AndroidImportance.HIGH,
      enableLights: true,
      lightColor: "#006D73",
      enableVibrate: true,
      showBadge: true,
      lockscreenVisibility: notifications.AndroidNotificationVisibility.PRIVATE,
    });
  } catch (error) {
    logWarning("Notification channel setup failed:", error);
  }
}

/** Registers this phone for push messages on the server. Never shows the permission dialog. */
export async function registerDeviceForPush(): Promise<boolean> {
  try {
    const notifications = notificationsModule();
    const device = deviceModule();
    if (!notifications || !device?.isDevice || (await getPushPermissionStatus()) !== "granted") return false;
    const { eas, appVariant } = Constants.expoConfig?.extra ?? {};
    const projectId = asRecord(eas)?.projectId;
    if (typeof projectId !== "string" || !projectId) return false;
    const token = (await notifications.getExpoPushTokenAsync({ projectId })).data;
    if (!token) return false;
    const result = await api.v0.notifications.devices.post({
      expoPushToken: token,
      platform: "android",
      appVariant: typeof appVariant === "string" ? appVariant : undefined,
      deviceName: device.deviceName ?? undefined,
    });
    readReply(result, "The service did not take the device", anything);
    await AsyncStorage.setItem(TOKEN_KEY, token);
    return true;
  } catch (error) {
    logWarning("Push registration failed:", error);
    return false;
  }
}

export async function unregisterDeviceForPush(): Promise<void> {
  try {
    const token = await AsyncStorage.getItem(TOKEN_KEY);
    if (!token) return;
    await api.v0.notifications.devices({ token: encodeURIComponent(token) }).delete();
    await AsyncStorage.removeItem(TOKEN_KEY);
  } catch (error) {
    logWarning("Push unregister failed:", error);
  }
}

/** Sets how a notification is presented while the app is in the foreground. */
export function setForegroundHandler() {
  try {
    notificationsModule()?.setNotificationHandler({
      handleNotification: async ({ request }) => {
        const shown = !isWatchedStudioRunPush(request.content.data);
        return {
          shouldShowBanner: shown,
          shouldShowList: shown,
          shouldPlaySound: shown,
          shouldSetBadge: false,
        };
      },
    });
  } catch (error) {
    logWarning("Push foreground handler setup failed:", error);
  }
}

type NotificationResponse = { notification: { request: { content: { data?: unknown } } } };

/** Calls `callback` with the deep link of each notification that the user taps, or with null if it has none. */
export function addNotificationResponseListener(callback: (deepLink: string | null) => void): () => void {
  try {
    const subscription = notificationsModule()?.addNotificationResponseReceivedListener((response) =>
      callback(deepLinkOf(response)),
    );
    return () => subscription?.remove();
  } catch {
    return () => {};
  }
}

/**
 * Returns the deep link of the notification that opened the app, or null if it has none. Undefined if no notification
 * opened the app, or if the same notification was already handled at an earlier start.
 */
export async function getInitialNotificationDeepLink(): Promise<string | null | undefined> {
  try {
    const response = await notificationsModule()?.getLastNotificationResponseAsync();
    if (!response) return undefined;
    // Android returns the same notification again at later starts. A newer notification may have the same identifier,
    // but not the same date.
    const { date, request } = response.notification;
    const message = `${date} ${request.identifier}`;
    if ((await AsyncStorage.getItem(LAST_START_KEY)) === message) return undefined;
    AsyncStorage.setItem(LAST_START_KEY, message).catch(() => {});
    return deepLinkOf(response);
  } catch {
    return undefined;
  }
}

/**
 * Keeps the push registration current. Asks for the permission once, as soon as the user has left the screens for
 * sign-in, shop registration and shelf photos. Tries to register again when the app returns to the foreground, in case
 * that failed before or the user has meanwhile allowed notifications in the phone's settings.
 */
export function usePushRegistration() {
  const { isAuthenticated, loading, user } = useAuth();
  const businessId = useBusinessId();
  const pathname = usePathname();
  const eligible = !loading && isAuthenticated && businessId !== null && !isBeforeTheApp(pathname);

  // biome-ignore lint/correctness/useExhaustiveDependencies: register the phone again for another user or business
  useEffect(() => {
    if (!eligible || !isPushAvailable()) return;
    let cancelled = false;
    let registered = false;
    const register = async () => {
      if (registered) return;
      const status = await getPushPermissionStatus();
      if (cancelled) return;
      const held = status === "granted" || (status === "undetermined" && (await requestPushPermission()));
      if (held && !cancelled) registered = await registerDeviceForPush();
    };
    void register();
    const stopListening = onForeground(register);
    return () => {
      cancelled = true;
      stopListening();
    };
  }, [eligible, businessId, user?.id]);
}

function isBeforeTheApp(pathname: string): boolean {
  return /^\/($|(onboarding|capture)(\/|$))/.test(pathname);
}

function deepLinkOf({ notification }: NotificationResponse): string | null {
  const deepLink = asRecord(notification.request.content.data)?.deepLink;
  return typeof deepLink === "string" && deepLink ? deepLink : null;
}
