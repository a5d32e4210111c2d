/**
 * Holds Persian texts for the accounting screens, keyed by codes and field names. Field labels are
 * grouped by the record they belong to and are read through `accountingFieldLabel`, which answers
 * undefined for a name it does not know.
 */
export const ACCOUNTING_FIELD_HELP_MAX_LENGTH = 160;

/**
 * The keys are typed as plain strings, so the compiler does not report a misspelt group or field.
 */
export const ACCOUNTING_FIELD_LABELS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  party: { code: "کد شخص", displayName: "نام", mobile: "موبایل", roles: "نقش‌ها", creditLimit: "سقف اعتبار" },
  voucher: { party: "شخص", amount: "مبلغ", method: "روش", account: "حساب", reference: "شمارهٔ پیگیری" },
  cheque: { number: "شمارهٔ چک", dueDate: "سررسید", bankName: "بانک", sayadId: "شناسهٔ صیادی", amount: "مبلغ" },
  journalEntry: { date: "تاریخ سند", description: "شرح", debit: "بدهکار", credit: "بستانکار" },
  fiscalYear: { name: "نام سال مالی", from: "از تاریخ", to: "تا تاریخ" },
};

export function accountingFieldLabel(group: string, field: string): string | undefined {
  // Both steps accept own keys only: "cheque" with "dueDate" finds a label, but "cheque" with
  // "constructor" gives undefined and not an inherited function.
  const labels = Object.hasOwn(ACCOUNTING_FIELD_LABELS, group) ? ACCOUNTING_FIELD_LABELS[group] : undefined;
  return labels && Object.hasOwn(labels, field) ? labels[field] : undefined;
}

/**
 * `Partial` makes a lookup possibly undefined, so callers must handle a role without a label.
 */
export const SYSTEM_ACCOUNT_ROLE_LABELS: Readonly<Partial<Record<string, string>>> = {
  CASH: "صندوق",
  BANK: "بانک",
  TERMINAL_CLEARING: "وجوه در راه کارتخوان",
  RECEIVABLE: "حساب‌های دریافتنی",
  PAYABLE: "حساب‌های پرداختنی",
  INVENTORY: "موجودی کالا",
  SALES: "فروش",
  COST_OF_GOODS_SOLD: "بهای تمام‌شدهٔ کالای فروش‌رفته",
};

/**
 * The help text states that the new year has twelve monthly periods and is also created
 * automatically a month before the year ends. It must change if that behaviour does.
 */
export const YEAR_ROLLOVER_LABELS = {
  carriedOpeningNotice: "سال قبل هنوز بسته نشده؛ مانده‌های اول سال موقتاً از سال قبل محاسبه شده‌اند",
  unclosedProfitLoss: "سود (زیان) سال‌های بسته‌نشده",
  carriedOpeningBadge: "افتتاحیهٔ محاسبه‌شده",
  ensureNextYear: {
    title: "ایجاد سال مالی بعد",
    help: "سال مالی بعد با ۱۲ دورهٔ ماهانه ساخته می‌شود. یک ماه مانده به پایان سال، این کار خودکار هم انجام می‌شود.",
  },
} as const;
