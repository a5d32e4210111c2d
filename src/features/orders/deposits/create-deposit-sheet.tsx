/*
 * Takes money from a customer and sends it as one deposit, either towards a given order or,
 * without an order, as credit. The outer component mounts the form only during an opening and keys
 * it by that opening, so another opening starts with empty fields. The form gathers amount,
 * branch, method and note, and the submit hook reads them when the primary button is pressed.
 * Whether an order was passed decides the texts, the upper limit of the amount, and whether branch
 * and customer can be changed.
 */
import { useState } from "react";
import { Pressable, View } from "react-native";
import { customerDisplayName } from "@/domain/orders/deposit";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { OPEN_BALANCE_LABELS } from "@/domain/orders/open-balance";
import { generateUuidV7 } from "@/domain/uuid";
import { useMoneyReady } from "@/money/currency-settings";
import { useCustomer } from "@/records/customers/api";
import { useOpening } from "@/ui/sheet/use-opening";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { BranchField, useBranchChoice } from "../money-sheet/branch-field";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetMoneyInput, SheetTextInput } from "../money-sheet/fields";
import { MethodField, useMethodChoice } from "../money-sheet/method-field";
import type { MoneyMethod } from "../money-sheet/method-pills";
import { SheetNote } from "../money-sheet/sheet-note";
import { useCreateCustomerDeposit } from "./api";

/** The deposit order that the money is meant for. */
type OrderOfDeposit = {
  salesOrderId: number | string;
  branchId: number;
  label: string;
  partyName?: string | null;
  /**
   * The upper limit for the amount, rounded up to a whole number before the comparison.
   */
  remaining: number;
  formatPrice: (amount: number) => string;
};

type CreateDepositSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /**
   * May be undefined until a customer is picked; the primary button stays disabled until then.
   */
  customerId?: number;
  /**
   * Used only without an order. With an order the customer is shown as plain text and cannot be
   * changed here.
   */
  onChangeCustomer?: () => void;
  methods: readonly MoneyMethod[];
  currencyCode?: string;
  /** Without an order, the money becomes the customer's credit. */
  order?: OrderOfDeposit;
};

/** Records money that a customer leaves with the shop. */
export function CreateDepositSheet(props: CreateDepositSheetProps) {
  const opening = useOpening(props.isOpen);
  return opening ? <CreateDepositForm key={opening} {...props} /> : null;
}

/**
 * Holds the state of one opening. It is separate from the outer component so that a new key
 * discards that state as a whole.
 */
function CreateDepositForm(props: CreateDepositSheetProps) {
  const { mutateAsync: create } = useCreateCustomerDeposit();
  // Passing the function itself makes React call it only for the first render. Each attempt from
  // this form therefore sends the same id, also a retry after a failure.
  const [formId] = useState(generateUuidV7);
  const { isOpen, onOpenChange, customerId, onChangeCustomer, methods, currencyCode, order } = props;
  const isMoneyReady = useMoneyReady();
  const [amount, setAmount] = useState(0);
  const [note, setNote] = useState("");
  const method = useMethodChoice(methods);
  // With an order, the choice starts from the order's branch and no branch field is shown. Without
  // one, it starts from undefined and the user gets the field.
  const branch = useBranchChoice(order?.branchId);
  // Rounding up lets a whole amount cover a fractional rest: with 99.2 remaining the limit is 100,
  // so 100 passes and 101 is too much. Money without an order has no limit.
  const isOverCap = order !== undefined && amount > Math.ceil(order.remaining);
  const texts = order ? textsForOrder(order) : TEXTS;

  const request = useSheetSubmit({
    isOpen,
    onOpenChange,
    // The fallback to 0 only satisfies the type, because the button is disabled without a
    // customer. A note of nothing but spaces is sent as undefined.
    send: () =>
      create({
        branchId: branch.id,
        customerId: customerId ?? 0,
        payments: [{ paymentMethodId: method.id, amount }],
        note: note.trim() || undefined,
        salesOrderId: order?.salesOrderId,
        formId,
      }),
    failedText: "ثبت بیعانه ناموفق بود",
  });

  // An id of 0 for the method means that there is none to send, and a branch id must be above 0.
  // Too high an amount both shows the warning and disables the button, so the warning cannot be
  // ignored.
  return (
    <DepositSheetShell
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      title={texts.title}
      primaryLabel={texts.primaryLabel}
      onPrimary={request.submit}
      primaryDisabled={
        !isMoneyReady || !customerId || branch.id <= 0 || amount <= 0 || method.id === 0 || isOverCap
      }
      isSaving={request.isSaving}
      error={request.error}
    >
      <SheetNote>{texts.intro}</SheetNote>
      <FieldLabel>مشتری *</FieldLabel>
      <CustomerField id={customerId} order={order} onChange={order ? undefined : onChangeCustomer} />
      {order ? null : <BranchField choice={branch} />}
      <FieldLabel>مبلغ *</FieldLabel>
      <SheetMoneyInput
        value={amount}
        onChangeValue={(value) => {
          // The input may report the value it already has. Clearing only on a real change keeps
          // the message of a failed request visible until the user edits the amount.
          if (value !== amount) request.clearError();
          setAmount(value);
        }}
        currencyCode={currencyCode}
        accessibilityLabel="مبلغ بیعانه"
        warn={isOverCap}
      />
      {isOverCap ? (
        <SheetNote tone="warning">
          {`بیش از ماندهٔ سفارش (${order.formatPrice(order.remaining)}) است؛ حداکثر همین مانده را دریافت کنید.`}
        </SheetNote>
      ) : null}
      <MethodField
        label="روش دریافت *"
        choice={method}
        noneText="روش پرداخت فعالی وجود ندارد؛ ابتدا یک روش پرداخت فعال کنید."
        onChange={request.clearError}
      />
      <FieldLabel>توضیح (اختیاری)</FieldLabel>
      <SheetTextInput
        value={note}
        onChangeText={setNote}
        placeholder={texts.notePlaceholder}
        accessibilityLabel={texts.noteLabel}
      />
    </DepositSheetShell>
  );
}

