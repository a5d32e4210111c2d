/*
 * Cancels an order, or runs another request given by the caller, after the money held for it has
 * been divided into refund, credit and forfeit. The outer component settles which request is used
 * and mounts a fresh form for each opening. The form owns the split, the reason and the payment
 * method, while the split fields only display the split and report a changed copy. The primary
 * button is enabled only if the split matches the held money and no input is missing.
 */
import { useState } from "react";
import { View } from "react-native";
import { DEPOSIT_TOLERANCE, depositSplitGap, isDepositSplitBalanced } from "@/domain/orders/deposit";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { useMoneyReady } from "@/money/currency-settings";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { haptic } from "@/ui/haptic";
import { useOpening } from "@/ui/sheet/use-opening";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetMoneyInput, SheetTextInput } from "../money-sheet/fields";
import { MethodField, useMethodChoice } from "../money-sheet/method-field";
import type { MoneyMethod } from "../money-sheet/method-pills";
import { missingInput } from "../money-sheet/missing-input";
import { SheetNote } from "../money-sheet/sheet-note";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { type DepositSettlement, useCancelOrderWithDeposit } from "./api";

type DepositCancelSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  orderId: number | string;
  /** The money that was paid for the order and not paid back, not counting payments from the customer's credit. */
  money: number;
  /** The customer credit that was spent on the order. */
  credit: number;
  /** False for a guest, whose money cannot become customer credit. */
  hasCustomer: boolean;
  methods: readonly MoneyMethod[];
  formatPrice: (amount: number) => string;
  currencyCode?: string;
  /** Sends the settlement; by default, with a request that cancels the order. */
  submitSplit?: (settlement: DepositSettlement) => Promise<unknown>;
  /**
   * Lets the caller show the sheet as saving while work of its own is running; it is combined with
   * the form's own saving state.
   */
  submitting?: boolean;
  title?: string;
  primaryLabel?: string;
  reasonLabel?: string;
  warning?: string;
};

/** Cancels an order, or rejects its request for installments. The user first decides what happens to the money paid. */
export function DepositCancelSheet({ submitSplit, ...sheet }: DepositCancelSheetProps) {
  // The hook runs even if the caller passes `submitSplit`, since hooks may not be called
  // conditionally. Its request is then simply not used.
  const { mutateAsync } = useCancelOrderWithDeposit();
  const opening = useOpening(sheet.isOpen);
  return opening ? <CancelForm key={opening} {...sheet} submitSplit={submitSplit ?? mutateAsync} /> : null;
}

/**
 * The outer component has already filled in the default request, so the form can call
 * `submitSplit` without a check.
 */
type CancelFormProps = DepositCancelSheetProps & Required<Pick<DepositCancelSheetProps, "submitSplit">>;

function CancelForm(props: CancelFormProps) {
  const { isOpen, onOpenChange, orderId, credit, hasCustomer, methods, formatPrice, currencyCode } = props;
  const {
    title = DEPOSIT_LABELS.cancelWithDeposit,
    primaryLabel = "لغو سفارش",
    reasonLabel = "دلیل لغو",
  } = props;
  const isMoneyReady = useMoneyReady();
  // The split is made in whole units: 1200.4 becomes 1200, and the parts must add up to that.
  const held = Math.round(props.money);
  // Starts with everything refunded, so the split matches from the start. It is set only once per
  // opening: if `money` changes later, the parts stay and are compared with the new amount.
  const [split, setSplit] = useState({ refund: held, toCredit: 0, forfeit: 0 });
  const [reason, setReason] = useState("");
  const method = useMethodChoice(methods);
  const { refund, toCredit, forfeit } = split;
  // Above 0, part of the money is not yet assigned; below 0, too much is. With 1000 held, 600
  // refunded and 300 forfeited, the note reports the 100 still open.
  const gap = depositSplitGap({ money: held, ...split });
  const isBalanced = isDepositSplitBalanced({ money: held, ...split });
  // Null if nothing is missing. Otherwise it is the text that the sheet shows as its error, and it
  // also disables the primary button.
  const missing = missingInput({ refund, methodId: method.id, reason, reasonLabel });

  const request = useSheetSubmit({
    isOpen,
    onOpenChange,
    // Parts of 0 are left out. A split of 600 refund, 400 credit and 0 forfeit sends one refund of
    // 600 and `toCredit` 400, without a `forfeit` key, because spreading false adds nothing.
    // Without a refund the list is empty, so no payment method is sent.
    send: () =>
      props.submitSplit({
        orderId,
        reason: reason.trim(),
        refunds: refund > 0 ? [{ paymentMethodId: method.id, amount: refund }] : [],
        ...(toCredit > 0 && { toCredit }),
        ...(forfeit > 0 && { forfeit }),
      }),
    failedText: "لغو انجام نشد",
    // Closes through the handle of the opening that sent the request and not through
    // `onOpenChange` directly.
    onDone: (_, opened) => {
      haptic.warning();
      opened.close();
    },
  });

  // A missing input takes precedence over the error of the last request. If nothing is held, the
  // split stays at three zeros, its fields are hidden, and only the reason is asked for.
  return (
    <DepositSheetShell
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      title={title}
      tone="danger"
      primaryLabel={primaryLabel}
      onPrimary={request.submit}
      primaryDisabled={!isMoneyReady || !isBalanced || missing !== null}
      isSaving={request.isSaving || props.submitting}
      // Without money to divide, only the reason can be missing. The user sees its empty field, so no text is needed.
      error={(held > 0 ? missing : null) ?? request.error}
    >
      <SummaryBox>
        <SummaryRow label="بیعانهٔ دریافتی این سفارش" value={formatPrice(held)} />
        {credit > DEPOSIT_TOLERANCE ? (
          <SheetNote>
            {`${formatPrice(credit)} از اعتبار مشتری روی این سفارش خرج شده بود و خودبه‌خود به اعتبار او برمی‌گردد.`}
          </SheetNote>
        ) : null}
        <SheetNote>با لغو، کالاها به انبار برمی‌گردند. این کار قابل بازگشت نیست.</SheetNote>
        {props.warning ? <SheetNote tone="warning">{props.warning}</SheetNote> : null}
      </SummaryBox>
      {held > 0 ? (
        <>
          <SplitFields
            held={held}
            split={split}
            onChange={(changed) => {
              // The error belongs to the split that was sent before, so it goes away as soon as
              // the user changes a part.
              setSplit(changed);
              request.clearError();
            }}
            method={method}
            hasCustomer={hasCustomer}
            currencyCode={currencyCode}
          />
          <SheetNote tone={isBalanced ? "muted" : "warning"}>
            {isBalanced
              ? "تکلیف کل بیعانه مشخص شده است."
              : gap > 0
                ? `${formatPrice(gap)} از بیعانه هنوز تکلیفش مشخص نیست.`
                : `جمع مبلغ‌ها ${formatPrice(-gap)} بیشتر از بیعانه است.`}
          </SheetNote>
        </>
      ) : null}
      <FieldLabel>{`${reasonLabel} *`}</FieldLabel>
      <SheetTextInput
        value={reason}
        onChangeText={setReason}
        placeholder="مثلاً انصراف مشتری"
        accessibilityLabel={reasonLabel}
      />
    </DepositSheetShell>
  );
}

