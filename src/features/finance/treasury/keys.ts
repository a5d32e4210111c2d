/*
 * Builds the treasury's query keys, each under the "treasury" area followed by what the request
 * depends on, so a different account, party, range or page size gets its own key. A bound left
 * undefined counts as "".
 */
import type { DayBounds } from "@/domain/dates/ranges";
import { financeKeys } from "../core/keys";

/** Query keys of the treasury, in addition to those in `financeKeys`. */
export const treasuryKeys = {
  all: () => financeKeys.area("treasury"),
  ledger: (accountId: string, { from = "", to = "" }: DayBounds, limit: number) =>
    financeKeys.area("treasury", "ledger", accountId, from, to, limit),
  statement: (partyId: string, { from = "", to = "" }: DayBounds, limit: number) =>
    financeKeys.area("treasury", "statement", partyId, from, to, limit),
  cheques: (filters: object, limit: number) => financeKeys.area("treasury", "cheques", filters, limit),
  chequeLeaves: (bankAccountId: string) => financeKeys.area("treasury", "cheque-leaves", bankAccountId),
  // Passes the leading parts of `tillShifts` without an account, so it stands for the shifts of
  // every till.
  allTillShifts: () => financeKeys.area("treasury", "till-shifts"),
  tillShifts: (accountId: string) => financeKeys.area("treasury", "till-shifts", accountId),
};
