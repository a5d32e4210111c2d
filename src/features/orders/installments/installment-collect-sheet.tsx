/*
 * Takes a payment toward one installment and posts it with its method, branch and optional
 * reference. The amount starts at what settles the installment and may be lowered, in which case a
 * note tells how much stays open. The amount due is fixed when the form mounts and travels with
 * the payment, while the summary keeps following the props. The parent owns the plan and the
 * selected installment.
 */
import { useState } from "react";
import { formatJalali } from "@/domain/dates/format-jalali";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { useMoneyReady } from "@/money/currency-settings";
import { useOpening } from "@/ui/sheet/use-opening";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { useTheme } from "@/ui/theme/use-theme";
import { BranchField, useBranchChoice } from "../money-sheet/branch-field";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetMoneyInput, SheetTextInput } from "../money-sheet/fields";
import { MethodField, useMethodChoice } from "../money-sheet/method-field";
import type { MoneyMethod } from "../money-sheet/method-pills";
import { SheetNote } from "../money-sheet/sheet-note";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { type InstallmentPlan, type InstallmentPlanItem, useCollectInstallment } from "./api";

type InstallmentCollectSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  planId: InstallmentPlan["id"];
  /**
   * Null while nothing is selected. The form then still renders, but without its summary and with
   * the submit button disabled.
   */
  installment: InstallmentPlanItem | null;
  /** The amount that settles the installment, including late fees. */
  suggestedAmount: number;
  customerName: string;
  methods: readonly MoneyMethod[];
  formatPrice: (amount: number) => string;
  currencyCode: string;
};

/** Records money that a customer pays toward one installment. */
export function InstallmentCollectSheet(props: InstallmentCollectSheetProps) {
  // A new key for each new value of `opening` remounts the form. That matters here because the
  // amount is state seeded from a prop: without a remount, the next installment would open with
  // the amount of the previous one.
  const opening = useOpening(props.isOpen);
  return opening ? <CollectForm key={opening} {...props} /> : null;
}

function CollectForm({ isOpen, onOpenChange, ...props }: InstallmentCollectSheetProps) {
  const { planId, installment, suggestedAmount, methods, formatPrice, currencyCode } = props;
  const { mutateAsync: collect } = useCollectInstallment();
  const isMoneyReady = useMoneyReady();
  // State without a setter freezes the first value. If the plan is refetched while the sheet is
  // open and the suggestion moves from 500 to 520, `due` stays 500, the figure that the form
  // started from.
  const [due] = useState(suggestedAmount);
  // Starts at the full amount, so settling an installment completely needs no typing.
  const [amount, setAmount] = useState(due);
  const [reference, setReference] = useState("");
  const method = useMethodChoice(methods);
  const branch = useBranchChoice();
  const request = useSheetSubmit({
    isOpen,
    onOpenChange,
    // The id fallback of 0 only satisfies the types, since the button is disabled without an
    // installment. `payments` is a list, but this form always sends one entry. A reference of
    // nothing but spaces becomes undefined instead of an empty text.
    send: () =>
      collect({
        installmentId: installment?.id ?? 0,
        planId,
        branchId: branch.id,
        payments: [{ paymentMethodId: method.id, amount, reference: reference.trim() || undefined }],
        due,
      }),
  });
  // Submitting needs ready money settings, an installment, a positive amount, and a chosen method
  // and branch; an id of 0 stands for no choice. The note on the open remainder appears just for a
  // partial amount: with 500 suggested, entering 200 reports 300, while 0 or 500 shows no note.
  return (
    <DepositSheetShell
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      title={INSTALLMENT_SALE_LABELS.collectInstallment}
      primaryLabel="ثبت دریافت"
      onPrimary={request.submit}
      primaryDisabled={!isMoneyReady || !installment || amount <= 0 || method.id === 0 || branch.id <= 0}
      isSaving={request.isSaving}
    >
      {installment ? <Summary {...props} installment={installment} /> : null}
      <FieldLabel>مبلغ دریافتی</FieldLabel>
      <SheetMoneyInput
        value={amount}
        onChangeValue={setAmount}
        currencyCode={currencyCode}
        accessibilityLabel="مبلغ دریافتی"
      />
      {amount > 0 && amount < suggestedAmount ? (
        <SheetNote>{`${formatPrice(suggestedAmount - amount)} از این قسط باز می‌ماند.`}</SheetNote>
      ) : null}
      <MethodField label="روش دریافت" choice={method} noneText="روش پرداخت فعالی برای دریافت قسط نیست." />
      <BranchField choice={branch} />
      <FieldLabel>شمارهٔ پیگیری (اختیاری)</FieldLabel>
      <SheetTextInput
        value={reference}
        onChangeText={setReference}
        placeholder="مثلاً شمارهٔ پیگیری کارتخوان"
        accessibilityLabel="شمارهٔ پیگیری"
      />
    </DepositSheetShell>
  );
}

/**
 * Here the installment can't be null: the form renders the summary only once it has one.
 */
type SummaryProps = Pick<InstallmentCollectSheetProps, "customerName" | "suggestedAmount" | "formatPrice"> & {
  installment: InstallmentPlanItem;
};

function Summary({ installment, customerName, suggestedAmount, formatPrice }: SummaryProps) {
  const { colors } = useTheme();
  const { seq, dueDate, amount, remaining } = installment;
  // The fee isn't passed in but derived: a suggestion of 1,050 with 1,000 remaining gives 50.
  // Rounding the remainder first keeps fractions from posing as a fee: 1,000 suggested against
  // 999.6 remaining gives 0, where the plain difference of 0.4 would show a row.
  const lateFee = suggestedAmount - Math.round(remaining);
  return (
    <SummaryBox>
      <SummaryRow label="مشتری" value={customerName} />
      <SummaryRow label="قسط" value={`${faNumber(seq)} · ${formatJalali(dueDate)}`} />
      <SummaryRow label="مبلغ قسط" value={formatPrice(amount)} />
      <SummaryRow label="ماندهٔ قسط" value={formatPrice(remaining)} />
      {lateFee > 0 ? (
        <SummaryRow label="جریمهٔ دیرکرد" value={formatPrice(lateFee)} tone={colors.warningText} />
      ) : null}
    </SummaryBox>
  );
}
