/*
 * Turns a contract, a timesheet and a list of pay items into a payslip with its lines and totals.
 * `monthOf` first works out paid days and wage rates, then each earning is reckoned by a formula
 * for its code or, failing that, by its basis. Deductions follow because percentages among them
 * need total earnings, and `netPayroll` then derives insurance, tax and net pay from the rounded
 * lines. Its results become the last lines, so the amounts shown are the ones that were used in
 * the calculation.
 */
import { toInteger } from "@/domain/accounting/whole-numbers";
import { type NetPayroll, netPayroll } from "./net-payroll";
import {
  COMPUTED_PAY_ITEM_CODES,
  type PayItem,
  type PayItemCode,
  type PayItemKind,
  STANDARD_PAY_ITEMS,
} from "./pay-items";
import {
  contractDailyWage,
  type PayrollRules,
  payrollTerms,
  positiveOrZero,
  type WageTerms,
} from "./payroll-rules";

export interface PayrollContract extends WageTerms {
  /**
   * Only "HOURLY" changes the calculation; any other type is paid by the day.
   */
  type: string;
  hourlyWage?: number | null;
  /**
   * Null, 0 or a negative amount gives the standard allowance from the rules. The same holds for
   * the grocery and child allowances.
   */
  housingAllowance?: number | null;
  groceryAllowance?: number | null;
  childAllowance?: number | null;
  /** Monthly amounts by pay item code. */
  otherFixedItems?: Readonly<Record<string, number>>;
  /**
   * Insurance is charged only if this and `employee.insured` are both true.
   */
  insuranceEnrolled: boolean;
  /**
   * Null takes the rate from the rules, but 0 is kept as a real rate. Both rates are in percent.
   */
  employeeRate?: number | null;
  /**
   * The employer's whole rate, including the unemployment part.
   */
  employerRate?: number | null;
}

/**
 * Missing, negative or non-finite values count as 0 in the amounts.
 */
export interface Timesheet {
  workedDays?: number;
  leaveDays?: number;
  overtimeHours?: number;
  nightHours?: number;
  holidayWorkHours?: number;
}

export interface PayslipInput {
  rules: PayrollRules;
  contract: PayrollContract;
  employee: { childrenCount: number; married: boolean; seniorityEligible: boolean; insured: boolean };
  timesheet: Timesheet;
  /**
   * The divisor for monthly allowances and the upper limit of paid days; values below 1 count as
   * 1.
   */
  monthDays: number;
  /**
   * Earnings keep this order on the payslip, and so do deductions that are not in `COMPUTED_PAY_ITEM_CODES`.
   * `BASE_WAGE` must come before earnings that are a percentage of it, otherwise they would be 0.
   */
  items: readonly PayItem[];
  /** Amounts entered by the user, by pay item code. */
  manual?: Readonly<Record<string, number>>;
  advanceDeduction?: number;
  loanDeduction?: number;
  /**
   * Used only if the contract has no employer rate of its own; like that one, it includes
   * unemployment.
   */
  workshopEmployerRate?: number | null;
}

export interface PayslipLine {
  code: string;
  name: string;
  kind: PayItemKind;
  amount: number;
  /** The number of days, hours or children; null for lines without a quantity. */
  quantity: number | null;
  /**
   * Depends on the line: a wage per day or hour, an amount per child, a factor for extra hours or
   * a percentage for insurance.
   */
  rate: number | null;
  taxable: boolean;
  insurable: boolean;
}

/**
 * `employerShare` and `unemploymentShare` add up to `employerInsurance`. They are a cost of the
 * employer and do not reduce the net.
 */
export interface Payslip extends NetPayroll {
  lines: PayslipLine[];
  dailyWage: number;
  paidDays: number;
  employerShare: number;
  unemploymentShare: number;
  employerCost: number;
  /**
   * Excludes insurance, tax, advances and loans, which have their own fields.
   */
  otherDeductions: number;
  advanceDeduction: number;
  loanDeduction: number;
}

