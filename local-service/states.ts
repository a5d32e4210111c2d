import { assistantOf } from "./assistant/records";
import { MAIN_SHOP, SAMPLE_USERS, type SampleUser } from "./sample/people";
import type { Shop } from "./shop";
import { studioOf } from "./studio/records";

interface State {
  /** Who is signed in when the state is entered. */
  user: SampleUser;
  change?(shop: Shop): void;
}

const mainShop = (shop: Shop) => {
  const business = shop.businesses.find((one) => one.id === MAIN_SHOP);
  if (!business) throw new Error("the main shop is gone");
  return business;
};

/** Starting points for tests: the sample records, changed in one respect. */
export const STATES = {
  "sample shop": { user: "owner" },
  "empty shop": {
    user: "owner",
    change: (shop) => {
      mainShop(shop).filled = "empty";
    },
  },
  "many products": {
    user: "owner",
    change: (shop) => {
      mainShop(shop).filled = "many";
    },
  },
  "shop in setup": {
    user: "owner",
    change: (shop) => {
      mainShop(shop).access = "setup";
    },
  },
  "new owner without a shop": { user: "newcomer" },
  "invited staff": { user: "invited" },
  "no mobile access": { user: "webOnly" },
  "expired code": {
    user: "owner",
    change: (shop) => {
      shop.codeLifetimeMs = 0;
    },
  },
  "signed-out session": { user: "owner" },
  "assistant fails": {
    user: "owner",
    change: (shop) => {
      assistantOf({ shop, business: mainShop(shop) }).mood = "fails";
    },
  },
  "assistant is silent": {
    user: "owner",
    change: (shop) => {
      assistantOf({ shop, business: mainShop(shop) }).mood = "is silent";
    },
  },
  "studio fails": {
    user: "owner",
    change: (shop) => {
      studioOf({ shop, business: mainShop(shop) }).mood = "fails";
    },
  },
  "studio cancels": {
    user: "owner",
    change: (shop) => {
      studioOf({ shop, business: mainShop(shop) }).mood = "cancels";
    },
  },
  "studio is slow": {
    user: "owner",
    change: (shop) => {
      studioOf({ shop, business: mainShop(shop) }).mood = "is slow";
    },
  },
} satisfies Record<string, State>;

export type StateName = keyof typeof STATES;

export const stateOf = (name: StateName): State => STATES[name];

export const personOf = (user: SampleUser) => SAMPLE_USERS[user];
