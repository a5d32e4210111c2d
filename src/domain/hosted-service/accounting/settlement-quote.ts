/*
 * Works out what is owed when an employment ends: unpaid wage, unused leave, severance, a share of
 * the year-end bonus and other earnings. Each part is rounded to a whole amount before
 * `netPayroll` applies insurance, tax and deductions, so the parts add up to the gross. Missing or
 * negative inputs count as 0.
 */
import { toInteger } from "@/domain/accounting/whole-numbers";
import { type NetPayroll, netPayroll } from "./net-payroll";
import { type PayrollRules, payrollTerms, positiveOrZero } from "./payroll-rules";

const DAYS_PER_YEAR = 365;

export interface SettlementInput {
  rules: PayrollRules;
  dailyWage: number;
  unpaidDays?: number;
  /** Unused days of leave. */
  leaveDays?: number;
  serviceDays?: number;
  /** The days of this year that count towards the year-end bonus. */
  eydiDays?: number;
  otherEarnings?: number;
  insured: boolean;
  /**
   * The employer's whole rate, including unemployment. Null takes the sum of both rates from the
   * rules, while 0 is kept.
   */
  employerTotalRate?: number | null;
  otherDeductions?: number;
  loanBalance?: number;
}

export interface SettlementQuote extends NetPayroll {
  wage: number;
  leavePay: number;
  sanavat: number;
  eydi: number;
  otherEarnings: number;
  employerCost: number;
}

/** Calculates the final pay of an employee who leaves the shop. */
export function settlementQuote(input: SettlementInput): SettlementQuote {
  const { rules, insured, employerTotalRate } = input;
  const dailyWage = positiveOrZero(input.dailyWage);
  const wage = toInteger(dailyWage * positiveOrZero(input.unpaidDays));
  const leavePay = toInteger(dailyWage * positiveOrZero(input.leaveDays));
  // Service is counted in days, so part of a year earns its share: 730 days at 30 days a year and
  // a wage of 100 give 6000.
  const sanavat = toInteger(
    (dailyWage * rules.sanavatDaysPerYear * positiveOrZero(input.serviceDays)) / DAYS_PER_YEAR,
  );
  // The cap follows the minimum wage, not the employee's own: 60 days at 100 are 6000, but 50 days
  // at 90 allow only 4500.
  const yearlyEydi = Math.min(dailyWage * rules.eydiDays, rules.dailyMinWage * rules.eydiCapDays);
  // More than a year of days cannot raise the bonus above the yearly amount.
  const earnedDays = Math.min(positiveOrZero(input.eydiDays), DAYS_PER_YEAR);
  const eydi = toInteger((yearlyEydi * earnedDays) / DAYS_PER_YEAR);
  const otherEarnings = toInteger(positiveOrZero(input.otherEarnings));

  const pay = netPayroll({
    earnings: [
      { amount: wage, taxable: true, insurable: true },
      { amount: leavePay, taxable: true, insurable: true },
      { amount: sanavat, taxable: false, insurable: false },
      { amount: eydi, taxable: true, insurable: false },
      { amount: otherEarnings, taxable: true, insurable: true },
    ],
    deductions: toInteger(positiveOrZero(input.otherDeductions)),
    advances: toInteger(positiveOrZero(input.loanBalance)),
    employeeInsuranceRate: insured ? rules.insuranceEmployeeRate : 0,
    employerInsuranceRate: insured
      ? (employerTotalRate ?? rules.insuranceEmployerRate + rules.unemploymentRate)
      : 0,
    ...payrollTerms(rules),
  });
  return {
    ...pay,
    wage,
    leavePay,
    sanavat,
    eydi,
    otherEarnings,
    employerCost: pay.gross + pay.employerInsurance,
  };
}
