/*
 * Serves a shop's customers as a paged list. The text in `q` filters them first, and `limit` and
 * `offset` then cut the page out of the matches.
 */
import { matches } from "./catalog/search";
import { can, type Feature } from "./context";
import { ok } from "./reply";
import { customersOf } from "./sample/customers";

const PAGE = 30;

/** Whom the shop has accounts with. */
export const parties: Feature = (app) => {
  app.get("/v0/parties", can("parties.view", "installments.manage"), (c) => {
    const { q, limit, offset } = c.req.query();
    const start = Number(offset) || 0;
    const found = customersOf(c.var).filter((one) => matches(q, one.firstName, one.lastName, one.mobile));
    // A missing, zero or non-numeric `limit` falls back to `PAGE`, so `limit=0` doesn't give an
    // empty page.
    const items = found.slice(start, start + (Number(limit) || PAGE)).map((one) => ({
      id: `party-${one.id}`,
      displayName: `${one.firstName} ${one.lastName}`.trim(),
      mobile: one.mobile || null,
      balances: { net: one.id % 4 === 0 ? one.id * 125_000 : 0 },
    }));
    return ok(c, { items, total: found.length });
  });
};
