/*
 * Keeps the app up to date in two ways: it downloads over-the-air updates, and it asks the server
 * whether the installed native build is outdated or blocked. `useOtaUpdates` drives both. On mount
 * it shows the status from the cached reply and asks for a new one, and each return to the
 * foreground may start a sweep that downloads an update and asks again. Keys in storage remember
 * the last reply, the last update seen and the build already registered. Background failures are
 * logged and not thrown, while `forceFetchLatestOtaUpdate` lets them reach its caller.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import Constants, { ExecutionEnvironment } from "expo-constants";
import { useEffect, useState } from "react";
import { Platform } from "react-native";
import { APP_VERSION } from "../app-version";
import { asRecord } from "../errors";
import { api } from "../http/api";
import { readReply } from "../http/reply";
import { anything } from "../http/shape";
import { onForeground } from "../on-foreground";
import { useAuth } from "../session/auth-store";
import { readJson, writeJson } from "../storage";
import { track } from "./analytics";
import { type BinaryStatus, EMPTY_BINARY_STATUS, isCriticalUpdate, statusFromPayload } from "./binary-status";
import { applicationModule, updatesModule } from "./native-modules";

const LATEST_BINARY_KEY = "ota-latest-binary-cache";
const REGISTERED_BUILD_KEY = "ota-registered-native-build";
const LAST_SEEN_UPDATE_KEY = "ota-last-seen-update-id";
const EMBEDDED = "embedded";
const SWEEP_PAUSE_MS = 30 * 60_000;

/** Expo Go and development builds get no over-the-air updates, because developers update the app there by hand. */
function isOtaEligibleEnvironment(): boolean {
  // Both conditions must hold. A config without `appVariant` counts as eligible.
  return (
    Constants.executionEnvironment !== ExecutionEnvironment.StoreClient &&
    Constants.expoConfig?.extra?.appVariant !== "development"
  );
}

/** The service only knows Android's build numbers. Compared with them, an iPhone's build could count as outdated. */
const hasBuildStatus = () => isOtaEligibleEnvironment() && Platform.OS !== "ios";

export function getOtaChannel(): string {
  // The running update service knows its channel best. The configured request header is the second
  // choice, and "production" applies if neither gives a name.
  const configured = asRecord(Constants.expoConfig?.updates?.requestHeaders)?.["expo-channel-name"];
  return updatesModule()?.channel || (typeof configured === "string" && configured) || "production";
}

export async function getCachedBinaryStatus(): Promise<BinaryStatus> {
  if (!hasBuildStatus()) return EMPTY_BINARY_STATUS;
  // The cache holds the server's reply, not the status made from it, so each read compares it with
  // the build installed now. A stored minimum of 41 blocks build 40, but no longer blocks the app
  // once build 41 is installed. A failed read counts as no reply.
  return statusOf(await readJson(LATEST_BINARY_KEY).catch(() => null));
}

/** Asks the server which builds are current. If that fails, returns the status from its last reply. */
export async function refreshBinaryStatus(): Promise<BinaryStatus> {
  if (!hasBuildStatus()) return EMPTY_BINARY_STATUS;
  try {
    const query = { platform: "android", channel: getOtaChannel() };
    const result = await api.v0.updates["latest-binary"].get({ query });
    const { payload } = readReply(result, "No answer about the latest build", anything);
    // Stored before the status is returned, so that the next start and a later failed request can
    // fall back on this reply.
    await writeJson(LATEST_BINARY_KEY, payload ?? null);
    return statusOf(payload);
  } catch (error) {
    console.debug("OTA latest-binary check failed:", errorClass(error));
    return getCachedBinaryStatus();
  }
}

function statusOf(payload: unknown): BinaryStatus {
  return statusFromPayload(payload, applicationModule()?.nativeBuildVersion);
}

/**
 * Starts at the time the module loads, so the first sweep comes half an hour later at the
 * earliest. The hook asks for the binary status on mount without a sweep.
 */
let lastSweep = Date.now();
let sweeping = false;

/** Call when the app returns to the foreground. Looks for updates at most every half hour, else returns null. */
export async function maybeRunForegroundOtaSweep(): Promise<BinaryStatus | null> {
  // After a sweep at 10:00, a return at 10:20 gives null and one at 10:30 sweeps again. Null means
  // "nothing new", and the hook then keeps the status it has.
  if (!isOtaEligibleEnvironment() || sweeping || Date.now() - lastSweep < SWEEP_PAUSE_MS) return null;
  sweeping = true;
  // Set before the work starts, so a failed sweep also uses up its half hour and a phone without a
  // connection does not retry at each return.
  lastSweep = Date.now();
  try {
    // Handles its own failures, so the question about the native build follows even if the update
    // service cannot be reached.
    await checkAndFetchUpdate();
    return await refreshBinaryStatus();
  } finally {
    sweeping = false;
  }
}

async function checkAndFetchUpdate(): Promise<void> {
  const updates = updatesModule();
  if (!updates?.isEnabled) return;
  try {
    if (!(await updates.checkForUpdateAsync()).isAvailable) return;
    const fetched = await updates.fetchUpdateAsync();
    // Only an update that was not on the phone before counts as downloaded. It does not run yet:
    // that takes a restart.
    if (fetched.isNew) track("ota_update_downloaded", { update_id: fetched.manifest?.id ?? null });
  } catch (error) {
    track("ota_check_failed", { error_class: errorClass(error) });
    console.debug("OTA check failed:", errorClass(error));
  }
}

