/*
 * Serves the books for reading: each route takes the shop's books, narrows them by the query and
 * shapes the result for display. Journal and ledger replies are paged only after filtering and
 * calculation, so totals and running balances do not depend on the page asked for. The ledger is
 * worked out in `ledgerOf`, from the movements of one account.
 */
import type { AccountLevel } from "@/domain/accounting/records";
import { matches } from "@/domain/text/search";
import { type Ctx, can, type Feature } from "../context";
import { notFound, ok } from "../reply";
import { balanceOf, movements } from "./books";
import { CHART } from "./chart";
import { fiscalYears, jalaliText, periodOf } from "./fiscal-years";
import { detailOf, explain, showEntry, showSummary } from "./journal-view";
import { chartTree, isUnder, parentsOf, trialBalance } from "./ledgers";
import { partnersOf } from "./partners";
import { booksOf } from "./records";
import { isWithin, pageOf } from "./replies";

/**
 * Shared by the two routes for a single entry; undefined if the id is unknown, which both turn
 * into a "not found" reply.
 */
const findEntry = (c: Ctx) => booksOf(c.var).entries.find((one) => one.id === c.req.param("id"));

/** Read-only routes for the books: fiscal years, journal, chart of accounts, ledger and trial balance. */
export const accounting: Feature = (app) => {
  app.get("/v0/accounting/fiscal-years", (c) => ok(c, { items: fiscalYears() }));

  app.get("/v0/accounting/journal", can("reports.financial.journal"), (c) => {
    const { status, sourceType, origin, type, q } = c.req.query();
    // An entry has to pass every filter, and a missing parameter lets all entries through.
    // `filter` returns a new array, so the sort below does not reorder the books.
    const found = booksOf(c.var).entries.filter(
      (one) =>
        isWithin(c, one.effectiveDate) &&
        (!status || one.status === status) &&
        (!sourceType || one.sourceType === sourceType) &&
        (!origin || one.origin === origin) &&
        (!type || one.type === type) &&
        matches(q, one.description, String(one.number)),
    );
    // Latest date first. Entries of the same date are ordered by number, highest first.
    found.sort((a, b) => b.effectiveDate.localeCompare(a.effectiveDate) || b.number - a.number);
    return ok(c, pageOf(c, found.map(showSummary)));
  });

  app.get("/v0/accounting/journal/:id", can("reports.financial.journal"), (c) => {
    const entry = findEntry(c);
    return entry
      ? ok(c, { entry: showEntry(booksOf(c.var), partnersOf(c.var), entry) })
      : notFound(c, "سند حسابداری");
  });

  app.get("/v0/accounting/journal/:id/explain", can("reports.financial.journal"), (c) => {
    const entry = findEntry(c);
    return entry ? ok(c, { explanation: explain(entry) }) : notFound(c, "سند حسابداری");
  });

  // `treasury.record` is included because the receipt and payment form loads its counter accounts from the chart.
  const mayReadChart = can("reports.financial.account_review", "reports.financial.ledger", "treasury.record");

  app.get("/v0/accounting/chart/tree", mayReadChart, (c) => ok(c, { roots: chartTree(booksOf(c.var)) }));

  app.get("/v0/accounting/chart/accounts/:id", mayReadChart, (c) => {
    const account = CHART.find((one) => one.id === c.req.param("id"));
    if (!account) return notFound(c, "حساب");
    return ok(c, { account: { ...account, isActive: true }, parents: parentsOf(account) });
  });

  app.get(
    "/v0/accounting/reports/ledger",
    can("reports.financial.ledger", "reports.financial.account_review"),
    (c) => {
      const account = CHART.find((one) => one.id === c.req.query("accountId"));
      return account ? ok(c, ledgerOf(c, account)) : notFound(c, "حساب");
    },
  );

  app.get("/v0/accounting/reports/trial-balance", can("reports.financial.trial_balance"), (c) => {
    // `level` is taken out, and the rest of the query goes to `periodOf` to set the dates.
    const { level = "SUBSIDIARY", ...range } = c.req.query();
    const { from, to, meta } = periodOf(range);
    return ok(c, { ...trialBalance(booksOf(c.var), level as AccountLevel, from, to), meta });
  });
};

/**
 * Builds one account's ledger: an opening balance, the lines of the period with a running balance,
 * and the totals.
 */
function ledgerOf(c: Ctx, account: (typeof CHART)[number]) {
  const books = booksOf(c.var);
  const partners = partnersOf(c.var);
  const { from, to, meta } = periodOf(c.req.query());
  const all = movements(books, isUnder(account));
  // Everything before the period is condensed into this one figure, so the first line continues
  // from the right balance.
  const openingBalance = balanceOf(all.filter(({ entry }) => entry.effectiveDate < from));
  // Both end dates belong to the period.
  const period = all.filter(({ entry }) => entry.effectiveDate >= from && entry.effectiveDate <= to);
  let balance = openingBalance;
  const lines = period.map((line, index) => {
    const { entry, debit, credit } = line;
    // Debits raise the balance and credits lower it: from an opening 100, a debit of 50 gives 150
    // and a credit of 30 then gives 120. The result depends on the order of `period`.
    balance += debit - credit;
    // The index is part of the key because one entry can have several lines in this ledger.
    return {
      key: `${entry.id}-${index}`,
      kind: "line",
      entryId: entry.id,
      entryNumber: entry.number,
      jalaliDate: jalaliText(entry.effectiveDate),
      description: entry.description,
      detailName: detailOf(books, partners, line),
      debit,
      credit,
      balance,
    };
  });
  const opening = {
    key: "opening",
    kind: "opening",
    description: "مانده از قبل",
    debit: 0,
    credit: 0,
    balance: openingBalance,
  };
  // Cut into pages only now, so a line on page two has a balance that includes page one.
  const { items, total } = pageOf(c, lines);
  // The opening row is put before the first page only, and is not counted in `total`. A missing
  // offset becomes NaN, which counts as the first page.
  return {
    account: { name: account.name, code: account.code },
    rows: Number(c.req.query("offset")) > 0 ? items : [opening, ...items],
    totals: {
      openingBalance,
      debit: period.reduce((sum, line) => sum + line.debit, 0),
      credit: period.reduce((sum, line) => sum + line.credit, 0),
      closingBalance: balance,
    },
    meta,
    pagination: { total },
  };
}
