import { useState } from "react";
import type { DateLike } from "@/domain/dates/finance-labels";
import type { IsoDay } from "@/domain/dates/jalali";
import { useMoneyAccounts } from "../accounts/api";
import { chequeDateChoices, isChequeReasonValid } from "./cheque-move-form";
import { type ChequeMove, chequeMoveAccountTypes } from "./cheque-moves";

type Typed = { accountId?: string; date?: IsoDay; reason: string };

const NOTHING_TYPED: Typed = { reason: "" };

/**
 * The user's input for a move, with defaults for what was not entered. The input is kept when the sheet closes, until
 * another move is chosen.
 */
export function useChequeMoveForm(
  chosen: ChequeMove | null,
  days: { dueDate: DateLike; earliest: Date | null },
) {
  const [move, setMove] = useState(chosen);
  const [typed, setTyped] = useState(NOTHING_TYPED);
  if (chosen && chosen !== move) {
    setMove(chosen);
    setTyped(NOTHING_TYPED);
  }

  const accountTypes = move ? chequeMoveAccountTypes(move.account) : [];
  const asksForAccount = accountTypes.length > 0;
  const { accounts } = useMoneyAccounts({ enabled: chosen !== null && asksForAccount });
  const candidates = accounts.filter(({ isActive, type }) => isActive && accountTypes.includes(type));
  // Ignore a picked account that is now inactive, because the field would not show it. The move's default account is
  // sent even if it is inactive.
  const picked = candidates.find(({ id }) => id === typed.accountId)?.id;
  const onlyOne = candidates.length === 1 ? candidates[0].id : undefined;
  const accountId = asksForAccount ? (picked ?? (move?.defaultAccountId || onlyOne)) : undefined;

  const dateChoices = chequeDateChoices(new Date(), days);
  const reason = typed.reason.trim();
  const hasReason = !move?.reasonRequired || isChequeReasonValid(reason);
  const hasAccount = !move?.accountRequired || !asksForAccount || accountId !== undefined;
  return {
    accountTypes,
    account: candidates.find(({ id }) => id === accountId),
    dateChoices,
    reason: typed.reason,
    setAccountId: (id: string) => setTyped((values) => ({ ...values, accountId: id })),
    setDate: (date: IsoDay) => setTyped((values) => ({ ...values, date })),
    setReason: (text: string) => setTyped((values) => ({ ...values, reason: text })),
    values: {
      date: typed.date ?? dateChoices[0].value,
      ...(accountId && { accountId }),
      ...(reason && { reason }),
    },
    isValid: hasReason && hasAccount,
  };
}
