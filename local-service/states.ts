import { assistantOf } from "./assistant/records";
import { stretch } from "./sample/long-names";
import { type Business, MAIN_SHOP, type SampleUser, SECOND_SHOP, SECOND_SHOP_SANDBOX } from "./sample/people";
import { buildPractice, practiceOf } from "./sandbox";
import type { Place, Shop } from "./shop";
import { studioOf } from "./studio/records";

interface State {
  /** Who is signed in when the state is entered. */
  user: SampleUser;
  /** The business that the user is signed in to. By default the main shop, or none if the user has no access to it. */
  businessId?: string;
  change?(shop: Shop): unknown;
}

const businessOf = (shop: Shop, id: string) => {
  const business = shop.businesses.find((one) => one.id === id);
  if (!business) throw new Error(`the shop ${id} is gone`);
  return business;
};
const mainShop = (shop: Shop) => businessOf(shop, MAIN_SHOP);

/** Starts to build a practice copy of the main shop. The build fails, or with the mood "is slow" never ends. */
const beginPractice = (shop: Shop, mood: "fails" | "is slow") => {
  const live = { shop, business: mainShop(shop) };
  practiceOf(live).mood = mood;
  buildPractice(live, null);
};

const owner = { user: "owner" } as const;
const withMainShop = (fields: Partial<Business>): State => ({
  ...owner,
  change: (shop) => Object.assign(mainShop(shop), fields),
});
const withMood = <Mood>(recordsOf: (place: Place) => { mood: Mood }, mood: Mood): State => ({
  ...owner,
  change: (shop) => Object.assign(recordsOf({ shop, business: mainShop(shop) }), { mood }),
});

/** Starting points for tests: who is signed in, and what differs from the usual sample records. */
export const STATES = {
  "sample shop": owner,
  "empty shop": withMainShop({ filled: "empty" }),
  "many products": withMainShop({ filled: "many" }),
  "long names": { ...owner, change: (shop) => stretch({ shop, business: mainShop(shop) }) },
  "shop in setup": withMainShop({ access: "setup" }),
  "beside a practice copy": { ...owner, businessId: SECOND_SHOP },
  "inside a practice copy": { ...owner, businessId: SECOND_SHOP_SANDBOX },
  "before publishing": {
    ...owner,
    businessId: SECOND_SHOP_SANDBOX,
    change: (shop) => {
      businessOf(shop, SECOND_SHOP).access = "setup";
      businessOf(shop, SECOND_SHOP_SANDBOX).filled = "empty";
    },
  },
  "practice copy is being built": { ...owner, change: (shop) => beginPractice(shop, "is slow") },
  "practice copy fails": { ...owner, change: (shop) => beginPractice(shop, "fails") },
  "new owner without a shop": { user: "newcomer" },
  "invited staff": { user: "invited" },
  "no mobile access": { user: "webOnly" },
  "expired code": { ...owner, change: (shop) => Object.assign(shop, { codeLifetimeMs: 0 }) },
  "signed-out session": owner,
  "assistant fails": withMood(assistantOf, "fails"),
  "assistant is silent": withMood(assistantOf, "is silent"),
  "studio fails": withMood(studioOf, "fails"),
  "studio cancels": withMood(studioOf, "cancels"),
  "studio is slow": withMood(studioOf, "is slow"),
} satisfies Record<string, State>;

export type StateName = keyof typeof STATES;

export const stateOf = (name: StateName): State => STATES[name];
