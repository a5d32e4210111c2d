/*
 * Translates the filters of the list screen into a request for one document type. Every filter is
 * first written as a text, with "" for those that are unset or unsupported, and the last step
 * drops the empty ones.
 */
import type { DayBounds } from "@/domain/dates/ranges";
import type { DocumentFilters } from "../core/query";
import {
  type DocumentType,
  documentTypeSupports,
  isDocumentType,
  normalizeStatusFilter,
} from "./document-types";
import { rangeQuery } from "./range-query";

export type DocumentListQuery = { type: DocumentType; filters: DocumentFilters };

type ScreenFilters = DayBounds & {
  type: string;
  status: string;
  accountId: string;
  partyId: string;
  q: string;
};

/**
 * Converts the screen's filters to those of the request, without filters that the document type does not support.
 * Returns undefined if the type is unknown.
 */
export function documentListQuery(filters: ScreenFilters): DocumentListQuery | undefined {
  const { type } = filters;
  if (!isDocumentType(type)) return undefined;
  const supports = documentTypeSupports(type);
  // A status left over from another type becomes "" here: `unpaid` is an option for expenses but
  // not for transfers.
  const status = normalizeStatusFilter(type, filters.status);
  const isView = status === "unallocated" || status === "unpaid";
  // Transfers take the account as `accountId`, the other types as `financialAccountId`. A search
  // text of spaces only is trimmed to "" and so is not sent.
  const chosen = {
    direction: type === "RECEIPT" || type === "PAYMENT" ? type : "",
    status: isView ? "" : status,
    view: isView ? status : "",
    [type === "TRANSFER" ? "accountId" : "financialAccountId"]: supports.account ? filters.accountId : "",
    partyId: supports.party ? filters.partyId : "",
    q: supports.serverSearch ? filters.q.trim() : "",
    ...rangeQuery(filters),
  };
  return { type, filters: Object.fromEntries(Object.entries(chosen).filter(([, value]) => value)) };
}
