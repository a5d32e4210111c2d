import { useSetupModeStore } from "@/core/access/setup-mode-store";
import { isRefused } from "@/core/http/reply";
import { logError } from "@/core/log";
import { replaceWithLanding } from "@/core/navigation/landing";
import { currentPathname, isOnOnboardingRoute } from "@/core/navigation/pathname";
import { isAuthenticatedNow } from "@/core/session/auth-store";
import { type BusinessSummary, useBusinessStore } from "@/core/session/business-store";
import { currentBusiness } from "@/core/session/current-business";
import { shopStartSession } from "@/core/session/shop-start-session";
import { adoptSessionBusiness } from "@/core/session/switch-business";
import { within } from "@/core/within";
import { enterableSandboxOf, isSandboxBusiness, liveBusinessIdOf } from "@/domain/sandbox/businesses";
import { type EnterResult, isShopStartPrePublish, type ShopStartState, sessionBusinessIdOf } from "./records";
import { shopStartApi } from "./shop-start-api";

export const HOME_ROUTE = "/(tabs)/dashboard";
export const CAPTURE_ROUTE = "/capture";

const ATTEMPT_PAUSES_MS = [1000, 2000, 4000, 8000];
const STATE_LIMIT_MS = 4000;
const CHECK_LIMIT_MS = 8000;
const CHECK_PAUSE_MS = 30000;

class LandingTimeout extends Error {
  override name = "LandingTimeout";
}

const retryListeners = new Set<() => void>();
let decision: Promise<string> | null = null;
let entering: Promise<EnterResult> | null = null;
let followsInFlight = 0;
let lastCheckAt = Number.NEGATIVE_INFINITY;

/** Calls `listener` after each failed attempt of `decideLanding`, before the pause. Returns an unsubscribe function. */
export function onLandingRetry(listener: () => void): () => void {
  retryListeners.add(listener);
  return () => {
    retryListeners.delete(listener);
  };
}

/**
 * Returns the landing route: home or, at most once per shop and app start, the prompt to photograph the shelves. May
 * switch the business first, for example to the practice copy of a shop that is being set up.
 */
export function decideLanding(): Promise<string> {
  decision ??= decide().finally(() => {
    decision = null;
  });
  return decision;
}

