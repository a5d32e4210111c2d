/*
 * These tests pin down payroll arithmetic with small round numbers that can be checked by hand,
 * from the tax and net pay functions up to whole payslips and settlements. One `rules` object and
 * one payslip input, `august`, are shared, and tests vary them by spreading changes over a copy.
 * Because the monthly exemption in `rules` is far above the wages used, the payslip and settlement
 * cases come out with no income tax, which leaves insurance and rounding as the things to follow.
 */
import { netPayroll, progressiveTax } from "./net-payroll";
import { STANDARD_PAY_ITEMS } from "./pay-items";
import {
  advanceInstallment,
  contractDailyWage,
  type PayrollRules,
  roundPayroll,
  rulesInCurrency,
} from "./payroll-rules";
import { computePayslip, type PayslipInput } from "./payslip";
import { settlementQuote } from "./settlement-quote";

const brackets = [
  { upTo: 100, rate: 0 },
  { upTo: 200, rate: 10 },
  { upTo: null, rate: 15 },
];

test("income tax is rounded once, whatever the order of the brackets", () => {
  // For 250, the first 100 is taxed at 0%, the next 100 at 10% and the last 50 at 15%: 10 + 7.5 =
  // 17.5, rounded to 18.
  expect([0, 100, 200, 250].map((taxable) => progressiveTax(taxable, brackets))).toEqual([0, 0, 10, 18]);
  expect(progressiveTax(250, [...brackets].reverse())).toBe(18);
  // Without an open-ended bracket, income above the last `upTo` adds no tax, so 500 is taxed like
  // 200.
  expect(progressiveTax(500, brackets.slice(0, 2))).toBe(10);
  expect(() =>
    progressiveTax(250, [
      { upTo: 100, rate: 1 },
      { upTo: 100, rate: 2 },
    ]),
  ).toThrow("tax brackets must have strictly increasing upTo values");
});

test("net pay", () => {
  const input = {
    earnings: [
      { amount: 500, insurable: true, taxable: true },
      { amount: 100, insurable: false, taxable: true },
    ],
    deductions: 10,
    advances: 5,
    monthlyExemption: 400,
    employeeInsuranceRate: 7,
    employerInsuranceRate: 23,
    insuranceTaxDeductibleRatio: 0.5,
    taxBrackets: brackets,
    rounding: 10,
  };
  // Insurance is 7% of the insurable 500, which is 35. Half of it is deductible, so about 600 -
  // 400 - 17.5 is taxable, and 10% of the 82 above the first bracket gives a tax of 8. The exact
  // net is 600 - 35 - 8 - 10 - 5 = 542, which becomes 540 in steps of 10.
  expect(netPayroll(input)).toEqual({
    gross: 600,
    insurable: 500,
    employeeInsurance: 35,
    employerInsurance: 115,
    taxable: 182,
    tax: 8,
    deductions: 10,
    advances: 5,
    net: 540,
    roundingDifference: -2,
  });
  // The ceiling limits the insurance base to 400, and 7% of that is 28.
  expect(netPayroll({ ...input, insurableCeiling: 400 })).toMatchObject({
    insurable: 400,
    employeeInsurance: 28,
  });
  expect(() => netPayroll({ ...input, insuranceTaxDeductibleRatio: 1.1 })).toThrow(
    "within [0, 1], received 1.1",
  );
});

/**
 * The ceiling of 0 means no ceiling here: the payslip test below still expects insurance on the
 * full insurable pay.
 */
const rules: PayrollRules = {
  currency: "IRR",
  dailyMinWage: 90,
  monthlyMinWage: 2700,
  housingAllowance: 300,
  groceryAllowance: 600,
  childAllowancePerChild: 30,
  baseSeniorityDaily: 5,
  marriageAllowance: 150,
  insurableCeilingMonthly: 0,
  taxExemptMonthly: 100_000,
  rounding: 1,
  taxBrackets: [
    { upTo: 45, rate: 0 },
    { upTo: null, rate: 10 },
  ],
  hoursPerDay: 8,
  daysPerMonth: 30,
  overtimeFactor: 2,
  nightFactor: 2,
  holidayFactor: 2,
  insuranceEmployeeRate: 7,
  insuranceEmployerRate: 20,
  unemploymentRate: 3,
  insuranceTaxDeductibleRatio: 1,
  sanavatDaysPerYear: 30,
  eydiDays: 60,
  eydiCapDays: 50,
};

const august: PayslipInput = {
  rules,
  contract: { type: "FULL_TIME", dailyWage: 100, insuranceEnrolled: true },
  employee: { childrenCount: 2, married: true, seniorityEligible: false, insured: true },
  timesheet: { workedDays: 15, overtimeHours: 8 },
  monthDays: 30,
  items: STANDARD_PAY_ITEMS,
};

/**
 * Lines with an amount of 0 are dropped, so a missing key in the result means either no line or a
 * zero line.
 */
const amountsOf = (changes: Partial<PayslipInput> = {}) =>
  Object.fromEntries(
    computePayslip({ ...august, ...changes })
      .lines.filter((line) => line.amount > 0)
      .map((line) => [line.code, line.amount]),
  );

