/** The forms that can be filled from a voice note or photos. */
export const FORM_MAGIC_TARGETS = [
  "treasury-voucher",
  "sales-checkout",
  "sales-order",
  "purchase-invoice",
  "expense",
] as const;

/**
 * Derived from the array, so a new entry there widens this type, and `FORM_MAGIC_COPY` then fails
 * to compile until it has texts for it.
 */
export type FormMagicTarget = (typeof FORM_MAGIC_TARGETS)[number];

/**
 * Uses `some` because `includes` on this typed array would not accept an `unknown` argument.
 */
export const isFormMagicTarget = (value: unknown): value is FormMagicTarget =>
  FORM_MAGIC_TARGETS.some((target) => target === value);

/**
 * Units differ by name: `maxVoiceSeconds` is in seconds, `minVoiceMillis` in milliseconds. The
 * byte limits use 1024 steps, so 10 * 1024 * 1024 is 10,485,760 bytes. The photo hint for purchase
 * invoices below states the five pages as plain text, so change it together with `maxImages`.
 */
export const FORM_MAGIC_LIMITS = {
  voiceField: "voiceFile",
  imagesField: "images",
  contextField: "context",
  maxVoiceBytes: 20 * 1024 * 1024,
  maxVoiceSeconds: 120,
  minVoiceMillis: 700,
  maxImages: 5,
  maxImageBytes: 10 * 1024 * 1024,
} as const;

type FormMagicCopy = {
  /** The name of the record, for use within a sentence. */
  title: string;
  voiceExample: string;
  photoHint: string;
};

/**
 * Shared by both sales forms, so an edit here changes the hint of each.
 */
const ORDER_PHOTO = "برگهٔ سفارش یا اسکرین‌شات پیام مشتری";

export const FORM_MAGIC_COPY: Readonly<Record<FormMagicTarget, FormMagicCopy>> = {
  "treasury-voucher": {
    title: "سند دریافت/پرداخت",
    voiceExample: "مثلاً: «سه میلیون از آقای رضایی گرفتم، کارت‌به‌کارت به بانک ملت»",
    photoHint: "رسید کارت‌به‌کارت، رسید کارتخوان، فیش واریز یا عکس چک",
  },
  "sales-checkout": {
    title: "فروش",
    voiceExample: "مثلاً: «فروش به خانم احمدی، دو تا عسل و یک چای، نقد داد»",
    photoHint: ORDER_PHOTO,
  },
  "sales-order": {
    title: "سفارش",
    voiceExample: "مثلاً: «سفارش آقای کریمی، ده تا زعفران و دو بسته نبات»",
    photoHint: ORDER_PHOTO,
  },
  "purchase-invoice": {
    title: "فاکتور خرید",
    voiceExample: "مثلاً: «بیست کارتن نوشابه از پخش سپهر، کارتنی سیصد هزار تومان»",
    photoHint: "فاکتور تأمین‌کننده؛ تا ۵ صفحه",
  },
  expense: {
    title: "هزینه",
    voiceExample: "مثلاً: «قبض برق دو میلیون از صندوق»",
    photoHint: "قبض یا رسید هزینه",
  },
};
