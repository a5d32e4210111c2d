import type { ChequeDirection, ChequeKind, ChequeMoveAccount, ChequeStatus } from "./records";

/** `ACCOUNT` is the bank account or cash box of the move; the others are fixed accounts in the shop's books. */
export type ChequeAccountRole =
  | "ACCOUNT"
  | "NOTES_RECEIVABLE"
  | "NOTES_IN_COLLECTION"
  | "BOUNCED_CHEQUES"
  | "AR_TRADE"
  | "AP_TRADE"
  | "NOTES_PAYABLE";

/** The journal entry of a move: it debits and credits these accounts with the cheque's amount. */
export interface ChequeMoveEntry {
  debit: ChequeAccountRole;
  credit: ChequeAccountRole;
  /** `PAYEE`: this side is booked to the party that the cheque was endorsed to, not to the cheque's own `party`. */
  debitParty?: "PAYEE";
  creditParty?: "PAYEE";
}

/** How a move changes the open items: what the parties owe the shop, and what the shop owes them. */
export type ChequeOpenItemEffect =
  | "CREATE_BOUNCED"
  | "CREATE_RETURNED"
  | "SETTLE_BOUNCED"
  /** The move is only allowed once the party's debt for the bounced cheque is settled. */
  | "REQUIRE_BOUNCED_SETTLED"
  /** The drawer owes the shop the amount again, and the shop owes it to the payee. */
  | "CREATE_BOUNCED_ENDORSED"
  | "CREATE_PAYABLE";

export interface ChequeTransition {
  from: ChequeStatus;
  to: ChequeStatus;
  kinds: readonly ChequeKind[];
  /** The formal name of the move. Screens show a simpler label if they have one. */
  action: string;
  account: ChequeMoveAccount;
  /** False if the move needs no account or has a default: the bank that the cheque was deposited with or drawn on. */
  accountRequired: boolean;
  reasonRequired: boolean;
  /** True if the cheque bounces, is returned or is cancelled. */
  destructive: boolean;
  entry: ChequeMoveEntry | null;
  openItem: ChequeOpenItemEffect | null;
  help: string;
  /** PAYMENT: recorded as part of a payment to another party, so not offered as a separate move. */
  via?: "TRANSITION" | "PAYMENT";
  /** The service rejects the move if the bank account's balance does not cover the cheque. */
  bankGuard?: true;
  /** VOID: the move also marks the cheque's leaf in the cheque book as void. */
  leaf?: "VOID";
}

type Course = Pick<ChequeTransition, "from" | "to" | "action" | "help"> & Partial<ChequeTransition>;

const forward = (course: Course): ChequeTransition => ({
  kinds: ["NORMAL"],
  account: "NONE",
  accountRequired: false,
  reasonRequired: false,
  destructive: false,
  entry: null,
  openItem: null,
  ...course,
});

const back = (course: Course): ChequeTransition =>
  forward({ reasonRequired: true, destructive: true, ...course });

export const RECEIVED_CHEQUE_TRANSITIONS: readonly ChequeTransition[] = [
  forward({
    from: "IN_HAND",
    to: "DEPOSITED",
    action: "واگذاری به بانک",
    account: "BANK",
    accountRequired: true,
    entry: { debit: "NOTES_IN_COLLECTION", credit: "NOTES_RECEIVABLE" },
    help: "چک را برای وصول به بانک داده‌اید؛ تا وصول در موجودی بانک حساب نمی‌شود.",
  }),
  forward({
    from: "IN_HAND",
    to: "CLEARED",
    action: "وصول مستقیم",
    account: "BANK_OR_CASHBOX",
    accountRequired: true,
    entry: { debit: "ACCOUNT", credit: "NOTES_RECEIVABLE" },
    help: "پول چک بدون واگذاری قبلی به بانک یا صندوق رسید.",
  }),
  back({
    from: "IN_HAND",
    to: "BOUNCED",
    action: "برگشت خورد",
    entry: { debit: "BOUNCED_CHEQUES", credit: "NOTES_RECEIVABLE" },
    openItem: "CREATE_BOUNCED",
    help: "مبلغ چک دوباره طلب شما از صاحب چک می‌شود و در «چک‌های برگشتی» می‌نشیند.",
  }),
  back({
    from: "IN_HAND",
    to: "RETURNED",
    action: "عودت به صاحب چک",
    entry: { debit: "AR_TRADE", credit: "NOTES_RECEIVABLE" },
    openItem: "CREATE_RETURNED",
    help: "چک را پس داده‌اید؛ مبلغ آن دوباره طلب شما از شخص می‌شود.",
  }),
  back({
    from: "IN_HAND",
    to: "CANCELLED",
    action: "ابطال",
    entry: { debit: "AR_TRADE", credit: "NOTES_RECEIVABLE" },
    openItem: "CREATE_RETURNED",
    help: "چک باطل شد؛ مبلغ آن دوباره طلب شما از شخص می‌شود.",
  }),
  forward({
    from: "DEPOSITED",
    to: "CLEARED",
    action: "وصول شد",
    account: "BANK",
    entry: { debit: "ACCOUNT", credit: "NOTES_IN_COLLECTION" },
    help: "پول چک به حساب بانک نشست؛ پیش‌فرض همان بانکی است که چک به آن واگذار شد.",
  }),
  back({
    from: "DEPOSITED",
    to: "BOUNCED",
    action: "برگشت خورد",
    entry: { debit: "BOUNCED_CHEQUES", credit: "NOTES_IN_COLLECTION" },
    openItem: "CREATE_BOUNCED",
    help: "بانک چک را برگشت زد؛ مبلغ آن دوباره طلب شما از صاحب چک می‌شود.",
  }),
  forward({
    from: "BOUNCED",
    to: "DEPOSITED",
    action: "واگذاری دوباره به بانک",
    account: "BANK",
    accountRequired: true,
    entry: { debit: "NOTES_IN_COLLECTION", credit: "BOUNCED_CHEQUES" },
    openItem: "SETTLE_BOUNCED",
    help: "چک برگشتی را دوباره به بانک داده‌اید؛ طلب «چک برگشتی» بسته می‌شود.",
  }),
  back({
    from: "BOUNCED",
    to: "RETURNED",
    action: "عودت به صاحب چک",
    openItem: "REQUIRE_BOUNCED_SETTLED",
    help: "وقتی طلب چک برگشتی را گرفته‌اید، اصل چک را به صاحبش پس می‌دهید؛ سندی صادر نمی‌شود.",
  }),
  forward({
    from: "IN_HAND",
    to: "ENDORSED",
    action: "خرج چک",
    entry: { debit: "AP_TRADE", debitParty: "PAYEE", credit: "NOTES_RECEIVABLE" },
    via: "PAYMENT",
    help: "چک را به‌جای پول به شخص دیگری داده‌اید؛ از فرم «پرداخت» با ردیف «خرج چک» ثبت می‌شود.",
  }),
  back({
    from: "ENDORSED",
    to: "BOUNCED",
    action: "برگشت خورد (چک خرج‌شده)",
    entry: { debit: "BOUNCED_CHEQUES", credit: "AP_TRADE", creditParty: "PAYEE" },
    openItem: "CREATE_BOUNCED_ENDORSED",
    help: "گیرندهٔ چک آن را برگشت‌خورده پس آورده است؛ مبلغ دوباره طلب شما از صاحب چک و بدهی شما به گیرنده می‌شود.",
  }),
  back({
    from: "IN_HAND",
    to: "RETURNED",
    kinds: ["GUARANTEE"],
    action: "عودت ضمانت",
    help: "تعهد تمام شد و چک ضمانت را پس داده‌اید؛ اثر مالی ندارد.",
  }),
  back({
    from: "IN_HAND",
    to: "CANCELLED",
    kinds: ["GUARANTEE"],
    action: "ابطال",
    help: "چک ضمانت باطل شد؛ اثر مالی ندارد.",
  }),
];