test("a payslip of half a month", () => {
  // Half of the month is paid, so monthly allowances are halved. Overtime is 100 / 8 × 1.4 × 8 =
  // 140: the factor of the standard pay item wins over the factor 2 in `rules`. Insurance is taken
  // on 2165, the gross without the child allowance: 7% rounds to 152, and the employer's 23%
  // rounds to 498, split into 433 and 65.
  expect(amountsOf()).toEqual({
    BASE_WAGE: 1500,
    HOUSING: 150,
    GROCERY: 300,
    CHILD: 30,
    MARRIAGE: 75,
    OVERTIME: 140,
    INSURANCE_EMPLOYEE: 152,
    INSURANCE_EMPLOYER: 433,
    UNEMPLOYMENT: 65,
  });
  // The net is 2195 - 152 - 43 - 100 = 1900, and the employer's cost is 2195 + 498 = 2693.
  const payslip = computePayslip({ ...august, advanceDeduction: 43, loanDeduction: 100 });
  expect(payslip).toMatchObject({ gross: 2195, net: 1900, employerCost: 2693, paidDays: 15 });
  // Employer contributions are neither earnings nor deductions, so they count as 0. With a
  // rounding step of 1, the remaining lines must add up to the net exactly.
  const signed = payslip.lines.map(({ kind, amount }) =>
    kind === "EARNING" ? amount : kind === "DEDUCTION" ? -amount : 0,
  );
  expect(signed.reduce((sum, amount) => sum + amount)).toBe(payslip.net);
});

test("what the user types counts before what was worked out", () => {
  const manual = { HOUSING: 0, BONUS: 500, INCOME_TAX: 77 };
  const amounts = amountsOf({ manual });
  // A typed 0 removes the housing allowance instead of falling back to the rules. The typed income
  // tax has no effect, because that line comes from `netPayroll`.
  expect([amounts.HOUSING, amounts.BONUS, amounts.INCOME_TAX]).toEqual([undefined, 500, undefined]);
});

test("worked and unused days never exceed the month; percents need the wage before them", () => {
  const item = {
    kind: "EARNING",
    basis: "PERCENT",
    defaultValue: 10,
    taxable: true,
    insurable: true,
  } as const;
  const [baseWage] = STANDARD_PAY_ITEMS;
  // The order of the array decides the calculation, so this item is reckoned before any base wage
  // exists and comes to 0.
  const early = { ...item, code: "EARLY", name: "زود", sortOrder: 1 };
  const late = { ...item, code: "LATE", name: "دیر", sortOrder: 99 };
  const amounts = amountsOf({
    items: [early, baseWage, late],
    timesheet: { workedDays: 25, leaveDays: 10 },
    monthDays: 31,
    employee: { ...august.employee, insured: false },
  });
  // 25 + 10 days are cut to the 31 days of the month, which gives 3100, and 10% of that is 310.
  expect(amounts).toEqual({ BASE_WAGE: 3100, LATE: 310 });
});

test("the rules in toman", () => {
  // Ten rials make one toman and halves round up: a rounding step of 5 becomes 1, and an allowance
  // of 15 becomes 2.
  const toman = rulesInCurrency({ ...rules, rounding: 5, housingAllowance: 15 }, "TMN");
  expect(toman).toMatchObject({
    currency: "TMN",
    rounding: 1,
    housingAllowance: 2,
    dailyMinWage: 9,
    hoursPerDay: 8,
  });
  expect(toman.taxBrackets[0].upTo).toBe(5);
  // A currency other than "TMN" leaves the amounts in rials, so rules already marked "IRR" come
  // back equal.
  expect(rulesInCurrency(rules, "USD")).toEqual(rules);
});

test("advances, wages and rounding", () => {
  const advance = { amount: 1000, installmentCount: 3, installmentAmount: 0 };
  // The agreed installment of 0 is ignored in favour of 1000 / 3, rounded to 333, and the
  // remaining balance limits it to 200 and then 0.
  expect([900, 200, 0].map((remaining) => advanceInstallment({ ...advance, remaining }))).toEqual([
    333, 200, 0,
  ]);
  expect(advanceInstallment({ ...advance, amount: 0, remaining: 900 })).toBe(1);
  expect(contractDailyWage({ dailyWage: 0, baseSalary: 300 }, rules)).toBe(10);
  // A daily wage in the contract is used as it stands, with its fraction.
  expect(contractDailyWage({ dailyWage: 10.5 }, rules)).toBe(10.5);
  // 249.5 first becomes the whole number 250 and only then goes to 300; rounding straight to
  // hundreds would give 200. A step of 0 counts as 1.
  expect([roundPayroll(249.5, 100), roundPayroll(249, 100), roundPayroll(249.5, 0)]).toEqual([300, 200, 250]);
});

test("what is owed at the end of an employment", () => {
  const quote = settlementQuote({
    rules,
    dailyWage: 100,
    unpaidDays: 10,
    leaveDays: 4,
    serviceDays: 730,
    eydiDays: 146,
    insured: true,
    loanBalance: 500,
  });
  // Severance is 100 × 30 × 730 / 365 = 6000. The yearly bonus of 6000 is capped at 90 × 50 =
  // 4500, and 146 of 365 days earn 1800. Insurance is 7% of wage and leave pay, 1400, so the net
  // is 9200 - 98 - 500 = 8602.
  expect(quote).toMatchObject({
    wage: 1000,
    leavePay: 400,
    sanavat: 6000,
    eydi: 1800,
    employeeInsurance: 98,
    net: 8602,
  });
});
