/*
 * Reads the open payments stored on this phone and offers to check or cancel each one that belongs
 * to the given checkout. Both the query and the buttons go through the terminal service for the
 * workflow's business and branch. Loading and errors of the query and of the actions share one
 * feedback line, where a query error takes precedence.
 */
import { useQuery } from "@tanstack/react-query";
import { View } from "react-native";
import { formatNumericDraft } from "@/domain/text/numeric-input";
import { tm } from "../kit/messages";
import { terminalStateLabel } from "../kit/state-labels";
import { TerminalFeedback } from "../kit/terminal-feedback";
import { TerminalButton, TerminalText } from "../kit/terminal-parts";
import { useTerminalAction } from "../kit/use-terminal-request";
import { getMobileTerminalService } from "../service";
import type { TerminalCheckoutWorkflow } from "../service-context";

type LocalAttemptRecoveryProps = {
  workflow: TerminalCheckoutWorkflow;
  /** The service's attempts that the screen already lists in their own section. They are left out here. */
  serverAttemptIds: readonly string[];
};

/**
 * Lists a checkout's open payments from this phone's journal, except those that the screen already lists, with buttons
 * to check or cancel them.
 */
export function LocalAttemptRecovery({ workflow, serverAttemptIds }: LocalAttemptRecoveryProps) {
  const { id, businessId, request, checkout } = workflow;
  // One `busy` flag serves all rows, so a running action disables every button and two actions
  // cannot be started side by side from here.
  const { busy, error, run } = useTerminalAction();
  const service = () => getMobileTerminalService(businessId, request.branchId);
  // The workflow id is part of the key, so each card has its own cache entry, although
  // `pendingAttempts` is called without a checkout.
  const query = useQuery({
    queryKey: ["bank-terminals", businessId, "local-attempts", id],
    queryFn: async () => (await service()).pendingAttempts(),
    retry: false,
  });
  // If the workflow has no checkout yet, `checkout?.id` is undefined and an attempt that carries a
  // checkout id is left out.
  const attempts = (query.data ?? []).filter(
    ({ intent }) => intent.checkoutId === checkout?.id && !serverAttemptIds.includes(intent.attemptId),
  );
  return (
    <>
      <TerminalFeedback loading={query.isPending || busy} error={query.error ?? error} />
      {query.isSuccess && attempts.length === 0 ? <TerminalText muted>{tm.empty}</TerminalText> : null}
      {attempts.map(({ bankState, intent: { attemptId, amountRial } }) => (
        <View key={attemptId} className="gap-2 border-separator border-t pt-3">
          <TerminalText>
            {`${terminalStateLabel(bankState)} · ${formatNumericDraft(String(amountRial))} ریال`}
          </TerminalText>
          <TerminalText>{attemptId}</TerminalText>
          <TerminalText muted>{tm.unknown}</TerminalText>
          <TerminalButton
            label={tm.recover}
            disabled={busy}
            onPress={() => run(async () => (await service()).recover(attemptId))}
          />
          <TerminalButton
            label={tm.cancel}
            disabled={busy}
            onPress={() => run(async () => (await service()).cancel(attemptId))}
          />
        </View>
      ))}
    </>
  );
}
