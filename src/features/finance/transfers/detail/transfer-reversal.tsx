/*
 * Offers the reversal of a transfer and asks for a reason before sending it. The action button
 * opens the sheet, the sheet's confirmation submits the transfer's id with the reason, and
 * `useActionSheet` ties the sheet, the mutation and its error together.
 */
import { usePermissions } from "@/core/access/permission-checks";
import type { TreasuryTransfer } from "@/domain/accounting/document-records";
import { REVERSE_REASON_SUGGESTIONS } from "@/domain/accounting/document-status";
import { useReverseTransfer } from "../../documents/api";
import { useActionSheet } from "../../documents/detail/use-action-sheet";
import { showActionSuccess } from "../../kit/action-outcome";
import { DocumentActions } from "../../kit/document-actions";
import { ReasonConfirmSheet } from "../../kit/reason-confirm-sheet";

type TransferReversalProps = { transfer: TreasuryTransfer; title: string };

/** Lets the user reverse a posted transfer. */
export function TransferReversal({ transfer, title }: TransferReversalProps) {
  const { id, status, fromAccount, toAccount } = transfer;
  const { can, unknown } = usePermissions();
  const reversing = useActionSheet({
    mutation: useReverseTransfer(),
    what: "برگشت انتقال",
    destructive: true,
    // The success notice carries the message from the service's reply.
    onDone: ({ message }) => showActionSuccess("انتقال برگشت خورد", message),
  });
  // Handed over only for a transfer that is "POSTED" and a user who holds the permission, or whose
  // permissions are still `unknown`. Otherwise the list of actions is empty, while the sheet stays
  // mounted.
  const reverse = { key: "reverse", label: "برگشت انتقال", destructive: true, onPress: reversing.open };
  return (
    <>
      <DocumentActions
        secondary={status === "POSTED" && (unknown || can("treasury.reverse")) ? [reverse] : []}
      />
      <ReasonConfirmSheet
        {...reversing.sheet}
        title="برگشت انتقال"
        description={`${title} از «${fromAccount.name}» به «${toAccount.name}» برگشت می‌خورد و یک سند حسابداری معکوس ثبت می‌شود. این کار برگشت‌پذیر نیست.`}
        confirmLabel="برگشت بخورد"
        suggestions={REVERSE_REASON_SUGGESTIONS}
        error={reversing.error}
        onConfirm={(reason) => reversing.submit({ transferId: id, reason })}
      />
    </>
  );
}
