/*
 * Keeps the life of a cheque: adding it with a voucher, moving it between statuses, and undoing it
 * when the voucher is reversed. `moveCheque` looks up the allowed transition, checks its
 * conditions, lets `bookMove` post the entry and adjust open items, and only then changes the
 * cheque. The functions change the records in `books` in place. The views at the end select
 * cheques for lists.
 */
import {
  type ChequeAccountRole,
  type ChequeTransition,
  findChequeTransition,
} from "@/domain/accounting/cheque-transitions";
import { CHEQUE_STATUS_LABELS } from "@/domain/accounting/codes";
import type { ChequeRecord, ChequeStatus } from "@/domain/accounting/records";
import { addDays, daysBetween, type IsoDay, todayIso } from "@/domain/dates/jalali";
import { Refusal } from "../reply";
import {
  addOpenItem,
  type Books,
  credit,
  debit,
  type Entry,
  moneyBalance,
  type OpenItem,
  post,
} from "./books";
import { GL } from "./chart";
import type { Partner } from "./partners";

export type NewCheque = Pick<ChequeRecord, "number" | "dueDate"> &
  Partial<Pick<ChequeRecord, "sayadId" | "bankName" | "ownerName" | "notes" | "kind">>;

/**
 * Comes from the voucher that brings the cheque. Its day becomes the issue date, and its partner
 * the cheque's party.
 */
type Origin = { voucherId: string; voucherNumber: number; day: IsoDay; partner: Partner; amount: number };

/** Adds a cheque that the shop receives or issues. Posts no journal entry, because the voucher's entry includes it. */
export function addCheque(
  books: Books,
  direction: ChequeRecord["direction"],
  cheque: NewCheque,
  { voucherId, voucherNumber, day, partner, amount }: Origin,
  holdingAccount: ChequeRecord["holdingAccount"] = null,
): ChequeRecord {
  const status = direction === "RECEIVED" ? "IN_HAND" : "ISSUED";
  // The order of fields matters: "NORMAL" is only a default that the input may replace, while the
  // fields after the spread, such as the status, cannot be overridden by it. The id comes from the
  // number of cheques, so with two stored the next is "cheque-3". This relies on cheques staying
  // in the list even when cancelled.
  const added: ChequeRecord = {
    kind: "NORMAL",
    ...cheque,
    id: `cheque-${books.cheques.length + 1}`,
    party: { id: partner.id, displayName: partner.displayName },
    amount,
    issueDate: day,
    daysToDue: 0,
    direction,
    status,
    statusLabel: CHEQUE_STATUS_LABELS[status],
    holdingAccount,
    origin: { voucherId, voucherNumber, model: "PAYMENT" },
    events: [{ id: "1", title: direction === "RECEIVED" ? "دریافت چک" : "صدور چک", eventDate: day }],
  };
  books.cheques.push(added);
  return added;
}

export interface ChequeMoveInput {
  toStatus: string;
  date?: IsoDay;
  accountId?: string;
  reason?: string;
}

/** Changes a cheque's status, posts the journal entry and updates the open items, as this transition requires. */
export function moveCheque(books: Books, cheque: ChequeRecord, input: ChequeMoveInput) {
  // Depends on the cheque's kind, current status and direction together, so the same target status
  // can be allowed for one cheque and refused for another.
  const move = findChequeTransition(
    cheque.kind,
    cheque.status,
    input.toStatus as ChequeStatus,
    cheque.direction,
  );
  if (!move) throw new Refusal("CHEQUE_TRANSITION_INVALID", "این تغییر وضعیت برای این چک ممکن نیست", 409);
  const account = books.accounts.find((one) => one.id === input.accountId);
  if (move.accountRequired && !account) throw new Refusal("VALIDATION", "حساب را انتخاب کنید");
  if (move.reasonRequired && !input.reason) throw new Refusal("VALIDATION", "علت را بنویسید");
  const day = input.date ?? todayIso();
  // Only claims with something remaining block the move. What the shop owes to a payee for the
  // same cheque does not count.
  const isOwed = claimsOf(books, cheque).some(({ remaining }) => remaining > 0);
  if (move.openItem === "REQUIRE_BOUNCED_SETTLED" && isOwed)
    throw new Refusal("BOUNCED_CHEQUE_OPEN", "اول طلب این چک برگشتی را بگیرید", 409);
  // Must run before the cheque changes. It may look up the bank by the cheque's present holding
  // account, and if it refuses, the cheque keeps its old status and events.
  bookMove(books, cheque, move, day, account?.id);
  Object.assign(cheque, {
    status: move.to,
    statusLabel: CHEQUE_STATUS_LABELS[move.to],
    holdingAccount: account ? { name: account.name } : cheque.holdingAccount,
    events: [
      ...(cheque.events ?? []),
      {
        id: String((cheque.events?.length ?? 0) + 1),
        title: move.action,
        eventDate: day,
        account: account ? { name: account.name } : null,
        reason: input.reason ?? null,
      },
    ],
  });
}

