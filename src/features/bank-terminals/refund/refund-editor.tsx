/*
 * Shows the form for one refund proof, while `useRefundProof` holds its values, validity and
 * sending. The form has two modes: verifying picks one of the unclear refunds, and otherwise the
 * user enters an amount for a new one. A proof that is already stored locks every field, because
 * only the unchanged proof may be sent again. The main button merely opens a dialog, whose
 * confirmation calls `send`.
 */
import { useState } from "react";
import { formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { writtenProofTime } from "@/domain/terminals/proof-time";
import { BoxedMoneyField } from "@/money/boxed-money-field";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { tm } from "../kit/messages";
import { TerminalChoices } from "../kit/terminal-choices";
import { TerminalFeedback } from "../kit/terminal-feedback";
import {
  TerminalButton,
  TerminalCard,
  TerminalField,
  TerminalSection,
  TerminalText,
} from "../kit/terminal-parts";
import { TerminalTimeField } from "../kit/terminal-time-field";
import { type RefundProofSource, unclearRefunds, useRefundProof } from "./use-refund-proof";

/**
 * There is no UNKNOWN here, because verifying has to settle a refund that was reported as unknown.
 */
const VERIFY_OUTCOMES = [
  { value: "CONFIRMED", label: tm.confirmed },
  { value: "NOT_EXECUTED", label: tm.notExecuted },
];
/**
 * UNKNOWN is a valid first report: the refund then appears among the `unclearRefunds` and can be
 * settled in the other mode.
 */
const EVIDENCE_OUTCOMES = [
  { value: "CONFIRMED", label: tm.confirmed },
  { value: "UNKNOWN", label: tm.refundUnknown },
];

/** Form to report a refund that was made outside the app, or to clarify one whose outcome was unknown. */
export function RefundEditor(source: RefundProofSource) {
  const { form, edit, isVerifying, isStored, isValid, busy, error, send } = useRefundProof(source);
  // `send` runs from the dialog alone, so the user sees the reference and the time once more
  // before anything is sent.
  const [isAsking, setIsAsking] = useState(false);
  // A `branchId` of 0 means that the checkout is not loaded yet, and it keeps the send button
  // disabled.
  const { resolution, branchId } = source;
  // A stored proof keeps the form visible even for a resolved refund. Its reply may have been
  // lost, and the user must still be able to repeat it.
  if (!isStored && resolution.state === "RESOLVED") return null;

  // Also serves as the button's label, until a stored proof turns the button into a retry.
  const title = isVerifying ? tm.refundVerify : tm.refundExternal;
  return (
    <TerminalCard>
      <TerminalSection title={title}>
        {isStored ? <TerminalText>{tm.pendingProof}</TerminalText> : null}
        {isVerifying ? (
          <TerminalChoices
            label="کدام بازگشت وجه؟"
            options={unclearRefunds(resolution).map(({ eventId, reference, amountRial }) => ({
              value: eventId,
              label: `${reference} · ${amountRial} IRR`,
            }))}
            value={form.unknownEventId}
            disabled={isStored}
            onChange={(unknownEventId) => edit({ unknownEventId })}
          />
        ) : (
          <BoxedMoneyField
            accessibilityLabel={tm.amount}
            placeholder={tm.amount}
            currencyCode="IRR"
            fixedCurrency
            value={form.amount}
            editable={!isStored}
            onChangeValue={(amount) => edit({ amount })}
          />
        )}
        <TerminalChoices
          label="نتیجه بازگشت وجه"
          options={isVerifying ? VERIFY_OUTCOMES : EVIDENCE_OUTCOMES}
          value={form.outcome}
          disabled={isStored}
          onChange={(outcome) => edit({ outcome })}
        />
        <TerminalField
          label={tm.reference}
          value={form.reference}
          editable={!isStored}
          onChangeText={(reference) => edit({ reference })}
        />
        <TerminalTimeField
          value={form.happenedAt}
          onChange={(happenedAt) => edit({ happenedAt })}
          disabled={isStored}
        />
        {isValid ? null : <TerminalText muted>{tm.refundInvalid}</TerminalText>}
        <TerminalFeedback loading={busy} error={error} />
        <TerminalButton
          primary
          label={isStored ? tm.retry : title}
          disabled={busy || !isValid || branchId === 0}
          onPress={() => setIsAsking(true)}
        />
      </TerminalSection>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        dismissible={false}
        title={title}
        description={[
          tm.refundWarning,
          form.reference,
          formatJalaliDateTime(writtenProofTime(form.happenedAt)),
        ].join("\n")}
        confirmLabel={tm.confirm}
        cancelLabel={tm.close}
        onConfirm={send}
      />
    </TerminalCard>
  );
}
