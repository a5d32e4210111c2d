import { ACCOUNT_LEVEL_LABELS, ACCOUNT_NATURE_LABELS } from "@/domain/accounting/codes";
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";

const labelOf = (labels: Readonly<Partial<Record<string, string>>>, code: string | null | undefined) =>
  (code && Object.hasOwn(labels, code) && labels[code]) || "";

export const accountNatureLabel = (nature?: string | null) => labelOf(ACCOUNT_NATURE_LABELS, nature);
export const accountLevelLabel = (level?: string | null) => labelOf(ACCOUNT_LEVEL_LABELS, level);

/** Names the side of a balance: debit if positive, credit if negative, "no balance" if 0. Empty if unreadable. */
export function balanceSideLabel(balance: FinanceMoneyValue): string {
  const amount = parseMoney(balance);
  if (amount === 0) return "بی‌مانده";
  if (amount > 0) return "بدهکار";
  return amount < 0 ? "بستانکار" : "";
}
