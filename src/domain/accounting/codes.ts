/**
 * Holds the Persian labels for accounting codes and derives the code lists and some types from the
 * same tables, so a code added to a table reaches its list without a second edit. `Object.keys`
 * returns these keys in the order they are written, so moving a row also moves it in the list. The
 * cast is needed because `Object.keys` is typed as `string[]`. Tables annotated with
 * `LabelsByServerCode` accept any string as a key and may give undefined, so their readers need a
 * fallback.
 */
export const codesOf = <Code extends string>(labels: Readonly<Record<Code, string>>) =>
  Object.keys(labels) as Code[];

/** For tables that are looked up with codes from the service, which may include codes that have no label here. */
type LabelsByServerCode = Readonly<Partial<Record<string, string>>>;

/**
 * The wording covers both directions of money: PREPAYMENT reads as an advance received or an
 * advance paid.
 */
export const TREASURY_PURPOSE_LABELS = {
  SETTLE_OPEN_ITEMS: "تسویهٔ فاکتورها / اقساط",
  PREPAYMENT: "پیش‌دریافت / پیش‌پرداخت",
  OWNER: "سرمایه / برداشت مالک",
  OTHER: "سایر",
};

/**
 * DOCUMENT_STATUS_LABELS in document-status.ts has the same three codes but other words for POSTED
 * and REVERSED, so a change here does not reach the labels there.
 */
export const POSTING_STATUS_LABELS = {
  DRAFT: "پیش‌نویس",
  POSTED: "ثبت‌شده",
  REVERSED: "معکوس‌شده",
};
export const POSTING_STATUSES = codesOf(POSTING_STATUS_LABELS);

export const CHEQUE_DIRECTION_LABELS = {
  RECEIVED: "دریافتی",
  ISSUED: "پرداختی",
};
export const CHEQUE_DIRECTIONS = codesOf(CHEQUE_DIRECTION_LABELS);

export const CHEQUE_KIND_LABELS = {
  NORMAL: "عادی",
  GUARANTEE: "ضمانتی",
};
export const CHEQUE_KINDS = codesOf(CHEQUE_KIND_LABELS);

/**
 * CLEARED, RETURNED and CANCELLED are final: RECEIVED_CHEQUE_TRANSITIONS has no move out of them.
 * ENDORSED can still become BOUNCED, when the payee brings the cheque back.
 */
export const RECEIVED_CHEQUE_STATUS_LABELS = {
  IN_HAND: "نزد صندوق",
  DEPOSITED: "واگذار به بانک",
  CLEARED: "وصول‌شده",
  BOUNCED: "برگشتی",
  ENDORSED: "خرج‌شده (واگذار به دیگری)",
  RETURNED: "عودت به صاحب چک",
  CANCELLED: "باطل‌شده",
};
export const RECEIVED_CHEQUE_STATUSES = codesOf(RECEIVED_CHEQUE_STATUS_LABELS);

export const ISSUED_CHEQUE_STATUS_LABELS = {
  ISSUED: "صادرشده",
  PAID: "پاس‌شده",
  BOUNCED: "برگشتی",
  CANCELLED: "باطل‌شده",
};
export const ISSUED_CHEQUE_STATUSES = codesOf(ISSUED_CHEQUE_STATUS_LABELS);

/**
 * BOUNCED and CANCELLED are in both tables and take the received wording here; changing only their
 * issued labels has no effect on this table. The result has nine codes, the seven received ones
 * first, then ISSUED and PAID.
 */
export const CHEQUE_STATUS_LABELS = {
  ...RECEIVED_CHEQUE_STATUS_LABELS,
  ISSUED: ISSUED_CHEQUE_STATUS_LABELS.ISSUED,
  PAID: ISSUED_CHEQUE_STATUS_LABELS.PAID,
};
export const CHEQUE_STATUSES = codesOf(CHEQUE_STATUS_LABELS);

/**
 * VOID matches `leaf: "VOID"` on the moves that cancel an issued cheque. Bouncing, or the return
 * of a guarantee cheque, does not carry it.
 */
export const CHEQUE_LEAF_STATUS_LABELS = {
  UNUSED: "استفاده‌نشده",
  USED: "استفاده‌شده",
  VOID: "باطل",
};
export const CHEQUE_LEAF_STATUSES = codesOf(CHEQUE_LEAF_STATUS_LABELS);

