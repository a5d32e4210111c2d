/*
 * Lists transfers between accounts, filtered by status, account and date and cut into pages, and
 * looks up a single transfer by id. Both routes only read what booksOf returns.
 */
import { can, type Feature } from "../context";
import { notFound, ok } from "../reply";
import { booksOf } from "./records";
import { isWithin, pageOf } from "./replies";

export const transfers: Feature = (app) => {
  app.get("/v0/treasury/transfers", can("treasury.view"), (c) => {
    const { status, accountId } = c.req.query();
    const found = booksOf(c.var).transfers.filter(
      ({ fromAccount, toAccount, ...one }) =>
        (!status || one.status === status) &&
        (!accountId || [fromAccount.id, toAccount.id].includes(accountId)) &&
        isWithin(c, one.effectiveDate),
    );
    // Later effective dates come first. Within one day the numbers are compared as numbers, so 12
    // goes before 9, which a text comparison would reverse.
    found.sort(
      (a, b) => b.effectiveDate.localeCompare(a.effectiveDate) || Number(b.number) - Number(a.number),
    );
    return ok(c, pageOf(c, found));
  });

  app.get("/v0/treasury/transfers/:id", can("treasury.view"), (c) => {
    const transfer = booksOf(c.var).transfers.find((one) => one.id === c.req.param("id"));
    return transfer ? ok(c, { transfer }) : notFound(c, "انتقال");
  });
};
