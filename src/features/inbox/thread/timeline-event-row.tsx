import Lock from "lucide-react-native/icons/lock";
import { memo } from "react";
import { View } from "react-native";
import { formatClock } from "@/domain/dates/format-jalali";
import type { ConversationEvent } from "@/domain/inbox/records";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { describeEvent } from "../describe-event";
import { formatDayLabel } from "../times";
import type { NameOf } from "../use-team";

export function DaySeparator({ day }: { day: string }) {
  // Rerenders at midnight, when "today" becomes "yesterday".
  useTehranDay();
  const label = formatDayLabel(day);
  if (!label) return null;
  return (
    <View className="items-center py-1">
      <Text className="rounded-full bg-surface-tertiary px-3 py-0.5 font-num text-[12px]">{label}</Text>
    </View>
  );
}

type TimelineEventRowProps = { event: ConversationEvent; nameOf: NameOf };

/** An event of the conversation, such as a changed status, or a note that staff wrote about the conversation. */
export const TimelineEventRow = memo(function TimelineEventRow({ event, nameOf }: TimelineEventRowProps) {
  if (event.type === "NOTE") return <NoteCard event={event} nameOf={nameOf} />;
  const text = describeEvent(event, nameOf);
  if (!text) return null;
  return (
    <View className="items-center px-6">
      <Text className="rounded-2xl bg-surface-secondary px-3 py-1 text-center font-num text-[12px] text-muted-foreground">
        {`${text} · ${formatClock(event.createdAt)}`}
      </Text>
    </View>
  );
});

const NoteCard = ({ event: { actorAdminId, createdAt, body }, nameOf }: TimelineEventRowProps) => (
  <View className="gap-1.5 rounded-2xl border border-dashed border-warning bg-surface p-3">
    <View className="flex-row-reverse items-center gap-1.5">
      <Icon as={Lock} size={ICON_SIZE.xs} color="warningText" />
      <Text numberOfLines={1} className="flex-1 font-bold text-[13px] text-warning-text">
        {`یادداشت داخلی · ${nameOf(actorAdminId)}`}
      </Text>
      <Text className="font-num text-[11px] text-muted-foreground">{formatClock(createdAt)}</Text>
    </View>
    <Text selectable>{body}</Text>
    <Text className="text-[11px] text-muted-foreground">مشتری این یادداشت را نمی‌بیند.</Text>
  </View>
);
