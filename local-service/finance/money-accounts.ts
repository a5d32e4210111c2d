/*
 * Serves the shop's money accounts with their current balances, and a ledger with a running
 * balance for each. Nothing is stored here: `showAccount` works out the balance from the books on
 * every request, and the ledger route builds its lines from the movements of that account.
 */
import type { MoneyAccount } from "@/domain/accounting/records";
import { type Ctx, can, type Feature } from "../context";
import { businessCurrencyOf } from "../money";
import { notFound, ok } from "../reply";
import type { Place } from "../shop";
import { balanceOf, type MoneyAccountRecord, moneyBalance, movements } from "./books";
import { booksOf } from "./records";
import { isWithin, pageOf } from "./replies";

const isClearing = ({ type }: MoneyAccountRecord) => type.endsWith("_CLEARING");

function showAccount(place: Place, account: MoneyAccountRecord): MoneyAccount {
  const balance = moneyBalance(booksOf(place), account.id);
  // Takes the ledger account's id out of the reply, which gets only the remaining fields.
  const { glAccountId: _, ...shown } = account;
  const currencyCode = businessCurrencyOf(place).code;
  // The balance of a clearing account is money that is still to be settled. Other types get null.
  return { ...shown, currencyCode, balance, unsettledAmount: isClearing(account) ? balance : null };
}

export const moneyAccountsOf = (place: Place) =>
  booksOf(place).accounts.map((account) => showAccount(place, account));

const findAccount = (c: Ctx) => booksOf(c.var).accounts.find((one) => one.id === c.req.param("id"));

export const moneyAccounts: Feature = (app) => {
  // `expenses.record` is included because users choose one of these accounts in the expense form.
  const mayRead = can("treasury.view", "expenses.record");

  app.get("/v0/treasury/accounts", mayRead, (c) => ok(c, { accounts: moneyAccountsOf(c.var) }));

  app.get("/v0/treasury/accounts/:id", mayRead, (c) => {
    const account = findAccount(c);
    return account ? ok(c, showAccount(c.var, account)) : notFound(c, "حساب");
  });

  app.get("/v0/treasury/accounts/:id/ledger", can("treasury.view"), (c) => {
    const account = findAccount(c);
    if (!account) return notFound(c, "حساب");
    const all = movements(booksOf(c.var), (line) => line.moneyAccountId === account.id);
    const from = c.req.query("from");
    // Without `from`, the filter keeps nothing and the opening balance covers no movements.
    const openingBalance = balanceOf(all.filter(({ entry }) => from && entry.effectiveDate < from));
    // Runs over the whole period before `pageOf` cuts out a page, so later pages still show
    // correct balances. An opening balance of 100, a debit of 50 and a credit of 30 give 150, then
    // 120. The final value becomes the closing balance.
    let runningBalance = openingBalance;
    const lines = all
      .filter(({ entry }) => isWithin(c, entry.effectiveDate))
      .map(({ entry, debit, credit }, index) => {
        runningBalance += debit - credit;
        return {
          id: `${entry.id}-${index}`,
          effectiveDate: entry.effectiveDate,
          debit,
          credit,
          runningBalance,
          description: entry.description,
          entryNumber: entry.number,
          referenceNo: null,
          entryStatus: entry.status,
        };
      });
    return ok(c, {
      account: showAccount(c.var, account),
      openingBalance,
      closingBalance: runningBalance,
      offset: Number(c.req.query("offset")) || 0,
      ...pageOf(c, lines),
    });
  });
};
