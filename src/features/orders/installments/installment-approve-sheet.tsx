/*
 * Confirms an installment request: it shows the figures of the deal, collects the guarantees that
 * the terms require, and sends the approval. The terms are loaded while the sheet is open, and
 * their list of guarantee types decides which fields appear. The form holds the entries by type
 * and turns them into request input when the user submits. If the server refuses because of the
 * credit limit, the sheet stays usable and asks for a reason, which the next attempt sends along.
 */
import { useState } from "react";
import { codeOf } from "@/core/http/reply";
import { INSTALLMENT_SALE_ERRORS, INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import {
  type GuaranteeEntries,
  guaranteeDraftProblem,
  guaranteeInputs,
  guaranteeTypeLabel,
} from "@/domain/orders/installment-guarantees";
import { faNumber } from "@/domain/text/fa-number";
import { useOpening } from "@/ui/sheet/use-opening";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetTextInput } from "../money-sheet/fields";
import { SheetNote } from "../money-sheet/sheet-note";
import { SummaryBox } from "../money-sheet/summary-box";
import { SummaryRow } from "../money-sheet/summary-row";
import { useApproveInstallment, useInstallmentTerms } from "./api";
import { GuaranteeEntryField, isFilled } from "./guarantee-entry-field";

type InstallmentApproveSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  orderId: number;
  /**
   * Passed to the terms query while the sheet is open. Without loaded terms, the summary has no
   * terms row and no guarantee fields appear.
   */
  termsId: number | string | null;
  /** The buyer. */
  customerId: number | null;
  customerName: string;
  total: number;
  downPayment: number;
  installmentCount: number | null;
  formatPrice: (amount: number) => string;
};

/**
 * Compared with the trimmed reason, so padding does not help: " ab " counts as 2 and keeps the
 * button disabled, while "abc" passes.
 */
const MIN_REASON_LENGTH = 3;
const APPROVAL_FAILED = "تأیید فروش اقساطی ناموفق بود";

/** Approves a request for installments: the sale becomes final, and the contract begins. */
export function InstallmentApproveSheet(props: InstallmentApproveSheetProps) {
  // The value of `opening` is both gate and key. A falsy value renders nothing, and a changed
  // value mounts a new form, so that guarantees, reason and the over-limit state of an earlier
  // opening don't leak into the next one.
  const opening = useOpening(props.isOpen);
  return opening ? <ApproveForm key={opening} {...props} /> : null;
}

/**
 * `deal` keeps everything not named here, including `termsId`, and is later spread into the
 * summary.
 */
