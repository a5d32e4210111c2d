import { assistantOf } from "./assistant/records";
import { stretch } from "./sample/long-names";
import { MAIN_SHOP, SAMPLE_USERS, type SampleUser, SECOND_SHOP, SECOND_SHOP_SANDBOX } from "./sample/people";
import { buildPractice, practiceOf } from "./sandbox";
import type { Shop } from "./shop";
import { studioOf } from "./studio/records";

interface State {
  /** Who is signed in when the state is entered. */
  user: SampleUser;
  /** Where the user stands; the main shop unless another is named. */
  businessId?: string;
  change?(shop: Shop): void;
}

const businessOf = (shop: Shop, id: string) => {
  const business = shop.businesses.find((one) => one.id === id);
  if (!business) throw new Error(`the shop ${id} is gone`);
  return business;
};
const mainShop = (shop: Shop) => businessOf(shop, MAIN_SHOP);

/** A practice copy of the main shop whose build goes like this. */
const beginPractice = (shop: Shop, mood: "fails" | "is slow") => {
  const live = { shop, business: mainShop(shop) };
  practiceOf(live).mood = mood;
  buildPractice(live, null);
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
  "long names": {
    user: "owner",
    change: (shop) => stretch({ shop, business: mainShop(shop) }),
  },
  "shop in setup": {
    user: "owner",
    change: (shop) => {
      mainShop(shop).access = "setup";
    },
  },
  "beside a practice copy": { user: "owner", businessId: SECOND_SHOP },
  "inside a practice copy": { user: "owner", businessId: SECOND_SHOP_SANDBOX },
  "before publishing": {
    user: "owner",
    businessId: SECOND_SHOP_SANDBOX,
    change: (shop) => {
      businessOf(shop, SECOND_SHOP).access = "setup";
      businessOf(shop, SECOND_SHOP_SANDBOX).filled = "empty";
    },
  },
  "practice copy is being built": { user: "owner", change: (shop) => beginPractice(shop, "is slow") },
  "practice copy fails": { user: "owner", change: (shop) => beginPractice(shop, "fails") },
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
