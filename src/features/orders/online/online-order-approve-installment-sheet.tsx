/*
 * Shows what an installment contract would contain for an order and sends the approval that issues
 * its invoice. The order points to its installment terms, whose required guarantees feed
 * `useGuarantees`; the guarantees, a possible credit override and an invoice id then go out in one
 * request through `useStepSubmit`. A failed attempt is passed to the override, which controls both
 * whether the button is enabled and whether the end of the sheet is revealed. `ContractSummary`
 * only reads the order and plays no part in the request.
 */
import { scaledText, toScaled } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { faNumber } from "@/domain/text/fa-number";
import { useAmountText } from "@/money/amount";
import { useTheme } from "@/ui/theme/use-theme";
import { useInstallmentTerms } from "../installments/api";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { useApproveOnlineInstallment } from "./api";
import { CreditOverrideField, useCreditOverride } from "./credit-override";
import { GuaranteeFields, useGuarantees } from "./guarantee-fields";
import { Note } from "./order-widgets";
import { useDocumentId } from "./use-document-id";
import { type StepSheet, useStepSubmit } from "./use-step-submit";

type ApproveSheetProps = StepSheet & { order: OnlineOrderDetail; canOverrideCredit: boolean };

/**
 * Lets the user approve a customer's request to pay in installments. The state needs no reset, because `TaskSheet`
 * mounts a new form each time the sheet opens.
 */
export function OnlineOrderApproveInstallmentSheet({
  order,
  canOverrideCredit,
  ...sheet
}: ApproveSheetProps) {
  const termsId = order.installment?.terms?.id;
  // The terms are requested only while the sheet is open. Until they arrive, the guarantees below
  // work with an empty list, which means "not known yet" and not "nothing required"; this is why
  // the button also waits for `terms.isLoading`. A failed read does not block the button: the
  // warning note then says that the server will name a required guarantee.
  const terms = useInstallmentTerms(sheet.isOpen ? termsId : null);
  const guarantees = useGuarantees(order, terms.data?.requiredGuarantees ?? []);
  const override = useCreditOverride(canOverrideCredit);
  // This sheet does not renew the id between attempts, since nothing the user enters here makes it
  // a different invoice.
  const invoice = useDocumentId();
  const { mutateAsync } = useApproveOnlineInstallment();
  const request = useStepSubmit({
    ...sheet,
    send: () =>
      mutateAsync({
        id: order.id,
        invoiceId: invoice.id,
        creditOverrideReason: override.value,
        guarantees: guarantees.value,
      }),
    doneText: "فروش اقساطی تأیید شد",
    failedText: "تأیید انجام نشد",
    onFailed: override.noteRefusal,
  });

  return (
    <DepositSheetShell
      {...sheet}
      title="تأیید خرید اقساطی"
      primaryLabel="تأیید و صدور فاکتور"
      onPrimary={request.submit}
      primaryDisabled={terms.isLoading || !guarantees.isComplete || !override.ready}
      isSaving={request.isSaving}
      error={request.error}
      revealsEnd={override.needed}
    >
      <ContractSummary order={order} />
      <Note>
        فاکتور اقساطی سفارش صادر و قرارداد فعال می‌شود؛ همهٔ پولی که سفارش نگه داشته پیش‌پرداخت قرارداد است.
      </Note>
      {terms.isLoading ? <Note>در حال خواندن طرح اقساط…</Note> : null}
      {terms.isError ? (
        <Note tone="warning">
          طرح اقساط خوانده نشد؛ اگر ضمانتی بخواهد، سرور هنگام تأیید آن را اعلام می‌کند.
        </Note>
      ) : null}
      <GuaranteeFields guarantees={guarantees} />
      <CreditOverrideField override={override} />
    </DepositSheetShell>
  );
}

function ContractSummary({ order }: { order: OnlineOrderDetail }) {
  const { colors } = useTheme();
  const amountText = useAmountText();
  const { installment } = order;
  const held = toScaled(order.advancesHeld);
  // Both amounts are scaled bigints, so the subtraction is exact. With a total of 1000 and 300
  // held, 700 is left for installments. With 1200 held the result is -200, which the row below
  // shows as 0, so that an overpaid order never displays a negative amount.
  const financed = toScaled(order.total) - held;
  return (
    <SummaryBox>
      <SummaryRow label="مبلغ سفارش" value={amountText(order.total, { currency: order.currency }).text} />
      <SummaryRow
        label="پیش‌پرداخت قرارداد"
        value={amountText(scaledText(held), { currency: order.currency }).text}
        tone={colors.moneyIn}
      />
      <SummaryRow
        label="مبلغ اقساطی"
        value={amountText(scaledText(financed > 0n ? financed : 0n), { currency: order.currency }).text}
      />
      {installment ? (
        <>
          <SummaryRow
            label="حداقل پیش‌پرداخت درخواستی"
            value={amountText(installment.downPayment, { currency: order.currency }).text}
          />
          <SummaryRow label="تعداد قسط" value={faNumber(installment.count)} />
          {installment.terms ? <SummaryRow label="طرح" value={installment.terms.name} /> : null}
        </>
      ) : null}
    </SummaryBox>
  );
}