/**
 * The keys are also used to look up the field labels in `DEPOSIT_LABELS`, so renaming a part
 * affects both.
 */
type Split = { refund: number; toCredit: number; forfeit: number };
type SplitFieldsProps = Pick<CancelFormProps, "hasCustomer" | "currencyCode"> & {
  held: number;
  split: Split;
  onChange: (split: Split) => void;
  /**
   * The form owns the method choice because it sends the id. The choice is thus not lost when a
   * refund of 0 hides the method field.
   */
  method: ReturnType<typeof useMethodChoice>;
};

/** Lets the user divide the money: paid back to the customer, added to their credit, or kept by the shop. */
function SplitFields(props: SplitFieldsProps) {
  const { held, split, onChange, method, hasCustomer, currencyCode } = props;
  // `as const` keeps each `part` a literal key, which is needed to index the split. A guest gets
  // neither this credit choice nor the credit field, so their credit part stays 0.
  const quickChoices = [
    { part: "refund", label: "برگرداندن همه" },
    ...(hasCustomer ? [{ part: "toCredit", label: "همه به اعتبار مشتری" } as const] : []),
    { part: "forfeit", label: "ضبط همه" },
  ] as const;
  // A chip is selected if its part equals the whole sum. With 500 held, a credit of 500 selects
  // the credit chip, and 300 plus 200 selects none. These fields are rendered only for a sum above
  // 0, so an empty part cannot match.
  const chosen = quickChoices.find(({ part }) => split[part] === held);
  // Editing one part leaves the others alone. Lowering a full refund of 1000 to 600 therefore
  // opens a gap of 400, which the user must assign.
  const amountField = (part: keyof Split) => (
    <>
      <FieldLabel>{DEPOSIT_LABELS[part]}</FieldLabel>
      <SheetMoneyInput
        value={split[part]}
        onChangeValue={(amount) => onChange({ ...split, [part]: amount })}
        currencyCode={currencyCode}
        accessibilityLabel={DEPOSIT_LABELS[part]}
      />
    </>
  );
  // A chip sets the three parts to 0 and then overwrites its own with the whole sum. The computed
  // key has to come last, or the 0 would win.
  return (
    <>
      <View className="flex-row-reverse flex-wrap gap-2">
        {quickChoices.map(({ part, label }) => (
          <ChoiceChip
            key={part}
            label={label}
            selected={chosen?.part === part}
            onPress={() => onChange({ refund: 0, toCredit: 0, forfeit: 0, [part]: held })}
          />
        ))}
      </View>
      {amountField("refund")}
      {split.refund > 0 ? (
        <MethodField
          label="روش برگرداندن"
          choice={method}
          noneText="روش پرداخت فعالی برای برگرداندن وجه نیست."
        />
      ) : null}
      {hasCustomer ? amountField("toCredit") : null}
      {amountField("forfeit")}
    </>
  );
}
