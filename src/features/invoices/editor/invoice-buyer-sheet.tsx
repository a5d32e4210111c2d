/*
 * Edits the buyer of an invoice in two ways that end in the same place. Typed text collects in
 * local state and reaches the caller when the user confirms, whereas picking a customer or
 * removing the buyer applies at once. All three go through `take`, which reports the buyer and
 * then closes the sheet. The customer list below the fields has its own debounced search and does
 * not react to the typed name.
 */
import Check from "lucide-react-native/icons/check";
import Trash2 from "lucide-react-native/icons/trash-2";
import UserRound from "lucide-react-native/icons/user-round";
import { useState } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { EMPTY_BUYER, type InvoiceBuyerDraft } from "@/domain/invoices/draft-lines";
import { faNumber } from "@/domain/text/fa-number";
import { typedMobile } from "@/domain/text/pasted";
import { type Customer, useCustomerPages } from "@/records/customers/api";
import { customerName } from "@/records/customers/customer-row";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { MoreRows } from "@/ui/list/more-rows";
import { Ltr } from "@/ui/ltr";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";

type InvoiceBuyerSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  value: InvoiceBuyerDraft;
  onChange: (buyer: InvoiceBuyerDraft) => void;
};

/** The user types the buyer's name and number, or picks a customer. Typed text is only applied once confirmed. */
export function InvoiceBuyerSheet({ isOpen, onOpenChange, value, onChange }: InvoiceBuyerSheetProps) {
  // Null until a field is edited; the applied `value` shows through until then. The first
  // keystroke copies the whole buyer, so the fields that were not touched keep their values.
  const [typed, setTyped] = useState<InvoiceBuyerDraft | null>(null);
  const [search, setSearch] = useState("");
  const buyer = typed ?? value;
  // Also runs when the sheet is dismissed, which discards unconfirmed text. Without the two
  // resets, the abandoned name and search would be back when the sheet is opened again.
  const close = () => {
    setTyped(null);
    setSearch("");
    onOpenChange(false);
  };
  // Replaces the whole buyer instead of merging, so a picked customer leaves nothing behind of
  // what was typed before.
  const take = (chosen: InvoiceBuyerDraft) => {
    haptic.selection();
    onChange(chosen);
    close();
  };
  // A name of only spaces without a number becomes `EMPTY_BUYER`, while a number alone is kept
  // with an empty name. If just the number was edited, `customerId` survives, because only typing
  // a name clears it.
  const confirm = () => {
    const name = buyer.name.trim();
    take(name || buyer.mobile ? { ...buyer, name } : EMPTY_BUYER);
  };

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title="خریدار"
      primaryLabel="تایید"
      primaryAccessibilityLabel="تایید خریدار"
      onPrimaryPress={confirm}
    >
      <SheetField label="نام خریدار">
        <SheetInput
          autoFocus
          value={buyer.name}
          // A typed name no longer refers to the customer that was picked.
          onChangeText={(name) => setTyped({ ...buyer, name, customerId: null })}
          placeholder="نام روی فاکتور"
        />
      </SheetField>
      <SheetField label="موبایل">
        <SheetInput
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          value={buyer.mobile}
          onChangeText={(text) => setTyped({ ...buyer, mobile: typedMobile(text) })}
          placeholder="۰۹۱۲۳۴۵۶۷۸۹"
          style={FROM_LEFT}
        />
      </SheetField>
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="text-[13px] text-muted-foreground">یا از مشتریان ثبت‌شده</Text>
        {value.name || value.customerId ? <NoBuyerChip onPress={() => take(EMPTY_BUYER)} /> : null}
      </View>
      <SheetInput
        value={search}
        onChangeText={setSearch}
        placeholder="جستجوی مشتری…"
        accessibilityLabel="جستجوی مشتری"
        returnKeyType="search"
      />
      <Customers isOpen={isOpen} search={search} selectedId={value.customerId} onPick={take} />
    </AppSheet>
  );
}

/**
 * Takes effect without the confirm button and closes the sheet. It is offered according to the
 * applied buyer, not the text being typed.
 */
