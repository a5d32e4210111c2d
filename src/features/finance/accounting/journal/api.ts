/*
 * Loads journal entries: pages of summaries, one entry with its lines, and a text that explains an
 * entry. The plain functions send the request and check the shape of the reply, and the hooks add
 * caching on top. For the list, `usePages` supplies a window that is merged with the filters for
 * each request.
 */
import { keepPreviousData } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { label, list, listOrEmpty, record, text } from "@/core/http/shape";
import type { JournalEntry, JournalEntrySummary, JournalLine } from "@/domain/accounting/ledger-records";
import { FINANCE_PAGE_SIZE, readPage } from "../../core/paging";
import { financeQuery } from "../../core/query";
import { usePages, useRecord } from "../../core/reads";
import type { PageWindow } from "../../core/requests/money-accounts";
import { accountingKeys } from "../keys";

/**
 * The filters are also part of the list's cache key together with the page size, so each
 * combination has its own cached pages.
 */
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
  // The fields are picked by name. A new filter must be added here and in the query below, or it
  // would change the cache key without reaching the server.
  const { from, to, status, sourceType, origin, type, q, limit, offset } = filters;
  const query = financeQuery({ from, to, status, sourceType, origin, type, q, limit, offset });
  const result = await journal.get({ query });
  return readReply(
    result,
    "خطا در دریافت اسناد حسابداری",
    readPage(record<JournalEntrySummary>({ status: label, tags: listOrEmpty(text) })),
  ).payload;
}

export async function getJournalEntry(entryId: string) {
  const result = await journal({ entryId }).get();
  return readReply(
    result,
    "خطا در دریافت سند حسابداری",
    record<{ entry: JournalEntry }>({
      entry: record<JournalEntry>({
        status: label,
        tags: listOrEmpty(text),
        lines: list(record<JournalLine>({ accountName: label })),
      }),
    }),
  ).payload.entry;
}

/**
 * A request of its own, so an entry can be shown without waiting for its explanation.
 */
export async function explainJournalEntry(entryId: string) {
  const result = await journal({ entryId }).explain.get();
  return readReply(result, "خطا در دریافت توضیح سند", record<{ explanation: string }>({ explanation: text }))
    .payload.explanation;
}

/** When the filters change, the previous entries stay until the new ones have loaded. */
export const useJournal = (filters: JournalFilters, pageSize = FINANCE_PAGE_SIZE) =>
  usePages(
    "entries",
    accountingKeys.journalList(filters, pageSize),
    (window) => listJournal({ ...filters, ...window }),
    { pageSize, placeholderData: keepPreviousData },
  );

/**
 * The id may be missing, so a screen can call these hooks before it knows which entry to show.
 */
type EntryId = string | null | undefined;
export const useJournalEntry = (id: EntryId) => useRecord(id, accountingKeys.journalEntry, getJournalEntry);
/**
 * The explanation counts as fresh for five minutes. The entry itself sets no such time here.
 */
export const useJournalExplanation = (id: EntryId) =>
  useRecord(id, accountingKeys.journalExplanation, explainJournalEntry, { staleTime: 300_000 });
