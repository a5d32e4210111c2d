/*
 * Talks to the approvals service and offers its answers to screens as hooks. The plain functions
 * send a request and check the reply, with an error text for each operation; the hooks add
 * caching, paging and polling. Approving and rejecting are plain functions that leave the query
 * cache alone, so cached lists and counts stay as they are until they are fetched again.
 */
import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { listOrEmpty, record, text } from "@/core/http/shape";
import type { ApprovalRequest, ApprovalStatus } from "@/domain/accounting/records";
import { financeKeys } from "../../core/keys";
import { FINANCE_PAGE_SIZE, readPage } from "../../core/paging";
import { financeQuery } from "../../core/query";
import { useLastingError, usePages, useRecord } from "../../core/reads";

export interface ApprovalFilter {
  status?: ApprovalStatus;
  kind?: string;
}

export interface ApprovalCount {
  /** The number of pending requests: all of them if the user may approve, otherwise only the user's own. */
  pending: number;
  canApprove: boolean;
}

export interface ApprovalDecision {
  /** The request had already been approved before this call. */
  replayed?: boolean;
  message: string;
}

const approvals = api.v0.accounting.approvals;

export async function listApprovals(filter: ApprovalFilter & { limit?: number; offset?: number }) {
  const { status, kind, limit, offset } = filter;
  const result = await approvals.get({ query: financeQuery({ status, kind, limit, offset }) });
  return readReply(result, "خطا در دریافت درخواست‌های تأیید", readPage<ApprovalRequest>()).payload;
}

/**
 * Fields may be missing from the reply, hence `Partial`; `useApprovalCount` fills in the defaults.
 */
export async function getApprovalCount(): Promise<Partial<ApprovalCount>> {
  return readReply(
    await approvals.count.get(),
    "خطا در شمارش درخواست‌های تأیید",
    record<Partial<ApprovalCount>>(),
  ).payload;
}

/**
 * The reply wraps the request in `approvalRequest`, which is unwrapped here so that callers get
 * the request itself.
 */
export async function getApproval(approvalId: string): Promise<ApprovalRequest> {
  const result = await approvals({ approvalId }).get();
  return readReply(
    result,
    "خطا در دریافت درخواست تأیید",
    record<{ approvalRequest: ApprovalRequest }>({
      approvalRequest: record<ApprovalRequest>({ financialAccountIds: listOrEmpty(text) }),
    }),
  ).payload.approvalRequest;
}

export async function approveApproval(approvalId: string): Promise<ApprovalDecision> {
  const result = await approvals({ approvalId }).approve.post();
  // `message` comes from the reply reader and is spread last, so it wins over a field of that name
  // in the payload.
  const { payload, message } = readReply(result, "خطا در تأیید درخواست", record<object>());
  return { ...payload, message };
}

/** Rejects a request, or withdraws it if it is the user's own. */
export async function rejectApproval(approvalId: string, reason: string): Promise<ApprovalDecision> {
  // The reason is trimmed but not checked: one made of spaces is sent as an empty text.
  const result = await approvals({ approvalId }).reject.post({ reason: reason.trim() });
  const { payload, message } = readReply(result, "خطا در رد درخواست", record<object>());
  return { ...payload, message };
}

export function useApprovals({ status = "PENDING", kind }: ApprovalFilter = {}) {
  // An empty `kind` is left out, so it shares the cache entry of the list without a kind. The same
  // filter goes into the key and the request, which must not drift apart.
  const filter = kind ? { status, kind } : { status };
  return usePages("approvals", financeKeys.approvalList(filter, FINANCE_PAGE_SIZE), (window) =>
    listApprovals({ ...filter, ...window }),
  );
}

/** Until the first successful response, `pending` is 0 and `canApprove` is false. */
export function useApprovalCount({ enabled = true }: { enabled?: boolean } = {}) {
  // Polls every minute, which also picks up decisions made elsewhere. A failed request is not
  // retried at once, since the next poll asks again anyway.
  const query = useQuery({
    queryKey: financeKeys.approvalCount(),
    queryFn: getApprovalCount,
    enabled,
    staleTime: 30_000,
    refetchInterval: 60_000,
    retry: false,
  });
  // After a failed poll, the query still holds its last data, so the count does not fall back to
  // 0.
  const { pending = 0, canApprove = false } = query.data ?? {};
  return { ...query, error: useLastingError(financeKeys.approvalCount(), query), pending, canApprove };
}

export const useApproval = (id: string | null | undefined) =>
  useRecord(id, financeKeys.approval, getApproval);