export const EXPENSE_KIND_LABELS = {
  EXPENSE: "هزینه",
  INCOME: "درآمد متفرقه",
};
export const EXPENSE_KINDS = codesOf(EXPENSE_KIND_LABELS);

/**
 * A return and a reversal are different outcomes: PARTIALLY_RETURNED and RETURNED tell how much of
 * the purchase went back, while REVERSED is the undone posting.
 */
export const PURCHASE_STATUS_LABELS = {
  DRAFT: "پیش‌نویس",
  POSTED: "ثبت‌شده",
  PARTIALLY_RETURNED: "برگشت جزئی",
  RETURNED: "برگشت کامل",
  REVERSED: "معکوس‌شده",
};
export const PURCHASE_STATUSES = codesOf(PURCHASE_STATUS_LABELS);

export const PURCHASE_KIND_LABELS = {
  INVOICE: "فاکتور خرید",
  RETURN: "برگشت از خرید",
};
export const PURCHASE_KINDS = codesOf(PURCHASE_KIND_LABELS);

export const INSTALLMENT_PROFIT_TYPE_LABELS = {
  NONE: "بدون سود",
  PERCENT_TOTAL: "درصد کل",
  PERCENT_MONTHLY: "درصد ماهانه",
  FIXED_AMOUNT: "مبلغ ثابت",
};
export const INSTALLMENT_PROFIT_TYPES = codesOf(INSTALLMENT_PROFIT_TYPE_LABELS);

export const INSTALLMENT_INTERVAL_UNIT_LABELS = {
  MONTH: "ماه",
  WEEK: "هفته",
  DAY: "روز",
};
export const INSTALLMENT_INTERVAL_UNITS = codesOf(INSTALLMENT_INTERVAL_UNIT_LABELS);

export const LATE_FEE_TYPE_LABELS = {
  NONE: "بدون جریمه",
  PERCENT_PER_DAY: "درصد روزانه",
  FIXED_PER_DAY: "مبلغ روزانه",
};
export const LATE_FEE_TYPES = codesOf(LATE_FEE_TYPE_LABELS);

export const INSTALLMENT_PLAN_STATUS_LABELS = {
  DRAFT: "پیش‌نویس",
  ACTIVE: "فعال",
  SETTLED: "تسویه‌شده",
  DEFAULTED: "نکول‌شده",
  CANCELLED: "لغوشده",
};
export const INSTALLMENT_PLAN_STATUSES = codesOf(INSTALLMENT_PLAN_STATUS_LABELS);

export const INSTALLMENT_ITEM_STATUS_LABELS = {
  PENDING: "در انتظار",
  DUE: "سررسیدشده",
  OVERDUE: "معوق",
  PARTIAL: "پرداخت جزئی",
  PAID: "پرداخت‌شده",
  WAIVED: "بخشیده‌شده",
};
export const INSTALLMENT_ITEM_STATUSES = codesOf(INSTALLMENT_ITEM_STATUS_LABELS);

/**
 * By their labels the ranges include both ends and do not overlap: day 30 belongs to D1_30, day 31
 * to D31_60, and day 91 to D90_PLUS. The leading D also keeps the order of the list, since
 * JavaScript puts keys that are plain integers before other keys.
 */
export const AGING_BUCKET_LABELS = {
  CURRENT: "جاری",
  D1_30: "۱ تا ۳۰ روز",
  D31_60: "۳۱ تا ۶۰ روز",
  D61_90: "۶۱ تا ۹۰ روز",
  D90_PLUS: "بیش از ۹۰ روز",
};
export const AGING_BUCKET_CODES = codesOf(AGING_BUCKET_LABELS);

export const PAYROLL_RUN_STATUS_LABELS = {
  DRAFT: "پیش‌نویس",
  ATTENDANCE_APPROVED: "کارکرد تأییدشده",
  CALCULATED: "محاسبه‌شده",
  APPROVED: "تأییدشده",
  POSTED: "سند صادرشده",
  PAID: "پرداخت‌شده",
};
export const PAYROLL_RUN_STATUSES = codesOf(PAYROLL_RUN_STATUS_LABELS);

export const EMPLOYMENT_TYPE_LABELS = {
  FULL_TIME: "تمام‌وقت",
  PART_TIME: "پاره‌وقت",
  HOURLY: "ساعتی",
  PROJECT: "پروژه‌ای",
};
export const EMPLOYMENT_TYPES = codesOf(EMPLOYMENT_TYPE_LABELS);