const paid = (from: ChequeStatus) =>
  forward({
    from,
    to: "PAID",
    action: "پاس شد",
    account: "BANK",
    entry: { debit: "NOTES_PAYABLE", credit: "ACCOUNT" },
    bankGuard: true,
    help: "مبلغ چک از بانک صادرکننده کم می‌شود؛ اگر موجودی بانک کافی نباشد ثبت نمی‌شود.",
  });

const cancelled = (from: ChequeStatus) =>
  back({
    from,
    to: "CANCELLED",
    action: "ابطال",
    entry: { debit: "NOTES_PAYABLE", credit: "AP_TRADE" },
    openItem: "CREATE_PAYABLE",
    leaf: "VOID",
    help: "چک را پس گرفته‌اید و باطل شد؛ مبلغ آن دوباره بدهی شما به شخص می‌شود و برگ چک باطل می‌شود.",
  });

export const ISSUED_CHEQUE_TRANSITIONS: readonly ChequeTransition[] = [
  paid("ISSUED"),
  back({
    from: "ISSUED",
    to: "BOUNCED",
    action: "برگشت خورد",
    help: "چک شما برگشت خورد؛ سندی صادر نمی‌شود و بدهی تا پاس یا ابطال در «اسناد پرداختنی» می‌ماند.",
  }),
  cancelled("ISSUED"),
  paid("BOUNCED"),
  cancelled("BOUNCED"),
  back({
    from: "ISSUED",
    to: "RETURNED",
    kinds: ["GUARANTEE"],
    action: "عودت ضمانت",
    help: "تعهد تمام شد و چک ضمانت به شما برگشت؛ اثر مالی ندارد.",
  }),
  back({
    from: "ISSUED",
    to: "CANCELLED",
    kinds: ["GUARANTEE"],
    action: "ابطال",
    leaf: "VOID",
    help: "چک ضمانت باطل شد و برگ آن باطل می‌شود؛ اثر مالی ندارد.",
  }),
];

export const RECEIVED_CHEQUE_OPEN_STATUSES: readonly ChequeStatus[] = ["IN_HAND", "DEPOSITED", "BOUNCED"];
export const ISSUED_CHEQUE_OPEN_STATUSES: readonly ChequeStatus[] = ["ISSUED", "BOUNCED"];

/** Returns all moves from this status, including those that can only be recorded with a payment. */
export function chequeTransitionsFrom(
  kind: ChequeKind,
  from: ChequeStatus,
  direction: ChequeDirection = "RECEIVED",
): ChequeTransition[] {
  const table = direction === "ISSUED" ? ISSUED_CHEQUE_TRANSITIONS : RECEIVED_CHEQUE_TRANSITIONS;
  return table.filter((move) => move.from === from && move.kinds.includes(kind));
}

/** The moves that a cheque's screen may offer. */
export function chequeActionsFrom(
  kind: ChequeKind,
  from: ChequeStatus,
  direction?: ChequeDirection,
): ChequeTransition[] {
  return chequeTransitionsFrom(kind, from, direction).filter((move) => move.via !== "PAYMENT");
}

export function findChequeTransition(
  kind: ChequeKind,
  from: ChequeStatus,
  to: ChequeStatus,
  direction?: ChequeDirection,
): ChequeTransition | null {
  return chequeTransitionsFrom(kind, from, direction).find((move) => move.to === to) ?? null;
}
