/*
 * Computes net pay for a month from a list of earnings. `netPayroll` checks its input, takes
 * insurance from the insurable earnings, and passes what remains of the taxable ones to
 * `progressiveTax`. The order matters, because the employee's insurance lowers the taxable amount.
 * Deductions and advances come off after tax, and rounding is applied last.
 */
import {
  requireNonNegative,
  requirePositive,
  requireRate,
  roundTo,
  toInteger,
} from "@/domain/accounting/whole-numbers";

export interface TaxBracket {
  /** Upper limit of the bracket; null in the last bracket. */
  upTo: number | null;
  /** In percent. */
  rate: number;
}

/**
 * The two flags are independent of each other, and an earning counts towards the gross pay
 * whatever they say.
 */
export interface PayrollEarning {
  amount: number;
  insurable: boolean;
  taxable: boolean;
}

export interface NetPayrollInput {
  earnings: readonly PayrollEarning[];
  deductions?: number;
  advances?: number;
  /** Tax-free amount per month. */
  monthlyExemption: number;
  /**
   * Both rates are in percent, so 7 means 7%, unlike `insuranceTaxDeductibleRatio`, which is a
   * fraction.
   */
  employeeInsuranceRate: number;
  employerInsuranceRate: number;
  /** 0 means no ceiling. */
  insurableCeiling?: number;
  /** The fraction (0 to 1) of the employee's insurance that is deducted from the taxable amount. */
  insuranceTaxDeductibleRatio?: number;
  /**
   * May be in any order; `progressiveTax` sorts a copy.
   */
  taxBrackets: readonly TaxBracket[];
  /**
   * The step to which the net pay is rounded. It must be above 0 and is 1 by default.
   */
  rounding?: number;
}

export interface NetPayroll {
  gross: number;
  /**
   * The insurable earnings after the ceiling has been applied.
   */
  insurable: number;
  employeeInsurance: number;
  /** Paid by the employer, so it does not lower the net pay. */
  employerInsurance: number;
  taxable: number;
  tax: number;
  deductions: number;
  advances: number;
  net: number;
  /** Rounded minus exact net pay: positive if the employee gets more than the exact amount. */
  roundingDifference: number;
}

/**
 * Taxes each slice of the amount at the rate of its own bracket. With 0% up to 100, 10% up to 300
 * and 20% above, 400 gives 0 + 20 + 20 = 40.
 */
export function progressiveTax(taxable: number, brackets: readonly TaxBracket[]): number {
  requireNonNegative("taxable", taxable);
  if (taxable === 0) return 0;
  // A finite number stands for "no limit", because Infinity minus Infinity would give the sort
  // NaN.
  const boundOf = ({ upTo }: TaxBracket) => upTo ?? Number.MAX_VALUE;
  let lower = 0;
  let tax = 0;
  for (const bracket of [...brackets].sort((a, b) => boundOf(a) - boundOf(b))) {
    const { upTo, rate } = bracket;
    requireRate("bracket.rate", rate);
    if (upTo !== null) {
      requireNonNegative("bracket.upTo", upTo);
      // After the sort, this fails for two equal limits or for a first limit of 0, which would
      // leave an empty slice.
      if (upTo <= lower) throw new RangeError("tax brackets must have strictly increasing upTo values");
    }
    const upper = boundOf(bracket);
    tax += (Math.max(Math.min(taxable, upper) - lower, 0) * rate) / 100;
    if (taxable <= upper) break;
    lower = upper;
  }
  // Converted once, after the sum, so that the fractions of the slices are not lost one by one.
  return toInteger(tax);
}

export function netPayroll({
  earnings,
  deductions = 0,
  advances = 0,
  monthlyExemption,
  employeeInsuranceRate,
  employerInsuranceRate,
  insurableCeiling = 0,
  insuranceTaxDeductibleRatio: ratio = 1,
  taxBrackets,
  rounding = 1,
}: NetPayrollInput): NetPayroll {
  requireNonNegative("deductions", deductions);
  requireNonNegative("advances", advances);
  requireNonNegative("monthlyExemption", monthlyExemption);
  requireRate("employeeInsuranceRate", employeeInsuranceRate);
  requireRate("employerInsuranceRate", employerInsuranceRate);
  requirePositive("rounding", rounding);
  requireNonNegative("insurableCeiling", insurableCeiling);
  // Written as a negation so that NaN is rejected too.
  if (!(ratio >= 0 && ratio <= 1))
    throw new RangeError(`insuranceTaxDeductibleRatio must be within [0, 1], received ${ratio}`);
  for (const { amount } of earnings) requireNonNegative("earning.amount", amount);

  const gross = sumOf(earnings);
  const insurableSum = sumOf(earnings.filter((earning) => earning.insurable));
  const insurable = insurableCeiling > 0 ? Math.min(insurableSum, insurableCeiling) : insurableSum;
  const employeeInsurance = toInteger((insurable * employeeInsuranceRate) / 100);
  const employerInsurance = toInteger((insurable * employerInsuranceRate) / 100);

  const deductible = toInteger(employeeInsurance * ratio);
  const taxableSum = sumOf(earnings.filter((earning) => earning.taxable));
  // With 1000 taxable, 70 deductible and an exemption of 600, 330 is taxed. The floor of 0 is
  // needed because `progressiveTax` throws on a negative amount.
  const taxable = Math.max(taxableSum - deductible - monthlyExemption, 0);
  const tax = progressiveTax(taxable, taxBrackets);

  const exactNet = gross - employeeInsurance - tax - deductions - advances;
  const net = roundTo(exactNet, rounding);
  return {
    gross,
    insurable,
    employeeInsurance,
    employerInsurance,
    taxable,
    tax,
    deductions,
    advances,
    net,
    roundingDifference: net - exactNet,
  };
}

/**
 * A constant below its users works because they call it only when they run, after the module has
 * loaded. An empty list gives 0.
 */
const sumOf = (earnings: readonly PayrollEarning[]) => earnings.reduce((sum, { amount }) => sum + amount, 0);
