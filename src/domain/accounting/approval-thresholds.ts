/** Operations that may need a manager's approval; `help` says which amount is compared with the threshold. */
export const APPROVAL_KIND_LABELS = {
  JOURNAL_POST: {
    title: "ثبت سند دستی",
    help: "قطعی کردن سند حسابداری دستی؛ مبلغ = جمع بدهکار سند",
  },
  PAYMENT: {
    title: "پرداخت",
    help: "سند پرداخت وجه از صندوق، بانک یا تنخواه؛ مبلغ = جمع ردیف‌ها",
  },
  TRANSFER: {
    title: "انتقال بین حساب‌ها",
    help: "انتقال وجه بین صندوق و بانک؛ مبلغ = مبلغ انتقال به‌علاوهٔ کارمزد",
  },
  EXPENSE: {
    title: "هزینه و درآمد متفرقه",
    help: "ثبت سند هزینه یا درآمد متفرقه؛ مبلغ = جمع کل سند",
  },
  PURCHASE: { title: "فاکتور خرید", help: "ثبت فاکتور خرید؛ مبلغ = جمع کل فاکتور" },
  WRITE_OFF: { title: "سوخت مطالبات و بدهی", help: "سوخت ماندهٔ یک قلم باز؛ مبلغ = ماندهٔ قلم" },
} as const;

export type ApprovalKind = keyof typeof APPROVAL_KIND_LABELS;
export const APPROVAL_KINDS = Object.keys(APPROVAL_KIND_LABELS) as readonly ApprovalKind[];

export const APPROVAL_STATUS_LABELS = {
  PENDING: "در انتظار تأیید",
  APPROVED: "تأییدشده",
  REJECTED: "ردشده",
} as const;
export const APPROVAL_STATUSES = Object.keys(
  APPROVAL_STATUS_LABELS,
) as readonly (keyof typeof APPROVAL_STATUS_LABELS)[];

/** The amount from which each kind of operation needs approval; a kind without an amount never does. */
export type ApprovalThresholds = Partial<Record<ApprovalKind, number>>;

export function parseApprovalThresholds(stored: unknown): ApprovalThresholds {
  if (typeof stored !== "object" || stored === null || Array.isArray(stored)) return {};
  const amounts: Readonly<Record<string, unknown>> = { ...stored };
  return Object.fromEntries(
    APPROVAL_KINDS.flatMap((kind) => {
      const amount = amounts[kind];
      return typeof amount === "number" && Number.isFinite(amount) && amount > 0
        ? [[kind, Math.floor(amount)]]
        : [];
    }),
  );
}

/** An amount equal to the threshold needs approval too. */
export function isOverApprovalThreshold(
  thresholds: ApprovalThresholds,
  kind: ApprovalKind,
  amount: number,
): boolean {
  const threshold = thresholds[kind];
  return threshold !== undefined && threshold > 0 && amount >= threshold;
}