async function decide(): Promise<string> {
  for (let attempts = 0; ; attempts += 1) {
    const route = await attempt();
    if (route) return route;
    for (const listener of retryListeners) listener();
    const pause = ATTEMPT_PAUSES_MS[Math.min(attempts, ATTEMPT_PAUSES_MS.length - 1)];
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
}

function setupStatusOf(business: BusinessSummary) {
  return useSetupModeStore.getState().statusByBusiness[liveBusinessIdOf(business) ?? business.id];
}

/** Home, if that is certain without asking the server; else null. */
export function knownLanding(): string | null {
  const business = currentBusiness();
  if (!business || !isAuthenticatedNow()) return HOME_ROUTE;
  const status = setupStatusOf(business);
  return status && status !== "setup" ? HOME_ROUTE : null;
}

async function attempt(): Promise<string | null> {
  const business = currentBusiness();
  if (!business || knownLanding()) return HOME_ROUTE;
  const isLive = !isSandboxBusiness(business);
  const status = setupStatusOf(business);

  // If a shop in setup has a practice copy to enter, a temporary failure must not lead to the home screen: null means
  // retry.
  const firm = isLive && status === "setup" && enterableSandboxOf(business) !== null;
  const giveUp = firm ? null : HOME_ROUTE;

  let state: ShopStartState;
  try {
    state = await readStateWithin(STATE_LIMIT_MS, shopStartApi.state);
  } catch (error) {
    if (!isRefused(error)) return giveUp;
    if (isLive) shopStartSession.settleLive(business.id);
    return HOME_ROUTE;
  }
  if (!(await followSession(sessionBusinessIdOf(state), state))) return giveUp;

  if (isShopStartPrePublish(state) && !state.inSandbox && state.sandbox) {
    try {
      const entered = await enterOnce();
      state = entered.state;
      if (!(await followSession(entered.businessId, state))) return null;
    } catch (error) {
      if (!isRefused(error)) return null;
      shopStartSession.settleLive(state.live.id);
      return HOME_ROUTE;
    }
  }

  const landed = currentBusiness();
  if (landed && !isSandboxBusiness(landed)) {
    shopStartSession.settleLive(landed.id);
    if (!isShopStartPrePublish(state) && status === "setup")
      void useSetupModeStore.getState().refresh(landed.id);
  }
  if (state.capturePrompt && state.canBringProducts && !shopStartSession.capturePromptShown(state.live.id)) {
    shopStartSession.markCapturePromptShown(state.live.id);
    return CAPTURE_ROUTE;
  }
  return HOME_ROUTE;
}

function readStateWithin(
  limitMs: number,
  read: (signal: AbortSignal) => Promise<ShopStartState>,
): Promise<ShopStartState> {
  const abort = new AbortController();
  return within(limitMs, read(abort.signal), () => {
    abort.abort();
    throw new LandingTimeout("The shop's state did not arrive in time");
  });
}

/** Switches the app to the business that is selected in the server's session. Returns false if that fails. */
async function followSession(businessId: string, state: ShopStartState): Promise<boolean> {
  const { currentBusinessId } = useBusinessStore.getState();
  if (businessId === currentBusinessId) {
    shopStartSession.markSure();
    return true;
  }
  shopStartSession.markUnsure(currentBusinessId);
  followsInFlight += 1;
  try {
    return await adoptSessionBusiness(businessId, businessFromState(state, businessId));
  } catch (error) {
    logError("The session's business could not be followed:", error);
    return false;
  } finally {
    followsInFlight -= 1;
  }
}

function enterOnce(): Promise<EnterResult> {
  if (entering) return entering;
  shopStartSession.markUnsure(useBusinessStore.getState().currentBusinessId);
  entering = shopStartApi
    .enter()
    .catch((error) => {
      if (isRefused(error)) shopStartSession.markSure();
      throw error;
    })
    .finally(() => {
      entering = null;
    });
  return entering;
}

export function businessFromState(state: ShopStartState, businessId: string): BusinessSummary | null {
  const { live, sandbox } = state;
  if (sandbox?.id === businessId) {
    const { id, name, slug } = sandbox;
    const sandboxOf = { id: live.id, name: live.name, slug: live.slug };
    return { id, name, slug, active: true, sandboxOfId: live.id, sandboxOf };
  }
  if (live.id !== businessId) return null;
  const currentSandbox = sandbox && { id: sandbox.id, name: sandbox.name, slug: sandbox.slug, active: true };
  return { id: live.id, name: live.name, slug: live.slug, active: true, currentSandbox };
}

/** Loads the shop's setup state. If the server's session is in another business, the app switches to that business. */
export async function readShopStartState(signal?: AbortSignal): Promise<ShopStartState> {
  const askedFor = useBusinessStore.getState().currentBusinessId;
  const state = await shopStartApi.state(signal);
  noticeSession(state, askedFor);
  return state;
}

const isFollowing = () => decision !== null || followsInFlight > 0 || shopStartSession.isPublishFollowing();

function noticeSession(state: ShopStartState, askedFor: string | null) {
  if (isFollowing()) return;
  const { currentBusinessId } = useBusinessStore.getState();
  const sessionBusinessId = sessionBusinessIdOf(state);
  if (!currentBusinessId || currentBusinessId !== askedFor || sessionBusinessId === currentBusinessId) return;
  void followSession(sessionBusinessId, state).then((followed) => followed && replaceWithLanding());
}

/**
 * Called when the app returns to the foreground. If the user has left the practice copy elsewhere, for example in the
 * web panel, the app leaves it too.
 */
export async function checkSessionBusiness(): Promise<void> {
  const business = currentBusiness();
  if (!business || !isSandboxBusiness(business) || !isAuthenticatedNow() || isFollowing()) return;
  if (currentPathname() === "/" || isOnOnboardingRoute()) return;
  if (Date.now() - lastCheckAt < CHECK_PAUSE_MS) return;
  lastCheckAt = Date.now();
  await readStateWithin(CHECK_LIMIT_MS, readShopStartState).catch(() => {});
}
