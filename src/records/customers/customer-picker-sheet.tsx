/*
 * Shows a sheet with a searchable customer list that can give way to a form for a new customer.
 * Whether a customer is tapped or newly created, the id goes through `pick`, which may refuse it;
 * otherwise the caller is told and the sheet closes. `CustomerPicker` holds the search text, the
 * refusal and the draft, while `CustomerChoice` runs the query and draws the list. The search text
 * sits above both views, so it is still there when the user returns from the form.
 */
import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import UserPlus from "lucide-react-native/icons/user-plus";
import { type RefObject, useCallback, useContext, useLayoutEffect, useMemo, useRef, useState } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import { loadMore } from "@/core/load-more";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { ErrorState } from "@/ui/list/error-state";
import { MoreRows } from "@/ui/list/more-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { TellTyping } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { useCustomerPages } from "./api";
import { CustomerRow } from "./customer-row";
import { buildCustomerGroupNameMap, useCustomerGroups } from "./groups";
import { type QuickCustomer, startQuickCustomer } from "./quick-customer";
import { QuickCustomerForm } from "./quick-customer-form";

type CustomerPickerProps = {
  selectedId: number | null;
  /** Called with null for the guest. */
  onSelect: (customerId: number | null) => void;
  allowGuest?: boolean;
  /** Returns the reason if a customer cannot be picked. */
  refuseSelect?: (customerId: number) => string | null | undefined;
};

type CustomerPickerSheetProps = CustomerPickerProps & {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  title?: string;
};

/** Lets the user pick a customer, or create one on the spot. */
export function CustomerPickerSheet(props: CustomerPickerSheetProps) {
  const { isOpen, onOpenChange, title = "انتخاب مشتری", onSelect, ...picker } = props;
  // Changes each time the sheet closes; a first render with the sheet closed counts too. The form
  // gets the ref and not the number, so it can read the present value at a later moment, even from
  // a callback made in an older render.
  const opening = useRef(0);
  useLayoutEffect(() => {
    if (!isOpen) opening.current += 1;
  }, [isOpen]);
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title={title} scrolls={false} isTall>
      <CustomerPicker
        {...picker}
        opening={opening}
        onSelect={(customerId) => {
          // The caller learns of the choice before the sheet is asked to close. A refused customer
          // never gets here, so the sheet stays open then.
          onSelect(customerId);
          onOpenChange(false);
        }}
      />
    </AppSheet>
  );
}

function CustomerPicker({
  selectedId,
  onSelect,
  allowGuest = true,
  refuseSelect,
  opening,
}: CustomerPickerProps & { opening: RefObject<number> }) {
  const [search, setSearch] = useState("");
  const [refusal, setRefusal] = useState<string | null>(null);
  const [newCustomer, setNewCustomer] = useState<QuickCustomer | null>(null);
  const tellTyping = useContext(TellTyping);

  /** Returns whether the customer was picked. */
  const pick = (customerId: number | null): boolean => {
    // The guest (null) is never put to `refuseSelect`. A missing check, null, undefined and an
    // empty text all end up as null, which means the pick is accepted.
    const reason = (customerId !== null && refuseSelect?.(customerId)) || null;
    // Set before the check below, so an accepted pick also clears the message of an earlier
    // refusal.
    setRefusal(reason);
    if (reason) return false;
    onSelect(customerId);
    return true;
  };

  if (newCustomer) {
    return (
      <QuickCustomerForm
        initial={newCustomer}
        opening={opening}
        onBack={() => {
          // This unmounts the form and its inputs, so the typing signal is reset here as well.
          setNewCustomer(null);
          tellTyping(false);
        }}
        onCreated={(customerId) => {
          // The customer exists by now, but may still be refused, for example by a rule of the
          // calling form. Then the list comes back, because that is where the reason is shown; the
          // new customer is not removed.
          if (pick(customerId)) return haptic.success();
          haptic.error();
          setNewCustomer(null);
        }}
      />
    );
  }
  return (
    <CustomerChoice
      search={search}
      onSearchChange={(text) => {
        setSearch(text);
        // The reason concerned an earlier pick, so it goes as soon as the search changes.
        setRefusal(null);
      }}
      refusal={refusal}
      selectedId={selectedId}
      allowGuest={allowGuest}
      onPick={pick}
      onCreate={() => {
        haptic.selection();
        setRefusal(null);
        // The form starts from what was typed in the search, so the user need not enter it again.
        setNewCustomer(startQuickCustomer(search));
      }}
    />
  );
}

