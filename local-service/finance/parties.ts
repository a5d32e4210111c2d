/*
 * Serves the parties in the shop's books: search, details, balances, statements and the balance
 * message. Partners come from `partnersOf` and amounts from the books, and the two are joined by
 * the partner's id. The statement works like a bank statement, with an opening balance, a running
 * balance and a closing side.
 */
import { todayIso } from "@/domain/dates/jalali";
import { matches } from "@/domain/text/search";
import { type Ctx, can, type Feature } from "../context";
import { invalid, notFound, ok } from "../reply";
import { balanceOf, movements, partyBalance } from "./books";
import { ledgerAccount } from "./chart";
import { type Partner, partnersOf } from "./partners";
import { booksOf } from "./records";
import { isWithin, pageOf } from "./replies";

function withBalances(c: Ctx, partner: Partner) {
  const net = partyBalance(booksOf(c.var), partner.id);
  // A positive net means that the party owes the shop, a negative one that the shop owes the
  // party. A net of -300 gives a receivable of 0 and a payable of 300.
  return { ...partner, balances: { net, receivable: Math.max(0, net), payable: Math.max(0, -net) } };
}

const findPartner = (c: Ctx) => partnersOf(c.var).find((one) => one.id === c.req.param("id"));

/** The shop's customers and suppliers, with their balances and statements. */
export const parties: Feature = (app) => {
  const mayRead = can("parties.view", "installments.manage");

  app.get("/v0/parties", mayRead, (c) => {
    const { q, view } = c.req.query();
    // The text search comes first, so balances are only calculated for partners that match.
    const found = partnersOf(c.var)
      .filter((one) => matches(q, one.displayName, one.mobile))
      .map((one) => withBalances(c, one))
      .filter(({ balances: { net } }) =>
        view === "debtors" ? net > 0 : view === "creditors" ? net < 0 : true,
      );
    // With a view, the largest amounts come first, whichever side they are on. Without one, the
    // order of `partnersOf` stays.
    if (view) found.sort((a, b) => Math.abs(b.balances.net) - Math.abs(a.balances.net));
    return ok(c, pageOf(c, found));
  });

  app.get("/v0/parties/:id", mayRead, (c) => {
    const party = findPartner(c);
    if (!party) return notFound(c, "شخص");
    const { openItems } = booksOf(c.var);
    // An item that is due today is not overdue yet, and settled items do not count.
    const overdue = openItems.filter(
      (item) => item.partyId === party.id && item.remaining > 0 && item.dueDate < todayIso(),
    );
    const overdueAmount = overdue.reduce((sum, { remaining }) => sum + remaining, 0);
    const { balances } = withBalances(c, party);
    return ok(c, { party, balances: { ...balances, overdueAmount, overdueCount: overdue.length } });
  });

  app.get("/v0/parties/:id/balance", mayRead, (c) => {
    const party = findPartner(c);
    return party ? ok(c, withBalances(c, party).balances) : notFound(c, "شخص");
  });

  app.get("/v0/parties/:id/statement", can("parties.view"), (c) => {
    const party = findPartner(c);
    if (!party) return notFound(c, "شخص");
    const all = movements(booksOf(c.var), (line) => line.partyId === party.id);
    const from = c.req.query("from");
    // Without `from`, no movement counts as earlier, so nothing is carried forward.
    const openingBalance = balanceOf(all.filter(({ entry }) => from && entry.effectiveDate < from));
    let balance = openingBalance;
    const lines = all
      .filter(({ entry }) => isWithin(c, entry.effectiveDate))
      .map(({ entry, accountId, debit, credit }, index) => {
        balance += debit - credit;
        return {
          lineId: `${entry.id}-${index}`,
          effectiveDate: entry.effectiveDate,
          debit,
          credit,
          balance,
          description: entry.description,
          entryNumber: entry.number,
          roleTitle: ledgerAccount(accountId).name,
          entryStatus: entry.status,
        };
      });
    // Paging comes after the running balance, which needs every line of the period in order.
    const { items, total } = pageOf(c, lines);
    const closingSide = balance === 0 ? null : balance > 0 ? "DEBIT" : "CREDIT";
    return ok(c, { openingBalance, closingBalance: balance, closingSide, total, lines: items });
  });

  app.post("/v0/parties/:id/send-balance-sms", can("parties.manage"), (c) => {
    const party = findPartner(c);
    if (!party) return notFound(c, "شخص");
    // This check comes before the one for practice shops, so they also get the refusal when the
    // number is missing.
    if (!party.mobile) return invalid(c, "شماره موبایل این شخص ثبت نشده است");
    const isPractice = c.var.business.sandboxOfId !== undefined;
    return isPractice
      ? ok(c, { status: "SKIPPED_SANDBOX" })
      : ok(c, { status: "SENT" }, "پیامک مانده فرستاده شد");
  });
};
