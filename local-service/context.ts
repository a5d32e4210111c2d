/*
 * Identifies the caller of each request and decides whether it may go on. `gate` fills `c.var` in
 * stages: the shop, then session and person, then membership, business and permissions, stopping
 * early for paths that need less. The middleware made by `can` reads those permissions, so it
 * works only after `gate` has completed the last stage.
 */
import type { Context, Hono, MiddlewareHandler } from "hono";
import type { PermissionKey } from "@/domain/access/permissions";
import { resolveEffectivePermissions } from "@/domain/access/roles";
import { refuse } from "./reply";
import type { Business, Membership, Person } from "./sample/people";
import { liveSession, type Session, type Shop } from "./shop";

/**
 * The contents of `c.var`. Routes in `OPEN_TO_ALL` have only `shop`. The others in `WITHOUT_BUSINESS` may lack
 * `business`, `membership` and `permissions`, for example before the user has selected a business.
 */
export interface Variables {
  shop: Shop;
  session: Session;
  person: Person;
  business: Business;
  membership: Membership;
  permissions: ReadonlySet<string>;
}

export type App = Hono<{ Variables: Variables }>;
export type Ctx = Context<{ Variables: Variables }>;

/** Adds the routes of a feature. `gate` runs before all of them. */
export type Feature = (app: App, shop: Shop) => void;

/**
 * Entries are compared as prefixes, so a new route whose path begins with one of them is open too.
 */
const OPEN_TO_ALL = [
  "/v0/auth/login",
  "/v0/auth/mobile-login",
  "/v0/auth/register-owner",
  "/v0/auth/verify-challenge",
  "/v0/auth/resend-challenge",
  "/v0/auth/handoff/",
  "/v0/onboarding/check-subdomain",
  "/v0/files/",
];
const WITHOUT_BUSINESS = ["/v0/auth/", "/v0/onboarding/", "/v0/app-installs/", "/v0/notifications/devices"];

const isUnder = (path: string, places: string[]) => places.some((place) => path.startsWith(place));

export const membershipOf = (shop: Shop, personId: number, businessId: string | null) =>
  shop.memberships.find((one) => one.personId === personId && one.businessId === businessId);

export const permissionsOf = (membership: Membership): ReadonlySet<string> =>
  resolveEffectivePermissions({
    roleKey: membership.roleKey,
    revokedPermissions: membership.revokedPermissions,
  });

export const gate =
  (shop: Shop): MiddlewareHandler<{ Variables: Variables }> =>
  async (c, next) => {
    c.set("shop", shop);
    // The shop is set before this exit because open routes need it too; nothing else is filled in
    // for them.
    if (isUnder(c.req.path, OPEN_TO_ALL)) return next();

    const token = c.req.header("authorization")?.replace(/^Bearer /, "");
    if (!token) return refuse(c, 401, "UNAUTHORIZED", "لطفاً ابتدا وارد شوید");
    const session = liveSession(shop, token);
    const person = shop.people.find((one) => one.id === session?.personId);
    // Also covers a live session whose person is no longer in the shop.
    if (!session || !person) return refuse(c, 401, "INVALID_TOKEN", "نشست نامعتبر است. لطفاً مجدداً وارد شوید");
    c.set("session", session);
    c.set("person", person);

    const membership = membershipOf(shop, person.id, session.businessId);
    const business = shop.businesses.find((one) => one.id === session.businessId);
    if (!membership || !business) {
      // The session and person are set by now, but the three business variables are not, so
      // handlers under these paths must not rely on them.
      if (isUnder(c.req.path, WITHOUT_BUSINESS)) return next();
      return refuse(c, 403, "BUSINESS_SELECTION_REQUIRED", "کسب‌وکار انتخاب کنید");
    }
    c.set("membership", membership);
    c.set("business", business);
    // Worked out anew for each request, so a changed role or revoked permission applies from the
    // next one.
    c.set("permissions", permissionsOf(membership));
    // Paths that work without a business stay reachable without mobile access as well.
    if (!c.var.permissions.has("mobile.access") && !isUnder(c.req.path, WITHOUT_BUSINESS))
      return refuse(c, 403, "MOBILE_ACCESS_DENIED", "دسترسی شما به اپ موبایل فعال نیست");
    return next();
  };

/**
 * One matching key is enough, and calling it without keys gives false. The permissions must have
 * been set by `gate`.
 */
export const holds = (c: Ctx, ...keys: PermissionKey[]) => keys.some((key) => c.var.permissions.has(key));

export const refusePermission = (c: Ctx) => refuse(c, 403, "PERMISSION_DENIED", "به این بخش دسترسی ندارید");

/** Returns a middleware that rejects the request unless the user has at least one of the permissions. */
export const can =
  (...keys: PermissionKey[]): MiddlewareHandler<{ Variables: Variables }> =>
  async (c, next) =>
    holds(c, ...keys) ? next() : refusePermission(c);