/** Reports the first start with a new update, but not the app's very first start, which has nothing to compare with. */
export async function trackAppliedUpdateOnColdStart(): Promise<void> {
  const updates = updatesModule();
  if (!isOtaEligibleEnvironment() || !updates?.isEnabled) return;
  try {
    // The bundle shipped inside the app counts as "embedded", as does a launch without an update
    // id, so there is always a value to compare.
    const current = (!updates.isEmbeddedLaunch && updates.updateId) || EMBEDDED;
    const lastSeen = await AsyncStorage.getItem(LAST_SEEN_UPDATE_KEY);
    if (lastSeen === current) return;
    // Stored before the event is sent, so the same update is not reported again at the next start.
    await AsyncStorage.setItem(LAST_SEEN_UPDATE_KEY, current);
    // With nothing stored, the first start only records its value. From "embedded" to "u1" sends
    // an event, while the way back from "u1" to "embedded" only changes the record.
    if (lastSeen && current !== EMBEDDED) track("ota_update_applied", { update_id: current });
  } catch (error) {
    console.debug("OTA applied-update tracking failed:", errorClass(error));
  }
}

/** Registers each installed build with the server once. */
export async function registerNativeBuildOnce(): Promise<void> {
  const runtimeVersion = updatesModule()?.runtimeVersion;
  const buildNumber = applicationModule()?.nativeBuildVersion;
  const appVersion = applicationModule()?.nativeApplicationVersion || APP_VERSION;
  if (!isOtaEligibleEnvironment() || !runtimeVersion || !buildNumber || !appVersion) return;
  try {
    const channel = getOtaChannel();
    // All parts that make a build distinct to the server go into one text. A new channel, runtime
    // version or build number changes it and leads to a new registration.
    const build = `android:${channel}:${runtimeVersion}:${buildNumber}`;
    if ((await AsyncStorage.getItem(REGISTERED_BUILD_KEY)) === build) return;
    const result = await api.v0.updates["native-builds"].post({
      platform: "android",
      runtimeVersion,
      appVersion,
      buildNumber,
      channel,
    });
    readReply(result, "The service did not take the build", anything);
    // Written only after the reply was accepted. A failed registration leaves the old value, so
    // the next call tries again.
    await AsyncStorage.setItem(REGISTERED_BUILD_KEY, build);
  } catch (error) {
    console.debug("OTA native-build registration failed:", errorClass(error));
  }
}

/**
 * If the reload fails, the app goes on with the version that is running, and the caller is not
 * told.
 */
export async function restartToApplyUpdate(): Promise<void> {
  try {
    await updatesModule()?.reloadAsync();
  } catch (error) {
    console.debug("OTA reload failed:", errorClass(error));
  }
}

/** For the button in the settings. Checks for an update now and downloads it. Throws if the update service fails. */
export async function forceFetchLatestOtaUpdate(): Promise<"unavailable" | "current" | "downloaded"> {
  const updates = updatesModule();
  if (!updates?.isEnabled) return "unavailable";
  if (!(await updates.checkForUpdateAsync()).isAvailable) return "current";
  // A fetch can end without anything new even though the check found an update, and that counts as
  // "current".
  return (await updates.fetchUpdateAsync()).isNew ? "downloaded" : "current";
}

export async function reloadIntoFetchedOtaUpdate(): Promise<void> {
  if (updatesModule()?.isEnabled) await restartToApplyUpdate();
}

/** Throws if `updatesModule()` is null, so check that before you mount a component that uses the hook. */
export function useOtaUpdates() {
  const { isAuthenticated } = useAuth();
  const [status, setStatus] = useState(EMPTY_BINARY_STATUS);

  useEffect(() => {
    if (!isOtaEligibleEnvironment()) return;
    let gone = false;
    // Ignores the null of a skipped sweep, and also replies that arrive after the component is
    // gone.
    const hold = (next: BinaryStatus | null) => {
      if (next && !gone) setStatus(next);
    };
    void trackAppliedUpdateOnColdStart();
    void getCachedBinaryStatus().then(hold);
    void refreshBinaryStatus().then(hold);
    const stopForeground = onForeground(() => void maybeRunForegroundOtaSweep().then(hold));
    return () => {
      gone = true;
      stopForeground();
    };
  }, []);

  // Runs again at each sign-in. The stored build text then stops a second request for the same
  // build.
  useEffect(() => {
    if (isAuthenticated) void registerNativeBuildOnce();
  }, [isAuthenticated]);

  return {
    criticalUpdatePending: useCriticalUpdatePending(),
    restartToApplyUpdate,
    binaryNudge: status.nudge,
    binaryBlocked: status.blocked,
  };
}

function useCriticalUpdatePending(): boolean {
  const updates = updatesModule();
  // Must stay ahead of `useUpdates`, which is a hook of the service itself. Whether the service
  // exists may not change between renders, or the order of hooks would break.
  if (!updates) throw new Error("This platform has no update service");
  const { isUpdatePending, downloadedUpdate } = updates.useUpdates();
  // An update that is still downloading does not count, because a restart could not apply it yet.
  return isUpdatePending && isCriticalUpdate(downloadedUpdate);
}

/**
 * Gives the kind of error without its message: a `TypeError` becomes "TypeError", and a thrown
 * text becomes "string".
 */
function errorClass(error: unknown): string {
  return error instanceof Error ? error.name || "Error" : typeof error;
}
