/*
 * Loads a payment attempt by the id in the route, and its history, then the checkout that the
 * attempt belongs to. The checkout supplies the branch, without which no terminal service can be
 * obtained for the actions. Checking, cancelling, stopping and settling by hand share one `run`,
 * and with it one busy flag. Permissions and the attempt's state decide which actions appear and
 * which are replaced by a locked note.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import { usePermissions, useRouteAccess } from "@/core/access/permission-checks";
import { isSettledBankState } from "@/domain/terminals/attempt";
import {
  type TerminalAttemptHistory,
  type TerminalServerAttempt,
  type TerminalServerReceipt,
  terminalAttemptHistorySchema,
  terminalAttemptSchema,
  terminalCheckoutSchema,
} from "@/domain/terminals/records";
import { isolateLtr } from "@/domain/text/persian";
import { LockedNote } from "@/ui/locked-note";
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
import { ANEW, useTerminalAction, useTerminalQuery, useTerminalRequest } from "../kit/use-terminal-request";
import { getBankTerminalRuntimeAvailability } from "../runtime";
import { getMobileTerminalService, type MobileTerminalService } from "../service";
import { ReconciliationCard } from "./reconciliation-card";
import { usePendingReconciliation } from "./use-reconciliation";

/** Shows one card payment as stored by the service, with actions to check, cancel, settle or refund it. */
export function TerminalAttemptScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const router = useRouter();
  const { businessId } = useTerminalRequest();
  // Without a transport on this device, the terminal actions are disabled and the stored result is
  // not queried, but the facts and the history still load.
  const native = getBankTerminalRuntimeAvailability().transportAvailable;
  const { busy, error, run } = useTerminalAction();
  const { can, unknown } = usePermissions();
  const { canOpen } = useRouteAccess();

  const path = `/terminal-payment-attempts/${id}`;
  const attemptQuery = useTerminalQuery(path, terminalAttemptSchema, true, ANEW);
  const historyQuery = useTerminalQuery(`${path}/history`, terminalAttemptHistorySchema, true, ANEW);
  const attempt = attemptQuery.data;
  // This query must wait for the attempt: until `checkoutId` is known, the path would end in
  // "undefined".
  const { data: checkout } = useTerminalQuery(
    `/terminal-checkouts/${attempt?.checkoutId}`,
    terminalCheckoutSchema,
    attempt !== undefined,
  );
  // The card below receives this same query, while its loading error is shown at the top of the
  // screen with the others.
  const pendingQuery = usePendingReconciliation(businessId, id, native);

  // The branch check is inside the task given to `run`, so a missing branch rejects the task just
  // as a failing service call does. This is also what happens if a button is pressed before the
  // checkout has loaded.
  const withService = (work: (service: MobileTerminalService) => Promise<unknown>) =>
    run(async () => {
      if (businessId === null || !checkout) throw new Error(tm.branchRequired);
      await work(await getMobileTerminalService(businessId, checkout.branchId));
    });
  const isOff = busy || !native;
  // Permissions that are still unknown count as granted here, so that staff do not see a locked
  // note that disappears a moment later.
  const maySettle = unknown || can("payments.terminals.reconcile");
  // Unknown permissions replace only the `payments.refund` check. The route must be open to the
  // user in either case, because the button leads there.
  const mayRefund = canOpen("bank-terminals/refund") && (unknown || can("payments.refund"));
  // Needs a receipt without a payment transaction, in a checkout for a new sale. For example, an
  // attempt with a receipt in an `EXISTING_ORDER` checkout is not refundable here. While the
  // checkout is loading, the result is falsy, so neither the refund button nor its locked note
  // appears.
  const isRefundable =
    attempt?.receipt && checkout?.kind === "NEW_SALE" && !attempt.receipt.paymentTransactionId;

  // The reconciliation card must not be mounted before the history has loaded: its form takes the
  // first event's time as the initial payment time once, and ignores a later change of
  // `startedAt`. Cancelling is disabled for a settled bank state, whereas recovering and stopping
  // stay available.
  return (
    <TerminalPage>
      <TerminalFeedback
        loading={attemptQuery.isPending || busy}
        error={error ?? attemptQuery.error ?? pendingQuery.error}
      />
      {attempt ? (
        <>
          <AttemptFacts attempt={attempt} />
          {attempt.receipt ? <ReceiptFacts receipt={attempt.receipt} /> : null}
          <TerminalButton
            label={tm.recover}
            disabled={isOff}
            onPress={() => withService((service) => service.recover(id))}
          />
          <TerminalButton
            label={tm.cancel}
            disabled={isOff || isSettledBankState(attempt.bankState)}
            onPress={() => withService((service) => service.cancel(id))}
          />
          <TerminalButton
            label={tm.stop}
            disabled={isOff}
            onPress={() => withService((service) => service.stopForReconciliation(id))}
          />
          {mayRefund && isRefundable ? (
            <TerminalButton
              label={tm.refundExternal}
              onPress={() => router.push({ pathname: "/bank-terminals/refund", params: { attemptId: id } })}
            />
          ) : null}
          {isRefundable && !mayRefund && attempt.postingState === "PENDING" ? (
            <LockedNote text={tm.refundLocked} />
          ) : null}
          {maySettle || isSettledBankState(attempt.bankState) ? null : (
            <LockedNote text={tm.reconcileLocked} />
          )}
          {historyQuery.data && maySettle ? (
            <ReconciliationCard
              attempt={attempt}
              startedAt={historyQuery.data.events.at(0)?.createdAt}
              branchId={checkout?.branchId}
              native={native}
              pendingQuery={pendingQuery}
              busy={busy}
              run={run}
            />
          ) : null}
          {historyQuery.data ? <History events={historyQuery.data.events} /> : null}
        </>
      ) : null}
      <TerminalButton
        label={tm.retry}
        onPress={() => {
          attemptQuery.refetch();
          historyQuery.refetch();
        }}
      />
    </TerminalPage>
  );
}

