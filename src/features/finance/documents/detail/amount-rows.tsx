import type { FinanceMoneyValue } from "@/domain/accounting/money-values";
import { FinanceListRow } from "../../kit/list-row";
import { FinanceCardGroup } from "../../kit/section";

export type AmountRow = { key: string; title: string; subtitle?: string; amount: FinanceMoneyValue };

/** A card with one amount per row, such as a document's items, its totals, or the paid and remaining amounts. */
export function AmountRows({ rows }: { rows: readonly AmountRow[] }) {
  return (
    <FinanceCardGroup>
      {rows.map(({ key, ...row }, index) => (
        <FinanceListRow key={key} {...row} wraps amountTone="plain" separator={index < rows.length - 1} />
      ))}
    </FinanceCardGroup>
  );
}
