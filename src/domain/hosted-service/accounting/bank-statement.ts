/*
 * Holds the codes and Persian labels for bank statements, and the column titles by which the
 * fields of a statement file can be recognised. The label objects are the source for the rest: the
 * code lists and the types are derived from their keys. `bankStatementPresetAliases` brings the
 * titles together, putting those of one bank before the standard ones for each field.
 */
import { codesOf } from "@/domain/accounting/codes";

/**
 * An ignored line is not the same as a matched one: `reconciliationIdentity` still takes the
 * totals of ignored lines into the ledger side.
 */
export const BANK_STATEMENT_LINE_STATUS_LABELS = {
  UNMATCHED: "تطبیق‌نشده",
  MATCHED: "تطبیق‌شده",
  IGNORED: "نادیده",
};

/**
 * Tells how a line got its ledger entry: chosen by hand, accepted from a suggestion, or posted
 * from the statement itself.
 */
export const BANK_MATCH_KIND_LABELS = {
  MANUAL: "دستی",
  SUGGESTED: "پیشنهاد پذیرفته‌شده",
  POSTED: "سند ثبت‌شده از صورتحساب",
};

/** Documents that can be posted straight from a line of the statement. */
export const BANK_LINE_POSTING_KIND_LABELS = {
  BANK_FEE: "کارمزد بانکی",
  BANK_INTEREST: "سود سپرده",
};

/** Debit and credit are from the bank's point of view: a debit is money that leaves the account. */
export const BANK_STATEMENT_FIELD_LABELS = {
  date: "تاریخ",
  time: "ساعت",
  description: "شرح",
  reference: "شمارهٔ پیگیری",
  debit: "برداشت (بدهکار)",
  credit: "واریز (بستانکار)",
  amount: "مبلغ (منفی = برداشت)",
  balance: "مانده",
};

/**
 * A new key here also needs an entry in `PRESET_TITLES` and `BANK_STATEMENT_PRESET_NOTES`, or
 * their `Record` types do not compile.
 */
export const BANK_STATEMENT_PRESET_LABELS = {
  generic: "عمومی (تعیین ستون‌ها)",
  mellat: "بانک ملت",
  melli: "بانک ملی",
  saman: "بانک سامان",
  tejarat: "بانک تجارت",
  pasargad: "بانک پاسارگاد",
};

/**
 * These lists follow the label objects, so a code is added or removed there and not here.
 */
export const BANK_STATEMENT_LINE_STATUSES = codesOf(BANK_STATEMENT_LINE_STATUS_LABELS);
export const BANK_MATCH_KINDS = codesOf(BANK_MATCH_KIND_LABELS);
export const BANK_LINE_POSTING_KINDS = codesOf(BANK_LINE_POSTING_KIND_LABELS);
export const BANK_STATEMENT_FIELDS = codesOf(BANK_STATEMENT_FIELD_LABELS);
export const BANK_STATEMENT_PRESETS = codesOf(BANK_STATEMENT_PRESET_LABELS);

/**
 * Because `STANDARD_TITLES` is a `Record` over this type, a new field does not compile until it
 * has standard titles.
 */
export type BankStatementField = keyof typeof BANK_STATEMENT_FIELD_LABELS;
export type BankStatementPreset = keyof typeof BANK_STATEMENT_PRESET_LABELS;

/** Column titles to look for in the statement files of every bank. */
const STANDARD_TITLES: Readonly<Record<BankStatementField, readonly string[]>> = {
  date: ["تاریخ", "تاریخ تراکنش", "تاریخ عملیات", "تاریخ سند", "date"],
  time: ["ساعت", "زمان", "ساعت تراکنش", "time"],
  description: ["شرح", "شرح تراکنش", "شرح عملیات", "توضیحات", "شرح سند", "description"],
  reference: [
    "شماره پیگیری",
    "کد پیگیری",
    "شماره مرجع",
    "شماره سند",
    "شماره ارجاع",
    "سریال",
    "reference",
    "ref",
  ],
  debit: ["بدهکار", "برداشت", "مبلغ برداشت", "مبلغ بدهکار", "debit", "withdrawal"],
  credit: ["بستانکار", "واریز", "مبلغ واریز", "مبلغ بستانکار", "credit", "deposit"],
  amount: ["مبلغ", "مبلغ تراکنش", "amount"],
  balance: ["مانده", "موجودی", "مانده حساب", "مانده پس از تراکنش", "balance"],
};

