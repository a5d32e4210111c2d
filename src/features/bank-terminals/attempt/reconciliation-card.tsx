/*
 * Shows a form for a payment's result and sends it after a confirmation. The values and rules live
 * in `useReconciliation`; this component turns them into choices, text fields and a time field,
 * and passes changes back through `edit` and `chooseOutcome`. If the phone holds a result that is
 * still pending, the form shows that result read-only, and the button sends it again. The parent's
 * `run` carries out the sending, but a failure is kept here.
 */
import { type ComponentProps, useState } from "react";
import {
  type ReconciliationInput,
  reconciliationOutcomes,
  reconciliationSources,
} from "@/domain/terminals/reconciliation-proof";
import type { TerminalServerAttempt } from "@/domain/terminals/records";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { tm } from "../kit/messages";
import { terminalStateLabel } from "../kit/state-labels";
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
import { type PendingReconciliationQuery, useReconciliation } from "./use-reconciliation";

/**
 * The type parameter keeps the exact codes, so that a choice's value has the type of the form
 * field and not just `string`.
 */
const labelled = <Code extends string>(codes: readonly Code[]) =>
  codes.map((code) => ({ value: code, label: terminalStateLabel(code) }));
const SOURCES = labelled(reconciliationSources);
const OUTCOMES = labelled(reconciliationOutcomes);

type FieldSettings = Pick<
  ComponentProps<typeof TerminalField>,
  "label" | "keyboardType" | "maxLength" | "hint"
>;
/**
 * Fields appear in this order. The settings are spread over the defaults, so 4 or 32 replaces the
 * general `maxLength` of 500. A `hint` on `responseCode` would likewise hide the one from
 * `CODE_HINTS`. The minimum of 5 in the hint for `reason` must match the check in
 * `useReconciliation`.
 */
const FIELDS: [keyof ReconciliationInput, FieldSettings][] = [
  ["externalReference", { label: tm.reference, hint: tm.referenceHint }],
  ["reason", { label: tm.reason, hint: "دست‌کم ۵ حرف" }],
  ["terminalId", { label: tm.bankId, hint: tm.bankIdHint }],
  ["rrn", { label: tm.rrn, hint: tm.rrnHint }],
  ["traceNo", { label: tm.trace }],
  ["lastFour", { label: tm.lastFour, keyboardType: "number-pad", maxLength: 4 }],
  ["happenedAt", { label: tm.time }],
  ["responseCode", { label: tm.responseCode, maxLength: 32 }],
];

/**
 * Outcomes that are not listed get no hint. For `CANCELLED`, `chooseOutcome` fills in a code
 * itself if staff have not typed one.
 */
const CODE_HINTS: Record<string, string | undefined> = {
  SUCCEEDED: tm.approvedCode,
  DECLINED: tm.declineCode,
};

type ReconciliationCardProps = {
  attempt: TerminalServerAttempt;
  /**
   * If undefined, the form starts with the service's current time.
   */
  startedAt: string | undefined;
  /**
   * Undefined until the checkout has loaded. A result can be submitted without it, but `send` then
   * skips the sync that follows.
   */
  branchId: number | undefined;
  native: boolean;
  /**
   * Must have loaded successfully before anything can be sent, because only then is it known
   * whether an earlier result is pending.
   */
  pendingQuery: PendingReconciliationQuery;
  busy: boolean;
  run: (task: () => Promise<unknown>) => Promise<void>;
};

/** Lets staff settle a payment by hand, with the result that they got from the bank or the payment company. */
export function ReconciliationCard({
  attempt,
  startedAt,
  branchId,
  native,
  pendingQuery,
  busy,
  run,
}: ReconciliationCardProps) {
  const reconciliation = useReconciliation(attempt, branchId, pendingQuery, startedAt);
  const { shown, pending, missing, canSend, edit, chooseOutcome, fillFromReceipt, send } = reconciliation;
  // Staff are asked for the terminal id only if the attempt does not already tell it.
  const fields = FIELDS.filter(([name]) => name !== "terminalId" || reconciliation.asksTerminalId);
  const [isAsking, setIsAsking] = useState(false);
  // This error is shown next to the button, because the top of the screen, where others are shown, may be out of view.
  const [failure, setFailure] = useState<unknown>(null);
  // Locks the inputs but not the send button, since sending the same result again is the way out
  // of this state. `send` first copies the pending values into the form, so they are still there
  // to correct if the lock ends with a rejection.
  const isLocked = pending !== undefined;
  return (
    <TerminalCard>
      <TerminalSection title={tm.reconcile}>
        {native ? null : <TerminalText>{tm.nativeRequired}</TerminalText>}
        {pending ? (
          <TerminalText>
            {tm.pendingProof}
            {pending.externalReference}
            {pending.reason}
            {pending.happenedAt}
          </TerminalText>
        ) : null}
        {attempt.receipt ? (
          <TerminalButton label={tm.receipt} disabled={isLocked} onPress={fillFromReceipt} />
        ) : null}
        <TerminalChoices
          label="منبع نتیجه"
          options={SOURCES}
          value={shown.source}
          disabled={isLocked}
          onChange={(source) => edit({ source })}
        />
        <TerminalChoices
          label="نتیجه پرداخت"
          options={OUTCOMES}
          value={shown.outcome}
          disabled={isLocked}
          onChange={chooseOutcome}
        />
        {fields.map(([name, settings]) =>
          name === "happenedAt" ? (
            <TerminalTimeField
              key={name}
              value={shown[name]}
              onChange={(time) => edit({ [name]: time })}
              disabled={isLocked}
            />
          ) : (
            <TerminalField
              key={name}
              maxLength={500}
              hint={name === "responseCode" ? CODE_HINTS[shown.outcome] : undefined}
              {...settings}
              value={shown[name]}
              editable={!isLocked}
              onChangeText={(text) => edit({ [name]: text })}
            />
          ),
        )}
        {missing.length > 0 ? (
          <TerminalText muted>{`${missing.join(" و ")} را بنویسید.`}</TerminalText>
        ) : null}
        <TerminalFeedback error={failure} />
        <TerminalButton
          primary
          label={tm.reconcile}
          disabled={busy || !native || !canSend}
          onPress={() => setIsAsking(true)}
        />
      </TerminalSection>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        dismissible={false}
        title={tm.reconcile}
        description={[
          tm.reconcileEarly,
          tm.unknown,
          `${tm.reference}: ${shown.externalReference}`,
          shown.outcome,
        ].join("\n")}
        confirmLabel={tm.confirm}
        cancelLabel={tm.close}
        onConfirm={() =>
          run(async () => {
            // Removes the message of an earlier try, so that it does not stay visible while this
            // one runs or after it succeeds.
            setFailure(null);
            // Catching the error here means that the task given to `run` succeeds, so the error
            // appears beside the button and not also at the top of the screen.
            await send().catch(setFailure);
          })
        }
      />
    </TerminalCard>
  );
}
