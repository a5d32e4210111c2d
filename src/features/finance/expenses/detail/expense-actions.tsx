/*
 * Offers the actions that an expense allows in its present status and runs each through a
 * confirmation sheet. Each action has one `useActionSheet`: its `open` goes to a button, its
 * `sheet` and `error` feed the matching sheet, and its `submit` is called from that sheet's
 * confirm handler. Status and permissions decide which buttons are offered, while all three sheets
 * are rendered regardless.
 */
import { usePermissions } from "@/core/access/permission-checks";
import type { ExpenseDocument } from "@/domain/accounting/document-records";
import { REVERSE_REASON_SUGGESTIONS } from "@/domain/accounting/document-status";
import { usePayExpense, usePostExpense, useReverseExpense } from "../../documents/api";
import { showPostOutcome } from "../../documents/detail/show-post-outcome";
import { useActionSheet } from "../../documents/detail/use-action-sheet";
import { canPayExpense } from "../../documents/expense-payment";
import { showActionSuccess, showPendingApproval } from "../../kit/action-outcome";
import { ConfirmSheet } from "../../kit/confirm-sheet";
import { DocumentActions } from "../../kit/document-actions";
import { ReasonConfirmSheet } from "../../kit/reason-confirm-sheet";
import { PayExpenseSheet } from "./pay-expense-sheet";

type ExpenseActionsProps = { expense: ExpenseDocument; title: string };

/** A draft can be posted. A posted expense can be reversed and, while part of it is still owed, paid. */
export function ExpenseActions({ expense, title }: ExpenseActionsProps) {
  const { id, status } = expense;
  const { can, unknown } = usePermissions();
  // Unknown permissions count as granted, so a button is not hidden just because the permissions
  // cannot be told yet. Recording and paying are separate rights: someone with only
  // `treasury.record` may be offered the payment, but not posting or reversal.
  const mayRecord = unknown || can("expenses.record");
  const mayPay = unknown || can("treasury.record");

  const posting = useActionSheet({
    mutation: usePostExpense(),
    what: "قطعی کردن سند",
    onDone: showPostOutcome,
  });
  const reversing = useActionSheet({
    mutation: useReverseExpense(),
    what: "برگشت سند",
    destructive: true,
    onDone: ({ message }) => showActionSuccess("سند برگشت خورد", message),
  });
  const paying = useActionSheet({
    mutation: usePayExpense(),
    what: "پرداخت هزینه",
    // This `status` is the outcome of the payment request and shadows the document's own `status`
    // from above.
    onDone: ({ status, message }) => {
      // A payment that a manager still has to approve must not be reported as made.
      if (status === "pending_approval") showPendingApproval(message);
      else showActionSuccess("پرداخت ثبت شد", message);
    },
  });

  const post = {
    key: "post",
    label: "قطعی کردن",
    hint: "سند در حساب‌ها ثبت می‌شود",
    onPress: posting.open,
  };
  const pay = {
    key: "pay",
    label: "پرداخت",
    hint: "ماندهٔ این هزینهٔ نسیه را از صندوق یا بانک بپردازید",
    onPress: paying.open,
  };
  const reverse = { key: "reverse", label: "برگشت سند", destructive: true, onPress: reversing.open };
  // A draft never reaches the payment test, and any other status never offers posting. A reversed
  // expense therefore depends on `canPayExpense` to be refused. If a right is lacking, the result
  // is `false`, which `next || null` turns into null for `primary`.
  const next = status === "DRAFT" ? mayRecord && post : mayPay && canPayExpense(expense) && pay;
  return (
    <>
      <DocumentActions primary={next || null} secondary={status === "POSTED" && mayRecord ? [reverse] : []} />
      <ConfirmSheet
        {...posting.sheet}
        title="قطعی کردن سند"
        description={`${title} در حساب‌ها ثبت می‌شود. اگر مبلغ از سقف تأیید بیشتر باشد، برای تأیید فرستاده می‌شود.`}
        confirmLabel="قطعی شود"
        error={posting.error}
        onConfirm={() => posting.submit(id)}
      />
      <PayExpenseSheet
        {...paying.sheet}
        expense={expense}
        error={paying.error}
        onPay={(payment) => paying.submit({ expenseId: id, ...payment })}
      />
      <ReasonConfirmSheet
        {...reversing.sheet}
        title="برگشت سند"
        description={`${title} برگشت می‌خورد و یک سند حسابداری معکوس ثبت می‌شود. این کار برگشت‌پذیر نیست.`}
        confirmLabel="برگشت بخورد"
        suggestions={REVERSE_REASON_SUGGESTIONS}
        error={reversing.error}
        onConfirm={(reason) => reversing.submit({ expenseId: id, reason })}
      />
    </>
  );
}
