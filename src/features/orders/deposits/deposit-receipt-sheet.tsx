/*
 * Shows one deposit receipt and lets the user refund, forfeit or void it. The sheet has two stages
 * in one form: first the summary, the movements and the permitted actions, then the fields of the
 * action that was started. Starting an action fills in the amount, and the primary button sends
 * the request that belongs to the action. The receipt itself comes from the caller's list and can
 * change or disappear while the sheet is open, so the form also keeps the one it opened with.
 */
import { useRouter } from "expo-router";
import { useState } from "react";
import { Pressable } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { formatJalali } from "@/domain/dates/format-jalali";
import { customerDisplayName, DEPOSIT_TOLERANCE } from "@/domain/orders/deposit";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { useMoneyReady } from "@/money/currency-settings";
import { haptic } from "@/ui/haptic";
import { useOpening } from "@/ui/sheet/use-opening";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { useStillOpen } from "@/ui/sheet/use-still-open";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetMoneyInput, SheetTextInput } from "../money-sheet/fields";
import { MethodField, useMethodChoice } from "../money-sheet/method-field";
import type { MoneyMethod } from "../money-sheet/method-pills";
import { SheetNote } from "../money-sheet/sheet-note";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import {
  type CustomerDeposit,
  useCancelCustomerDeposit,
  useForfeitCustomerDeposit,
  useRefundCustomerDeposit,
} from "./api";
import { DepositMovements } from "./deposit-movements";
import { receiptLabel } from "./deposit-row";

type DepositReceiptSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /** Undefined if no receipt is selected, or if the list no longer contains it, even while the sheet is open. */
  deposit: CustomerDeposit | undefined;
  methods: readonly MoneyMethod[];
  formatPrice: (amount: number) => string;
  currencyCode?: string;
};

/**
 * `void` declares the receipt itself invalid and takes no amount, unlike the other two.
 */
type Action = "refund" | "forfeit" | "void";

/**
 * Each entry is spread into the shell as props. `as const` keeps the tones literal instead of
 * widening them to string.
 */
const ACTIONS = {
  refund: { title: DEPOSIT_LABELS.refund, primaryLabel: "برگرداندن", tone: "primary" },
  forfeit: { title: DEPOSIT_LABELS.forfeit, primaryLabel: "ضبط", tone: "danger" },
  void: { title: "ابطال رسید بیعانه", primaryLabel: "ابطال رسید", tone: "danger" },
} as const;
/**
 * Counted after trimming, so a single letter between spaces is too short. It applies to forfeit
 * and void; a refund needs no reason.
 */
const MIN_REASON_LENGTH = 2;

/** One receipt: where its money went, and what can be done with the rest. */
export function DepositReceiptSheet(props: DepositReceiptSheetProps) {
  // The form remembers the receipt and the chosen action in state. A new key per opening keeps
  // them from carrying over to the next receipt.
  const opening = useOpening(props.isOpen);
  return opening ? <ReceiptForm key={opening} {...props} /> : null;
}

