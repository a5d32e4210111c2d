/*
 * Builds the profit and loss statement and the balance sheet directly from the journal entries,
 * without stored balances. Both choose the entries by date, let `section` total the accounts whose
 * codes share a prefix, and turn the sections into rows with `rowsOf`. They differ in the dates:
 * profit and loss covers a range, whereas the balance sheet adds up everything until one day.
 * Amounts are turned so that the usual balance of a section is positive.
 */
import type { FinancialStatementRow } from "@/domain/accounting/records";
import type { BalanceSheetReport, ProfitLossReport } from "@/domain/accounting/report-records";
import type { IsoDay } from "@/domain/dates/jalali";
import { type Books, balanceOf, type Entry, movements } from "./books";
import { CHART, isResultAccount, ledgerAccount } from "./chart";
import { periodOf } from "./fiscal-years";
import { isUnder } from "./ledgers";

type Matches = (entry: Entry) => boolean;

/** Sums up the accounts of a section. `sign` is -1 for accounts with credit balances, so that amounts are positive. */
function section(
  books: Books,
  isCounted: Matches,
  { key, title, codes, sign }: { key: string; title: string; codes: string[]; sign: 1 | -1 },
) {
  // Takes accounts of a single level, so that an amount is not counted once for an account and
  // again for its parent.
  const accounts = CHART.filter(
    ({ code, level }) => level === "SUBSIDIARY" && codes.some((start) => code.startsWith(start)),
  );
  const lines = accounts
    .map((account): FinancialStatementRow => {
      // A sale of 100,000 gives the sales account a balance of -100,000, and the sign -1 shows it
      // as 100,000. An account with an unusual balance stays in the list with a negative amount.
      const amount =
        sign * balanceOf(movements(books, (line, entry) => isUnder(account)(line) && isCounted(entry)));
      return {
        kind: "line",
        section: key,
        key: account.id,
        title: account.name,
        amount,
        depth: 1,
        accountId: account.id,
      };
    })
    .filter(({ amount }) => amount !== 0);
  // Accounts without a balance were dropped before this, which cannot change the total.
  return { key, title, lines, total: lines.reduce((sum, { amount }) => sum + Number(amount), 0) };
}

type Section = ReturnType<typeof section>;

/**
 * The heading and the subtotal repeat the total of the lines, so adding up the rows would count
 * amounts more than once. The suffix keeps the two keys apart.
 */
const rowsOf = ({ key, title, lines, total }: Section): FinancialStatementRow[] => [
  { kind: "section", section: key, key, title, amount: total, depth: 0 },
  ...lines,
  { kind: "subtotal", section: key, key: `${key}-total`, title: `جمع ${title}`, amount: total, depth: 0 },
];

const totalRow = (key: string, title: string, amount: number): FinancialStatementRow => ({
  kind: "total",
  section: "",
  key,
  title,
  amount,
  depth: 0,
});

export function profitLoss(books: Books, range: { from?: string; to?: string }): ProfitLossReport {
  // ISO days sort as text in date order, so plain comparison works. Both limits are included, and
  // a missing one leaves that side open.
  const isCounted: Matches = ({ effectiveDate: day }) =>
    (!range.from || day >= range.from) && (!range.to || day <= range.to);
  const sales = section(books, isCounted, { key: "sales", title: "فروش", codes: ["41"], sign: -1 });
  const cogs = section(books, isCounted, {
    key: "cogs",
    title: "بهای کالای فروش‌رفته",
    codes: ["5"],
    sign: 1,
  });
  const operating = section(books, isCounted, { key: "operating", title: "هزینه‌ها", codes: ["6"], sign: 1 });
  const other = section(books, isCounted, { key: "other", title: "درآمدهای دیگر", codes: ["42"], sign: -1 });
  const grossProfit = sales.total - cogs.total;
  // Other income is already positive because of its sign, so it is added. With sales of 100, cost
  // of 66, expenses of 20 and other income of 5, the gross profit is 34 and the net profit 19.
  const netProfit = grossProfit - operating.total + other.total;
  return {
    rows: [
      ...[sales, cogs, operating, other].flatMap(rowsOf),
      totalRow("grossProfit", "سود ناخالص", grossProfit),
      totalRow("netProfit", "سود خالص", netProfit),
    ],
    totals: {
      netSales: sales.total,
      cogs: cogs.total,
      grossProfit,
      operatingExpenses: operating.total,
      otherNet: other.total,
      netProfit,
    },
  };
}

export function balanceSheet(books: Books, asOf: IsoDay): BalanceSheetReport {
  // Has no lower limit, because a balance is the sum of all movements up to that day.
  const isCounted: Matches = ({ effectiveDate }) => effectiveDate <= asOf;
  const assets = section(books, isCounted, { key: "assets", title: "دارایی‌ها", codes: ["1"], sign: 1 });
  const liabilities = section(books, isCounted, {
    key: "liabilities",
    title: "بدهی‌ها",
    codes: ["2"],
    sign: -1,
  });
  const owners = section(books, isCounted, {
    key: "equity",
    title: "حقوق صاحبان سرمایه",
    codes: ["3"],
    sign: -1,
  });
  // No year's profit or loss is moved to the capital account, so the equity includes that of all years up to `asOf`.
  const currentProfitLoss = -balanceOf(
    movements(books, (line, entry) => isCounted(entry) && isResultAccount(ledgerAccount(line.accountId))),
  );
  // The result accounts lie outside the sections above, so their balance needs a line of its own.
  // A profit is a credit balance, which the minus sign turns positive; a loss is negative.
  const result: FinancialStatementRow = {
    kind: "line",
    section: "equity",
    key: "current-result",
    title: "سود (زیان) سال جاری",
    amount: currentProfitLoss,
    depth: 1,
  };
  // The result goes into the lines and the total alike, so that the equity rows still add up. Like
  // other lines, it is left out at zero.
  const equity = {
    ...owners,
    lines: currentProfitLoss === 0 ? owners.lines : [...owners.lines, result],
    total: owners.total + currentProfitLoss,
  };
  const liabilitiesAndEquity = liabilities.total + equity.total;
  // Zero as long as the debits and credits of the entries match and their accounts belong to one
  // of the sections or to the result. The opening entry alone gives 547,050,000 on both sides.
  const difference = assets.total - liabilitiesAndEquity;
  const { from, meta } = periodOf({});
  return {
    rows: [assets, liabilities, equity].flatMap(rowsOf),
    totals: {
      assets: assets.total,
      liabilities: liabilities.total,
      equity: equity.total,
      liabilitiesAndEquity,
      currentProfitLoss,
      difference,
      balanced: difference === 0,
    },
    meta: { from, fiscalYearName: meta.fiscalYearName },
  };
}
