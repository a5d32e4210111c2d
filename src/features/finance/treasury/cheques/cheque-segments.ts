import type { ChequeDirection } from "@/domain/accounting/records";

/** One of the service's cheque lists: `view` is its name in requests, `caption` tells the user what it contains. */
export interface ChequeListView {
  view: string;
  label: string;
  caption: string;
  emptyTitle: string;
  emptyDescription: string;
}

export interface ChequeSegment {
  value: ChequeSegmentKey;
  label: string;
  direction: ChequeDirection;
  views: readonly [ChequeListView, ...ChequeListView[]];
}

export type ChequeSegmentKey = "due" | "active" | "bounced" | "payable";

export const CHEQUE_SEGMENTS: readonly [ChequeSegment, ...ChequeSegment[]] = [
  {
    value: "due",
    label: "سررسید این هفته",
    direction: "RECEIVED",
    views: [
      {
        view: "due_week",
        label: "این هفته",
        caption: "چک‌های دریافتی وصول‌نشده تا ۷ روز آینده، با سررسیدگذشته‌ها",
        emptyTitle: "این هفته چکی سررسید نمی‌شود",
        emptyDescription: "چک‌های دریافتی که تا هفت روز آینده سررسید دارند اینجا می‌آیند.",
      },
    ],
  },
  {
    value: "active",
    label: "در جریان",
    direction: "RECEIVED",
    views: [
      {
        view: "in_hand",
        label: "نزد صندوق",
        caption: "چک‌های دریافتی که هنوز به بانک نرفته‌اند",
        emptyTitle: "چکی نزد صندوق نیست",
        emptyDescription: "چک‌هایی که از مشتری می‌گیرید تا خواباندن به حساب اینجا می‌مانند.",
      },
      {
        view: "deposited",
        label: "در بانک",
        caption: "چک‌های خوابانده‌شده به حساب که هنوز وصول نشده‌اند",
        emptyTitle: "چکی در بانک منتظر وصول نیست",
        emptyDescription: "چک‌هایی که به حساب می‌خوابانید تا وصول اینجا دیده می‌شوند.",
      },
    ],
  },
  {
    value: "bounced",
    label: "برگشتی",
    direction: "RECEIVED",
    views: [
      {
        view: "bounced",
        label: "برگشتی",
        caption: "چک‌های دریافتی برگشت‌خورده که هنوز تسویه نشده‌اند",
        emptyTitle: "چک برگشتی ندارید",
        emptyDescription: "اگر چکی برگشت بخورد، تا تسویه اینجا دیده می‌شود.",
      },
    ],
  },
  {
    value: "payable",
    label: "پرداختنی",
    direction: "ISSUED",
    views: [
      {
        view: "issued_due_week",
        label: "این هفته",
        caption: "چک‌های خودتان که تا ۷ روز آینده پاس می‌شوند",
        emptyTitle: "این هفته چکی پاس نمی‌شود",
        emptyDescription: "چک‌هایی که خودتان داده‌اید و تا هفت روز آینده سررسید دارند اینجا می‌آیند.",
      },
      {
        view: "issued",
        label: "همه",
        caption: "همهٔ چک‌هایی که خودتان داده‌اید",
        emptyTitle: "چکی صادر نکرده‌اید",
        emptyDescription: "چک‌هایی که با «پرداخت» به دیگران می‌دهید اینجا دیده می‌شوند.",
      },
    ],
  },
];

export function chequeSegmentConfig(value: string | null | undefined): ChequeSegment {
  return CHEQUE_SEGMENTS.find((segment) => segment.value === value) ?? CHEQUE_SEGMENTS[0];
}

export function chequeSegmentView(
  value: string | null | undefined,
  view: string | null | undefined,
): ChequeListView {
  const { views } = chequeSegmentConfig(value);
  return views.find((one) => one.view === view) ?? views[0];
}

export function parseChequeSegment(parameter: string | string[] | undefined): ChequeSegmentKey | null {
  const [text] = [parameter].flat();
  return CHEQUE_SEGMENTS.find((segment) => segment.value === text)?.value ?? null;
}
