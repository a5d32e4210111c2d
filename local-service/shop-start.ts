import { catalogOf } from "./catalog/records";
import { type Ctx, type Feature, holds, membershipOf } from "./context";
import { bodyOf, ok, Refusal, refuse } from "./reply";
import type { Business } from "./sample/people";
import { openSession } from "./shop";

const placeOf = ({ id, name, slug }: Business) => ({ id, name, slug, domain: `${slug}.parmel.test` });

function stateOf(c: Ctx) {
  const { shop, business } = c.var;
  const live = shop.businesses.find((one) => one.id === business.sandboxOfId) ?? business;
  const sandbox = shop.businesses.find((one) => one.sandboxOfId === live.id && one.active);
  const { products } = catalogOf(c.var);
  const withoutPrice = products.filter((one) => one.variants.every((variant) => variant.prices.length === 0));
  return {
    stage: live.access === "setup" ? "site" : "published",
    live: placeOf(live),
    sandbox: sandbox ? placeOf(sandbox) : null,
    inSandbox: business !== live,
    intake: null,
    products: { own: products.length, ownWithoutPrice: withoutPrice.length, catalog: 0 },
    publish: null,
    capturePrompt: live.access === "setup" && products.length === 0,
    continueOn: null,
    canBringProducts: holds(c, "products.create"),
    canPublish: holds(c, "website.pages"),
  };
}

/** Codes of the web panel that have become a session. */
const usedCodes = ({ shop }: Ctx["var"]) => {
  if (!shop.kept.has("used-handoffs")) shop.kept.set("used-handoffs", new Set());
  return shop.kept.get("used-handoffs") as Set<string>;
};

/** There is no web panel here: "manager@naroon" is a code that the manager made in that shop. */
async function readHandoff(c: Ctx) {
  const { shop } = c.var;
  const code = String((await bodyOf(c)).code);
  const [username, businessId] = code.split("@");
  const person = shop.people.find((one) => one.username === username);
  const business = shop.businesses.find((one) => one.id === businessId);
  if (!person || !business || !membershipOf(shop, person.id, businessId) || usedCodes(c.var).has(code)) {
    throw new Refusal("HANDOFF_INVALID", "این کد دیگر کار نمی‌کند.", 400);
  }
  return { code, person, business };
}

/** How far a shop's own site has come, the step into its practice copy, and the way here from the web panel. */
export const shopStart: Feature = (app) => {
  app.post("/v0/auth/handoff/peek", async (c) => {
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
    usedCodes(c.var).add((await readHandoff(c)).code);
    return ok(c, null);
  });

  app.get("/v0/shop-start/state", (c) => ok(c, stateOf(c)));

  app.post("/v0/shop-start/enter", (c) => {
    const { sandbox, inSandbox } = stateOf(c);
    if (!sandbox) return refuse(c, 404, "SANDBOX_NOT_FOUND", "این فروشگاه محیط تمرین ندارد");
    c.var.session.businessId = sandbox.id;
    const business = c.var.shop.businesses.find((one) => one.id === sandbox.id);
    if (business) c.set("business", business);
    return ok(c, { moved: !inSandbox, businessId: sandbox.id, state: stateOf(c) });
  });
};
