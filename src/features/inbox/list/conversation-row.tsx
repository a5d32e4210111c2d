import Hand from "lucide-react-native/icons/hand";
import User from "lucide-react-native/icons/user";
import { memo } from "react";
import { View } from "react-native";
import type { ConversationSummary } from "@/domain/inbox/records";
import { faCount } from "@/domain/text/fa-count";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { TagChips, type TagsById } from "../tags/tag-chips";
import { CHANNEL_LABELS, contactInitials, contactName, shownName } from "../texts";

type ConversationRowProps = {
  conversation: ConversationSummary;
  time: string;
  myAdminId: number | null;
  /** Null if the conversation has no assignee. */
  assigneeName: string | null;
  tagsById: TagsById;
  onPress: (conversation: ConversationSummary) => void;
};

export const ConversationRow = memo(function ConversationRow({
  conversation,
  time,
  myAdminId,
  assigneeName,
  tagsById,
  onPress,
}: ConversationRowProps) {
  const { unreadCount, tagIds } = conversation;
  const isUnread = unreadCount > 0;
  const name = contactName(conversation);
  const meta = metaOf(conversation, myAdminId, assigneeName);
  const tagNames = tagIds?.map((id) => tagsById.get(id)?.name) ?? [];
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={isUnread ? `${name}، ${faCount(unreadCount)} پیام خوانده‌نشده` : name}
      accessibilityValue={spokenValue(
        "",
        previewOf(conversation),
        time,
        meta.waiting,
        meta.text,
        ...tagNames,
      )}
      onPress={() => onPress(conversation)}
      className="flex-row-reverse gap-3 border-b border-separator px-4 py-3"
    >
      <View className="size-12 items-center justify-center rounded-full bg-accent-soft">
        <Text numberOfLines={1} className="font-bold text-[15px] text-accent-soft-foreground">
          {contactInitials(conversation)}
        </Text>
      </View>
      <View className="min-w-0 flex-1 gap-0.5">
        <View className="flex-row-reverse items-center gap-2">
          <Text
            numberOfLines={1}
            className={cn("flex-1 text-[14px]", isUnread ? "font-bold" : "font-medium")}
          >
            {shownName(conversation)}
          </Text>
          <Text className={cn("font-num text-[12px]", isUnread ? "text-link" : "text-muted-foreground")}>
            {time}
          </Text>
        </View>
        <View className="flex-row-reverse items-center gap-2">
          <Text
            numberOfLines={1}
            className={cn("flex-1 text-[13px]", isUnread ? "font-medium" : "text-muted-foreground")}
          >
            {previewOf(conversation)}
          </Text>
          {isUnread ? (
            <View className="h-5 min-w-5 items-center justify-center rounded-full bg-accent px-1.5">
              <Text className="font-num-bold text-[11px] leading-[16px] text-accent-foreground">
                {faCount(unreadCount)}
              </Text>
            </View>
          ) : null}
        </View>
        <MetaLine {...meta} />
        {tagIds?.some((id) => tagsById.has(id)) ? (
          <View className="mt-1">
            <TagChips tagIds={tagIds} byId={tagsById} />
          </View>
        ) : null}
      </View>
    </AnimatedPressable>
  );
});

/** Returns the preview of the last message. It is never empty, so that the line keeps its height. */
function previewOf({ lastMessageDirection, lastMessagePreview }: ConversationSummary): string {
  return `${lastMessageDirection === "OUTBOUND" ? "شما: " : ""}${lastMessagePreview ?? ""}` || " ";
}

/** The contents of `MetaLine`: channel, assignee, and whether the customer is waiting for any staff member to reply. */
function metaOf(
  { status, channelKind, responder, responderAdminId = null, assigneeAdminId = null }: ConversationSummary,
  myAdminId: number | null,
  assigneeName: string | null,
) {
  const isMine = assigneeAdminId !== null && assigneeAdminId === myAdminId;
  const isNobodys = responderAdminId === null && assigneeAdminId === null;
  const waitsForAnyone = responder === "HUMAN" && isNobodys && status !== "RESOLVED";
  const responsible = assigneeAdminId === null ? null : isMine ? "مال من" : (assigneeName ?? "همکار");
  return {
    isMine,
    waiting: waitsForAnyone ? "منتظر یک نفر" : null,
    text: [CHANNEL_LABELS[channelKind], responsible].filter(Boolean).join(" · "),
  };
}

const MetaLine = ({ isMine, waiting, text }: ReturnType<typeof metaOf>) => (
  <View className="min-h-5 flex-row-reverse items-center gap-1.5">
    {waiting ? (
      <View className="flex-row-reverse items-center gap-1 rounded-full border border-warning px-2">
        <Icon as={Hand} size={12} color="warningText" />
        <Text className="font-medium text-[11px] leading-[18px] text-warning-text">{waiting}</Text>
      </View>
    ) : null}
    {isMine ? <Icon as={User} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
    <Text numberOfLines={1} className="shrink text-[12px] text-muted-foreground">
      {text}
    </Text>
  </View>
);