/**
 * A result before rounding; `lineOf` makes the amount whole and turns a missing quantity or rate
 * into null.
 */
type Reckoned = { amount: number; quantity?: number; rate?: number };

export function computePayslip(input: PayslipInput): Payslip {
  const { rules, contract, items } = input;
  const month = monthOf(input);

  const earnings: PayslipLine[] = [];
  // A loop that fills `earnings` step by step, because a percentage item looks up the base wage
  // among the lines already pushed.
  for (const item of items.filter(({ kind }) => kind === "EARNING")) {
    // Reads the finished line, so a base wage typed by the user also changes the percentages taken
    // from it.
    const baseWage = earnings.find(({ code }) => code === "BASE_WAGE")?.amount ?? 0;
    // A formula for the code takes precedence over the item's `basis`. The cast is needed because
    // codes defined by a business have no entry here.
    const reckon = EARNINGS[item.code as PayItemCode];
    earnings.push(
      lineOf(input, item, reckon ? reckon(month, item) : { amount: ownAmount(month, item, baseWage) }),
    );
  }
  const totalEarnings = sumOf(earnings);

  const deductions = items
    .filter(({ kind, code }) => kind === "DEDUCTION" && !COMPUTED_PAY_ITEM_CODES.includes(code))
    .map((item) => {
      // This item has no calculated amount; it counts only if the user enters one in `manual`.
      const amount = item.code === "OTHER_DEDUCTION" ? 0 : ownAmount(month, item, totalEarnings);
      return lineOf(input, item, { amount });
    });
  const otherDeductions = sumOf(deductions);
  // Advances and loans are rounded before they are subtracted, so that their lines match what is
  // taken from the net.
  const advanceDeduction = toInteger(positiveOrZero(input.advanceDeduction));
  const loanDeduction = toInteger(positiveOrZero(input.loanDeduction));

  const { employeeRate, employerRate } = insuranceRates(input);
  const pay = netPayroll({
    earnings,
    deductions: otherDeductions,
    advances: advanceDeduction + loanDeduction,
    employeeInsuranceRate: employeeRate,
    employerInsuranceRate: employerRate,
    ...payrollTerms(rules),
  });
  // The unemployment rate is part of the employer's rate and cannot exceed it. With 23% in total
  // and 3% for unemployment, the employer line shows 20%.
  const unemploymentRate = Math.min(rules.unemploymentRate, employerRate);
  // Rounding could otherwise push this share above the whole contribution and make the rest
  // negative.
  const unemploymentShare = Math.min(
    toInteger((pay.insurable * unemploymentRate) / 100),
    pay.employerInsurance,
  );
  // Taken as the remainder, not rounded separately, so both lines add up to the total: 498 - 65 =
  // 433.
  const employerShare = pay.employerInsurance - unemploymentShare;

  // These lines bypass `lineOf`, so entries in `manual` cannot change them. Employee insurance and
  // income tax stay visible at 0; the others disappear.
  const computed = [
    computedLine(items, "INSURANCE_EMPLOYEE", pay.employeeInsurance, employeeRate),
    computedLine(items, "INCOME_TAX", pay.tax),
    computedLine(items, "ADVANCE", advanceDeduction),
    computedLine(items, "LOAN", loanDeduction),
    computedLine(items, "INSURANCE_EMPLOYER", employerShare, employerRate - unemploymentRate),
    computedLine(items, "UNEMPLOYMENT", unemploymentShare, unemploymentRate),
  ].filter(({ amount, code }) => amount > 0 || code === "INSURANCE_EMPLOYEE" || code === "INCOME_TAX");

  return {
    ...pay,
    lines: [...earnings, ...deductions, ...computed],
    dailyWage: contractDailyWage(contract, rules),
    paidDays: month.paidDays,
    employerShare,
    unemploymentShare,
    employerCost: pay.gross + pay.employerInsurance,
    otherDeductions,
    advanceDeduction,
    loanDeduction,
  };
}