type CustomerChoiceProps = {
  search: string;
  onSearchChange: (text: string) => void;
  refusal: string | null;
  selectedId: number | null;
  allowGuest: boolean;
  onPick: (customerId: number | null) => void;
  onCreate: () => void;
};

function CustomerChoice(props: CustomerChoiceProps) {
  const { search, onSearchChange, refusal, selectedId, allowGuest, onPick, onCreate } = props;
  const { colors } = useTheme();
  const bottomInset = useSafeAreaInsets().bottom;
  const { unknown, can } = usePermissions();
  // The groups are also requested while the permissions are `unknown`, not only once the view
  // permission is confirmed.
  const { data: groups } = useCustomerGroups({ enabled: unknown || can("customers.groups.view") });
  // Undefined until the groups have loaded. The memo keeps the same map between renders; a new one
  // each time would rerender the memoized rows.
  const groupNameById = useMemo(() => groups && buildCustomerGroupNameMap(groups), [groups]);
  const typed = search.trim();
  // `typed` follows each keystroke and `settled` lags behind. Only `settled` goes into the query,
  // so a quickly typed name does not cause a request per letter, while the guest row disappears at
  // the first letter.
  const settled = useDebouncedValue(typed);
  // Deactivated customers are not offered.
  const list = useCustomerPages({ search: settled, active: true });
  // The error is shown only when there are no rows, and a running request takes precedence: a
  // retry brings back the spinner.
  const { customers, isError, error, refetch } = list;
  // While the search is running, the list does not offer to create a customer who may already exist.
  const isWaiting = list.isPending || list.isFetching || typed !== settled;

  // A stable callback, so that the memoized rows only rerender when their own props change.
  const latestPick = useRef(onPick);
  // Has no dependency list on purpose: it runs after each render, so `select` calls the `onPick`
  // that belongs to the current props. With an empty list, rows would keep using the
  // `refuseSelect` and `onSelect` of the first render.
  useLayoutEffect(() => {
    latestPick.current = onPick;
  });
  const select = useCallback((customerId: number | null) => latestPick.current(customerId), []);

  return (
    <View className="flex-1">
      <View className="gap-2 px-5 pb-2">
        <View className="flex-row-reverse items-center gap-2">
          <SheetInput
            value={search}
            onChangeText={onSearchChange}
            placeholder="جستجوی نام یا شماره موبایل"
            accessibilityLabel="جستجوی مشتری"
            returnKeyType="search"
            style={{ flex: 1 }}
          />
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="مشتری جدید"
            onPress={onCreate}
            className="size-11 items-center justify-center rounded-xl bg-accent active:opacity-80"
          >
            <Icon as={UserPlus} color="accentForeground" />
          </Pressable>
        </View>
        {refusal ? (
          <Text accessibilityRole="alert" className="text-[12px] text-danger-text">
            {refusal}
          </Text>
        ) : null}
      </View>
      <BottomSheetFlatList
        data={customers}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => (
          <CustomerRow
            item={item}
            selected={item.id === selectedId}
            onSelect={select}
            groupNameById={groupNameById}
          />
        )}
        ItemSeparatorComponent={RowDivider}
        ListHeaderComponent={
          allowGuest && !typed ? (
            <>
              <CustomerRow selected={selectedId === null} onSelect={select} />
              {customers.length > 0 ? <RowDivider /> : null}
            </>
          ) : null
        }
        ListEmptyComponent={
          isWaiting ? (
            <ActivityIndicator color={colors.accent} style={{ paddingVertical: 32 }} />
          ) : isError ? (
            <ErrorState title="خطا در بارگذاری مشتریان" error={error} onRetry={() => void refetch()} />
          ) : (
            <View className="items-center gap-3 py-8">
              <Text className="text-center text-muted-foreground">
                {typed ? "مشتری‌ای با این مشخصات پیدا نشد" : "هنوز مشتری‌ای ثبت نشده است"}
              </Text>
              <AppButton variant="outline" icon={UserPlus} label="ساخت مشتری جدید" onPress={onCreate} />
            </View>
          )
        }
        ListFooterComponent={<MoreRows pages={list} />}
        onEndReached={() => loadMore(list)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingHorizontal: 20, paddingBottom: bottomInset + 16 }}
      />
    </View>
  );
}

/**
 * Also placed by hand below the guest row, because the list puts separators only between its data
 * rows, and the guest row is part of the header.
 */
const RowDivider = () => <View className="h-px bg-separator" />;
