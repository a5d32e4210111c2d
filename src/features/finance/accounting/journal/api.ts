import { keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record, rows, text } from "@/core/http/shape";
import type { JournalEntry, JournalEntrySummary } from "@/domain/accounting/ledger-records";
import { FINANCE_PAGE_SIZE, nextOffset, readPage } from "../../core/paging";
import { financeQuery } from "../../core/query";
import type { PageWindow } from "../../core/requests/money-accounts";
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

const journal = api.v0.accounting.journal;

export async function listJournal(filters: JournalFilters & PageWindow = {}) {
  const { from, to, status, sourceType, origin, type, q, limit, offset } = filters;
  const query = financeQuery({ from, to, status, sourceType, origin, type, q: q?.trim(), limit, offset });
  const result = await journal.get({ query });
  return readReply(result, "خطا در دریافت اسناد حسابداری", readPage<JournalEntrySummary>()).payload;
}

export async function getJournalEntry(entryId: string) {
  const result = await journal({ entryId }).get();
  return readReply(
    result,
    "خطا در دریافت سند حسابداری",
    record<{ entry: JournalEntry }>({ entry: record<JournalEntry>({ lines: rows() }) }),
  ).payload.entry;
}

export async function explainJournalEntry(entryId: string) {
  const result = await journal({ entryId }).explain.get();
  return readReply(result, "خطا در دریافت توضیح سند", record<{ explanation: string }>({ explanation: text }))
    .payload.explanation;
}

/** The old entries stay until those of the new filters are there. */
export function useJournal(filters: JournalFilters, pageSize = FINANCE_PAGE_SIZE) {
  const query = useInfiniteQuery({
    queryKey: accountingKeys.journalList(filters, pageSize),
    queryFn: ({ pageParam: offset }) => listJournal({ ...filters, limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last, all) => nextOffset(last, all, (page) => page.items.length),
    placeholderData: keepPreviousData,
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
  });
}

export function useJournalExplanation(entryId: string | null | undefined) {
  const id = entryId ?? "";
  return useQuery({
    queryKey: accountingKeys.journalExplanation(id),
    queryFn: () => explainJournalEntry(id),
    enabled: id !== "",
    staleTime: 300_000,
  });
}
