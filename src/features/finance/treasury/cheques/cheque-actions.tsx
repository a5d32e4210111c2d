/*
 * Offers the status moves and the due date extension that a cheque currently allows. The cheque's
 * `actions` become moves, which are split into one primary button and the secondary ones. Pressing
 * a move stores it in `move` for the move sheet, whose submit runs the transition; success clears
 * `move`, and a failure clears it only if `showActionError` says so. The extension has its own
 * open flag and handles its own request in `ChequeExtension`.
 */
import { useMemo, useState } from "react";
import type { ChequeRecord } from "@/domain/accounting/records";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic, withImpact } from "@/ui/haptic";
import { showActionError, showActionSuccess } from "../../kit/action-outcome";
import { type DocumentAction, DocumentActions } from "../../kit/document-actions";
import { type ChequeMoveInput, useChequeTransition } from "./api";
import { ChequeExtension } from "./cheque-extension";
import { chequeIdentityLine } from "./cheque-identity";
import { latestChequeEventDate } from "./cheque-move-form";
import { ChequeMoveSheet } from "./cheque-move-sheet";
import { type ChequeMove, chequeMovesFromActions, splitChequeMoves } from "./cheque-moves";

/** The buttons for what the service currently allows: moves to another status, and a later due date. */
export function ChequeActions({ cheque }: { cheque: ChequeRecord }) {
  const transition = useChequeTransition();
  // Holds the chosen move, or null. The move sheet gets no separate open flag, so clearing this is
  // how it is dismissed.
  const [move, setMove] = useState<ChequeMove | null>(null);
  const [isExtending, setIsExtending] = useState(false);
  // A cheque without `actions` is treated as one that allows no moves. The split is computed again
  // only when the cheque object changes, such as after a refetch.
  const { primary, secondary } = useMemo(
    () => splitChequeMoves(chequeMovesFromActions(cheque, cheque.actions ?? [])),
    [cheque],
  );

  const choose = (chosen: ChequeMove) => {
    if (chosen.destructive) haptic.destructiveArm();
    else haptic.impact();
    // Removes the error of an earlier move, which the sheet would otherwise show under the newly
    // chosen one.
    transition.reset();
    setMove(chosen);
  };
  const { submit, isSubmitting } = useSubmitOnce(async (input: ChequeMoveInput) => {
    try {
      // Takes the status label from the returned cheque, because the `cheque` prop still holds the
      // old status at this point.
      const { cheque: moved, duplicate } = await transition.mutateAsync(input);
      setMove(null);
      showActionSuccess(
        duplicate ? "این تغییر قبلاً ثبت شده بود" : "وضعیت چک تغییر کرد",
        `وضعیت فعلی: ${moved.statusLabel}`,
      );
    } catch (error) {
      if (showActionError(error, { what: "تغییر وضعیت چک", inline: true })) setMove(null);
    }
  });

  const buttonOf = (one: ChequeMove): DocumentAction => ({
    key: one.toStatus,
    label: one.label,
    hint: one.help,
    destructive: one.destructive,
    onPress: () => choose(one),
  });
  const { dueDateExtension: extension } = cheque;
  // An empty label from the service falls back to the default text too, not only a missing one.
  const extend: DocumentAction = {
    key: "extend",
    label: extension?.label || "تمدید سررسید",
    hint: extension?.help,
    onPress: withImpact(() => setIsExtending(true)),
  };
  // Destructive moves go last, after the extension. With secondary moves A, B (destructive) and C
  // and an allowed extension, the order is A, C, extension, B.
  return (
    <>
      <DocumentActions
        primary={primary && buttonOf(primary)}
        secondary={[
          ...secondary.filter((one) => !one.destructive).map(buttonOf),
          ...(extension?.allowed ? [extend] : []),
          ...secondary.filter((one) => one.destructive).map(buttonOf),
        ]}
      />
      <ChequeMoveSheet
        chequeId={cheque.id}
        chequeTitle={`${chequeIdentityLine(cheque)} · ${cheque.party.displayName}`}
        dueDate={cheque.dueDate}
        hasOrigin={Boolean(cheque.origin)}
        earliestDate={latestChequeEventDate(cheque.events ?? [])}
        move={move}
        onClose={() => setMove(null)}
        onSubmit={submit}
        submitting={isSubmitting}
        error={transition.error}
      />
      <ChequeExtension cheque={cheque} isOpen={isExtending} onClose={() => setIsExtending(false)} />
    </>
  );
}
