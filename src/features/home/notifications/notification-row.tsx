/*
 * Draws a notification as a pressable card, and a placeholder list in the same shape for the time
 * of loading. Whether `readAt` is set decides the look: an unread item has a bold title and a dot.
 * The row holds no state, and a press hands the whole item to the caller, so the look changes only
 * when a new item comes in.
 */
import { Pressable, View } from "react-native";
import { eventAge } from "@/domain/home/ages";
import type { NotificationItem } from "@/domain/notifications/records";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { Block, Placeholder } from "../pulse-blocks";
import { entityIcon } from "./entity-icon";

/**
 * Shared by the row and its placeholder, so that border, padding and spacing stay the same when
 * the real items replace the blocks.
 */
const ROW = "flex-row-reverse items-start gap-3 rounded-2xl border border-border bg-surface p-3.5";

type NotificationRowProps = { item: NotificationItem; onPress: (item: NotificationItem) => void };

export function NotificationRow({ item, onPress }: NotificationRowProps) {
  const { title, body, createdAt, readAt, entityType } = item;
  // The bold title and the dot show the unread state only to the eye, so it is also given to
  // `spokenValue`. For an item that has been read, that argument is `false`.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityValue={spokenValue(title, !readAt && "خوانده‌نشده", body, eventAge(createdAt))}
      onPress={() => onPress(item)}
      className={cn(ROW, "active:opacity-70")}
    >
      <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={entityIcon(entityType)} color="accentSoftForeground" />
      </View>
      <View className="min-w-0 flex-1 gap-0.5">
        <Text numberOfLines={1} className={readAt ? "font-num" : "font-num-bold"}>
          {title}
        </Text>
        <Text numberOfLines={2} className="font-num text-[13px] text-muted-foreground">
          {body}
        </Text>
        <Text className="font-num text-[12px] text-muted-foreground">{eventAge(createdAt)}</Text>
      </View>
      {readAt ? null : <View className="mt-2 size-2 rounded-full bg-accent" />}
    </Pressable>
  );
}

/**
 * The blocks follow the row above: a 40 by 40 square for the icon box, then bars for the title,
 * body and age. A change to the row's layout needs the same change here.
 */
export function NotificationListSkeleton() {
  return (
    <Placeholder label="در حال بارگذاری اعلان‌ها" className="gap-2.5 p-4">
      <View className="items-end px-1 pb-1">
        <Block width={60} height={13} />
      </View>
      {[1, 2, 3, 4, 5].map((row) => (
        <View key={row} className={ROW}>
          <Block width={40} height={40} radius={12} />
          <View className="flex-1 items-end gap-2.5 pt-1">
            <Block width="60%" height={13} />
            <Block width="90%" height={11} />
            <Block width={64} height={10} />
          </View>
        </View>
      ))}
    </Placeholder>
  );
}