/**
 * Gathers the values that the formulas share. Regular hours are derived from paid days, not from a
 * clock: 15 days of 8 hours are 120 hours. `hourlyRate` falls back to the daily wage divided by
 * the hours per day, with a small minimum divisor so that 0 hours cannot cause a division by zero.
 */
function monthOf({ rules, contract, employee, timesheet, monthDays, items }: PayslipInput) {
  const days = Math.max(monthDays, 1);
  // Paid leave counts like work, but both together cannot exceed the month: 25 + 10 days in a
  // month of 31 give 31.
  const paidDays = Math.min(positiveOrZero(timesheet.workedDays) + positiveOrZero(timesheet.leaveDays), days);
  const dailyWage = contractDailyWage(contract, rules);
  // Null means payment by the day, also for an hourly contract whose wage is missing or 0.
  const hourlyWage = (contract.type === "HOURLY" && contract.hourlyWage) || null;
  // A fixed amount whose code has its own pay item is left out of OTHER_FIXED, or it would be paid twice.
  const otherFixed = Object.entries(contract.otherFixedItems ?? {}).filter(
    ([code]) => code === "OTHER_FIXED" || !items.some((item) => item.code === code),
  );
  return {
    rules,
    contract,
    employee,
    timesheet,
    paidDays,
    paidRatio: paidDays / days,
    dailyWage,
    hourlyWage,
    hourlyRate: hourlyWage ?? dailyWage / Math.max(rules.hoursPerDay, 0.01),
    workedHours: paidDays * rules.hoursPerDay,
    otherFixedTotal: otherFixed.reduce((sum, [, amount]) => sum + positiveOrZero(amount), 0),
  };
}

type Month = ReturnType<typeof monthOf>;

/** A positive amount in the contract overrides the standard amount in the rules. */
const allowance = (agreed: number | null | undefined, standard: number) => positiveOrZero(agreed) || standard;

/**
 * A daily wage of 100 over 8 hours gives 12.5 an hour; 8 hours at a factor of 1.4 come to 140. The
 * quantity keeps the entered hours, while the amount treats negative ones as 0.
 */
const extraHours = (month: Month, hours: number | undefined, factor: number): Reckoned => ({
  amount: month.hourlyRate * factor * positiveOrZero(hours),
  quantity: hours,
  rate: factor,
});

/**
 * Formulas by pay item code. They return unrounded amounts and leave rounding and manual overrides
 * to `lineOf`.
 */
const EARNINGS: Partial<Record<PayItemCode, (month: Month, item: PayItem) => Reckoned>> = {
  BASE_WAGE: ({ hourlyWage, workedHours, dailyWage, paidDays }) =>
    hourlyWage === null
      ? { amount: dailyWage * paidDays, quantity: paidDays, rate: dailyWage }
      : { amount: hourlyWage * workedHours, quantity: workedHours, rate: hourlyWage },
  HOUSING: ({ contract, rules, paidRatio }) => ({
    amount: allowance(contract.housingAllowance, rules.housingAllowance) * paidRatio,
  }),
  GROCERY: ({ contract, rules, paidRatio }) => ({
    amount: allowance(contract.groceryAllowance, rules.groceryAllowance) * paidRatio,
  }),
  CHILD: ({ contract, rules, employee, paidRatio }) => {
    const rate = allowance(contract.childAllowance, rules.childAllowancePerChild);
    // The rate is for a full month, so quantity times rate exceeds the amount in a partial month:
    // 2 children at 30 for half a month give 30, not 60.
    return { amount: employee.childrenCount * rate * paidRatio, quantity: employee.childrenCount, rate };
  },
  MARRIAGE: ({ rules, employee, paidRatio }) => ({
    amount: employee.married ? rules.marriageAllowance * paidRatio : 0,
  }),
  // Already a daily amount, so it is multiplied by paid days and not by `paidRatio`.
  SENIORITY: ({ rules, employee, paidDays }) => ({
    amount: employee.seniorityEligible ? rules.baseSeniorityDaily * paidDays : 0,
    quantity: paidDays,
    rate: rules.baseSeniorityDaily,
  }),
  // A factor on the pay item overrides the one in the rules, here and for night and holiday work.
  OVERTIME: (month, item) =>
    extraHours(month, month.timesheet.overtimeHours, item.factor ?? month.rules.overtimeFactor),
  NIGHT: (month, item) =>
    extraHours(month, month.timesheet.nightHours, item.factor ?? month.rules.nightFactor),
  HOLIDAY: (month, item) =>
    extraHours(month, month.timesheet.holidayWorkHours, item.factor ?? month.rules.holidayFactor),
  OTHER_FIXED: ({ otherFixedTotal, paidRatio }) => ({ amount: otherFixedTotal * paidRatio }),
};