export const PAY_ITEM_KIND_LABELS = {
  EARNING: "مزایا (اضافه به حقوق)",
  DEDUCTION: "کسورات",
  EMPLOYER_COST: "هزینهٔ کارفرما",
};
export const PAY_ITEM_KINDS = codesOf(PAY_ITEM_KIND_LABELS);

/**
 * The labels for DAILY and HOURLY state the sum: a daily amount times days worked, or an hourly
 * amount times hours. PERCENT is a share of a base amount.
 */
export const PAY_ITEM_BASIS_LABELS = {
  FIXED_MONTHLY: "مبلغ ثابت ماهانه",
  DAILY: "روزانه × روز کارکرد",
  HOURLY: "ساعتی × ساعت",
  PER_CHILD: "به ازای هر فرزند",
  PERCENT: "درصد از مبنا",
  MANUAL: "دستی",
  FROM_CONTRACT: "از حکم / قرارداد",
};
export const PAY_ITEM_BASES = codesOf(PAY_ITEM_BASIS_LABELS);

export const EMPLOYEE_STATUS_LABELS = {
  ACTIVE: "شاغل",
  ON_LEAVE: "در مرخصی",
  TERMINATED: "قطع همکاری",
};
export const EMPLOYEE_STATUSES = codesOf(EMPLOYEE_STATUS_LABELS);

export const INSURANCE_STATUS_LABELS = {
  INSURED: "بیمه‌شده",
  EXEMPT: "معاف",
  INACTIVE: "غیرفعال",
  UNKNOWN: "نامشخص",
};
export const INSURANCE_STATUSES = codesOf(INSURANCE_STATUS_LABELS);

/**
 * The choices are the moment of settlement at the till, the confirmation of the order, and
 * delivery to the customer.
 */
export const SALE_RECOGNITION_POINT_LABELS = {
  ON_SETTLEMENT: "لحظهٔ تسویه (صندوق)",
  ON_CONFIRM: "تأیید سفارش",
  ON_DELIVERY: "تحویل به مشتری",
};
export const SALE_RECOGNITION_POINTS = codesOf(SALE_RECOGNITION_POINT_LABELS);

export const SALE_EFFECT_MODE_LABELS = {
  NO_EFFECT: "بدون اثر حسابداری",
  RECOGNIZE_SALE: "شناسایی فروش",
};
export const SALE_EFFECT_MODES = codesOf(SALE_EFFECT_MODE_LABELS);

export const NEGATIVE_BALANCE_POLICY_LABELS = {
  BLOCK: "جلوگیری از ماندهٔ منفی",
  WARN: "فقط هشدار",
};
export const NEGATIVE_BALANCE_POLICIES = codesOf(NEGATIVE_BALANCE_POLICY_LABELS);

/**
 * BLOCK is softer here than in NEGATIVE_BALANCE_POLICY_LABELS: its label lets the limit be passed
 * with permission and a reason. The tables also list their codes in opposite order, so the first
 * item of one list is not the first of the other.
 */
export const CREDIT_LIMIT_POLICY_LABELS = {
  WARN: "فقط هشدار",
  BLOCK: "جلوگیری (عبور فقط با مجوز و علت)",
};
export const CREDIT_LIMIT_POLICIES = codesOf(CREDIT_LIMIT_POLICY_LABELS);

/**
 * NOT_APPLICABLE means that no check was made, and NO_LIMIT that there is no ceiling to compare
 * with. Keep them apart from WITHIN, which implies a ceiling that was not passed.
 */
export const CREDIT_CHECK_STATUS_LABELS = {
  NOT_APPLICABLE: "بدون بررسی",
  NO_LIMIT: "بدون سقف",
  WITHIN: "در سقف اعتبار",
  EXCEEDED: "بیش از سقف اعتبار",
};
export const CREDIT_CHECK_STATUSES = codesOf(CREDIT_CHECK_STATUS_LABELS);

export const LEGAL_BOOK_KIND_LABELS = {
  JOURNAL: "دفتر روزنامه",
  LEDGER: "دفتر کل",
};
export const LEGAL_BOOK_KINDS = codesOf(LEGAL_BOOK_KIND_LABELS);

