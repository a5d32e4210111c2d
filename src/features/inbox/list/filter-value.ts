import { type ConversationStatus, DEFAULT_STATUSES, type InboxFilters } from "@/domain/inbox/records";
import { STATUS_LABELS } from "../texts";

/** The filters that can be changed in the filter sheet. */
export type FilterValue = Omit<InboxFilters, "view" | "search">;

export const DEFAULT_FILTER_VALUE: FilterValue = {
  statuses: DEFAULT_STATUSES,
  channel: null,
  unreadOnly: false,
  tagIds: [],
  needsReply: false,
};

export const STATUSES = Object.keys(STATUS_LABELS) as ConversationStatus[];

type Params = { [Name in "status" | "tags" | "needsReply"]?: string | string[] };

/** Reads the filter from the query parameters of the list's URL. */
export function filterFromParams({ status, tags, needsReply }: Params): FilterValue {
  const statuses = partsOf(status).filter((part) => STATUSES.some((one) => one === part));
  return {
    ...DEFAULT_FILTER_VALUE,
    ...(statuses.length > 0 && { statuses: statuses as ConversationStatus[] }),
    tagIds: partsOf(tags)
      .map(Number)
      .filter((id) => Number.isSafeInteger(id) && id > 0),
    needsReply: String(needsReply) === "true",
  };
}

const partsOf = (param: string | string[] | undefined) => String(param ?? "").split(",");

export function isDefaultFilter({ statuses, channel, unreadOnly, tagIds, needsReply }: FilterValue): boolean {
  const isDefaultStatus =
    statuses.length === DEFAULT_STATUSES.length && DEFAULT_STATUSES.every((one) => statuses.includes(one));
  return channel === null && !unreadOnly && !needsReply && tagIds.length === 0 && isDefaultStatus;
}

/** Removes the value if present, else appends it. */
export const toggled = <T>(list: readonly T[], value: T): T[] =>
  list.includes(value) ? list.filter((one) => one !== value) : [...list, value];