/**
 * Returns the amount of a pay item without a formula in `EARNINGS`, usually one that the business defined. A "PERCENT"
 * item is a percentage of `base`; a "MANUAL" item is 0, because the user enters its amount.
 */
function ownAmount(month: Month, { code, basis, factor, defaultValue }: PayItem, base: number): number {
  const value = positiveOrZero(defaultValue);
  switch (basis) {
    // Paid in full even if only part of the month was worked, unlike "FROM_CONTRACT" below.
    // "PER_CHILD" is not reduced either.
    case "FIXED_MONTHLY":
      return value;
    case "DAILY":
      return value * month.paidDays;
    case "HOURLY":
      return value * (factor ?? 1) * month.workedHours;
    case "PER_CHILD":
      return value * month.employee.childrenCount;
    // `base` is the base wage for earnings and the sum of all earnings for deductions.
    case "PERCENT":
      return (base * value) / 100;
    case "FROM_CONTRACT":
      return positiveOrZero(month.contract.otherFixedItems?.[code]) * month.paidRatio;
    default:
      return 0;
  }
}

/** An amount that the user entered, even 0, overrides the calculated one. */
function lineOf({ manual = {} }: PayslipInput, item: PayItem, reckoned: Reckoned): PayslipLine {
  const { code, name, kind, taxable, insurable } = item;
  // Checks that the key exists, not that its value is truthy, because a typed 0 must win. A
  // negative entry becomes 0 below.
  const amount = Object.hasOwn(manual, code) ? manual[code] : reckoned.amount;
  return {
    code,
    name,
    kind,
    amount: toInteger(positiveOrZero(amount)),
    quantity: reckoned.quantity ?? null,
    rate: reckoned.rate ?? null,
    taxable,
    insurable,
  };
}

/**
 * The business may rename a standard item, but the kind comes from the standard list. The flags
 * are false because these amounts result from tax and insurance and are not part of their base.
 */
function computedLine(
  items: readonly PayItem[],
  code: PayItemCode,
  amount: number,
  rate: number | null = null,
): PayslipLine {
  const standard = STANDARD_PAY_ITEMS.find((item) => item.code === code) as PayItem;
  const name = items.find((item) => item.code === code)?.name ?? standard.name;
  return { code, name, kind: standard.kind, amount, quantity: null, rate, taxable: false, insurable: false };
}

/**
 * The contract comes first, then the workshop for the employer's rate, then the rules, where the
 * employer's 20% and 3% for unemployment add up to 23%.
 */
function insuranceRates({ rules, contract, employee, workshopEmployerRate }: PayslipInput) {
  if (!employee.insured || !contract.insuranceEnrolled) return { employeeRate: 0, employerRate: 0 };
  return {
    employeeRate: contract.employeeRate ?? rules.insuranceEmployeeRate,
    employerRate:
      contract.employerRate ?? workshopEmployerRate ?? rules.insuranceEmployerRate + rules.unemploymentRate,
  };
}

const sumOf = (lines: readonly PayslipLine[]) => lines.reduce((sum, { amount }) => sum + amount, 0);
