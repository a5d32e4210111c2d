/*
 * Shows who the sale is for and opens a picker to change it. The chosen id lives in the shared
 * sale store, while the customer's record is loaded separately and may arrive later or not at all,
 * so the texts have to work with the id alone. Choosing another customer also empties the
 * recipient in the store's shipping fields if it still matches the previous customer. In an
 * exchange the customer is fixed, so the card cannot be pressed and a note says why.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import UserRound from "lucide-react-native/icons/user-round";
import { useMemo, useState } from "react";
import { Pressable, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { useCustomer } from "@/records/customers/api";
import { CustomerGroupBadge } from "@/records/customers/customer-group-badge";
import { CustomerPickerSheet } from "@/records/customers/customer-picker-sheet";
import { customerName } from "@/records/customers/customer-row";
import { buildCustomerGroupNameMap, customerGroupBadge, useCustomerGroups } from "@/records/customers/groups";
import { Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { TitledCard } from "../kit/titled-card";
import { useSellFlowStore } from "../store";
import { isRecipient, recipientOf } from "./recipient";

/** Shows the customer of the sale and lets the user choose another one, except in an exchange. */
export function CustomerCard() {
  const customerId = useSellFlowStore((sale) => sale.customerId);
  const setCustomerId = useSellFlowStore((sale) => sale.setCustomerId);
  const setShipping = useSellFlowStore((sale) => sale.setShipping);
  const isExchange = useSellFlowStore((sale) => sale.exchange !== null);
  const [isPicking, setIsPicking] = useState(false);
  const { data: customer } = useCustomer(customerId);
  const select = (id: number | null) => {
    // `ShippingCard` fills in the customer as the recipient. When the customer changes, clear the recipient unless the
    // user has edited it. Without the previous customer's record, edits cannot be detected, so clear it anyway.
    const isUnknown = customerId !== null && !customer;
    // `customer` is still the previous one here, because this closure was made before the choice.
    // Emptying the three recipient fields matters because `ShippingCard` fills them in only while
    // all of them are empty; otherwise the old customer's name and mobile number would stay.
    // Choosing the same id again leaves the shipping fields alone.
    if (id !== customerId)
      setShipping((now) => (isUnknown || isRecipient(now, customer) ? { ...now, ...recipientOf() } : now));
    setCustomerId(id);
  };
  return (
    <TitledCard title="مشتری">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="انتخاب مشتری"
        accessibilityValue={{ text: titleOf(customerId, customer) }}
        disabled={isExchange}
        onPress={() => setIsPicking(true)}
        className="flex-row-reverse items-center gap-3 p-4 active:opacity-70"
      >
        <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={UserRound} color="accentSoftForeground" />
        </View>
        <ChosenCustomer customerId={customerId} isFixed={isExchange} />
        {isExchange ? null : <Icon as={ChevronLeft} color="mutedForeground" />}
      </Pressable>
      {isExchange ? (
        <View className="px-4 pb-3">
          <LockedNote text="در تعویض، مشتری همان مشتری فاکتور اصلی است." />
        </View>
      ) : null}
      <CustomerPickerSheet
        isOpen={isPicking}
        onOpenChange={setIsPicking}
        selectedId={customerId}
        onSelect={select}
      />
    </TitledCard>
  );
}

/**
 * There are three cases: no id means a guest, a loaded record gives the name or a text for a
 * missing name, and an id without a record shows the id itself, so customer 12 appears by number
 * until the record arrives.
 */
function titleOf(customerId: number | null, customer: ReturnType<typeof useCustomer>["data"]) {
  if (customerId === null) return "مشتری مهمان";
  return customer ? customerName(customer) || "مشتری بدون نام" : `مشتری ${toPersianNumber(customerId)}`;
}

function ChosenCustomer({ customerId, isFixed }: { customerId: number | null; isFixed: boolean }) {
  const { colors } = useTheme();
  const { data: customer, isError } = useCustomer(customerId);
  const { unknown, can } = usePermissions();
  // Asks for the groups while permissions are still unknown too. As long as there are no groups,
  // the name map is built from an empty list.
  const { data: groups } = useCustomerGroups({ enabled: unknown || can("customers.groups.view") });
  const names = useMemo(() => buildCustomerGroupNameMap(groups ?? []), [groups]);
  const badge = customer && customerGroupBadge(customer.customerGroupIds, names);

  const title = titleOf(customerId, customer);
  // The guest check has to come before the record check: a guest has no record either and would
  // otherwise be shown as still loading.
  if (customerId === null) return <Lines title={title} note={isFixed ? null : "برای انتخاب مشتری بزنید"} />;
  if (!customer) {
    return <Lines title={title} note={isError ? "مشخصات مشتری دریافت نشد" : "در حال دریافت مشخصات"} />;
  }
  return (
    <Lines title={title} note={customer.mobile}>
      {badge ? <CustomerGroupBadge {...badge} colors={colors} /> : null}
    </Lines>
  );
}

type LinesProps = { title: string; note?: string | null; children?: React.ReactNode };

function Lines({ title, note, children }: LinesProps) {
  return (
    <View className="min-w-0 flex-1">
      <View className="flex-row-reverse flex-wrap items-center gap-x-2">
        <Text numberOfLines={1} className="shrink font-medium">
          {title}
        </Text>
        {children}
      </View>
      {note ? <Text className="font-num text-[12px] text-muted-foreground">{note}</Text> : null}
    </View>
  );
}
