/*
 * Turns an approval request into what a user reads about it: a tab, a name for the operation, the
 * document to open and a list of facts. The functions are pure and share only the table of
 * operation labels. `approvalTarget` prefers the ids that the approval produced over the one the
 * request came with, and `approvalFacts` writes unknown details as empty strings and drops them in
 * one filter at the end.
 */
import type { ApprovalRequest, ApprovalStatus } from "@/domain/accounting/records";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";

export const APPROVAL_TABS: readonly { value: ApprovalStatus; label: string }[] = [
  { value: "PENDING", label: "در انتظار" },
  { value: "APPROVED", label: "تأییدشده" },
  { value: "REJECTED", label: "ردشده" },
];

/**
 * A repeated parameter counts with its first value. A missing, empty or unknown one falls back to
 * `PENDING`, and so does `approved`, since the case must match.
 */
export function parseApprovalTab(parameter: string | string[] | undefined): ApprovalStatus {
  const [text] = [parameter].flat();
  return text === "APPROVED" || text === "REJECTED" ? text : "PENDING";
}

export const APPROVER_EXPLANATION =
  "تأیید با کسی است که دسترسی «تأیید عملیات مالی» دارد، معمولاً مالک فروشگاه. ثبت‌کنندهٔ درخواست نمی‌تواند آن را خودش تأیید کند.";

const OPERATION_LABELS: Readonly<Partial<Record<string, string>>> = {
  "journal.post": "قطعی کردن سند حسابداری دستی",
  "treasury.post": "قطعی کردن پیش‌نویس پرداخت",
  "treasury.record": "ثبت پرداخت",
  "transfer.record": "ثبت انتقال بین حساب‌ها",
  "expense.post": "ثبت سند هزینه",
  "purchase.post": "ثبت فاکتور خرید",
  "open_item.write_off": "سوخت مطالبات یا بدهی",
};

export function approvalOperationLabel(operation: string): string {
  return OPERATION_LABELS[operation] ?? "عملیات مالی";
}

/**
 * A null `adminId` matches no request, and a request without a maker belongs to nobody.
 */
export function isOwnRequest({ maker }: Pick<ApprovalRequest, "maker">, adminId: number | null): boolean {
  return adminId !== null && maker?.id === adminId;
}

export type ApprovalTarget = {
  kind: "voucher" | "expense" | "transfer" | "journal";
  id: string;
  label: string;
};

/**
 * Returns the document that the request is about, or that its approval created. Null if there is none yet, and for
 * operations whose documents are not linked, such as purchases.
 */
export function approvalTarget({
  operation,
  documentId,
  result,
}: Pick<ApprovalRequest, "operation" | "documentId" | "result">): ApprovalTarget | null {
  // An empty or missing id gives null instead of a target that leads nowhere.
  const target = (kind: ApprovalTarget["kind"], label: string, id: string | null | undefined) =>
    id ? { kind, id, label } : null;
  switch (operation) {
    case "treasury.post":
    case "treasury.record":
      // `||` and not `??`, so that an empty id in the result also falls back: `voucherId` "" with
      // `documentId` "draft" gives the voucher "draft".
      return target("voucher", "سند پرداخت", result?.voucherId || documentId);
    case "expense.post":
      return target("expense", "سند هزینه", result?.documentId || documentId);
    case "transfer.record":
      // There is no transfer until the request is approved, so `documentId` is not the id of a transfer.
      return target("transfer", "سند انتقال", result?.transferId);
    case "journal.post":
      return target("journal", "سند حسابداری", result?.journalEntryId || documentId);
    default:
      return null;
  }
}

export type Fact = { label: string; value: string };

/** Returns the details of an approval request, one per row. `accountNames` maps account ids to names. */
export function approvalFacts(
  request: ApprovalRequest,
  accountNames: ReadonlyMap<string, string> = new Map(),
): Fact[] {
  const { status, maker, decidedBy, decidedAt, decisionReason } = request;
  // Ids without a name in the map are dropped. If none is left, the joined text is empty and the
  // whole row disappears below.
  const accounts = request.financialAccountIds.map((id) => accountNames.get(id)).filter(Boolean);
  // The rows appear in this order. A detail that may be missing has to become "" here, because the
  // filter at the end removes exactly that value. A request without `decidedBy`, for example,
  // shows no row for who decided.
  return [
    { label: "نوع", value: request.kindLabel },
    { label: "با تأیید", value: approvalOperationLabel(request.operation) },
    { label: "شرح", value: toPersianNumber(request.summary) },
    { label: "حساب", value: accounts.join("، ") },
    { label: "درخواست‌دهنده", value: maker?.name || "نامشخص" },
    { label: "تاریخ درخواست", value: formatJalaliLabel(request.createdAt) },
    { label: status === "REJECTED" ? "ردکننده" : "تأییدکننده", value: decidedBy?.name ?? "" },
    { label: "تاریخ تصمیم", value: formatJalaliLabel(decidedAt) },
    { label: "علت", value: toPersianNumber(decisionReason ?? "") },
  ].filter(({ value }) => value !== "");
}