/**
 * Naming the five keys makes the compiler reject a set of texts that lacks one, so the form can
 * read each text without a fallback.
 */
type Texts = Record<"title" | "primaryLabel" | "intro" | "notePlaceholder" | "noteLabel", string>;

const TEXTS: Texts = {
  title: DEPOSIT_LABELS.depositReceipt,
  primaryLabel: "ثبت رسید",
  intro:
    "مبلغی که مشتری بدون سفارش می‌گذارد، به‌عنوان اعتبار او ثبت می‌شود و در فروش بعدی با «پرداخت از اعتبار مشتری» خرج می‌شود.",
  notePlaceholder: "مثلاً برای سفارش لباس عروس",
  noteLabel: "توضیح رسید",
};

/**
 * A function rather than a constant, because the intro contains the label and the remaining amount
 * of the order, formatted by the formatter that came with it.
 */
const textsForOrder = ({ label, remaining, formatPrice }: OrderOfDeposit): Texts => ({
  title: OPEN_BALANCE_LABELS.addDeposit,
  primaryLabel: "ثبت دریافت",
  intro: `مبلغی که مشتری اکنون می‌دهد به بیعانهٔ «${label}» اضافه می‌شود و هنگام تحویل از ماندهٔ آن کم می‌شود. ${OPEN_BALANCE_LABELS.remaining}: ${formatPrice(remaining)}.`,
  notePlaceholder: "مثلاً پرداخت دوم مشتری",
  noteLabel: "توضیح دریافت",
});

type CustomerFieldProps = { id?: number; order?: OrderOfDeposit; onChange?: () => void };

/**
 * Shows the customer as a button if `onChange` is given, and otherwise as a plain box in the same
 * style.
 */
function CustomerField({ id, order, onChange }: CustomerFieldProps) {
  const { data: customer } = useCustomer(id);
  // For an order, the party name fills in while the customer record is not there. `||` also
  // replaces an empty name with the general word. Once the record is loaded, its own name wins.
  const known = order && !customer ? order.partyName || "مشتری" : customerDisplayName(customer);
  if (!onChange) {
    return (
      <View className={CUSTOMER_BOX}>
        <Text numberOfLines={1} className="flex-1 font-medium">
          {known}
        </Text>
      </View>
    );
  }
  // Without an id there is no customer to name, so the button asks for a choice instead.
  const chosen = id ? known : "انتخاب مشتری";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="تغییر مشتری"
      accessibilityValue={spokenValue("", chosen)}
      onPress={onChange}
      className={`${CUSTOMER_BOX} active:opacity-70`}
    >
      <Text numberOfLines={1} className="flex-1 font-medium">
        {chosen}
      </Text>
      <Text className="font-medium text-[13px] text-link">تغییر</Text>
    </Pressable>
  );
}

/**
 * Declared below the components that use it. This works because they read it while rendering,
 * after the whole module has run.
 */
const CUSTOMER_BOX =
  "min-h-12 flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3";
