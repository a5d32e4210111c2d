/*
 * Joins the finance areas into one feature, so that a single call registers them all. `finance`
 * walks the list in order and hands every area the same app and shop.
 */
import type { Feature } from "../context";
import { accounting } from "./accounting";
import { approvals } from "./approvals";
import { cheques } from "./cheques";
import { financeDashboard } from "./dashboard";
import { documentActions } from "./document-actions";
import { expenses } from "./expenses";
import { formMagic } from "./form-magic";
import { moneyAccounts } from "./money-accounts";
import { parties } from "./parties";
import { purchases } from "./purchases";
import { financeReports } from "./reports";
import { transfers } from "./transfers";
import { treasury } from "./treasury";
import { vouchers } from "./vouchers";

/**
 * An area that is imported but not listed here gets no routes from `finance`.
 */
const AREAS: Feature[] = [
  treasury,
  transfers,
  purchases,
  financeDashboard,
  moneyAccounts,
  parties,
  vouchers,
  expenses,
  cheques,
  documentActions,
  approvals,
  accounting,
  financeReports,
  formMagic,
];

export const finance: Feature = (app, shop) => {
  for (const register of AREAS) register(app, shop);
};