function ReceiptForm(props: DepositReceiptSheetProps) {
  // What is left in `sheet` is `isOpen` and `onOpenChange`, which the shell, the submit hook and
  // the movements all need.
  const { deposit: listed, methods, formatPrice, currencyCode, ...sheet } = props;
  // Later values of `listed` do not change this state; it holds what was passed at the first
  // render of this opening.
  const [begun] = useState(listed);
  // If the list was refetched after a failed request and lacks the receipt, show it as it was when the sheet opened.
  const deposit = listed ?? begun;
  const { mutateAsync: refund } = useRefundCustomerDeposit();
  const { mutateAsync: forfeit } = useForfeitCustomerDeposit();
  const { mutateAsync: cancel } = useCancelCustomerDeposit();
  // The balance at the time of opening, not rounded and not updated by a refetch. If the sheet
  // opened at 800 and the list now says 500, the request carries 800 while the limit for the
  // amount is 500.
  const seen = begun?.remaining ?? 0;
  const isMoneyReady = useMoneyReady();
  // Null is the first stage. Only `start` sets it, and not back to null, so the chosen action
  // stays until the form is mounted anew.
  const [action, setAction] = useState<Action | null>(null);
  const [amount, setAmount] = useState(0);
  const [reason, setReason] = useState("");
  const method = useMethodChoice(methods);
  // Follows the current list, in whole units. A balance of 999.6 becomes 1000, which is both the
  // suggested amount and the basis of the limit.
  const remaining = Math.round(deposit?.remaining ?? 0);
  const written = reason.trim();
  // The tolerance lets an amount exceed the balance very slightly without being refused.
  const isTooMuch = amount > remaining + DEPOSIT_TOLERANCE;

  const request = useSheetSubmit({
    ...sheet,
    // The last branch serves `void` alone: before an action starts, the amount is 0 and the button
    // is disabled.
    send: async () => {
      // The 0 only satisfies the type, since the button is disabled if there is no receipt.
      const id = deposit?.id ?? 0;
      const withdrawal = { id, remaining: seen, amount };
      if (action === "refund") {
        // The reason is optional here, so an empty one is sent as undefined. The other two
        // requests send the text as it is, because its minimum length has been checked.
        await refund({ ...withdrawal, paymentMethodId: method.id, reason: written || undefined });
      } else if (action === "forfeit") {
        await forfeit({ ...withdrawal, reason: written });
      } else {
        await cancel({ id, reason: written });
      }
    },
  });
  // Suggests the whole balance, which the user can lower for a partial refund or forfeit. For
  // `void` the amount is set too but neither shown nor sent.
  const start = (next: Action) => {
    haptic.selection();
    setAction(next);
    setAmount(remaining);
  };

  // Before an action starts, the shell gets the receipt's label as title and no primary label. The
  // amount is checked for refund and forfeit only; then a refund needs a payment method, and the
  // other actions need a long enough reason.
  return (
    <DepositSheetShell
      {...sheet}
      {...(action ? ACTIONS[action] : { title: receiptLabel(deposit), tone: "danger" })}
      onPrimary={request.submit}
      primaryDisabled={
        !isMoneyReady ||
        !deposit ||
        (action !== "void" && (amount <= 0 || isTooMuch)) ||
        (action === "refund" ? method.id === 0 : written.length < MIN_REASON_LENGTH)
      }
      isSaving={request.isSaving}
    >
      {deposit ? <Summary deposit={deposit} formatPrice={formatPrice} /> : null}
      {deposit && !action ? (
        <>
          <Movements {...sheet} deposit={deposit} formatPrice={formatPrice} />
          <Actions deposit={deposit} remaining={remaining} onStart={start} />
        </>
      ) : null}
      {action === "refund" || action === "forfeit" ? (
        <>
          <FieldLabel>مبلغ</FieldLabel>
          <SheetMoneyInput
            value={amount}
            onChangeValue={setAmount}
            currencyCode={currencyCode}
            accessibilityLabel="مبلغ"
            warn={isTooMuch}
          />
          {isTooMuch ? (
            <SheetNote tone="warning">{`بیشتر از ماندهٔ رسید (${formatPrice(remaining)}) است`}</SheetNote>
          ) : null}
        </>
      ) : null}
      {action === "refund" ? (
        <MethodField
          label="روش برگرداندن"
          choice={method}
          noneText="روش پرداخت فعالی برای برگرداندن وجه نیست."
        />
      ) : null}
      {action ? (
        <>
          <FieldLabel>{action === "refund" ? "توضیح (اختیاری)" : "دلیل *"}</FieldLabel>
          <SheetTextInput
            value={reason}
            onChangeText={setReason}
            placeholder={action === "void" ? "مثلاً ثبت تکراری" : "مثلاً انصراف مشتری"}
            accessibilityLabel="دلیل"
          />
        </>
      ) : null}
    </DepositSheetShell>
  );
}

type DepositProps = { deposit: CustomerDeposit; formatPrice: (amount: number) => string };

/**
 * Stays visible in both stages, so the user still sees the balance while entering an amount.
 */
