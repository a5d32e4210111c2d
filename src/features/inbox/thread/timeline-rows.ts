import type { TimelineItem } from "@/domain/inbox/records";
import { itemKey } from "../timeline-cache";
import { dayKey, formatDayLabel } from "../times";

export type TimelineRow = { key: string; item: TimelineItem; dayLabel?: string };

const timeOf = (item: TimelineItem) =>
  item.kind === "message" ? item.message.createdAt : item.event.createdAt;

/** Newest first, as the list runs; the oldest of each day carries the name of the day. */
export const timelineRows = (items: readonly TimelineItem[]): TimelineRow[] =>
  items.map((item, index) => {
    const older = items[index + 1];
    const opensDay = !older || dayKey(timeOf(older)) !== dayKey(timeOf(item));
    return { key: itemKey(item), item, dayLabel: opensDay ? formatDayLabel(timeOf(item)) : undefined };
  });