export const LEGAL_BOOK_GROUPING_LABELS = {
  ENTRY: "به تفکیک سند",
  DAILY: "تجمیع روزانه",
  WEEKLY: "تجمیع هفتگی",
  MONTHLY: "تجمیع ماهانه",
};
export const LEGAL_BOOK_GROUPINGS = codesOf(LEGAL_BOOK_GROUPING_LABELS);

/**
 * This is the same object, not a copy, so an edit to the posting labels changes both.
 */
export const JOURNAL_ENTRY_STATUS_LABELS = POSTING_STATUS_LABELS;

/**
 * `satisfies` checks the labels but keeps the exact keys in the type, whereas an annotation, as on
 * FISCAL_YEAR_STATUS_LABELS, would widen them to any string.
 */
export const JOURNAL_ENTRY_TYPE_LABELS = {
  OPENING: "افتتاحیه",
  CLOSING: "اختتامیه",
  ADJUSTMENT: "اصلاحی",
} satisfies LabelsByServerCode;

/**
 * OPENING here is the opening balance of a period; in JOURNAL_ENTRY_TYPE_LABELS it is the type of
 * the opening entry. PAYMENT covers receipts as well as payments.
 */
export const JOURNAL_ORIGIN_LABELS = {
  MANUAL: "سند دستی",
  YEAR_END: "پایان سال",
  OPENING: "مانده اول دوره",
  SALES_INVOICE: "فاکتور فروش",
  PURCHASE_INVOICE: "فاکتور خرید",
  PAYMENT: "دریافت و پرداخت",
  STOCK_DOCUMENT: "سند انبار",
  PARTY_ADJUSTMENT: "اصلاح حساب شخص",
  TRANSFER: "انتقال وجه",
  EXPENSE: "هزینه و درآمد",
  CHEQUE_EVENT: "چک",
  SHIFT: "شیفت صندوق",
  INSTALLMENT_PLAN: "اقساط",
  PAYROLL: "حقوق و دستمزد",
} satisfies LabelsByServerCode;

export const FISCAL_YEAR_STATUS_LABELS: LabelsByServerCode = { OPEN: "باز", CLOSED: "بسته‌شده" };

export const ACCOUNT_NATURE_LABELS: LabelsByServerCode = {
  DEBIT: "بدهکار",
  CREDIT: "بستانکار",
  BOTH: "بدهکار و بستانکار",
};

export const ACCOUNT_LEVEL_LABELS: LabelsByServerCode = {
  GROUP: "گروه",
  GENERAL: "کل",
  SUBSIDIARY: "معین",
  DETAIL: "تفصیلی",
};

export const PARTY_ROLE_LABELS: LabelsByServerCode = {
  CUSTOMER: "مشتری",
  SUPPLIER: "تأمین‌کننده",
  EMPLOYEE: "کارمند",
  OWNER: "مالک",
  OTHER: "سایر",
};

export const TREASURY_METHOD_LABELS: LabelsByServerCode = {
  CASH: "نقد",
  CARD_TERMINAL: "کارتخوان",
  BANK_TRANSFER: "حواله بانکی",
  CHEQUE: "چک",
};

export const LEGAL_BOOK_ROWS_PER_PAGE = 26;
/**
 * `carriedOut` on one page pairs with `carriedIn` on the next: both name the total taken across
 * the page break. `openingBalance` is instead the balance brought forward from before.
 */
export const LEGAL_BOOK_TEXTS = {
  carriedIn: "جمع نقل از صفحهٔ قبل",
  carriedOut: "جمع نقل به صفحهٔ بعد",
  bookTotal: "جمع کل دفتر",
  accountTotal: "جمع حساب",
  openingBalance: "ماندهٔ نقل از قبل",
  legalNumber: "شمارهٔ دفتر",
} as const;

/**
 * These types work because their tables have no annotation. With `LabelsByServerCode` on a table,
 * `keyof typeof` would accept any string.
 */
export type InstallmentProfitType = keyof typeof INSTALLMENT_PROFIT_TYPE_LABELS;
export type InstallmentIntervalUnit = keyof typeof INSTALLMENT_INTERVAL_UNIT_LABELS;
export type LateFeeType = keyof typeof LATE_FEE_TYPE_LABELS;
export type AgingBucketCode = keyof typeof AGING_BUCKET_LABELS;
