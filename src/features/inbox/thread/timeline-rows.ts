import type { TimelineItem } from "@/domain/inbox/records";
import { itemKey } from "../timeline-cache";
import { dayKey } from "../times";

export type TimelineRow = { key: string; item: TimelineItem; day?: string };

const timeOf = (item: TimelineItem) =>
  item.kind === "message" ? item.message.createdAt : item.event.createdAt;

/** Returns the rows newest first, for an inverted list. The oldest row of each day has `day`, to show the date. */
export const timelineRows = (items: readonly TimelineItem[]): TimelineRow[] =>
  items.map((item, index) => {
    const older = items[index + 1];
    const opensDay = !older || dayKey(timeOf(older)) !== dayKey(timeOf(item));
    return { key: itemKey(item), item, day: opensDay ? timeOf(item) : undefined };
  });
