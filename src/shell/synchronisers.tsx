import AsyncStorage from "@react-native-async-storage/async-storage";
import { router } from "expo-router";
import { useEffect } from "react";
import { useAccessStore } from "@/core/access/access-store";
import { useAccessSync } from "@/core/access/access-sync";
import { canOpenHref } from "@/core/access/permission-checks";
import { useSetupModeSync } from "@/core/access/setup-mode-store";
import { currentPathname } from "@/core/navigation/pathname";
import { refreshQuietly } from "@/core/query-client";
import { groupBusiness, identifyUser } from "@/core/reports/analytics";
import { useAppInstallReport } from "@/core/reports/install-report";
import {
  addNotificationResponseListener,
  ensureAndroidNotificationChannel,
  getInitialNotificationDeepLink,
  setForegroundHandler,
  usePushRegistration,
} from "@/core/reports/push";
import { isAuthenticatedNow, useAuthStore } from "@/core/session/auth-store";
import { useBusinessId, useBusinessRestored, useBusinessStore } from "@/core/session/business-store";
import { followSessionBusiness } from "@/core/session/switch-business";
import { useRestored } from "@/core/storage";
import { notificationRoute } from "@/domain/notifications/route";
import { useNotificationStream } from "@/features/home/notifications/use-notification-stream";
import { useShopStartSessionSync } from "@/features/shop-start/session-sync";
import { closeWindows } from "@/ui/windows";

const OLD_STORAGE_KEYS = ["sandbox-storage"];
const COLD_START_PAUSE_MS = 500;

/**
 * Background work that runs as long as the app, in the order in which it must start. A separate component that renders
 * nothing, so that changes in the data that it watches do not rerender the app.
 */
export function Synchronisers() {
  useAccessSync();
  useSetupModeSync();
  useShopStartSessionSync();
  const isRestored = useBusinessRestored();
  useEffect(() => {
    if (isRestored) void followSessionBusiness();
  }, [isRestored]);
  useEffect(() => {
    AsyncStorage.multiRemove(OLD_STORAGE_KEYS).catch(() => {});
  }, []);
  useAnalyticsIdentity();
  useAppInstallReport();
  usePushRegistration();
  useNotificationTaps();
  useNotificationStream();
  return null;
}

function useAnalyticsIdentity() {
  const adminId = useBusinessStore((state) => state.businesses[0]?.adminId ?? null);
  const businessId = useBusinessId();
  const role = useBusinessStore((state) => state.currentRole);
  useEffect(() => {
    if (!adminId) return;
    identifyUser(String(adminId), role ? { role } : undefined);
    if (businessId) groupBusiness(businessId);
  }, [adminId, businessId, role]);
}

export function useNotificationTaps() {
  const isUserKnown = useAuthStore((state) => state.initialized);
  const isAccessRestored = useRestored(useAccessStore);
  const isReady = useBusinessRestored() && isUserKnown && isAccessRestored;
  useEffect(() => {
    // Before the session, the business and the permissions are restored, it is unknown what a notification may open.
    if (!isReady) return;
    let gone = false;
    let hasStarted = false;
    const open = async (deepLink: string | null, failure: string) => {
      if (!isAuthenticatedNow() || !(await closeWindows()) || gone) return;
      try {
        const route = notificationRoute(deepLink, canOpenHref);
        // If the page is already open, keep it: a second copy above it would lack what the user has typed there.
        if (route === currentPathname()) refreshQuietly();
        else router.push(route);
      } catch (error) {
        console.warn(failure, error);
      }
    };
    setForegroundHandler();
    void ensureAndroidNotificationChannel();
    const stopListening = addNotificationResponseListener((deepLink) => {
      // Until `hasStarted`, this listener reports the notification that started the app, which the timer below opens.
      if (hasStarted) void open(deepLink, "Notification tap navigation failed:");
    });
    const timer = setTimeout(async () => {
      hasStarted = true;
      const deepLink = await getInitialNotificationDeepLink();
      if (deepLink !== undefined) void open(deepLink, "Cold-start notification navigation failed:");
    }, COLD_START_PAUSE_MS);
    return () => {
      gone = true;
      clearTimeout(timer);
      stopListening();
    };
  }, [isReady]);
}
