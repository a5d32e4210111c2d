import { catalogOf } from "./catalog/records";
import { type Ctx, type Feature, holds } from "./context";
import { ok, refuse } from "./reply";
import type { Business } from "./sample/people";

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

/** How far a shop's own site has come, and the step into its practice copy. */
export const shopStart: Feature = (app) => {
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
