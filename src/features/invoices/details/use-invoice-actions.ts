/*
 * Builds the handlers behind an invoice's action sheet and tracks which action is running.
 * Issuing, converting and duplicating start their request at once, whereas cancelling and deleting
 * are first held as a question and run when confirm is called. Every request goes through one
 * submit function, which calls onDone after success. Handlers that the user's permissions do not
 * allow are left out of the result, and the sheet hides their rows.
 */
import { useNavigation, useRouter } from "expo-router";
import { useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { haptic } from "@/ui/haptic";
import { usePendingConfirmation } from "@/ui/use-pending-confirmation";
import { useSafeBack } from "@/ui/use-safe-back";
import {
  useCancelInvoice,
  useConvertProforma,
  useDeleteInvoice,
  useDuplicateInvoice,
  useIssueInvoice,
} from "../api";
import type { InvoiceAction } from "./invoice-actions-sheet";

/** The actions that the user has to confirm. */
export type InvoiceQuestion = "cancel" | "delete";

/** The actions of an invoice's details screen. `onDone` has to close the sheet from which the action was started. */
export function useInvoiceActions(invoice: InvoiceRecord, onDone: () => void) {
  const { id, status } = invoice;
  const router = useRouter();
  const navigation = useNavigation();
  const leave = useSafeBack("/(tabs)/manage");
  const { can, unknown } = usePermissions();
  // While the permissions are unknown, both count as granted, so the actions are offered.
  const mayWrite = unknown || can("orders.create");
  const mayCancel = unknown || can("orders.cancel");
  const issue = useIssueInvoice();
  const convert = useConvertProforma();
  const duplicate = useDuplicateInvoice();
  const cancel = useCancelInvoice();
  const remove = useDeleteInvoice();
  const [pendingAction, setPendingAction] = useState<InvoiceAction | null>(null);
  const held = usePendingConfirmation<InvoiceQuestion>();

  const { submit } = useScreenSubmit(
    async (action: InvoiceAction, work: () => Promise<unknown>, done: () => void) => {
      // The finally block clears this after a failure as well, or the row would go on loading. A
      // failed request skips the haptic and done, so the sheet stays open for another try.
      setPendingAction(action);
      try {
        await work();
        haptic.success();
        done();
      } finally {
        setPendingAction(null);
      }
    },
  );
  const action = (name: InvoiceAction, work: () => Promise<unknown>) => () => {
    // The mutation has already shown the error.
    submit(name, work, onDone).catch(() => {});
  };
  const openInvoice = async (made: ReturnType<typeof duplicate.mutateAsync>) => {
    const { payload } = await made;
    // A request may finish after the user has moved on, and the new invoice must not then open
    // over another screen. Nothing opens either if the returned id is the current one.
    if (payload.id !== id && navigation.isFocused()) router.push(`/invoice/${payload.id}`);
  };
  const confirmed: Record<InvoiceQuestion, () => void> = {
    cancel: action("cancel", () => cancel.mutateAsync(id)),
    delete: action("delete", async () => {
      await remove.mutateAsync(id);
      // Leaves before onDone runs, and not at all if another screen has the focus.
      if (navigation.isFocused()) leave();
    }),
  };

  // Duplicating is offered in every status, so mayWrite alone fills the sheet; mayCancel alone
  // gives a row just for an issued invoice. The question falls back to "cancel" so that the dialog
  // can look up its texts when nothing is held.
  return {
    canShare: mayWrite,
    hasAny: mayWrite || (mayCancel && status === "ISSUED"),
    pendingAction,
    asked: {
      question: held.value ?? "cancel",
      isAsked: held.isAsked,
      release: held.release,
      confirm: (question: InvoiceQuestion) => confirmed[question](),
    },
    handlers: {
      ...(mayWrite && {
        onIssue: action("issue", () => issue.mutateAsync({ id, seen: invoice })),
        // Sends no request, so it has to close the sheet itself.
        onEdit: () => {
          onDone();
          router.push(`/invoice/${id}/edit`);
        },
        onConvert: action("convert", () => openInvoice(convert.mutateAsync(invoice))),
        onDuplicate: action("duplicate", () => openInvoice(duplicate.mutateAsync(invoice))),
        onDelete: () => held.hold("delete"),
      }),
      ...(mayCancel && { onCancel: () => held.hold("cancel") }),
    },
  };
}
