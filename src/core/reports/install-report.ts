import { useEffect } from "react";
import { api } from "../http/api";
import { getInstallId } from "../http/install-id";
import { logWarning } from "../log";
import { onForeground } from "../on-foreground";
import { useAuth } from "../session/auth-store";
import { applicationModule, deviceModule, updatesModule } from "./native-modules";
import { getPushPermissionStatus } from "./push";

const REPORT_PAUSE_MS = 6 * 60 * 60 * 1000;

/** Sends this installation's app version, update, device and push permission to the server. */
export async function reportAppInstall(): Promise<void> {
  try {
    const installId = await getInstallId();
    if (!installId) return;
    const report = await describeInstall();
    await api.v0["app-installs"]({ installId }).put(report);
  } catch (error) {
    logWarning("App install report failed:", error);
  }
}

export async function reportAppSignOut(): Promise<void> {
  try {
    const installId = await getInstallId();
    if (installId) await api.v0["app-installs"]({ installId }).delete();
  } catch (error) {
    logWarning("App sign-out report failed:", error);
  }
}

/** Unknown values are undefined, so that the request leaves them out. */
async function describeInstall() {
  const application = applicationModule();
  const device = deviceModule();
  const updates = updatesModule();
  return {
    platform: "android",
    appVersion: application?.nativeApplicationVersion ?? undefined,
    buildNumber: application?.nativeBuildVersion ?? undefined,
    runtimeVersion: updates?.runtimeVersion ?? undefined,
    otaUpdateId: updates?.updateId ?? undefined,
    otaCreatedAt: updates?.isEmbeddedLaunch ? undefined : updates?.createdAt?.toISOString(),
    osVersion: device?.osVersion ?? undefined,
    deviceBrand: device?.brand ?? undefined,
    deviceModel: device?.modelName ?? undefined,
    deviceName: device?.deviceName ?? undefined,
    pushPermission: (await getPushPermissionStatus()) ?? undefined,
  };
}

/**
 * Sends the report as soon as a user is signed in, and again when the app returns to the foreground, at most every six
 * hours.
 */
export function useAppInstallReport() {
  const { isAuthenticated, loading, user } = useAuth();
  const userId = !loading && isAuthenticated ? user?.id : undefined;
  useEffect(() => {
    if (userId === undefined) return;
    let last = Date.now();
    void reportAppInstall();
    return onForeground(() => {
      if (Date.now() - last < REPORT_PAUSE_MS) return;
      last = Date.now();
      void reportAppInstall();
    });
  }, [userId]);
}
