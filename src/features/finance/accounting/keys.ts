/*
 * Builds the cache keys for accounting queries, each from the general to the specific, so that a
 * shorter key can address the longer ones that begin with it.
 */
import { financeKeys } from "../core/keys";

/** Built with `financeKeys`, so that invalidating all finance data includes accounting. */
export const accountingKeys = {
  all: () => financeKeys.area("accounting"),
  // Filters and page size belong to the key, so each combination is cached apart. Objects in keys
  // are compared by content, so an equal new filter object finds the same data.
  journalList: (filters: object, pageSize: number) =>
    financeKeys.area("accounting", "journal", "list", filters, pageSize),
  journalEntry: (id: string) => financeKeys.area("accounting", "journal", "entry", id),
  journalExplanation: (id: string) => financeKeys.area("accounting", "journal", "explain", id),
  chartTree: () => financeKeys.area("accounting", "chart", "tree"),
  chartAccount: (id: string) => financeKeys.area("accounting", "chart", "account", id),
  ledger: (filters: object, pageSize: number) => financeKeys.area("accounting", "ledger", filters, pageSize),
  trialBalance: (filters: object) => financeKeys.area("accounting", "trial-balance", filters),
};