/**
 * Undoes the cheques of a voucher that is being reversed: received and issued cheques are cancelled, endorsed ones are
 * in hand again. Throws if a cheque's status has changed since, because then the voucher cannot be reversed.
 */
export function takeBackCheques(books: Books, { lines, tags }: Entry, reason: string) {
  // Plans the change for all the voucher's cheques before making any, so that one cheque that has
  // moved on stops the reversal with none of them altered.
  const moves = books.cheques
    .filter(({ id }) => lines.some(({ chequeId }) => chequeId === id))
    .map((cheque) => {
      // An issued cheque was written by the shop itself. A received cheque in a voucher tagged
      // "payment" was passed on to someone else, so it comes back; in other vouchers it was taken
      // in, so it is cancelled.
      if (cheque.direction === "ISSUED") return { cheque, from: "ISSUED", to: "CANCELLED" } as const;
      return tags.includes("payment")
        ? ({ cheque, from: "ENDORSED", to: "IN_HAND" } as const)
        : ({ cheque, from: "IN_HAND", to: "CANCELLED" } as const);
    });
  const moved = moves.find(({ cheque, from }) => cheque.status !== from);
  if (moved)
    throw new Refusal(
      "CHEQUE_MOVED",
      `چک ${moved.cheque.number} از این مرحله گذشته است و سندش برگشت نمی‌خورد`,
      409,
    );
  for (const { cheque, to: status } of moves) {
    const events = cheque.events ?? [];
    const event = { id: String(events.length + 1), title: "برگشت سند", eventDate: todayIso(), reason };
    const statusLabel = CHEQUE_STATUS_LABELS[status];
    // Clearing the payee matters for endorsed cheques, which no longer belong to anyone else once
    // they are back in hand.
    Object.assign(cheque, { status, statusLabel, payee: null, events: [...events, event] });
  }
}

/** The open items for what the drawer owes again because the cheque bounced, was returned or was cancelled. */
const claimsOf = (books: Books, { id }: ChequeRecord) =>
  books.openItems.filter(({ documentId, side }) => documentId === id && side === "RECEIVABLE");

