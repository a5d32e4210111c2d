/*
 * Loads a card payment step by step and offers the refund action that fits its state. The attempt
 * leads to the checkout and the receipt, the receipt to the refund resolution, and the resolution
 * to a proof that may be stored on the phone. Without a resolution, a refundable payment gets a
 * button that prepares one; with it, `RefundEditor` takes over. Without the native transport or
 * the permission, the screen still shows the state and the history but offers no refund action.
 */
import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams, useRouter } from "expo-router";
import { useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import {
  type TerminalCheckout,
  type TerminalRefundResolution,
  type TerminalServerAttempt,
  terminalAttemptSchema,
  terminalCheckoutSchema,
  terminalRefundResolutionSchema,
} from "@/domain/terminals/records";
import { isolateLtr } from "@/domain/text/persian";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { LockedNote } from "@/ui/locked-note";
import { getTerminalServiceAt, pendingMobileTerminalRefund } from "../context";
import { tm } from "../kit/messages";
import { terminalStateLabel } from "../kit/state-labels";
import { TerminalFeedback } from "../kit/terminal-feedback";
import { TerminalPage } from "../kit/terminal-page";
import {
  TerminalButton,
  TerminalCard,
  TerminalEvent,
  TerminalInfoRow,
  TerminalSection,
  TerminalText,
} from "../kit/terminal-parts";
import { useTerminalAction, useTerminalQuery, useTerminalRequest } from "../kit/use-terminal-request";
import { getBankTerminalRuntimeAvailability } from "../runtime";
import { RefundEditor } from "./refund-editor";

/**
 * Null is a valid answer for a receipt without a resolution. It has to differ from data that is
 * still loading, since the prepare button stays disabled until the answer is there.
 */
const resolutionOrNone = terminalRefundResolutionSchema.nullable();

/** The refund of a card payment whose sale has not become an order. */
export function TerminalRefundScreen() {
  const { attemptId } = useLocalSearchParams<{ attemptId: string }>();
  const router = useRouter();
  const { businessId } = useTerminalRequest();
  const native = getBankTerminalRuntimeAvailability().transportAvailable;
  const { busy, error, run } = useTerminalAction();
  const { can, unknown } = usePermissions();
  // While the permissions are unknown, the refund actions are shown as if allowed, and the locked
  // note stays hidden.
  const mayRefund = can("payments.refund") || unknown;
  const [isAsking, setIsAsking] = useState(false);

  const attemptQuery = useTerminalQuery(`/terminal-payment-attempts/${attemptId}`, terminalAttemptSchema);
  const attempt = attemptQuery.data;
  const receipt = attempt?.receipt;
  // Until the attempt has loaded, this path contains the word "undefined"; the third argument is
  // false for that time. The resolution query below does the same with the receipt.
  const checkoutQuery = useTerminalQuery(
    `/terminal-checkouts/${attempt?.checkoutId}`,
    terminalCheckoutSchema,
    attempt !== undefined,
  );
  const checkout = checkoutQuery.data;
  const resolutionQuery = useTerminalQuery(
    `/terminal-bank-receipts/${receipt?.id}/refund-resolution`,
    resolutionOrNone,
    Boolean(receipt),
  );
  const resolution = resolutionQuery.data;
  // The editor is rendered only after this query succeeds. Shown earlier, it would start without
  // the stored proof and let the user fill in a different one.
  const pendingQuery = useQuery({
    queryKey: ["bank-terminals", businessId, "pending-refund", resolution?.id],
    // The empty strings satisfy the types: `enabled` is false as long as either id is missing.
    queryFn: () => pendingMobileTerminalRefund(businessId ?? "", resolution?.id ?? ""),
    retry: false,
    enabled: native && businessId !== null && Boolean(resolution),
  });

  const prepare = () =>
    run(async () => {
      // The service is opened for the branch of the checkout, so nothing can be prepared before
      // the checkout has loaded.
      if (businessId === null || !checkout) throw new Error(tm.branchRequired);
      const service = await getTerminalServiceAt(businessId, checkout.branchId);
      await service.prepareRefund(attemptId);
    });
  // `refetch` also runs queries that are disabled, so each dependent query is repeated only if the
  // record its path or key is built from exists.
  const reload = () => {
    attemptQuery.refetch();
    if (attempt) checkoutQuery.refetch();
    if (receipt) resolutionQuery.refetch();
    if (native && resolution) pendingQuery.refetch();
  };

  // The editor's `key` is the resolution's id, so a different resolution starts with a fresh form
  // instead of keeping the values typed for the previous one.
  return (
    <TerminalPage>
      <TerminalFeedback
        loading={attemptQuery.isPending || busy}
        error={
          error ?? attemptQuery.error ?? checkoutQuery.error ?? resolutionQuery.error ?? pendingQuery.error
        }
      />
      {native ? null : <TerminalText>{tm.nativeRequired}</TerminalText>}
      {receipt ? (
        <TerminalCard>
          <TerminalInfoRow label={`${tm.rrn}:`} value={receipt.rrn} ltr />
          <TerminalInfoRow label={`${tm.amount}:`} value={`${attempt.rialAmount} IRR`} ltr />
          <TerminalText muted>{tm.immutable}</TerminalText>
        </TerminalCard>
      ) : null}
      {mayRefund ? null : <LockedNote text="دسترسی بازگرداندن وجه ندارید؛ فقط وضعیت نمایش داده می‌شود." />}
      {mayRefund && !resolution && isRefundable(attempt, checkout) ? (
        <TerminalButton
          primary
          label={tm.refundPrepare}
          disabled={!native || busy || resolutionQuery.isPending}
          onPress={() => setIsAsking(true)}
        />
      ) : null}
      {resolution ? <ResolutionState resolution={resolution} /> : null}
      {resolution && mayRefund && native && pendingQuery.isSuccess ? (
        <RefundEditor
          key={resolution.id}
          businessId={businessId ?? ""}
          branchId={checkout?.branchId ?? 0}
          resolution={resolution}
          pending={pendingQuery.data}
          attemptId={attemptId}
        />
      ) : null}
      {resolution ? <RefundHistory events={resolution.events} /> : null}
      <TerminalButton label={tm.retry} onPress={reload} />
      <TerminalButton label={tm.pending} onPress={() => router.push("/bank-terminals/pending")} />
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        dismissible={false}
        title={tm.refundPrepare}
        description={tm.refundWarning}
        confirmLabel={tm.confirm}
        cancelLabel={tm.close}
        onConfirm={prepare}
      />
    </TerminalPage>
  );
}

/** Whether the bank approved the payment and its sale is still open, without an order. */
const isRefundable = (attempt: TerminalServerAttempt | undefined, checkout: TerminalCheckout | undefined) =>
  checkout?.kind === "NEW_SALE" &&
  !checkout.resultingOrderId &&
  (checkout.state === "OPEN" || checkout.state === "REFUNDING") &&
  attempt?.bankState === "SUCCEEDED" &&
  !attempt.receipt?.paymentTransactionId;

/**
 * The warning is shown in every state. UNKNOWN adds a line of its own, because the amount still
 * outstanding does not reveal that a refund is unclear.
 */
function ResolutionState({ resolution }: { resolution: TerminalRefundResolution }) {
  const { state, outstandingRial } = resolution;
  return (
    <TerminalCard>
      <TerminalSection title={terminalStateLabel(state)}>
        <TerminalInfoRow label={`${tm.remaining}:`} value={`${outstandingRial} IRR`} ltr />
        <TerminalText muted>{tm.refundWarning}</TerminalText>
        {state === "UNKNOWN" ? <TerminalText>{tm.refundUnknown}</TerminalText> : null}
      </TerminalSection>
    </TerminalCard>
  );
}

/**
 * Amounts and times are isolated as left-to-right text, so that they keep their order beside
 * Persian words. For example, "1000 IRR" would otherwise be open to reordering within the line.
 */
function RefundHistory({ events }: Pick<TerminalRefundResolution, "events">) {
  return (
    <TerminalCard>
      <TerminalSection title={tm.history}>
        {events.map(({ eventId, outcome, amountRial, reference, happenedAt }) => (
          <TerminalEvent
            key={eventId}
            parts={[
              terminalStateLabel(outcome),
              isolateLtr(`${amountRial} IRR`),
              reference,
              isolateLtr(happenedAt),
            ]}
          />
        ))}
      </TerminalSection>
    </TerminalCard>
  );
}