function NoBuyerChip({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="حذف خریدار از فاکتور"
      hitSlop={8}
      onPress={onPress}
      className="flex-row-reverse items-center gap-1 rounded-full bg-danger/10 px-2.5 py-1 active:opacity-75"
    >
      <Icon as={Trash2} size={ICON_SIZE.xs} color="dangerText" />
      <Text className="font-medium text-[12px] text-danger-text">بدون خریدار</Text>
    </Pressable>
  );
}

type CustomersProps = {
  isOpen: boolean;
  search: string;
  /**
   * Comes from the applied buyer, so the check mark stays on that customer while another name is
   * being typed, until it is confirmed.
   */
  selectedId: number | null;
  onPick: (buyer: InvoiceBuyerDraft) => void;
};

function Customers({ isOpen, search, selectedId, onPick }: CustomersProps) {
  const { colors } = useTheme();
  const asked = useDebouncedValue(search, 250);
  // Nothing is asked while the sheet is closed. Results arrive in pages of 20, and `MoreRows` gets
  // the same `pages` object to continue the list.
  const pages = useCustomerPages({ search: asked, active: true }, { enabled: isOpen, pageSize: 20 });
  const { customers, isPending } = pages;
  if (customers.length === 0) {
    // During the debounce, the empty list still belongs to the previous search. The spinner covers
    // that gap, so that "not found" is not shown for text that has not been asked yet. Both sides
    // are trimmed, so a trailing space does not bring the spinner back.
    if (isPending || search.trim() !== asked.trim())
      return <ActivityIndicator color={colors.accent} style={{ paddingVertical: 32 }} />;
    return (
      <View className="items-center gap-2 py-6">
        <Icon as={UserRound} size={ICON_SIZE.xl} color="mutedForeground" />
        <Text className="text-center text-[13px] text-muted-foreground">
          {search.trim()
            ? "مشتری‌ای با این مشخصات پیدا نشد"
            : "هنوز مشتری‌ای ثبت نشده است — نام خریدار را بالا بنویسید"}
        </Text>
      </View>
    );
  }
  // Rows that were found stay visible while a newer search is waiting for the debounce.
  return (
    <View>
      {customers.map((customer, index) => (
        <CustomerChoice
          key={customer.id}
          customer={customer}
          isFirst={index === 0}
          isSelected={customer.id === selectedId}
          onPick={onPick}
        />
      ))}
      <MoreRows pages={pages} />
    </View>
  );
}

/**
 * `||` also skips empty strings, so the result is never blank. A customer with id 12 but without a
 * name or number becomes "مشتری ۱۲". This text is not just a label: picking the row makes it the
 * buyer's name.
 */
const buyerNameOf = (customer: Customer) =>
  customerName(customer) || customer.mobile || `مشتری ${faNumber(customer.id)}`;

type CustomerChoiceProps = Pick<CustomersProps, "onPick"> & {
  customer: Customer;
  isFirst: boolean;
  isSelected: boolean;
};

function CustomerChoice({ customer, isFirst, isSelected, onPick }: CustomerChoiceProps) {
  const name = buyerNameOf(customer);
  return (
    <>
      {isFirst ? null : <View className="h-px bg-separator" />}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`انتخاب ${name}`}
        accessibilityValue={spokenValue(name, customer.mobile)}
        aria-selected={isSelected}
        onPress={() => onPick({ customerId: customer.id, name, mobile: customer.mobile ?? "" })}
        className="min-h-12 flex-row-reverse items-center gap-3 py-2.5 active:opacity-70"
      >
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-medium">
            {name}
          </Text>
          {customer.mobile ? (
            <Ltr className="font-num text-[12px] text-muted-foreground">{customer.mobile}</Ltr>
          ) : null}
        </View>
        {isSelected ? <Icon as={Check} color="accent" /> : null}
      </Pressable>
    </>
  );
}

/**
 * Keeps the digits of the mobile number running from left to right in a right-to-left sheet. It
 * may stand below the component that uses it, because it is read only at render, after the module
 * has loaded.
 */
const FROM_LEFT = { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.num } as const;