/**
 * Partial, because a bank lists only the fields for which it has titles of its own.
 */
type Titles = Partial<Record<BankStatementField, readonly string[]>>;

/**
 * These titles are added to the standard ones and do not replace them, so a title that is already
 * standard need not be repeated. `generic` is empty and therefore gives the same result as an
 * unknown preset.
 */
const PRESET_TITLES: Readonly<Record<BankStatementPreset, Titles>> = {
  generic: {},
  mellat: {
    reference: ["شماره سند/پیگیری", "شماره فیش"],
    description: ["شرح سند/توضیحات"],
  },
  melli: {
    reference: ["شماره سند بانک", "شماره حواله"],
    debit: ["مبلغ برداشت (ریال)"],
    credit: ["مبلغ واریز (ریال)"],
    balance: ["مانده (ریال)"],
  },
  saman: {
    reference: ["شماره پیگیری تراکنش", "شماره ارجاع تراکنش"],
    description: ["شرح کامل"],
  },
  tejarat: {
    reference: ["شماره مرجع تراکنش", "شماره چک/مرجع"],
    description: ["شرح عملیات بانکی"],
  },
  pasargad: {
    date: ["تاریخ و ساعت"],
    reference: ["شماره پیگیری بانک", "شناسه تراکنش"],
  },
};

/**
 * The note for `generic` names the least that a file needs: a date and an amount, either as
 * withdrawal and deposit or as one signed column. This is only text; nothing in this module checks
 * it.
 */
export const BANK_STATEMENT_PRESET_NOTES: Readonly<Record<BankStatementPreset, string>> = {
  generic:
    "برای هر ستون فایل، عنوان آن را در «تعیین ستون‌ها» بنویسید. حداقل تاریخ و یکی از مبلغ‌ها (برداشت/واریز یا مبلغ علامت‌دار) لازم است.",
  mellat:
    "صورتحساب اینترنتی ملت: ستون‌های بدهکار/بستانکار از دید بانک‌اند (بدهکار = برداشت). مبلغ‌ها ریالی‌اند. با یک فایل واقعی بررسی شود.",
  melli:
    "صورتحساب بام/سامانهٔ ملی: «مبلغ برداشت» و «مبلغ واریز» جدا و ریالی‌اند؛ چند سطر عنوان بالای جدول هست که خودکار رد می‌شود. با یک فایل واقعی بررسی شود.",
  saman:
    "صورتحساب سامان (اینترنت‌بانک): «برداشت/واریز» و «شماره پیگیری»؛ تاریخ شمسی. با یک فایل واقعی بررسی شود.",
  tejarat:
    "صورتحساب تجارت: «بدهکار/بستانکار» و «موجودی» به‌جای مانده؛ «شماره مرجع» برای پیگیری. با یک فایل واقعی بررسی شود.",
  pasargad:
    "صورتحساب پاسارگاد: ممکن است تاریخ و ساعت در یک ستون باشد (ساعت نادیده گرفته می‌شود). با یک فایل واقعی بررسی شود.",
};

/** Returns the titles to look for, the bank's own first. An unknown preset has only the standard titles. */
export function bankStatementPresetAliases(preset: string): Record<BankStatementField, string[]> {
  // `preset` can be any string. The check for an own key keeps a name such as "constructor" from
  // reaching an inherited member, and it is what makes the cast true.
  const own: Titles = Object.hasOwn(PRESET_TITLES, preset)
    ? PRESET_TITLES[preset as BankStatementPreset]
    : {};
  // For `melli`, `debit` gets its one own title followed by the six standard ones, while `time`
  // has no own titles and gets just the four standard ones. The arrays are new on each call, so
  // changing a result leaves the constants as they are.
  return Object.fromEntries(
    BANK_STATEMENT_FIELDS.map((field) => [field, [...(own[field] ?? []), ...STANDARD_TITLES[field]]]),
  ) as Record<BankStatementField, string[]>;
}
