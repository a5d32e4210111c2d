/*
 * Lets a user decide a pending approval request through two sheets that share the single `sheet`
 * state, so at most one is open. A button clears the matching mutation and opens its sheet, and
 * confirming the sheet runs a submit function that awaits that mutation. Success closes the sheet
 * and shows a message, while a failure goes to `showActionError`, whose result decides whether the
 * sheet closes. The request's maker and other users share the rejection path, which differs
 * between them only in its texts.
 */
import { useState } from "react";
import { View } from "react-native";
import { isForbidden } from "@/core/http/reply";
import { currentAdminId } from "@/core/session/auth-store";
import { REJECT_REASON_SUGGESTIONS } from "@/domain/accounting/document-status";
import type { ApprovalRequest } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { APPROVER_EXPLANATION, approvalOperationLabel, isOwnRequest } from "../../documents/approval-texts";
import { showActionError, showActionSuccess } from "../../kit/action-outcome";
import { ConfirmSheet } from "../../kit/confirm-sheet";
import { DocumentActions } from "../../kit/document-actions";
import { FinanceInlineRetry } from "../../kit/inline-retry";
import { ReasonConfirmSheet } from "../../kit/reason-confirm-sheet";
import type { useApprovalCount } from "./api";
import { useApproveApproval, useRejectApproval } from "./decisions";

type ApprovalDecisionProps = { request: ApprovalRequest; count: ReturnType<typeof useApprovalCount> };
/**
 * Null means that both sheets are closed.
 */
type OpenSheet = "approve" | "reason" | null;

/** The buttons of a pending request. The user who made it can only withdraw it; another user approves or rejects it. */
export function ApprovalDecision({ request, count }: ApprovalDecisionProps) {
  const [sheet, setSheet] = useState<OpenSheet>(null);
  const approval = useApproveApproval();
  const rejection = useRejectApproval();
  const isOwn = isOwnRequest(request, currentAdminId());
  const operation = approvalOperationLabel(request.operation);
  const close = () => setSheet(null);

  const startApproving = () => {
    haptic.impact();
    // The sheet shows `approval.error`, and closing it does not clear that error. Without this
    // reset, a sheet opened again after a failure would still show the old message.
    approval.reset();
    setSheet("approve");
  };
  const startRejecting = () => {
    haptic.destructiveArm();
    rejection.reset();
    setSheet("reason");
  };
  // The sheet closes only after the service has answered, so that a failure can still be shown in
  // it.
  const approving = useSubmitOnce(async () => {
    try {
      // A replayed approval takes the success path too. Only the title changes, to say that the
      // request had been approved before.
      const { replayed, message } = await approval.mutateAsync(request.id);
      close();
      showActionSuccess(replayed ? "این درخواست قبلاً تأیید شده بود" : "درخواست تأیید و ثبت شد", message);
    } catch (error) {
      // A falsy result keeps the sheet open, where the same error appears through its `error` prop
      // and the user can confirm again.
      if (showActionError(error, { what: "تأیید درخواست", inline: true })) close();
    }
  });
  // Withdrawing and rejecting send the same mutation with a request id and a reason. The
  // difference lies in these texts, so both objects must offer `done`, `describe` and `sheet`.
  const texts = isOwn ? WITHDRAWAL : REJECTION;
  // Becomes the second half of the sentence that `describe` builds. For "purchase.post" it speaks
  // of the invoice and the stock, and for other operations it says that nothing is recorded.
  const consequence = request.operation === "purchase.post" ? CHECK_STOCK_TOO : "چیزی ثبت نمی‌شود.";
  const rejecting = useSubmitOnce(async (reason: string) => {
    try {
      const { message } = await rejection.mutateAsync({ approvalId: request.id, reason });
      close();
      showActionSuccess(texts.done, message);
    } catch (error) {
      if (showActionError(error, { what: "رد درخواست", inline: true })) close();
    }
  });

  // The buttons wait for `count.isFetched`, so that they do not first appear disabled and then
  // change. The sheets stand outside this condition: when a refetch shows that the request is no
  // longer pending, the buttons go but an open sheet stays mounted.
  return (
    <>
      {request.status === "PENDING" && count.isFetched ? (
        isOwn ? (
          <DocumentActions
            secondary={[
              { key: "withdraw", label: "پس گرفتن درخواست", destructive: true, onPress: startRejecting },
            ]}
            footnote="این درخواست را خودتان ثبت کرده‌اید و نمی‌توانید آن را تأیید کنید؛ فرد دیگری با دسترسی «تأیید عملیات مالی» باید تأییدش کند."
          />
        ) : (
          <Buttons count={count} operation={operation} onApprove={startApproving} onReject={startRejecting} />
        )
      ) : null}
      <ConfirmSheet
        isOpen={sheet === "approve"}
        onClose={close}
        title="تأیید درخواست"
        description={`با تأیید، «${operation}» انجام می‌شود و در حساب‌ها ثبت می‌شود: ${toPersianNumber(request.summary)}`}
        confirmLabel="تأیید و ثبت"
        onConfirm={approving.submit}
        loading={approving.isSubmitting}
        error={approval.error}
      />
      <ReasonConfirmSheet
        {...texts.sheet}
        description={texts.describe(consequence)}
        isOpen={sheet === "reason"}
        onClose={close}
        onConfirm={rejecting.submit}
        loading={rejecting.isSubmitting}
        error={rejection.error}
      />
    </>
  );
}

