import type { BottomSheetScrollViewMethods } from "@gorhom/bottom-sheet";
import { useRef, useState } from "react";
import { View } from "react-native";
import { tm } from "@/features/bank-terminals/kit/messages";
import type { TerminalPaymentController } from "@/features/bank-terminals/payment/payment-controller";
import { TerminalPaymentActions } from "@/features/bank-terminals/payment/terminal-payment-actions";
import { TerminalPaymentFields } from "@/features/bank-terminals/payment/terminal-payment-fields";
import { MoneyField } from "@/money/money-field";
import type { AvailablePaymentMethod } from "@/records/payment-methods/api";
import { AppButton } from "@/ui/app-button";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { SheetField, useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { canSubmitPayment } from "./can-submit-payment";
import { MethodPills } from "./money-sheet/method-pills";
import { NoMethods } from "./money-sheet/no-methods";

export type NewPayment = { paymentMethodId: number; amount: number; details?: string };

/** Collects payments for a sale on card terminals. */
type SaleTerminal = TerminalPaymentController & {
  isForGuest: boolean;
  /** Ends the sale's terminal checkout, so that the sale accepts other payments. Returns false if that failed. */
  release: () => Promise<boolean>;
};

type PaymentFormProps = {
  onOpenChange: (isOpen: boolean) => void;
  methods: readonly AvailablePaymentMethod[];
  /** The amount that is still to be paid. The payment may be higher. */
  remaining: number;
  formatPrice: (amount: number) => string;
  currencyCode?: string;
  /** Must add the payment and then close the sheet. */
  onSubmit: (payment: NewPayment) => void;
  isSaving?: boolean;
  /** If set, a button closes the sheet and lets the screen collect the money on a card terminal. */
  onTerminalRequest?: () => void;
  /** If set, the sheet itself collects the money on a card terminal. */
  terminal?: SaleTerminal;
};

/** Lets the cashier add a payment to an order or a sale. */
export function PaymentSheet({ isOpen, ...form }: PaymentFormProps & { isOpen: boolean }) {
  return (
    <AppSheet isOpen={isOpen} onClose={() => form.onOpenChange(false)} title="ثبت پرداخت" scrolls={false}>
      <PaymentForm {...form} />
    </AppSheet>
  );
}

function PaymentForm(props: PaymentFormProps) {
  const {
    onOpenChange,
    methods,
    remaining,
    formatPrice,
    currencyCode,
    terminal,
    onTerminalRequest,
    isSaving,
  } = props;
  const numberStyle = useSheetNumberStyle();
  const body = useRef<BottomSheetScrollViewMethods>(null);
  const [chosenId, setChosenId] = useState(0);
  const [amount, setAmount] = useState(Math.max(0, remaining));
  const [amountInvalid, setAmountInvalid] = useState(false);
  const [details, setDetails] = useState("");
  const [terminalId, setTerminalId] = useState<string>();
  // True once the cashier has chosen to record a card payment by hand instead of sending it to the terminal.
  const [isManual, setIsManual] = useState(false);

  const methodId = chosenId || (methods.length === 1 ? methods[0].id : 0);
  const isCard = methods.find(({ id }) => id === methodId)?.type === "POS_TERMINAL";

  const collected = terminal?.collected ?? 0;
  const [seen, setSeen] = useState({ collected, remaining });
  if (collected !== seen.collected || remaining !== seen.remaining) {
    setSeen({ collected, remaining });
    // The proposed amount follows the balance: otherwise a single tap could charge again what a card has just paid, or
    // charge an outdated price.
    const isOfRest = amount === Math.max(0, seen.remaining);
    // If no card terminal collects the money, the customer may already have handed over this amount: keep it, unless
    // a card has been charged in the meantime.
    const isInHand = isManual || (terminal ? methodId !== 0 && !isCard : chosenId !== 0);
    if (collected !== seen.collected || (isOfRest && !isInHand)) setAmount(Math.max(0, remaining));
  }

  const activeTerminal = isCard && !isManual ? terminal : undefined;
  const canSubmit = canSubmitPayment({
    methodId,
    amount,
    amountInvalid,
    locked: terminal?.busy,
    frozen: Boolean(terminal?.workflowId),
  });
  const close = () => onOpenChange(false);

  const submit = () =>
    props.onSubmit({ paymentMethodId: methodId, amount, details: details.trim() || undefined });
  const recordByHand = async (taken: number) => {
    if (!(await terminal?.release())) return;
    setAmount(taken);
    setIsManual(true);
  };

  return (
    <SheetBody
      ref={body}
      footer={
        <SheetFooterActions
          testID="payment-sheet-actions"
          primaryLabel={activeTerminal ? undefined : isCard ? "ثبت دستی پرداخت" : "افزودن پرداخت"}
          onPrimaryPress={submit}
          primaryDisabled={!canSubmit}
          isSaving={isSaving}
          secondaryLabel={activeTerminal ? undefined : "انصراف"}
          onSecondaryPress={close}
        >
          {activeTerminal ? (
            <TerminalPaymentActions
              terminal={activeTerminal}
              methodId={methodId}
              selectedId={terminalId}
              amount={amount}
              amountInvalid={amountInvalid}
              restWarning={
                amount < remaining && (activeTerminal.isForGuest ? tm.restByCard : tm.restByCardOrCredit)
              }
              onManual={(taken = amount) => void recordByHand(taken)}
              onContinue={close}
            />
          ) : null}
          {isCard && isManual ? (
            <Text className="text-[12px] text-muted-foreground">
              مبلغ را روی دستگاه دریافت کنید، سپس پرداخت انجام‌شده را ثبت کنید.
            </Text>
          ) : null}
          {terminal?.workflowId && !activeTerminal ? (
            <Text className="text-[12px] text-muted-foreground">
              {terminal.busy || terminal.unresolved
                ? tm.resultFirst
                : "پرداخت این فروش با کارتخوان آغاز شده است؛ مانده را هم با کارتخوان بگیرید."}
            </Text>
          ) : null}
          {isCard && !terminal && onTerminalRequest ? (
            <AppButton
              variant="outline"
              label={tm.terminalFlow}
              disabled={isSaving}
              onPress={() => {
                close();
                onTerminalRequest();
              }}
            />
          ) : null}
        </SheetFooterActions>
      }
    >
      <View className="gap-4" pointerEvents={isSaving ? "none" : "auto"}>
        <View className="flex-row-reverse items-center justify-between gap-3">
          <Text className="text-muted-foreground">مانده</Text>
          <Text className="font-num-medium">{formatPrice(Math.max(0, remaining))}</Text>
        </View>
        <SheetField label="روش پرداخت">
          {methods.length > 0 ? (
            <MethodPills methods={methods} selectedId={methodId} onSelect={setChosenId} />
          ) : (
            <NoMethods text="روش پرداخت فعالی برای ثبت پرداخت نیست." />
          )}
        </SheetField>
        <SheetField label="مبلغ">
          <MoneyField
            value={amount}
            onChangeValue={setAmount}
            onInvalidChange={setAmountInvalid}
            currencyCode={currencyCode}
            accessibilityLabel="مبلغ پرداخت"
            InputComponent={SheetInput}
            showWords
            style={numberStyle}
          />
        </SheetField>
        {activeTerminal ? (
          <TerminalPaymentFields
            terminal={activeTerminal}
            methodId={methodId}
            amount={amount}
            formatPrice={formatPrice}
            selectedId={terminalId}
            onSelect={setTerminalId}
            // Scroll down: on a small phone, a running payment or the buttons for an unresolved one may be out of view.
            onStatusLayout={() =>
              (activeTerminal.busy || activeTerminal.unresolved) && body.current?.scrollToEnd()
            }
          />
        ) : (
          <SheetField label="توضیحات">
            <SheetInput value={details} onChangeText={setDetails} placeholder="مثلاً شماره پیگیری" />
          </SheetField>
        )}
      </View>
    </SheetBody>
  );
}