function Summary({ deposit, formatPrice }: DepositProps) {
  const { colors } = useTheme();
  const { amount, remaining, forfeited, adjusted, status, cancelReason, note } = deposit;
  // Only picks the colour of the balance. A cancelled receipt, or one with no more than the
  // tolerance left, is shown muted.
  const hasRemaining = status === "ACTIVE" && Math.round(remaining) > DEPOSIT_TOLERANCE;
  return (
    <SummaryBox>
      <SummaryRow label="مشتری" value={customerDisplayName(deposit.customer)} />
      <SummaryRow label="مبلغ رسید" value={formatPrice(amount)} />
      <SummaryRow
        label="مانده"
        value={formatPrice(remaining)}
        tone={hasRemaining ? colors.moneyIn : colors.mutedForeground}
      />
      {forfeited > 0 ? <SummaryRow label="ضبط‌شده" value={formatPrice(forfeited)} /> : null}
      {adjusted && adjusted > 0 ? <SummaryRow label="تعدیل‌شده" value={formatPrice(adjusted)} /> : null}
      <SummaryRow label="تاریخ" value={formatJalali(deposit.createdAt)} />
      {status === "CANCELLED" ? (
        <SheetNote tone="warning">
          {cancelReason ? `این رسید باطل شده است: ${cancelReason}` : "این رسید باطل شده است"}
        </SheetNote>
      ) : null}
      {note ? <SheetNote>{note}</SheetNote> : null}
    </SummaryBox>
  );
}

type MovementsProps = DepositProps & Pick<DepositReceiptSheetProps, "isOpen" | "onOpenChange">;

/**
 * Connects the list of movements to navigation, which the list itself leaves to its caller.
 */
function Movements({ isOpen, onOpenChange, deposit, formatPrice }: MovementsProps) {
  const router = useRouter();
  // A function, not a value, so that the press handler can ask at the moment the route arrives.
  const isStillOpen = useStillOpen(isOpen);
  return (
    <DepositMovements
      movements={deposit.movements}
      formatPrice={formatPrice}
      onOpenOrder={(route) => {
        // Finding the route can take a request. If the user has closed the sheet meanwhile, a late
        // answer must not move them to another screen.
        if (!isStillOpen()) return;
        // The sheet is closed before the push so that it does not stay open over the order.
        onOpenChange(false);
        router.push(route);
      }}
    />
  );
}

type ActionsProps = { deposit: CustomerDeposit; remaining: number; onStart: (action: Action) => void };

/**
 * Offers only what the receipt's status, its balance and the user's permissions allow. A receipt
 * that is not active gets no actions.
 */
function Actions({ deposit, remaining, onStart }: ActionsProps) {
  const { can, unknown } = usePermissions();
  // While the permissions are unknown, the action is offered rather than hidden.
  const mayRefund = unknown || can("payments.refund");
  const mayKeep = unknown || can("orders.cancel");
  // `remaining` arrives already rounded, so a fraction that rounds to 0 offers neither refund nor
  // forfeit.
  const hasRemaining = remaining > DEPOSIT_TOLERANCE;
  // Voiding requires that nothing was spent on an invoice or paid back; a missing figure counts as
  // 0. It does not depend on the balance.
  const isUntouched = (deposit.applied ?? 0) <= 0 && (deposit.refunded ?? 0) <= 0;
  if (deposit.status !== "ACTIVE") return null;
  return (
    <>
      {hasRemaining && mayRefund ? (
        <ActionRow
          label={DEPOSIT_LABELS.refund}
          hint="پرداخت مانده به مشتری"
          color="text-accent"
          onPress={() => onStart("refund")}
        />
      ) : null}
      {hasRemaining && mayKeep ? (
        <ActionRow
          label={DEPOSIT_LABELS.forfeit}
          hint="فروشگاه مانده را نگه می‌دارد"
          onPress={() => onStart("forfeit")}
        />
      ) : null}
      {isUntouched && mayKeep ? (
        <ActionRow
          label="ابطال رسید"
          hint="فقط برای رسیدی که اشتباه ثبت شده است"
          onPress={() => onStart("void")}
        />
      ) : null}
    </>
  );
}

type ActionRowProps = { label: string; hint: string; color?: string; onPress: () => void };

/**
 * The danger colour is the default because forfeit and void use it; only the refund passes
 * another.
 */
function ActionRow({ label, hint, color = "text-danger-text", onPress }: ActionRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityValue={spokenValue(label, hint)}
      onPress={onPress}
      className="rounded-xl border border-border bg-surface px-3.5 py-2.5 active:opacity-70"
    >
      <Text className={`font-medium ${color}`}>{label}</Text>
      <Text className="text-[12px] text-muted-foreground">{hint}</Text>
    </Pressable>
  );
}