function ApproveForm({ isOpen, onOpenChange, orderId, customerId, ...deal }: InstallmentApproveSheetProps) {
  // A closed sheet passes null in place of the id, so the query follows `isOpen`.
  const { data: terms } = useInstallmentTerms(isOpen ? deal.termsId : null);
  const { mutateAsync: approve } = useApproveInstallment();
  // Keyed by guarantee type. A type has no key until its field is edited, which is why readers
  // must accept undefined.
  const [entries, setEntries] = useState<GuaranteeEntries>({});
  // Turned on by a credit limit refusal and not turned off again while this form is mounted, so
  // the reason field stays for further retries.
  const [isOverLimit, setIsOverLimit] = useState(false);
  const [reason, setReason] = useState("");
  const types = terms?.requiredGuarantees ?? [];
  // Trimmed once, so that the text whose length is checked is exactly the text that is sent.
  const written = reason.trim();
  // Empty entries are valid, because the guarantee may already have been taken at the sale.
  const hasProblem = types.some(
    (type) => isFilled(entries[type]) && guaranteeDraftProblem(type, entries[type], customerId),
  );
  const request = useSheetSubmit({
    isOpen,
    onOpenChange,
    // Reads the state at the time of sending. The override reason is left undefined until the
    // limit has been hit, so a first attempt never claims an override.
    send: () =>
      approve({
        orderId,
        guarantees: guaranteeInputs(types, entries, customerId),
        creditOverrideReason: isOverLimit ? written : undefined,
      }),
    failedText: APPROVAL_FAILED,
    // While the sheet is open, the failure appears as a note inside it, through `request.error`.
    // The toast covers just the case where that note has nowhere to appear.
    onFailed: (failure, sheet) => {
      if (!sheet.isStillOpen()) {
        // The mutation shows no error itself, and the user has closed the sheet that would show it.
        const text2 = failure instanceof Error ? failure.message : APPROVAL_FAILED;
        Toast.show({ type: "error", text1: "خطا", text2 });
      }
      // This is what makes the second attempt possible: the refusal reveals the reason field and
      // disables the button until 3 characters are written, and the next press then sends the
      // reason with the same guarantees.
      if (codeOf(failure) === INSTALLMENT_SALE_ERRORS.CREDIT_LIMIT) setIsOverLimit(true);
    },
  });
  return (
    <DepositSheetShell
      isOpen={isOpen}
      onOpenChange={onOpenChange}
      title={INSTALLMENT_SALE_LABELS.approve}
      primaryLabel="تأیید قرارداد"
      onPrimary={request.submit}
      primaryDisabled={hasProblem || (isOverLimit && written.length < MIN_REASON_LENGTH)}
      isSaving={request.isSaving}
      revealsEnd={request.error !== null}
    >
      <Deal {...deal} termsName={terms?.name} />
      <SheetNote>
        با تأیید، فروش قطعی می‌شود و قرارداد اقساطی ساخته و فعال می‌شود؛ پیش‌پرداخت از بیعانه به فروش منتقل
        می‌شود.
      </SheetNote>
      {types.length > 0 ? (
        <>
          <FieldLabel>{INSTALLMENT_SALE_LABELS.guarantees}</FieldLabel>
          <SheetNote>
            {`این طرح ضمانت می‌خواهد: ${types.map(guaranteeTypeLabel).join("، ")}. اگر هنگام فروش گرفته شده، خالی بگذارید.`}
          </SheetNote>
          {types.map((type) => (
            <GuaranteeEntryField
              key={type}
              type={type}
              entry={entries[type] ?? {}}
              buyerCustomerId={customerId}
              disabled={request.isSaving}
              onChange={(entry) => setEntries((last) => ({ ...last, [type]: entry }))}
            />
          ))}
        </>
      ) : null}
      {isOverLimit ? (
        <>
          <FieldLabel>علت عبور از سقف اعتبار *</FieldLabel>
          <SheetTextInput
            value={reason}
            onChangeText={setReason}
            placeholder="مثلاً خوش‌حساب و مشتری قدیمی"
            accessibilityLabel="علت عبور از سقف اعتبار"
          />
        </>
      ) : null}
      {request.error ? <SheetNote tone="warning">{request.error}</SheetNote> : null}
    </DepositSheetShell>
  );
}

/**
 * `termsName` is optional because it comes from the terms query, which may not have answered when
 * the sheet first renders.
 */
type DealProps = Pick<
  InstallmentApproveSheetProps,
  "customerName" | "total" | "downPayment" | "installmentCount" | "formatPrice"
> & { termsName?: string };

/**
 * The financed amount is the total less the down payment, floored at zero: 10,000 with 3,000 down
 * shows 7,000, and 10,000 with 12,000 down shows 0 instead of a negative price. The row for the
 * number of installments is dropped when the count is null or 0.
 */
function Deal({ customerName, termsName, installmentCount, total, downPayment, formatPrice }: DealProps) {
  const { colors } = useTheme();
  return (
    <SummaryBox>
      <SummaryRow label="مشتری" value={customerName} />
      {termsName ? <SummaryRow label={INSTALLMENT_SALE_LABELS.terms} value={termsName} /> : null}
      {installmentCount ? (
        <SummaryRow label={INSTALLMENT_SALE_LABELS.installmentCount} value={faNumber(installmentCount)} />
      ) : null}
      <SummaryRow label="مبلغ سفارش" value={formatPrice(total)} />
      <SummaryRow
        label={INSTALLMENT_SALE_LABELS.downPayment}
        value={formatPrice(downPayment)}
        tone={colors.moneyIn}
      />
      <SummaryRow label="مبلغ اقساطی" value={formatPrice(Math.max(0, total - downPayment))} />
    </SummaryBox>
  );
}
