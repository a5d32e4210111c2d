import { chequeActionsFrom } from "@/domain/accounting/cheque-transitions";
import type {
  ChequeAction,
  ChequeMoveAccount,
  ChequeRecord,
  ChequeStatus,
  MoneyAccountType,
} from "@/domain/accounting/records";

/** A move of a cheque to another status, as shown on the cheque's screen. */
export interface ChequeMove extends Omit<ChequeAction, "action"> {
  /** The everyday name of the move, or the formal one if there is no other. */
  label: string;
  /** The accounting term for the move. */
  formalLabel: string;
  tone: "positive" | "neutral" | "destructive";
}

const MOVE_LABELS: Readonly<Partial<Record<string, string>>> = {
  "RECEIVED:IN_HAND>DEPOSITED": "خواباندن به حساب",
  "RECEIVED:BOUNCED>DEPOSITED": "خواباندن دوباره به حساب",
  "RECEIVED:IN_HAND>CLEARED": "وصول نقدی",
  "RECEIVED:DEPOSITED>CLEARED": "وصول شد",
  "RECEIVED:IN_HAND>BOUNCED": "برگشت خورد",
  "RECEIVED:DEPOSITED>BOUNCED": "برگشت خورد",
  "RECEIVED:IN_HAND>RETURNED": "پس دادن به صاحب چک",
  "RECEIVED:BOUNCED>RETURNED": "پس دادن به صاحب چک",
  "ISSUED:ISSUED>PAID": "پاس شد",
  "ISSUED:BOUNCED>PAID": "پاس شد",
  "ISSUED:ISSUED>BOUNCED": "برگشت خورد",
};

/** Statuses of a cheque that is being paid or was paid. The main button offers the first of these that is allowed. */
const TOWARDS_MONEY: readonly ChequeStatus[] = ["DEPOSITED", "CLEARED", "PAID"];

export function chequeMoveLabel(direction: string, from: string, to: string, fallback: string): string {
  return MOVE_LABELS[`${direction}:${from}>${to}`] ?? fallback;
}

type Cheque = Pick<ChequeRecord, "direction" | "status">;

/** The moves that the service allows now. */
export function chequeMovesFromActions(cheque: Cheque, actions: readonly ChequeAction[]): ChequeMove[] {
  return actions.map((action) => toMove(cheque, action));
}

/** Returns the moves that the app's own rules allow. Only for tests, because screens offer what the service allows. */
export function nextChequeMoves(cheque: Cheque & Pick<ChequeRecord, "kind">): ChequeMove[] {
  return chequeActionsFrom(cheque.kind, cheque.status, cheque.direction).map(
    ({ to: toStatus, action, account, accountRequired, reasonRequired, destructive, help }) =>
      toMove(cheque, { toStatus, action, account, accountRequired, reasonRequired, destructive, help }),
  );
}

function toMove({ direction, status }: Cheque, { action, ...rules }: ChequeAction): ChequeMove {
  const { toStatus, destructive } = rules;
  return {
    ...rules,
    label: chequeMoveLabel(direction, status, toStatus, action),
    formalLabel: action,
    tone: destructive ? "destructive" : TOWARDS_MONEY.includes(toStatus) ? "positive" : "neutral",
  };
}

/** Returns the move for the main button, and all others with the destructive ones last. */
export function splitChequeMoves(moves: readonly ChequeMove[]): {
  primary: ChequeMove | null;
  secondary: ChequeMove[];
} {
  const steps = moves.filter((move) => !move.destructive);
  const forward = TOWARDS_MONEY.map((status) => steps.find((move) => move.toStatus === status));
  const primary = forward.find(Boolean) ?? steps[0] ?? null;
  const others = moves.filter((move) => move !== primary);
  return {
    primary,
    secondary: others.sort((a, b) => Number(a.destructive) - Number(b.destructive)),
  };
}

/** Returns the types of accounts that a move may post to; none if the move needs no account. */
export function chequeMoveAccountTypes(account: ChequeMoveAccount): MoneyAccountType[] {
  if (account === "BANK") return ["BANK"];
  return account === "BANK_OR_CASHBOX" ? ["BANK", "CASHBOX"] : [];
}

export function chequeMoveAccountTitle(account: ChequeMoveAccount): string {
  return account === "BANK_OR_CASHBOX" ? "پول به کدام بانک یا صندوق رسید؟" : "کدام حساب بانکی؟";
}
