/*
 * Wraps the server's authentication and onboarding endpoints for the sign-in screens. Most methods
 * hand their request to unwrapApiResponse, which either returns the reply as an envelope or throws
 * an error whose message is ready to show. A returned envelope can still be a rejection, so
 * callers must look at `success` before using `payload`. Registering a shop goes through readReply
 * instead, and loading categories unwraps the envelope itself, so those two give their result
 * directly or throw.
 */
import type { BusinessCategory } from "@/domain/sandbox/trades";
import { asRecord, sanitizeUserFacingMessage } from "../errors";
import { type ApiResult, api, withToken } from "../http/api";
import { failureOf, readReply } from "../http/reply";
import { record } from "../http/shape";
import type { BusinessMembership, BusinessSummary } from "./business-store";
import { humanizeOnboardingError } from "./onboarding-errors";

const CLIENT = "storeadmin";

/** An unprocessed reply: the screens check `success` and `message` themselves. */
export type Envelope<P> = { success: boolean; message?: string; payload?: P | null };

export type Challenge = { challengeId: string; mobile?: string; mobileMasked?: string };

export type RegisteredAdmin = { id: number; firstName: string; lastName: string; mobile?: string };

/**
 * Nearly everything is optional because the same shape answers a password sign-in, a mobile
 * sign-in and a verified code. An unfinished sign-in may carry only `status` and `challenge`, so
 * check `token` and `admin` before use.
 */
export type SignInPayload = {
  /** "AUTHENTICATED", "NOT_REGISTERED", or another text while the sign-in is incomplete. */
  status: string;
  challenge?: Challenge;
  token?: string;
  expiresAt?: number | string;
  onboardingCompleted?: boolean;
  admin?: Partial<RegisteredAdmin> & {
    businesses?: BusinessMembership[];
    businessId?: string;
    role?: string;
    currentBusiness?: BusinessSummary;
  };
  selectedBusiness?: { businessId?: string; role?: string };
};

export type Profile = RegisteredAdmin & {
  username?: string;
  hasPassword: boolean;
  mustChangePassword: boolean;
  businesses: BusinessMembership[];
  currentBusiness?: BusinessSummary | null;
  role?: string;
};

export type RegisteredShop = {
  business: Pick<BusinessSummary, "id" | "name" | "slug" | "active">;
  selectedBusiness?: { role?: string };
  sandbox: { sandbox: BusinessSummary; liveBusiness: BusinessSummary } | null;
  /** The host of the shop's site. */
  storeDomain?: string | null;
};

type OwnerFields = {
  username: string;
  password: string;
  mobile: string;
  email?: string;
  firstName?: string;
  lastName?: string;
};
type ProfileFields = { firstName: string; lastName: string; username?: string; password?: string };
type TradeFields = { tradeKey?: string; storeCategory?: string };

const { auth, onboarding } = api.v0;

/** Requests for signing in, signing up and registering a shop. Their errors have a message for the user. */
export const onboardingService = {
  login: (credentials: { username: string; password: string }) =>
    unwrapApiResponse<SignInPayload>(auth.login.post({ ...credentials, client: CLIENT }), "ورود انجام نشد"),

  loginWithMobile: ({ mobile }: { mobile: string }) =>
    unwrapApiResponse<SignInPayload>(
      auth["mobile-login"].post({ mobile, client: CLIENT, allowSignup: true }),
      "ارسال کد موبایل انجام نشد",
    ),

  registerOwner: (fields: OwnerFields) =>
    unwrapApiResponse<{ challenge?: Challenge }>(
      auth["register-owner"].post({ ...fields, client: CLIENT }),
      "ایجاد حساب انجام نشد",
    ),

  verifyChallenge: (answer: { challengeId: string; code: string }) =>
    unwrapApiResponse<SignInPayload>(auth["verify-challenge"].post(answer), "کد تایید بررسی نشد"),

  resendChallenge: (challengeId: string) =>
    unwrapApiResponse<{ challenge?: Challenge }>(
      auth["resend-challenge"].post({ challengeId }),
      "کد تایید ارسال نشد",
    ),

  register: (token: string, fields: ProfileFields) =>
    unwrapApiResponse<{ admin: RegisteredAdmin }>(
      onboarding.register.post(fields, withToken(token)),
      "ثبت اطلاعات انجام نشد",
    ),

  getProfile: (token: string) =>
    unwrapApiResponse<Profile>(auth.profile.get(withToken(token)), "دریافت اطلاعات کاربری انجام نشد"),

  // Unlike its neighbours, returns the bare list. A rejection that arrived with status 200 passes
  // unwrapApiResponse, so it is turned into an error here. An empty array is truthy and counts as
  // a valid reply.
  listBusinessCategories: async (token: string): Promise<BusinessCategory[]> => {
    const fallback = "دریافت دسته‌ها انجام نشد";
    const reply = await unwrapApiResponse<BusinessCategory[]>(
      onboarding["business-categories"].get(withToken(token)),
      fallback,
    );
    if (!reply.success || !reply.payload) throw new Error(reply.message || fallback);
    return reply.payload;
  },

  registerShop: async (
    token: string,
    businessNameFa: string,
    businessNameEn: string,
    trade?: TradeFields,
    description = "",
  ) => {
    // Spreading an undefined `trade` adds no fields. A description of only spaces trims to an
    // empty string and becomes undefined, which JSON leaves out of the body.
    const result = await onboarding["shop-register"].post(
      { businessNameFa, businessNameEn, ...trade, description: description.trim() || undefined },
      withToken(token),
    );
    return readReply(result, "ثبت فروشگاه انجام نشد", record<RegisteredShop>());
  },

  checkSubdomainAvailability: (subdomain: string) =>
    unwrapApiResponse<{ subdomain: string; available: boolean; reserved: boolean }>(
      onboarding["check-subdomain"].get({ query: { subdomain } }),
      "بررسی زیردامنه انجام نشد",
    ),
};

/**
 * Returns the reply, even a rejection if it has status 200 or a new code challenge, because the screens handle those.
 * Throws for all other failures.
 */
async function unwrapApiResponse<P>(
  request: Promise<ApiResult<unknown>>,
  fallback: string,
): Promise<Envelope<P>> {
  const { data, error, status } = await request;
  // A refusal that carries a challenge is not thrown, because the user can go on with the new
  // code. For example, status 409 with `payload.challenge.challengeId` "new" skips this block and
  // is returned below with `success` false.
  if (error && !asRecord(asRecord(error.value)?.payload)?.challenge) {
    const failure = failureOf(error.value, status, fallback);
    // The humanizing step comes first because it recognizes username errors by the server's raw
    // text. The fallback covers the case where sanitizing leaves no message. Only the message is
    // replaced; the rest of the failure stays as failureOf built it.
    failure.message = sanitizeUserFacingMessage(humanizeOnboardingError(error.value, fallback)) ?? fallback;
    throw failure;
  }
  const reply = error ? error.value : data;
  if (!asRecord(reply)) throw new Error(fallback);
  // The cast checks nothing beyond the reply being a record. `P` is the caller's claim about the
  // payload, so fields the server might omit should be optional in it.
  return reply as Envelope<P>;
}
