import { useAccessStore } from "@/core/access/access-store";
import { useSetupModeStore } from "@/core/access/setup-mode-store";
import { assertSignedIn, currentAdminId, useAuthStore } from "@/core/session/auth-store";
import { type BusinessSummary, useBusinessStore } from "@/core/session/business-store";
import { currentBusiness } from "@/core/session/current-business";
import { forgetDeviceOnServer } from "@/core/session/device-farewell";
import { onboardingService } from "@/core/session/onboarding-service";
import { shopStartSession } from "@/core/session/shop-start-session";
import { getAuthExpiresAtMs } from "@/core/session/sign-in-outcome";
import { switchToBusiness } from "@/core/session/switch-business";
import { within } from "@/core/within";
import { liveBusinessIdOf } from "@/domain/sandbox/businesses";
import type { HandoffExchange } from "../records";
import { shopStartApi } from "../shop-start-api";

export const HANDOFF_CAMERA_ROUTE = "/capture/camera";
const CLAIM_LIMIT_MS = 4000;

/** The screen that opens after the hand-off: the shelf camera, unless the panel's link asks for the home screen. */
export type HandoffThen = "camera" | "home";
export type HandoffRoute = typeof HANDOFF_CAMERA_ROUTE | "/" | "/onboarding/select-business";

type Options = {
  landing: HandoffThen;
  /** Throws if the user has cancelled the hand-off: the session must not change after that. */
  assertWanted: () => void;
};

/** Signs in with a session that the web panel has handed over. */
export async function adoptHandoffSession(
  { token, expiresAt, businessId }: HandoffExchange,
  { landing, assertWanted }: Options,
): Promise<HandoffRoute> {
  const { success, payload: profile } = await onboardingService.getProfile(token);
  if (!success || !profile?.id) throw new Error("The profile of the handed-over session cannot be read");
  assertWanted();

  const userId = Number(profile.id);
  const before = currentAdminId();
  const isOtherUser = before !== null && before !== userId;
  if (isOtherUser) {
    await forgetDeviceOnServer();
    assertWanted();
  }
  const { firstName, lastName, mobile, businesses, currentBusiness: selected } = profile;
  await useAuthStore.getState().login(token, getAuthExpiresAtMs(expiresAt), {
    id: userId,
    firstName: firstName || "",
    lastName: lastName || "",
    mobile,
    role: "ADMIN",
  });
  assertSignedIn(token);

  const store = useBusinessStore.getState;
  // Clear the old user's business only now, shortly before the new one is set, because a screen that renders without a
  // business would ask the user to choose one.
  if (isOtherUser) store().clearBusinessState();
  if (Array.isArray(businesses)) store().setBusinesses(businesses);
  else await store().loadBusinesses(token);
  const membership = store().getBusinessById(businessId);
  const business = membership?.business ?? (selected?.id === businessId ? selected : null);
  if (!business) {
    store().clearCurrentBusiness();
    return "/onboarding/select-business";
  }
  const selectedRole = (selected as { role?: string } | null | undefined)?.role;
  store().setCurrentBusiness(business, membership?.role ?? selectedRole ?? profile.role ?? null);
  shopStartSession.markSure();
  await refreshRights(businessId);
  return finish(business, landing);
}

/** Only switches the business, because the code belongs to the signed-in user. Returns null if the switch fails. */
export async function enterHandoffBusiness(
  businessId: string,
  code: string,
  { landing, assertWanted }: Options,
): Promise<HandoffRoute | null> {
  assertWanted();
  if (!(await switchToBusiness(businessId).catch(() => false))) return null;
  const business = currentBusiness();
  if (!business) return null;
  await claim(code);
  await refreshRights(businessId);
  return finish(business, landing);
}

/** Tells the web panel that the phone is connected. The hand-off continues even if this fails or takes too long. */
const claim = (code: string) =>
  within<unknown>(CLAIM_LIMIT_MS, shopStartApi.claimHandoff(code), () => {}).catch(() => {});

const refreshRights = (businessId: string) =>
  Promise.all([
    useAccessStore.getState().refresh(businessId),
    useSetupModeStore.getState().refresh(businessId),
  ]);

function finish(business: BusinessSummary, landing: HandoffThen): HandoffRoute {
  // The panel's link has already decided whether the user takes photos now, so do not prompt for them again.
  shopStartSession.markCapturePromptShown(liveBusinessIdOf(business) ?? business.id);
  return landing === "home" ? "/" : HANDOFF_CAMERA_ROUTE;
}
