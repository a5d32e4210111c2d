/*
 * Turns a successful sign-in reply into a stored session and the next screen. The token is stored
 * first, then the business store is refilled, and only a complete user is passed to `login`. After
 * that a business is taken from the server's session, or selected if the list offers just one, or
 * left for the user to choose. The order matters, because the later steps read the list filled
 * earlier.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { businessesForPicker } from "@/domain/sandbox/businesses";
import { type AuthUser, assertSignedIn, USER_DATA_KEY } from "./auth-store";
import { type BusinessSummary, useBusinessStore } from "./business-store";
import type { SignInPayload } from "./onboarding-service";
import { storeAuthSession } from "./token-storage";

const DEFAULT_SESSION_MS = 30 * 24 * 60 * 60 * 1000;

type SignInOutcome = "home" | "register" | "select-business";

const ROUTES = {
  home: "/",
  register: "/onboarding/register",
  "select-business": "/onboarding/select-business",
} as const;

export function getOnboardingRoute(outcome: SignInOutcome) {
  return ROUTES[outcome];
}

/** Stores the confirmed session, selects a business unless the user has to choose, and returns where to go next. */
export async function applyAuthenticatedOnboardingPayload({
  payload,
  login,
}: {
  payload: SignInPayload;
  login: (token: string, expiresAt: number, user: AuthUser) => Promise<void>;
}): Promise<SignInOutcome> {
  const { token, admin } = payload;
  if (!token) throw new Error("توکن ورود دریافت نشد");
  const expiresAt = getAuthExpiresAtMs(payload.expiresAt);

  // Remove the previous user's data first. If the app restarted with that data and the new token, it would show the
  // wrong name.
  await AsyncStorage.removeItem(USER_DATA_KEY);
  await storeAuthSession(token, expiresAt);

  const store = useBusinessStore.getState;
  store().clearBusinessState();
  // A list in the reply saves a request. Without one, the list is loaded only after finished
  // onboarding, since a new user goes on to register anyway.
  if (Array.isArray(admin?.businesses)) store().setBusinesses(admin.businesses);
  else if (payload.onboardingCompleted === true) await store().loadBusinesses(token);

  // Finished onboarding is not enough: without an id and both names the user is sent to register,
  // with the token already stored.
  const user = payload.onboardingCompleted === true ? toAuthUser(admin) : null;
  if (!user) return "register";
  await login(token, expiresAt, user);
  assertSignedIn(token);

  const selected = findSelectedBusiness(payload);
  if (selected) {
    store().setCurrentBusiness(selected, payload.selectedBusiness?.role ?? admin?.role ?? null);
    return "home";
  }
  const [only, ...others] = businessesForPicker(store().businesses);
  // The server must accept the selection before the business becomes current here. With two
  // entries, or after a refusal, the user chooses.
  if (only && others.length === 0 && (await store().selectBusiness(only.businessId, token))) {
    // Prefers the role that the selection put in the store; the membership's own role is the
    // fallback.
    store().setCurrentBusiness(only.business, store().currentRole ?? only.role);
    return "home";
  }
  store().setCurrentBusiness(null, null);
  return "select-business";
}

export function getAuthExpiresAtMs(value: unknown): number {
  // A number is returned unchanged, as milliseconds since the epoch. Strings and dates are parsed,
  // and anything unreadable gives 30 days from now.
  if (typeof value === "number") return value;
  const time = value instanceof Date || typeof value === "string" ? new Date(value).getTime() : Number.NaN;
  return Number.isNaN(time) ? Date.now() + DEFAULT_SESSION_MS : time;
}

function toAuthUser(admin: SignInPayload["admin"]): AuthUser | null {
  if (!admin?.id || !admin.firstName || !admin.lastName) return null;
  const { id, firstName, lastName, mobile } = admin;
  return { id, firstName, lastName, mobile, role: "ADMIN" };
}

/** Returns the business that is already selected in the server's session. */
function findSelectedBusiness({ selectedBusiness, admin }: SignInPayload): BusinessSummary | null {
  const businessId = selectedBusiness?.businessId ?? admin?.businessId;
  if (!businessId) return null;
  // The full record in the reply is used only if its id matches. Otherwise the membership list is
  // searched, and null means that no known business is selected.
  if (admin?.currentBusiness?.id === businessId) return admin.currentBusiness;
  return useBusinessStore.getState().getBusinessById(businessId)?.business ?? null;
}
