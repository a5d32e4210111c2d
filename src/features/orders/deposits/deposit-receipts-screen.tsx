/*
 * Lists deposit receipts by filter and coordinates three sheets: one receipt, the customer picker
 * and the form for a new receipt. One state value names the open sheet, so opening one closes
 * another. A new receipt goes through the picker first, unless the screen was opened for one
 * customer. The picked customer and the selected receipt are kept in this component and passed
 * down to the sheets.
 */
import Receipt from "lucide-react-native/icons/receipt";
import { useState } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { loadMore } from "@/core/load-more";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { usePriceFormatter } from "@/money/price-formatter";
import { CustomerPickerSheet } from "@/records/customers/customer-picker-sheet";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { haptic, withImpact } from "@/ui/haptic";
import { MoreRows } from "@/ui/list/more-rows";
import { MoneyList } from "../money-list";
import { MoneyScreenHeader } from "../money-screen-header";
import { type CustomerDeposit, type DepositListFilters, useCustomerDepositList } from "./api";
import { CreateDepositSheet } from "./create-deposit-sheet";
import { DepositReceiptSheet } from "./deposit-receipt-sheet";
import { DepositRow } from "./deposit-row";

/**
 * The screen keeps one of these objects in state and compares by identity to mark the selected
 * chip, so they must stay constants outside the component.
 */
const FILTERS: { label: string; request: DepositListFilters }[] = [
  { label: "مانده‌دار", request: { status: "ACTIVE", withBalanceOnly: true } },
  { label: "همه", request: { status: "ACTIVE" } },
  { label: "باطل‌شده", request: { status: "CANCELLED" } },
];

/** Lists the receipts for money that customers have left with the shop, or only those of `customerId`. */
export function DepositReceiptsScreen({ customerId }: { customerId?: string }) {
  const { formatPrice, businessCurrencyCode } = usePriceFormatter();
  const { methods } = useAvailablePaymentMethods();
  const { can, unknown } = usePermissions();
  // The route gives text. "12" becomes 12, while a missing value, "0" or text that is not a number
  // becomes undefined, which lists the receipts of all customers.
  const routeCustomerId = Number(customerId) || undefined;
  const [filter, setFilter] = useState(FILTERS[0]);
  // The customer for the next new receipt. It is separate from the route's customer, so picking
  // someone here does not narrow the list.
  const [chosenCustomerId, setChosenCustomerId] = useState(routeCustomerId);
  // Only the id is kept. The receipt is looked up in the current list at each render, so the open
  // sheet shows refetched figures.
  const [selectedId, setSelectedId] = useState<CustomerDeposit["id"] | null>(null);
  const [open, setOpen] = useState<"receipt" | "customers" | "new" | null>(null);
  // The filter is part of the request, so the rows and the totals both come from the filtered
  // query.
  const list = useCustomerDepositList({ customerId: routeCustomerId, ...filter.request });
  const { deposits, total, totalRemaining } = list;
  // Builds the two props that tie a sheet to the shared state.
  const bind = (sheet: typeof open) => ({
    isOpen: open === sheet,
    // A sheet may report its closing late. If another sheet has opened by then, keep that sheet open.
    onOpenChange: (isOpen: boolean) => {
      // Picking a customer sets `new`; if the picker then reports its closing, the last value is
      // no longer `customers` and the form stays open. The updater function is needed to see that
      // last value instead of the one from an older render.
      if (!isOpen) setOpen((last) => (last === sheet ? null : last));
    },
  });

  // The summary appears only if there are receipts and their balance is known, as `!= null` lets a
  // balance of 0 through. The button for a new receipt needs the permission to record payments,
  // but is also shown while permissions are unknown.
  return (
    <View className="flex-1 bg-background">
      <MoneyScreenHeader
        title="رسیدهای بیعانه"
        backTo="/orders/open-balances"
        summary={
          total > 0 && totalRemaining != null
            ? `${DEPOSIT_LABELS.customerCredit}: ${formatPrice(totalRemaining)}`
            : undefined
        }
      />
      <View className="flex-row-reverse gap-2 px-4 pt-3 pb-1">
        {FILTERS.map((one) => (
          <ChoiceChip
            key={one.label}
            label={one.label}
            selected={one === filter}
            onPress={() => setFilter(one)}
          />
        ))}
      </View>
      <MoneyList
        query={list}
        rows={deposits}
        keyOf={({ id }) => String(id)}
        renderRow={(deposit) => (
          <DepositRow
            deposit={deposit}
            formatPrice={formatPrice}
            onPress={() => {
              haptic.selection();
              setSelectedId(deposit.id);
              setOpen("receipt");
            }}
          />
        )}
        empty={{ icon: Receipt, title: "رسید بیعانه‌ای ثبت نشده است." }}
        footer={<MoreRows pages={list} />}
        onEndReached={() => loadMore(list)}
      />
      {unknown || can("payments.record") ? (
        <BottomBar>
          <AppButton
            size="lg"
            label="ثبت رسید بیعانه"
            onPress={withImpact(() => {
              // Forget the customer of the last receipt: the next receipt is usually for someone else.
              setChosenCustomerId(routeCustomerId);
              // A customer fixed by the route makes the picker unnecessary. Otherwise the form
              // opens only after a choice.
              setOpen(routeCustomerId ? "new" : "customers");
            })}
          />
        </BottomBar>
      ) : null}
      <DepositReceiptSheet
        {...bind("receipt")}
        deposit={deposits.find(({ id }) => id === selectedId)}
        methods={methods}
        formatPrice={formatPrice}
        currencyCode={businessCurrencyCode}
      />
      <CustomerPickerSheet
        {...bind("customers")}
        selectedId={chosenCustomerId ?? null}
        allowGuest={false}
        onSelect={(picked) => {
          // Null means that no customer was picked. A receipt needs one, so the picker stays as it
          // is.
          if (picked === null) return;
          setChosenCustomerId(picked);
          // Replaces the picker with the form. The same path serves a change of customer from
          // within the form, which reopens the picker.
          setOpen("new");
        }}
      />
      <CreateDepositSheet
        {...bind("new")}
        customerId={chosenCustomerId}
        onChangeCustomer={() => setOpen("customers")}
        methods={methods}
        currencyCode={businessCurrencyCode}
      />
    </View>
  );
}
