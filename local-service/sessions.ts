/*
 * Opens a session directly, without the sign-in requests, and derives from it the request headers
 * and the browser storage entries.
 */
import { membershipsOf } from "./auth";
import { MAIN_SHOP, SAMPLE_USERS, type SampleUser } from "./sample/people";
import { openSession, type Shop } from "./shop";

/**
 * Signs a user in and returns the session as the app would have stored it. Browser tests write `local` to localStorage
 * and `tab` to sessionStorage.
 */
export function readySession(shop: Shop, user: SampleUser, businessId: string = MAIN_SHOP) {
  const person = SAMPLE_USERS[user];
  const { id, firstName, lastName, mobile } = person;
  const businesses = membershipsOf(shop, person);
  // If the user is no member of the business, this is undefined. The session then opens without a
  // business and the current fields are null, which is also how a user without any shop looks.
  const current = businesses.find((one) => one.businessId === businessId);
  const session = openSession(shop, id, current?.businessId ?? null);
  // The role here is the same for all users. The one within the shop is currentRole below.
  const userData = { id, firstName, lastName, mobile, role: "ADMIN" };
  const businessState = {
    currentBusiness: current?.business ?? null,
    currentBusinessId: current?.businessId ?? null,
    currentRole: current?.role ?? null,
    businesses,
    isLoaded: true,
  };
  // Web storage holds only strings, hence the String and JSON.stringify conversions below.
  return {
    token: session.token,
    expiresAt: session.expiresAt,
    userData,
    businessState,
    headers: { authorization: `Bearer ${session.token}` },
    tab: { userToken: session.token, tokenExpiresAt: String(session.expiresAt) },
    local: {
      userData: JSON.stringify(userData),
      "business-storage": JSON.stringify({ state: businessState, version: 0 }),
    },
  };
}

export type ReadySession = ReturnType<typeof readySession>;
