import { roundTo, toInteger } from "@/domain/accounting/whole-numbers";
import { toBoundaryDecimal } from "@/domain/money/boundary";
import type { TaxBracket } from "./net-payroll";

/** Wage, insurance and tax parameters for one year. Rates are in percent. */
export interface PayrollRules {
  currency: "IRR" | "TMN";
  dailyMinWage: number;
  monthlyMinWage: number;
  housingAllowance: number;
  groceryAllowance: number;
  childAllowancePerChild: number;
  baseSeniorityDaily: number;
  marriageAllowance: number;
  insurableCeilingMonthly: number;
  taxExemptMonthly: number;
  /** Net pay is rounded to a multiple of this amount. */
  rounding: number;
  taxBrackets: readonly TaxBracket[];
  hoursPerDay: number;
  daysPerMonth: number;
  overtimeFactor: number;
  nightFactor: number;
  holidayFactor: number;
  insuranceEmployeeRate: number;
  insuranceEmployerRate: number;
  unemploymentRate: number;
  insuranceTaxDeductibleRatio: number;
  /** Severance pay (sanavat) for each year of service, in days of wage. */
  sanavatDaysPerYear: number;
  /** Year-end bonus (eydi) in days of wage, capped at `eydiCapDays` days of minimum wage. */
  eydiDays: number;
  eydiCapDays: number;
}

const MONEY_FIELDS = [
  "dailyMinWage",
  "monthlyMinWage",
  "housingAllowance",
  "groceryAllowance",
  "childAllowancePerChild",
  "baseSeniorityDaily",
  "marriageAllowance",
  "insurableCeilingMonthly",
  "taxExemptMonthly",
  "rounding",
] as const satisfies (keyof PayrollRules)[];

const rialsToTomans = (amount: number) =>
  Number(toBoundaryDecimal(amount, "IRR", "TMN", { decimals: 0, rounding: "halfUp" }));

/** Converts the rules from rials to tomans if `currency` is "TMN"; for any other currency they stay in rials. */
export function rulesInCurrency(rules: PayrollRules, currency: string): PayrollRules {
  if (currency !== "TMN") return { ...rules, currency: "IRR" };
  const amounts = Object.fromEntries(
    MONEY_FIELDS.map((field) => [field, Math.max(rialsToTomans(rules[field]), 0)]),
  ) as Pick<PayrollRules, (typeof MONEY_FIELDS)[number]>;
  return {
    ...rules,
    ...amounts,
    rounding: Math.max(amounts.rounding, 1),
    taxBrackets: rules.taxBrackets.map(({ upTo, rate }) => ({
      upTo: upTo === null ? null : rialsToTomans(upTo),
      rate,
    })),
    currency,
  };
}

/** The `netPayroll` inputs that payslips and settlements both take from the rules. */
export const payrollTerms = (rules: PayrollRules) => ({
  monthlyExemption: rules.taxExemptMonthly,
  taxBrackets: rules.taxBrackets,
  rounding: Math.max(rules.rounding, 1),
  insurableCeiling: rules.insurableCeilingMonthly,
  insuranceTaxDeductibleRatio: rules.insuranceTaxDeductibleRatio,
});

export function roundPayroll(amount: number, step: number): number {
  return roundTo(toInteger(amount), Math.max(step, 1));
}

/** Returns 0 for a missing, negative or non-finite value. */
export function positiveOrZero(value: number | null | undefined): number {
  return value && Number.isFinite(value) && value > 0 ? value : 0;
}

export interface WageTerms {
  dailyWage?: number | null;
  baseSalary?: number | null;
}

export function contractDailyWage(
  { dailyWage, baseSalary }: WageTerms,
  { daysPerMonth }: Pick<PayrollRules, "daysPerMonth">,
): number {
  if (dailyWage && dailyWage > 0) return dailyWage;
  return toInteger(positiveOrZero(baseSalary) / Math.max(daysPerMonth, 1));
}

/** Returns this month's repayment of a salary advance: at least 1 currency unit, but never more than remains. */
export function advanceInstallment({
  remaining,
  installmentAmount,
  amount,
  installmentCount,
}: {
  remaining: number;
  installmentAmount?: number | null;
  amount?: number | null;
  installmentCount?: number | null;
}): number {
  const left = positiveOrZero(remaining);
  if (left === 0) return 0;
  const agreed =
    installmentAmount && installmentAmount > 0
      ? installmentAmount
      : toInteger(positiveOrZero(amount) / Math.max(installmentCount ?? 1, 1));
  return Math.min(Math.max(agreed, 1), left);
}