function bookMove(
  books: Books,
  cheque: ChequeRecord,
  move: ChequeTransition,
  day: IsoDay,
  accountId?: string,
) {
  // A transition without an entry ends here, so it does not touch the open items either.
  if (!move.entry) return;
  const amount = Number(cheque.amount);
  // The account chosen for this move comes first, then the one that the cheque is held in, found
  // by its name.
  const bank =
    books.accounts.find((one) => one.id === accountId) ??
    books.accounts.find((one) => one.name === cheque.holdingAccount?.name);
  // Turns a role from the transition into a ledger account and the tags for its line. The role
  // "ACCOUNT" means the bank found above, and any other role is looked up in `GL`.
  const place = (role: ChequeAccountRole, party?: "PAYEE") => {
    if (role === "ACCOUNT") {
      if (!bank) throw new Refusal("VALIDATION", "حساب را انتخاب کنید");
      // Applies only to guarded transitions and accounts that may not go negative. A balance of
      // 500 refuses a cheque of 800, but a balance of exactly 800 is enough.
      if (move.bankGuard && !bank.allowNegative && moneyBalance(books, bank.id) < amount)
        throw new Refusal("INSUFFICIENT_BALANCE", `موجودی «${bank.name}» برای این چک کافی نیست`, 409);
      return [bank.glAccountId, { moneyAccountId: bank.id, chequeId: cheque.id }] as const;
    }
    // Lines of these three accounts count towards the party's balance, so they need the party's id.
    const isParty = ["AR_TRADE", "AP_TRADE", "BOUNCED_CHEQUES"].includes(role);
    const partyId = party === "PAYEE" ? cheque.payee?.id : cheque.party.id;
    return [GL[role], { chequeId: cheque.id, partyId: isParty ? partyId : undefined }] as const;
  };
  // Both sides are resolved before posting, so a refusal from either leaves the books unchanged.
  const [debitAccount, debitTags] = place(move.entry.debit, move.entry.debitParty);
  const [creditAccount, creditTags] = place(move.entry.credit, move.entry.creditParty);
  post(books, {
    effectiveDate: day,
    description: `${move.action}، چک ${cheque.number} ${cheque.party.displayName}`,
    sourceType: "ChequeEvent",
    sourceId: cheque.id,
    origin: "CHEQUE_EVENT",
    lines: [debit(debitAccount, amount, debitTags), credit(creditAccount, amount, creditTags)],
  });
  const owe = (partyId: string, side: OpenItem["side"]) =>
    addOpenItem(books, {
      partyId,
      side,
      documentId: cheque.id,
      documentNo: `چک ${cheque.number}`,
      documentDate: day,
      dueDate: day,
      amount,
    });
  // The prefix also covers "CREATE_BOUNCED_ENDORSED". Such a received cheque therefore gets two
  // items: the party owes the shop again, and the shop owes the payee.
  if (cheque.party.id && move.openItem?.startsWith("CREATE")) {
    owe(cheque.party.id, cheque.direction === "RECEIVED" ? "RECEIVABLE" : "PAYABLE");
  }
  if (move.openItem === "CREATE_BOUNCED_ENDORSED" && cheque.payee?.id) owe(cheque.payee.id, "PAYABLE");
  if (move.openItem === "SETTLE_BOUNCED") {
    // Claims stay in the books with nothing remaining, so the check in `moveCheque` no longer
    // finds them owed.
    for (const claim of claimsOf(books, cheque)) claim.remaining = 0;
  }
}

/**
 * The statuses that still count as unsettled in the weekly view of received cheques.
 */
const OPEN: readonly ChequeStatus[] = ["IN_HAND", "DEPOSITED", "ISSUED"];
const isOpen = ({ status }: ChequeRecord) => OPEN.includes(status);
const daysToDue = ({ dueDate }: ChequeRecord) => daysBetween(todayIso(), dueDate);

/** Which cheques the list includes for each value of its `view` parameter. */
export const CHEQUE_VIEWS: Record<string, (cheque: ChequeRecord) => boolean> = {
  due_week: (one) => one.direction === "RECEIVED" && isOpen(one) && isDueWithinWeek(one),
  in_hand: (one) => one.status === "IN_HAND",
  deposited: (one) => one.status === "DEPOSITED",
  bounced: (one) => one.direction === "RECEIVED" && one.status === "BOUNCED",
  issued_due_week: (one) => one.status === "ISSUED" && isDueWithinWeek(one),
  issued: (one) => one.direction === "ISSUED",
};

/**
 * There is no lower limit, so open cheques that are already past their due date are included. On
 * day 10, everything due up to and including day 17 matches.
 */
const isDueWithinWeek = (cheque: ChequeRecord) => cheque.dueDate <= addDays(todayIso(), 7);

/** Returns a copy with `daysToDue` calculated as of today. The stored value is only a placeholder. */
export const withDaysToDue = (cheque: ChequeRecord): ChequeRecord => ({
  ...cheque,
  daysToDue: daysToDue(cheque),
});
