/*
 * Shows a card for each notification event, with one switch for notices in the app and one for
 * push. The sheet moves from a skeleton to either a failure with a retry or the cards. The
 * switches keep no state of their own: a change goes to the mutation, which updates the cached
 * settings at once, and the new value comes back through the query.
 */
import { View } from "react-native";
import type { NotificationEventSetting } from "@/domain/notifications/records";
import { Divider, SettingsCard, SwitchRow } from "@/features/settings/kit/card";
import { LoadFailure } from "@/features/settings/kit/sheet-states";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { SkeletonRows } from "@/ui/list/skeleton-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useNotificationSettings, useUpdateNotificationSettings } from "./api";
import { entityIcon } from "./entity-icon";

type NotificationSettingsSheetProps = { isOpen: boolean; onOpenChange: (open: boolean) => void };

/** Lets the user choose which events notify them in the app and by push notification. Each switch saves immediately. */
export function NotificationSettingsSheet({ isOpen, onOpenChange }: NotificationSettingsSheetProps) {
  // While the sheet is closed the query is disabled and does not fetch by itself. Settings that
  // are already cached can be shown at once when it opens again.
  const query = useNotificationSettings({ enabled: isOpen });
  // The order of the checks matters: missing data counts as a failure only after loading has been
  // ruled out. If a later refetch fails, the earlier data is still there and the cards stay
  // visible.
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="تنظیمات اعلان‌ها">
      {query.isLoading ? (
        <SkeletonRows count={3} />
      ) : !query.data ? (
        <LoadFailure
          message="خطا در دریافت تنظیمات اعلان‌ها"
          isRetrying={query.isFetching}
          onRetry={() => void query.refetch()}
        />
      ) : (
        query.data.events.map((event) => <EventCard key={event.key} event={event} />)
      )}
    </AppSheet>
  );
}

function EventCard({ event }: { event: NotificationEventSetting }) {
  const { mutate } = useUpdateNotificationSettings();
  const { key, title, description, entityType, inApp, push } = event;
  // Sends only the switch that was changed. Turning push off for an event with the key "a" gives
  // `{ events: { a: { push: false } } }`, so the card's `inApp` value is not sent along and cannot
  // overwrite anything.
  const change = (setting: { inApp: boolean } | { push: boolean }) => {
    haptic.selection();
    mutate({ events: { [key]: setting } });
  };
  return (
    <SettingsCard className="gap-2 pb-2">
      <View className="flex-row-reverse items-center gap-3 pb-1">
        <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={entityIcon(entityType)} color="accentSoftForeground" />
        </View>
        <View className="min-w-0 flex-1">
          <Text className="font-medium">{title}</Text>
          <Text className="text-[12px] text-muted-foreground">{description}</Text>
        </View>
      </View>
      <Divider />
      <SwitchRow
        label="اعلان درون‌برنامه"
        accessibilityLabel={`اعلان درون‌برنامه ${title}`}
        isOn={inApp}
        onChange={(isOn) => change({ inApp: isOn })}
      />
      <Divider />
      <SwitchRow
        label="اعلان پوش"
        accessibilityLabel={`اعلان پوش ${title}`}
        isOn={push}
        onChange={(isOn) => change({ push: isOn })}
      />
    </SettingsCard>
  );
}
