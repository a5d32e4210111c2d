/*
 * Serves the routes that take a shop from setup to published, switch a session to the practice
 * copy, and accept hand-off codes. Publishing runs without a timer: the publish route stores an
 * end time, and the first look at the state after that time opens the shop. Reading the state can
 * therefore change records. Progress is kept under the live business, whichever copy the session
 * is in, while the product counts come from the session's own business.
 */
import { sandboxDomain } from "@/domain/sandbox/site-address";
import { catalogOf } from "./catalog/records";
import { type Ctx, can, type Feature, holds, membershipOf } from "./context";
import { bodyOf, ok, Refusal, refuse } from "./reply";
import type { Business } from "./sample/people";
import { liveOf, practiceOf } from "./sandbox";
import { openSession, type Place, records } from "./shop";
import { intakeView, latestIntakeOf } from "./shop-intakes";

/**
 * How long a publish reports "running" before the shop can open.
 */
const PUBLISH_MS = 2500;

interface Start {
  /**
   * The last step handed over to continue elsewhere; a new one replaces it. `at` is the server's
   * ISO time.
   */
  continueOn: { on: string; at: string } | null;
  isPromptDismissed: boolean;
  /**
   * When publishing ends, in epoch milliseconds, so it lies in the future while the publish runs.
   * Null until a publish is requested.
   */
  publishedAt: number | null;
}

/** The shop's progress towards publishing. Stored for the live shop, even while the user is in its practice copy. */
const startOf = records(
  "shop-start",
  (): Start => ({
    continueOn: null,
    isPromptDismissed: false,
    publishedAt: null,
  }),
);

/** Publishes the shop, with the products of its practice copy if it has one. */
function open(live: Place) {
  // Without a practice copy this is the live business itself, and the shop keeps its own products.
  const business = practiceOf(live).copy ?? live.business;
  live.business.access = "active";
  // The key has the "feature:business id" form that `records` builds. The clone keeps later edits
  // in the practice copy from reaching the live catalogue.
  live.shop.kept.set(`catalog:${live.business.id}`, structuredClone(catalogOf({ ...live, business })));
}

/**
 * Works out the status from the clock. A publish requested at 10:00:00.0 is "running" until
 * 10:00:02.5, and the first call from then on opens the shop.
 */
function publishOf(live: Place) {
  const { publishedAt } = startOf(live);
  if (publishedAt === null) return null;
  if (Date.now() < publishedAt) return { status: "running", error: null };
  // Opening ends the "setup" access, so later calls skip it. Without this check each one would
  // overwrite the live products with the practice copy's again.
  if (live.business.access === "setup") open(live);
  return { status: "done", error: null, finishedAt: new Date(publishedAt).toISOString() };
}

const placeOf = ({ id, name, slug }: Business) => ({ id, name, slug, domain: sandboxDomain(slug) });

function stateOf(c: Ctx) {
  const { shop, business } = c.var;
  const { business: live } = liveOf(c.var);
  const sandbox = shop.businesses.find((one) => one.sandboxOfId === live.id && one.active);
  const { products } = catalogOf(c.var);
  const start = startOf({ shop, business: live });
  // Has to run before `stage` is worked out, because it may change the access from "setup" to
  // "active". In the other order, the read that completes a publish would still report "site".
  const publish = publishOf({ shop, business: live });
  const intake = latestIntakeOf(c.var);
  const stage = live.access === "setup" ? "site" : "published";
  // `every` is true for an empty list, so a product with no variants also counts as having no
  // price.
  const withoutPrice = products.filter((one) => one.variants.every((variant) => variant.prices.length === 0));
  return {
    stage: publish?.status === "running" ? "publishing" : stage,
    live: placeOf(live),
    sandbox: sandbox ? placeOf(sandbox) : null,
    inSandbox: business !== live,
    intake: intake && intakeView(c, intake),
    products: { own: products.length, ownWithoutPrice: withoutPrice.length, catalog: 0 },
    publish,
    capturePrompt: live.access === "setup" && products.length === 0 && !start.isPromptDismissed,
    continueOn: start.continueOn,
    canBringProducts: holds(c, "products.create"),
    canPublish: holds(c, "website.pages"),
  };
}

