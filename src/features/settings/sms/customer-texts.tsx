/*
 * Shows one switch for each customer event, combining the server's settings with the user's
 * unsaved choices. It keeps only the open state of the help text: choices come in as props and
 * each change goes out through `onChange`, so saving is up to the parent. While the settings load
 * it shows a skeleton, and if there are none to show, a failure with a retry.
 */
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { haptic } from "@/ui/haptic";
import { SkeletonRows } from "@/ui/list/skeleton-rows";
import { LockedNote } from "@/ui/locked-note";
import { Text } from "@/ui/text";
import { SettingsCard, SwitchRow } from "../kit/card";
import { HelpBox, HelpToggle, useOpenHelp } from "../kit/help";
import { Notice } from "../kit/notice";
import { LoadFailure } from "../kit/sheet-states";
import type { useSmsSettings } from "./api";
import { chosenValue, customerEvents, FIRST_EVENT, type SmsChoices } from "./sms-choices";

const HELP =
  "این پیامک‌ها هنگام رخ دادن هر رویداد به‌صورت خودکار برای مشتری ارسال می‌شوند و هزینه هر ارسال از اعتبار پیامک فروشگاه کم می‌شود. برای تغییر متن پیامک‌ها از دستیار کمک بگیرید.";

/**
 * `choices` and `changeCount` describe the same unsaved edits, so the parent must keep them in
 * step. `mayChange` and `isSaving` both lock the switches, but only a missing permission shows the
 * locked note.
 */
type CustomerTextsProps = {
  query: ReturnType<typeof useSmsSettings>;
  choices: SmsChoices;
  changeCount: number;
  mayChange: boolean;
  isSaving: boolean;
  onChange: (key: string, value: boolean, seenServerValue: boolean) => void;
};

/** Switches for the events at which customers get a text message. */
export function CustomerTexts(props: CustomerTextsProps) {
  const { query, choices, changeCount, mayChange, isSaving, onChange } = props;
  const { openHelp, toggleHelp } = useOpenHelp<"texts">();
  const isHelpOpen = openHelp === "texts";
  if (query.isLoading) return <SkeletonRows count={3} />;
  // Tests for data rather than for an error, so settings that were loaded earlier stay visible
  // when a later refetch fails.
  if (!query.data) {
    return (
      <LoadFailure
        message="دریافت تنظیمات پیامک انجام نشد"
        isRetrying={query.isFetching}
        onRetry={() => void query.refetch()}
      />
    );
  }
  const events = customerEvents(query.data);
  // Uses the chosen value, so the warning appears as soon as the switch is turned off, before
  // saving. If the server doesn't list this event, `some` finds nothing and there is no warning.
  const isFirstOff = events.some((event) => event.key === FIRST_EVENT && !chosenValue(choices, event));
  return (
    <>
      <View className="flex-row-reverse items-center gap-1.5">
        <Text className="font-bold text-[15px]">پیامک‌های مشتری</Text>
        <HelpToggle
          label="این پیامک‌ها چه هستند"
          hint={HELP}
          isOpen={isHelpOpen}
          onPress={() => toggleHelp("texts")}
        />
      </View>
      {isHelpOpen ? <HelpBox text={HELP} /> : null}
      {mayChange ? null : (
        <LockedNote text="دسترسی تغییر تنظیمات پیامک ندارید؛ وضعیت فقط نمایش داده می‌شود." />
      )}
      {events.map((event) => (
        <SettingsCard key={event.key}>
          <SwitchRow
            label={event.title}
            note={event.description}
            accessibilityLabel={`پیامک ${event.title}`}
            isOn={chosenValue(choices, event)}
            disabled={!mayChange || isSaving}
            onChange={(value) => {
              haptic.selection();
              // The third argument is the server's value, not the switch's previous position.
              // Turning off an event that is on at the server passes false and true; if a refetch
              // then brings false, chosenValue drops the choice and follows the server.
              onChange(event.key, value, event.enabled);
            }}
          />
        </SettingsCard>
      ))}
      {/* Below the switches, so that these texts do not push them from under the user's finger when they appear. */}
      {isFirstOff ? <Notice tone="warning" text="مشتری پس از ثبت سفارش هیچ پیامکی دریافت نمی‌کند." /> : null}
      {changeCount > 0 ? (
        <Text className="font-num text-[13px] text-link">
          {`${faNumber(changeCount)} تغییر ذخیره‌نشده دارید.`}
        </Text>
      ) : null}
    </>
  );
}
