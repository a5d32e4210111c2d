/*
 * Lets the user tick customer groups in a sheet and hands over the ids on confirmation. Taps build
 * up a pending selection on top of `selectedIds`, so the caller's value stays untouched until
 * then. Confirming passes the selection on in the order of the loaded groups, and closing in
 * either way discards the pending one. Without groups to list, `NoGroups` takes over and derives
 * from the same query whether to show loading, failure or an empty state.
 */
import Check from "lucide-react-native/icons/check";
import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { faNumber } from "@/domain/text/fa-number";
import {
  type CustomerGroup,
  orderCustomerGroupSelection,
  toggleCustomerGroupSelection,
  useCustomerGroups,
} from "@/records/customers/groups";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { haptic, withImpact, withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { useListRefresh } from "@/ui/list/list-states";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type CustomerGroupPickerSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  selectedIds: number[];
  /** Called only when the user confirms the selection. */
  onChange: (ids: number[]) => void;
};

export function CustomerGroupPickerSheet(props: CustomerGroupPickerSheetProps) {
  const { isOpen, onClose, selectedIds, onChange } = props;
  // Fetches only while the sheet is open, although the component may stay mounted when closed.
  const query = useCustomerGroups({ enabled: isOpen });
  // Empty while loading, after a failed first load and when no groups exist. If a refetch fails
  // later, the loaded groups stay in place and can still be chosen.
  const groups = query.data ?? [];
  // The selection in the open sheet. Undefined until the user changes it; until then, `selectedIds` applies.
  const [pending, setPending] = useState<number[]>();
  // Only undefined falls back to `selectedIds`. An empty pending list is a real choice, so
  // unticking the last group does not bring the old selection back.
  const chosen = pending ?? selectedIds;
  // The pending selection must be dropped here. The sheet stays mounted in the form, so abandoned
  // ticks would otherwise reappear at the next opening.
  const close = () => {
    setPending(undefined);
    onClose();
  };
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title="گروه‌های مشتریان"
      primaryLabel="تأیید"
      primaryAccessibilityLabel="تأیید انتخاب گروه‌ها"
      onPrimaryPress={() => {
        haptic.selection();
        // Runs even if nothing was ticked, so the caller may receive the same ids in another
        // order. The form's check for new groups allows for that.
        onChange(
          orderCustomerGroupSelection(
            chosen,
            groups.map(({ id }) => id),
          ),
        );
        close();
      }}
    >
      {groups.length > 0 ? (
        <View className="gap-2">
          {groups.map((group) => (
            <GroupRow
              key={group.id}
              group={group}
              isChosen={chosen.includes(group.id)}
              onPress={withSelection(() => setPending(toggleCustomerGroupSelection(chosen, group.id)))}
            />
          ))}
        </View>
      ) : (
        <NoGroups query={query} />
      )}
    </AppSheet>
  );
}

type GroupRowProps = { group: CustomerGroup; isChosen: boolean; onPress: () => void };

function GroupRow({ group: { name, memberCount, priceCount }, isChosen, onPress }: GroupRowProps) {
  const members = `${faNumber(memberCount)} عضو`;
  // 12 members and 3 prices give both parts, joined by a dot. With 0 prices, only the member count
  // remains. The same text is shown and read aloud.
  const about = priceCount > 0 ? `${members} · ${faNumber(priceCount)} قیمت گروهی` : members;
  return (
    <AnimatedPressable
      accessibilityRole="checkbox"
      aria-checked={isChosen}
      accessibilityLabel={`${name} — ${about}`}
      onPress={onPress}
      className={cn(
        "min-h-14 flex-row-reverse items-center gap-3 rounded-xl border bg-surface px-3.5 py-2.5",
        isChosen ? "border-accent" : "border-transparent",
      )}
    >
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium">
          {name}
        </Text>
        <Text className="text-[12px] text-muted-foreground">{about}</Text>
      </View>
      {isChosen ? <Icon as={Check} color="accent" /> : null}
    </AnimatedPressable>
  );
}

/**
 * Rendered only when there are no groups, so an error here means that there is nothing older to
 * show.
 */
function NoGroups({ query }: { query: ReturnType<typeof useCustomerGroups> }) {
  const { colors } = useTheme();
  const { isRefreshing: isRetrying, refresh: retry } = useListRefresh(query.refetch);
  // A retry after a failed first load sets the query back to pending. Without the check for
  // `isRetrying`, the spinner would replace the message and the button that the user has just
  // pressed.
  if (query.isPending && !isRetrying) {
    return <ActivityIndicator color={colors.accent} style={{ paddingVertical: 32 }} />;
  }
  // The query's error state is reset while such a retry runs, so `isRetrying` keeps the failure
  // view in place. Otherwise the text would briefly claim that no groups have been created.
  const hasFailed = query.isError || isRetrying;
  return (
    <View className="items-center gap-2 px-4 py-8">
      <Text className="text-center font-bold text-[15px]">
        {hasFailed ? "گروه‌ها بارگذاری نشد" : "هنوز گروهی ساخته نشده است"}
      </Text>
      <Text className="text-center text-[13px] text-muted-foreground">
        {hasFailed
          ? getUserFacingErrorMessage(query.error, "اتصال را بررسی کنید.")
          : "گروه مشتریان و قیمت گروهی از پنل یا دستیار ساخته می‌شود."}
      </Text>
      {hasFailed ? (
        <AppButton
          variant="outline"
          className="mt-3 px-6"
          label="تلاش دوباره"
          accessibilityLabel="تلاش دوباره برای بارگذاری گروه‌ها"
          loading={isRetrying}
          onPress={withImpact(retry)}
        />
      ) : null}
    </View>
  );
}