type ButtonsProps = Pick<ApprovalDecisionProps, "count"> & {
  operation: string;
  onApprove: () => void;
  onReject: () => void;
};

function Buttons({ count, operation, onApprove, onReject }: ButtonsProps) {
  // The buttons stay visible when they are disabled, and the footnote or the retry row below
  // explains why.
  const disabled = !count.canApprove;
  // If `count` failed to load for a reason other than a missing permission, do not claim that the user lacks it.
  const isRefused = count.data ? disabled : isForbidden(count.error);
  // There are four cases. With data and `canApprove` true, neither explanation shows. With data
  // and `canApprove` false, the footnote shows. Without data, a forbidden error also gives the
  // footnote, and any other state gives the retry row.
  return (
    <View className="gap-2.5">
      <DocumentActions
        primary={{ key: "approve", label: "تأیید", hint: operation, disabled, onPress: onApprove }}
        secondary={[{ key: "reject", label: "رد درخواست", destructive: true, disabled, onPress: onReject }]}
        footnote={isRefused ? `شما دسترسی تأیید ندارید. ${APPROVER_EXPLANATION}` : null}
      />
      {count.data || isRefused ? null : (
        <FinanceInlineRetry query={count} message="دسترسی تأیید شما بارگذاری نشد" className="mx-4" />
      )}
    </View>
  );
}

/**
 * Goods that were received with the purchase went into stock when its approval was requested. They stay there even if
 * the invoice is never posted, so this text asks the user to check the stock, too.
 */
const CHECK_STOCK_TOO = "فاکتور در حساب‌ها ثبت نمی‌شود؛ موجودی انبار را هم بررسی کنید.";

const REJECTION = {
  done: "درخواست رد شد",
  // Another sentence follows `consequence`, so each consequence text must end with its own full
  // stop.
  describe: (consequence: string) => `درخواست رد می‌شود و ${consequence} علت را برای ثبت‌کننده بنویسید.`,
  sheet: {
    title: "رد درخواست",
    confirmLabel: "رد شود",
    suggestions: REJECT_REASON_SUGGESTIONS,
    placeholder: "مثلاً مبلغ نادرست است",
  },
};

const WITHDRAWAL = {
  done: "درخواست پس گرفته شد",
  describe: (consequence: string) => `درخواست پس گرفته می‌شود و ${consequence}`,
  sheet: {
    title: "پس گرفتن درخواست",
    confirmLabel: "پس گرفته شود",
    placeholder: "مثلاً مبلغ را اشتباه زدم",
  },
};
