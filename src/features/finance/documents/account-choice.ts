import type { MoneyAccount, MoneyAccountType } from "@/domain/accounting/records";

/** Where the money for an expense can come from. */
export const EXPENSE_PAID_FROM_TYPES: readonly MoneyAccountType[] = ["CASHBOX", "BANK", "PETTY_CASH"];

export function accountsOfTypes(
  accounts: readonly MoneyAccount[],
  types: readonly MoneyAccountType[],
): MoneyAccount[] {
  return accounts.filter(({ isActive, type }) => isActive === true && types.includes(type));
}

/** The user's choice while it is still offered, otherwise the one that is beyond doubt. */
export function resolveAccountId(
  offered: readonly MoneyAccount[],
  chosenId: string | null | undefined,
  preferredType?: MoneyAccountType,
): string | null {
  if (offered.some(({ id }) => id === chosenId)) return chosenId ?? null;
  if (offered.length === 1) return offered[0].id;
  const preferred = offered.filter(({ type }) => type === preferredType);
  return preferred.length === 1 ? preferred[0].id : null;
}
