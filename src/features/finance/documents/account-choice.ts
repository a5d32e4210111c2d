import type { MoneyAccount, MoneyAccountType } from "@/domain/accounting/records";

export const EXPENSE_PAID_FROM_TYPES: readonly MoneyAccountType[] = ["CASHBOX", "BANK", "PETTY_CASH"];

export function accountsOfTypes(
  accounts: readonly MoneyAccount[],
  types: readonly MoneyAccountType[],
): MoneyAccount[] {
  return accounts.filter(({ isActive, type }) => isActive === true && types.includes(type));
}

/**
 * Returns the user's choice if it is still offered, else the only account offered, else the only one of
 * `preferredType`, else null.
 */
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
