/*
 * Defines the sample users and shops and who may work where. A membership joins a person to a
 * business by their ids and carries the role. The exported functions build new objects on each
 * call, so a caller can change what it gets without altering the next caller's data.
 */
import type { StandardRoleKey } from "@/domain/access/roles";

/**
 * A person without a username has no password either, like the invited user, whose name is also
 * still blank.
 */
export interface Person {
  id: number;
  firstName: string;
  lastName: string;
  mobile: string;
  username: string | null;
  password: string | null;
  email?: string;
  mustChangePassword: boolean;
}

export interface Business {
  id: string;
  name: string;
  slug: string;
  active: boolean;
  logoUrl: string | null;
  faviconUrl: string | null;
  description: string;
  keywords: string;
  createdAt: string;
  updatedAt: string;
  planExpiresAt: string | null;
  sandboxOfId?: string;
  /** The initial sample records: the usual ones, the same with many more products and studio runs, or none. */
  filled: "sample" | "many" | "empty";
  /** "setup" until the shop has been set up and published. */
  access: "active" | "setup";
}

/**
 * One person can have several memberships, each with its own role. `revokedPermissions` lists what
 * is taken away from the role in this business only.
 */
export interface Membership {
  businessId: string;
  personId: number;
  role: "OWNER" | "SUPER_ADMIN" | "STAFF";
  roleKey: StandardRoleKey;
  revokedPermissions?: string[];
  createdAt: string;
}

export const MAIN_SHOP = "naroon";
export const SECOND_SHOP = "yas";
export const SECOND_SHOP_SANDBOX = "yas-practice";

/**
 * `username && ...` passes on null, so only users with a username get the shared sample password.
 */
const person = (
  id: number,
  firstName: string,
  lastName: string,
  mobile: string,
  username: string | null,
): Person => ({
  id,
  firstName,
  lastName,
  mobile,
  username,
  password: username && "parmel1404",
  mustChangePassword: false,
});

/** The sample users, by the names that tests use for them. */
export const SAMPLE_USERS = {
  owner: person(1, "نرگس", "کاظمی", "09121110001", "owner"),
  manager: person(2, "کاوه", "رستگار", "09121110002", "manager"),
  cashier: person(3, "مینا", "صادقی", "09121110003", "cashier"),
  warehouse: person(4, "یوسف", "بهرامی", "09121110004", "anbar"),
  newcomer: person(5, "پریسا", "نیک‌پور", "09121110005", "parisa"),
  invited: person(6, "", "", "09121110006", null),
  webOnly: person(7, "سامان", "فرهمند", "09121110007", "saman"),
};

export type SampleUser = keyof typeof SAMPLE_USERS;

/**
 * Copies each user, because `SAMPLE_USERS` is shared and must keep its initial values.
 */
export const samplePeople = () => Object.values(SAMPLE_USERS).map((user) => ({ ...user }));

/**
 * Returns an active, published shop without any records. Callers that want sample records override
 * `filled` after spreading the result.
 */
export const newBusiness = (id: string, name: string, slug: string, description = ""): Business => ({
  id,
  name,
  slug,
  active: true,
  logoUrl: null,
  faviconUrl: null,
  description,
  keywords: "",
  createdAt: "2024-04-06T07:30:00.000Z",
  updatedAt: "2025-11-02T09:12:00.000Z",
  planExpiresAt: null,
  filled: "empty",
  access: "active",
});

/**
 * The second shop stays empty, while its sandbox has sample records and points back to it through
 * `sandboxOfId`.
 */
export const sampleBusinesses = (): Business[] => [
  {
    ...newBusiness(
      MAIN_SHOP,
      "خانه و خوراک نارون",
      "naroon",
      "لوازم خانه و خوراکی‌های محلی، خیابان پیروزی تهران",
    ),
    filled: "sample",
  },
  newBusiness(SECOND_SHOP, "گل‌فروشی یاس", "yas"),
  {
    ...newBusiness(SECOND_SHOP_SANDBOX, "گل‌فروشی یاس · تمرین", "yas-practice"),
    sandboxOfId: SECOND_SHOP,
    filled: "sample",
  },
];

/**
 * Derives `role` from `roleKey`, so the two can't disagree: "owner" gives `OWNER`, any other key
 * gives `STAFF`.
 */
const membership = (
  businessId: string,
  user: SampleUser,
  roleKey: StandardRoleKey,
  revokedPermissions?: string[],
): Membership => ({
  businessId,
  personId: SAMPLE_USERS[user].id,
  role: roleKey === "owner" ? "OWNER" : "STAFF",
  roleKey,
  revokedPermissions,
  createdAt: "2024-04-06T07:30:00.000Z",
});

/**
 * The owner belongs to all three shops, the others only to the main one. `newcomer` is left out
 * and so starts without a shop. `webOnly` is a viewer who lacks the `mobile.access` permission.
 */
export const sampleMemberships = (): Membership[] => [
  membership(MAIN_SHOP, "owner", "owner"),
  membership(SECOND_SHOP, "owner", "owner"),
  membership(SECOND_SHOP_SANDBOX, "owner", "owner"),
  membership(MAIN_SHOP, "manager", "manager"),
  membership(MAIN_SHOP, "cashier", "cashier"),
  membership(MAIN_SHOP, "warehouse", "warehouse"),
  membership(MAIN_SHOP, "invited", "cashier"),
  membership(MAIN_SHOP, "webOnly", "viewer", ["mobile.access"]),
];