/** Hand-off codes from the web panel that have been used. Each works only once. */
const usedCodes = ({ shop }: Ctx["var"]) => {
  // The key has no business id, so all businesses share one set. `resetShop` replaces `kept`,
  // which makes used codes usable again.
  if (!shop.kept.has("used-handoffs")) shop.kept.set("used-handoffs", new Set());
  return shop.kept.get("used-handoffs") as Set<string>;
};

/**
 * Checks a hand-off code. There is no web panel here to create real ones, so a username and a business id serve as the
 * code: "manager@naroon".
 */
async function readHandoff(c: Ctx) {
  const { shop } = c.var;
  const code = String((await bodyOf(c)).code);
  // "manager@naroon" gives the username "manager" and the business id "naroon". Without an "@" the
  // id is undefined and no business matches.
  const [username, businessId] = code.split("@");
  const person = shop.people.find((one) => one.username === username);
  const business = shop.businesses.find((one) => one.id === businessId);
  // An unknown person, an unknown business, a missing membership and a used code all get the same
  // answer.
  if (!person || !business || !membershipOf(shop, person.id, businessId) || usedCodes(c.var).has(code)) {
    throw new Refusal("HANDOFF_INVALID", "این کد دیگر کار نمی‌کند.", 400);
  }
  // The code is not marked as used here. Callers that spend it do that themselves.
  return { code, person, business };
}

/** Publishing a shop's site, entering its practice copy, and moving between the app and the web panel. */
export const shopStart: Feature = (app) => {
  app.post("/v0/auth/handoff/peek", async (c) => {
    // Looking does not spend the code, so the same one can still be exchanged or claimed.
    const { person, business } = await readHandoff(c);
    return ok(c, { adminId: person.id, businessId: business.id, shopName: business.name });
  });

  app.post("/v0/auth/handoff/exchange", async (c) => {
    const { code, person, business } = await readHandoff(c);
    usedCodes(c.var).add(code);
    const { token, expiresAt } = openSession(c.var.shop, person.id, business.id);
    return ok(c, { token, expiresAt: new Date(expiresAt).toISOString(), businessId: business.id });
  });

  app.post("/v0/shop-start/handoff/claim", async (c) => {
    // Spends the code without opening a session.
    usedCodes(c.var).add((await readHandoff(c)).code);
    return ok(c, null);
  });

  app.get("/v0/shop-start/state", (c) => ok(c, stateOf(c)));

  app.post("/v0/shop-start/capture-prompt/dismiss", (c) => {
    startOf(liveOf(c.var)).isPromptDismissed = true;
    return ok(c, null);
  });

  app.post("/v0/shop-start/continue", async (c) => {
    const { on } = await bodyOf(c);
    startOf(liveOf(c.var)).continueOn = { on: String(on), at: new Date().toISOString() };
    return ok(c, null);
  });

  app.post("/v0/shop-start/publish", can("website.pages"), (c) => {
    // The stage is "site" only while the live shop is in setup and no publish is running, so a
    // repeated request gets a 409 and cannot move the end time.
    if (stateOf(c).stage !== "site")
      return refuse(c, 409, "SHOP_START_NOT_READY", "این فروشگاه الان منتشر نمی‌شود.");
    startOf(liveOf(c.var)).publishedAt = Date.now() + PUBLISH_MS;
    return ok(c, { state: stateOf(c) });
  });

  app.post("/v0/shop-start/enter", (c) => {
    const { sandbox, inSandbox } = stateOf(c);
    if (!sandbox) return refuse(c, 404, "SANDBOX_NOT_FOUND", "این فروشگاه محیط تمرین ندارد");
    // Later requests of this session use the practice copy.
    c.var.session.businessId = sandbox.id;
    const business = c.var.shop.businesses.find((one) => one.id === sandbox.id);
    // This request still holds the old business, so it is replaced too; otherwise the `stateOf`
    // call below would describe the shop just left.
    if (business) c.set("business", business);
    // `inSandbox` was read before the switch, so `moved` is false if the session was already in
    // the practice copy.
    return ok(c, { moved: !inSandbox, businessId: sandbox.id, state: stateOf(c) });
  });
};
