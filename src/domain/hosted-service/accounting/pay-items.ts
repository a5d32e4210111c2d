/**
 * Describes the standard lines of a payslip as data: the kind of each, the basis of its amount,
 * and whether tax and insurance apply to it. Small builder functions fill in what the items of a
 * kind share, so the table states only the differences. `PayItemCode` is derived from the codes
 * here, so a misspelt code in the table does not compile.
 */
export const PAY_ITEM_CODES = {
  BASE_WAGE: "BASE_WAGE",
  HOUSING: "HOUSING",
  GROCERY: "GROCERY",
  CHILD: "CHILD",
  MARRIAGE: "MARRIAGE",
  SENIORITY: "SENIORITY",
  OVERTIME: "OVERTIME",
  NIGHT: "NIGHT",
  HOLIDAY: "HOLIDAY",
  OTHER_FIXED: "OTHER_FIXED",
  BONUS: "BONUS",
  EYDI: "EYDI",
  INSURANCE_EMPLOYEE: "INSURANCE_EMPLOYEE",
  INCOME_TAX: "INCOME_TAX",
  ADVANCE: "ADVANCE",
  LOAN: "LOAN",
  OTHER_DEDUCTION: "OTHER_DEDUCTION",
  INSURANCE_EMPLOYER: "INSURANCE_EMPLOYER",
  UNEMPLOYMENT: "UNEMPLOYMENT",
} as const;

export type PayItemCode = keyof typeof PAY_ITEM_CODES;
export type PayItemKind = "EARNING" | "DEDUCTION" | "EMPLOYER_COST";
export type PayItemBasis =
  "DAILY" | "HOURLY" | "FIXED_MONTHLY" | "PER_CHILD" | "PERCENT" | "FROM_CONTRACT" | "MANUAL";

export interface PayItem {
  /** One of `PAY_ITEM_CODES`, or a code that the business defined. */
  code: string;
  name: string;
  kind: PayItemKind;
  basis: PayItemBasis;
  /**
   * Among the standard items, only the three with an hourly basis have one.
   */
  factor?: number | null;
  /** Only for items that the business defined: amount per month, day, hour or child, or percentage (see `basis`). */
  defaultValue?: number | null;
  taxable: boolean;
  insurable: boolean;
  /**
   * Standard earnings use 10 to 120, deductions 200 to 240 and employer costs 300 and 310. The
   * gaps leave room for other items in between.
   */
  sortOrder: number;
}

type Definition = [code: PayItemCode, name: string, basis: PayItemBasis, sortOrder: number];

/**
 * `changes` is spread last so that it overrides the defaults. Its `insurable` can only be false,
 * since true is already the default.
 */
const earning = (
  [code, name, basis, sortOrder]: Definition,
  changes?: { factor?: number; insurable?: false },
): PayItem => ({ code, name, kind: "EARNING", basis, taxable: true, insurable: true, sortOrder, ...changes });

/**
 * Takes the kind first and returns a builder for it. The rest parameter spreads the tuple, so
 * these calls need no brackets, while `earning` takes the tuple whole to leave room for `changes`.
 * Both flags are false because these items are not pay.
 */
const taken =
  (kind: PayItemKind) =>
  (...[code, name, basis, sortOrder]: Definition): PayItem => ({
    code,
    name,
    kind,
    basis,
    taxable: false,
    insurable: false,
    sortOrder,
  });

const deduction = taken("DEDUCTION");
const employerCost = taken("EMPLOYER_COST");

/**
 * Has one entry for each of `PAY_ITEM_CODES`. The types reject an unknown code but not a missing
 * one, so a new code must be added here by hand. `CHILD` and `EYDI` are the earnings that are
 * taxed but not insured.
 */
export const STANDARD_PAY_ITEMS: readonly PayItem[] = [
  earning(["BASE_WAGE", "مزد پایه", "DAILY", 10]),
  earning(["HOUSING", "حق مسکن", "FROM_CONTRACT", 20]),
  earning(["GROCERY", "بن خواربار", "FROM_CONTRACT", 30]),
  earning(["CHILD", "حق اولاد", "PER_CHILD", 40], { insurable: false }),
  earning(["MARRIAGE", "حق تأهل", "FIXED_MONTHLY", 50]),
  earning(["SENIORITY", "پایهٔ سنوات", "DAILY", 60]),
  earning(["OVERTIME", "اضافه‌کاری", "HOURLY", 70], { factor: 1.4 }),
  earning(["NIGHT", "شب‌کاری", "HOURLY", 80], { factor: 0.35 }),
  earning(["HOLIDAY", "تعطیل‌کاری", "HOURLY", 90], { factor: 1.4 }),
  earning(["OTHER_FIXED", "سایر مزایای ثابت", "FROM_CONTRACT", 100]),
  earning(["BONUS", "پاداش", "MANUAL", 110]),
  earning(["EYDI", "عیدی", "MANUAL", 120], { insurable: false }),
  deduction("INSURANCE_EMPLOYEE", "بیمهٔ سهم کارمند", "PERCENT", 200),
  deduction("INCOME_TAX", "مالیات حقوق", "PERCENT", 210),
  deduction("ADVANCE", "کسر مساعده", "MANUAL", 220),
  deduction("LOAN", "قسط وام", "MANUAL", 230),
  deduction("OTHER_DEDUCTION", "سایر کسورات", "MANUAL", 240),
  employerCost("INSURANCE_EMPLOYER", "بیمهٔ سهم کارفرما", "PERCENT", 300),
  employerCost("UNEMPLOYMENT", "بیمهٔ بیکاری", "PERCENT", 310),
];

/** `computePayslip` adds the lines for these codes itself; a pay item with such a code only sets the line's name. */
export const COMPUTED_PAY_ITEM_CODES: readonly string[] = [
  "INSURANCE_EMPLOYEE",
  "INCOME_TAX",
  "ADVANCE",
  "LOAN",
  "INSURANCE_EMPLOYER",
  "UNEMPLOYMENT",
] satisfies PayItemCode[];
