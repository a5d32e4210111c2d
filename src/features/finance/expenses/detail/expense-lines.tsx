import type { ExpenseDocument, ExpenseLine } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { type AmountRow, AmountRows } from "../../documents/detail/amount-rows";
import { joined } from "../../documents/joined";
import { FinanceSection } from "../../kit/section";

/** One row for each line of the document. With a discount or tax, rows for these and the total follow. */
export function Lines({ expense }: { expense: ExpenseDocument }) {
  const { lines = [] } = expense;
  if (lines.length === 0) return null;
  return (
    <FinanceSection
      title="سرفصل‌ها"
      subtitle={lines.length > 1 ? `${toPersianNumber(lines.length)} ردیف` : undefined}
    >
      <AmountRows rows={[...lines.map(rowOfLine), ...totalRows(expense)]} />
    </FinanceSection>
  );
}

const rowOfLine = ({ id, account, detail, description, amount }: ExpenseLine): AmountRow => ({
  key: id,
  title: account.name,
  subtitle: joined(toPersianNumber(account.code), detail?.name, toPersianNumber(description ?? "")),
  amount,
});

/** Rows for discount, tax and total. None without a discount or tax, because the lines then add up to the total. */
function totalRows({ discountAmount, taxAmount, taxRate, taxIncluded, total }: ExpenseDocument): AmountRow[] {
  const hasDiscount = parseMoney(discountAmount) > 0;
  const hasTax = parseMoney(taxAmount) > 0;
  if (!hasDiscount && !hasTax) return [];
  const rate = taxRate === null || taxRate === undefined ? "" : ` (${toPersianNumber(taxRate)}٪)`;
  const discount = { key: "discount", title: "تخفیف", amount: -parseMoney(discountAmount) };
  const tax = {
    key: "tax",
    title: `مالیات بر ارزش افزوده${rate}`,
    subtitle: taxIncluded ? "در مبلغ سرفصل‌ها حساب شده" : undefined,
    amount: taxAmount,
  };
  return [
    ...(hasDiscount ? [discount] : []),
    ...(hasTax ? [tax] : []),
    { key: "total", title: "جمع کل", amount: total },
  ];
}
