import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyAccount, MoneyAccountType, MoneyValue } from "@/domain/accounting/records";
import { sumOf } from "@/domain/money/reckon";

export const TRANSFER_ACCOUNT_TYPES: readonly MoneyAccountType[] = ["CASHBOX", "BANK", "PETTY_CASH"];

/**
 * Returns the active accounts that a transfer can use. Clearing accounts are left out, because their money reaches the
 * bank by itself.
 */
export function transferAccountOptions(
  accounts: readonly MoneyAccount[],
  exceptId?: string | null,
): MoneyAccount[] {
  return accounts.filter(
    ({ id, type, isActive }) =>
      isActive === true && TRANSFER_ACCOUNT_TYPES.includes(type) && !(exceptId && id === exceptId),
  );
}

/**
 * Returns the chosen destination if it is still available. Otherwise, if a source is chosen and there is only one other
 * account, returns that account, else null.
 */
export function resolveTransferTo(
  accounts: readonly MoneyAccount[],
  fromId: string | null | undefined,
  chosenId: string | null | undefined,
): string | null {
  const offered = transferAccountOptions(accounts, fromId);
  if (chosenId && offered.some(({ id }) => id === chosenId)) return chosenId;
  return fromId && offered.length === 1 ? offered[0].id : null;
}

export function balanceAfterTransfer(
  balance: MoneyValue | null | undefined,
  amount: number,
  fee: number,
): number | null {
  return sumOf([balance, -positive(amount), -positive(fee)]);
}

/** NaN and negative amounts count as 0. */
const positive = (value: number) => Math.max(0, value || 0);

/**
 * Returns a warning if the transfer would leave the balance negative, else null. It does not block the transfer,
 * because money that is already in the account may not have been recorded yet.
 */
export function transferBalanceWarning(
  account: MoneyAccount | null | undefined,
  amount: number,
  fee: number,
): string | null {
  if (!account || !(amount > 0)) return null;
  const after = balanceAfterTransfer(account.balance, amount, fee);
  if (after === null || after >= 0) return null;
  return parseMoney(account.balance) < 0
    ? `موجودی «${account.name}» از قبل منفی است و منفی‌تر می‌شود.`
    : `موجودی «${account.name}» با این انتقال منفی می‌شود.`;
}
