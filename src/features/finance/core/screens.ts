/** The screens of the finance stack with their titles, except the forms below. */
export const FINANCE_SCREENS: readonly (readonly [route: string, title: string])[] = [
  ["index", "مالی"],
  ["accounts", "صندوق و بانک"],
  ["account/[accountId]", "گردش حساب"],
  ["parties", "بدهکاران و بستانکاران"],
  ["party/[partyId]", "طرف حساب"],
  ["cheques", "چک‌ها"],
  ["cheque/[chequeId]", "چک"],
  ["activity", "فعالیت اخیر"],
  ["documents", "اسناد"],
  ["voucher/[voucherId]", "سند دریافت یا پرداخت"],
  ["expense/[expenseId]", "سند هزینه"],
  ["transfer/[transferId]", "انتقال"],
  ["purchase/[invoiceId]", "فاکتور خرید"],
  ["approvals", "در انتظار تأیید"],
  ["approval/[approvalId]", "درخواست تأیید"],
  ["reports/index", "گزارش‌ها"],
  ["reports/profit-loss", "سود و زیان"],
  ["reports/balance-sheet", "ترازنامه"],
  ["reports/cash-forecast", "پیش‌بینی نقدینگی"],
  ["reports/aging", "سن مطالبات و بدهی"],
  ["reports/sales", "فروش و سود ناخالص"],
  ["reports/vat", "ارزش افزوده"],
  ["accounting", "حسابداری"],
  ["journal/index", "اسناد حسابداری"],
  ["journal/[entryId]", "سند حسابداری"],
  ["chart", "سرفصل حساب‌ها"],
  ["gl/[accountId]", "مرور حساب"],
  ["trial-balance", "تراز آزمایشی"],
];

/** These forms slide in from the bottom. The swipe back is disabled, so that it cannot discard what was typed. */
export const FINANCE_RECORD_FORMS: readonly (readonly [route: string, title: string])[] = [
  ["record-voucher", "ثبت دریافت یا پرداخت"],
  ["record-expense", "ثبت هزینه"],
  ["record-purchase", "فاکتور خرید"],
  ["record-transfer", "انتقال بین حساب‌ها"],
];