/**
 * The title shows two independent states, the bank's and that of the posting. The amount is
 * printed in rials exactly as stored, without conversion, and a missing terminal id becomes a
 * dash.
 */
function AttemptFacts({ attempt }: { attempt: TerminalServerAttempt }) {
  const { bankState, postingState, revision, rialAmount, executorId } = attempt;
  return (
    <TerminalCard>
      <TerminalSection title={`${terminalStateLabel(bankState)} · ${terminalStateLabel(postingState)}`}>
        <TerminalInfoRow label={`${tm.bankId}:`} value={revision.terminalId ?? "—"} ltr />
        <TerminalInfoRow label={`${tm.amount}:`} value={`${rialAmount} IRR`} ltr />
        <TerminalInfoRow label={`${tm.executor}:`} value={executorId} ltr />
        {bankState === "UNKNOWN" ? <TerminalText>{tm.unknown}</TerminalText> : null}
      </TerminalSection>
    </TerminalCard>
  );
}

function ReceiptFacts({ receipt }: { receipt: TerminalServerReceipt }) {
  return (
    <TerminalCard>
      <TerminalSection title={tm.receipt}>
        <TerminalInfoRow label={`${tm.rrn}:`} value={receipt.rrn} ltr />
        <TerminalInfoRow label={`${tm.trace}:`} value={receipt.traceNo} ltr />
        <TerminalInfoRow label={`${tm.lastFour}:`} value={receipt.lastFour} ltr />
        <TerminalText>{receipt.happenedAt}</TerminalText>
        <TerminalText muted>{tm.immutable}</TerminalText>
      </TerminalSection>
    </TerminalCard>
  );
}

/**
 * Events keep the order in which the service returned them. The screen takes the first one as the
 * start of the payment, so sorting them differently before this point would change the form's
 * initial time.
 */
function History({ events }: Pick<TerminalAttemptHistory, "events">) {
  return (
    <TerminalCard>
      <TerminalSection title={tm.history}>
        {events.map(({ id, createdAt, type, source }) => (
          <TerminalEvent key={id} parts={[createdAt, type, source].map(isolateLtr)} />
        ))}
      </TerminalSection>
    </TerminalCard>
  );
}
