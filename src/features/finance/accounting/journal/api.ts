import { keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import type { JournalEntry, JournalEntrySummary } from "@/domain/accounting/ledger-records";
import { financeV0, unwrapEnvelope } from "../../core/envelope";
import { FINANCE_PAGE_SIZE, type FinancePage, nextOffset } from "../../core/paging";
import { financeQuery } from "../../core/query";
import type { PageWindow } from "../../core/requests/money-accounts";
import { financeRetry } from "../../core/retry";
import { accountingKeys } from "../keys";

export interface JournalFilters {
  from?: string;
  to?: string;
  status?: string;
  sourceType?: string;
  origin?: string;
  type?: string;
  q?: string;
}

const journal = financeV0.accounting.journal;

export async function listJournal(filters: JournalFilters & PageWindow = {}) {
  const { from, to, status, sourceType, origin, type, q, limit, offset } = filters;
  const query = financeQuery({ from, to, status, sourceType, origin, type, q: q?.trim(), limit, offset });
  const result = await journal.get({ query });
  return unwrapEnvelope<FinancePage<JournalEntrySummary>>(result, "خطا در دریافت اسناد حسابداری").payload;
}

export async function getJournalEntry(entryId: string) {
  const result = await journal({ entryId }).get();
  return unwrapEnvelope<{ entry: JournalEntry }>(result, "خطا در دریافت سند حسابداری").payload.entry;
}

export async function explainJournalEntry(entryId: string) {
  const result = await journal({ entryId }).explain.get();
  return unwrapEnvelope<{ explanation: string }>(result, "خطا در دریافت توضیح سند").payload.explanation;
}

/** The old entries stay until those of the new filters are there. */
export function useJournal(filters: JournalFilters, pageSize = FINANCE_PAGE_SIZE) {
  const query = useInfiniteQuery({
    queryKey: accountingKeys.journalList(filters, pageSize),
    queryFn: ({ pageParam: offset }) => listJournal({ ...filters, limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, all) => nextOffset(last, all, (page) => page.items.length),
    placeholderData: keepPreviousData,
    retry: financeRetry,
  });
  const pages = query.data?.pages ?? [];
  return { ...query, entries: pages.flatMap((page) => page.items), total: pages[0]?.total ?? 0 };
}

export function useJournalEntry(entryId: string | null | undefined) {
  const id = entryId ?? "";
  return useQuery({
    queryKey: accountingKeys.journalEntry(id),
    queryFn: () => getJournalEntry(id),
    enabled: id !== "",
    retry: financeRetry,
  });
}

export function useJournalExplanation(entryId: string | null | undefined) {
  const id = entryId ?? "";
  return useQuery({
    queryKey: accountingKeys.journalExplanation(id),
    queryFn: () => explainJournalEntry(id),
    enabled: id !== "",
    staleTime: 300_000,
    retry: financeRetry,
  });
}
