/** Details of the order, the customer and the shop that a template can include. `label` is the placeholder's name. */
export const SMS_TOKENS = {
  store_name: { label: "نام فروشگاه", sample: "فروشگاه شما" },
  customer_name: { label: "نام مشتری", sample: "مریم احمدی" },
  order_number: { label: "شماره سفارش", sample: "1024" },
  amount: { label: "مبلغ", sample: "450,000 تومان" },
  tracking_code: { label: "کد رهگیری", sample: "214030012345" },
  due_date: { label: "تاریخ سررسید", sample: "1404/10/15" },
  order_link: { label: "لینک سفارش", sample: "shop.ir/o/1024" },
} as const;
export type SmsToken = keyof typeof SMS_TOKENS;

export type SmsEvent = { title: string; defaultTemplate: string; tokens: readonly SmsToken[] };

const ORDER_TOKENS = ["store_name", "customer_name", "order_number", "order_link"] as const;

/** Events for which the server sends the customer an SMS if the shop has enabled it. The server defines the keys. */
export const SMS_EVENTS = {
  order_registered: {
    title: "ثبت سفارش",
    defaultTemplate: "{نام مشتری} عزیز، سفارش {شماره سفارش} ثبت شد.\n{لینک سفارش}",
    tokens: [...ORDER_TOKENS, "amount"],
  },
  order_confirmed: {
    title: "تأیید سفارش",
    defaultTemplate: "سفارش {شماره سفارش} تأیید شد و در حال آماده‌سازی است.",
    tokens: ORDER_TOKENS,
  },
  order_shipped: {
    title: "ارسال سفارش",
    defaultTemplate: "سفارش {شماره سفارش} ارسال شد.\nکد رهگیری: {کد رهگیری}",
    tokens: [...ORDER_TOKENS, "tracking_code"],
  },
  order_delivered: {
    title: "تحویل سفارش",
    defaultTemplate: "سفارش {شماره سفارش} تحویل شد. از خرید شما سپاسگزاریم.",
    tokens: ORDER_TOKENS,
  },
  order_cancelled: {
    title: "لغو سفارش",
    defaultTemplate: "سفارش {شماره سفارش} لغو شد.",
    tokens: ORDER_TOKENS,
  },
  payment_receipt_rejected: {
    title: "رد رسید پرداخت",
    defaultTemplate: "رسید سفارش {شماره سفارش} تأیید نشد. لطفاً دوباره بارگذاری کنید.\n{لینک سفارش}",
    tokens: [...ORDER_TOKENS, "amount"],
  },
  installment_due: {
    title: "یادآوری قسط",
    defaultTemplate: "قسط {مبلغ} شما {تاریخ سررسید} سررسید می‌شود.",
    tokens: ["store_name", "customer_name", "order_number", "amount", "due_date"],
  },
} as const satisfies Record<string, SmsEvent>;
export type SmsEventKey = keyof typeof SMS_EVENTS;

export const isSmsEventKey = (key: string): key is SmsEventKey => Object.hasOwn(SMS_EVENTS, key);

/** Earlier default templates that shops may still have stored. The current default is sent instead. */
export const SMS_SUPERSEDED_TEMPLATES: Partial<Record<SmsEventKey, readonly string[]>> = {
  order_registered: [
    "{نام فروشگاه}\nسفارش {شماره سفارش} ثبت شد.",
    "{نام مشتری} عزیز، سفارش {شماره سفارش} ثبت شد.",
  ],
  order_shipped: ["سفارش {شماره سفارش} ارسال شد."],
};

export const SMS_PLACEHOLDER_PATTERN = /\{([^{}\n]+)\}/g;
/**
 * Matches a first line that contains only the shop name's placeholder. This line is removed, because every SMS begins
 * with the shop's name anyway.
 */
export const SMS_TEMPLATE_STRIP_PATTERN = /^\s*\{\s*نام فروشگاه\s*\}[^\S\n]*(\n|$)/;

/** Maps the name inside a placeholder's braces to its token. */
export const SMS_PLACEHOLDER_TOKENS: ReadonlyMap<string, SmsToken> = new Map(
  Object.entries(SMS_TOKENS).map(([token, { label }]) => [label, token as SmsToken]),
);
