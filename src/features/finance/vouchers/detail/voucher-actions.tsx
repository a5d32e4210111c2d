/*
 * Offers the actions that a voucher's status and the user's permissions allow, each behind a
 * confirmation sheet. One useActionSheet per action ties the steps together: its open is the
 * button's handler, its sheet props drive the confirmation, and its submit runs the mutation once
 * the user confirms. The result then goes to that action's onDone.
 */
import { usePermissions } from "@/core/access/permission-checks";
import type { TreasuryVoucher } from "@/domain/accounting/document-records";
import { REVERSE_REASON_SUGGESTIONS } from "@/domain/accounting/document-status";
import { parseMoney } from "@/domain/accounting/money-values";
import { usePostVoucher, useReverseVoucher, useSendVoucherSms } from "../../documents/api";
import { showPostOutcome } from "../../documents/detail/show-post-outcome";
import { useActionSheet } from "../../documents/detail/use-action-sheet";
import { canSendVoucherSms, voucherTitle } from "../../documents/voucher-texts";
import { showActionSuccess } from "../../kit/action-outcome";
import { ConfirmSheet } from "../../kit/confirm-sheet";
import { DocumentActions } from "../../kit/document-actions";
import { ReasonConfirmSheet } from "../../kit/reason-confirm-sheet";

/** A draft can be posted. A posted voucher can be reversed, or sent to its party as a text message. */
export function VoucherActions({ voucher }: { voucher: TreasuryVoucher }) {
  // The allocated amount only shapes the reversal text: above zero, the text adds that the
  // settlement of the invoices is released.
  const { id, status, party, directionLabel, allocated } = voucher;
  const { can, unknown } = usePermissions();
  // Permissions that are not known count as granted, so the actions are not hidden for that reason
  // alone. This right covers both posting and the text message.
  const mayRecord = unknown || can("treasury.record");
  // Reversing has a right of its own: a user known to hold only "treasury.record" can post a draft
  // but gets no reverse button.
  const mayReverse = unknown || can("treasury.reverse");
  const title = voucherTitle(voucher);
  const partyName = party?.displayName ?? "شخص";

  // Confirming does not always post the voucher, since an amount above the approval limit is sent
  // for approval, as the sheet tells the user. The result therefore goes to showPostOutcome
  // instead of a fixed success message.
  const posting = useActionSheet({
    mutation: usePostVoucher(),
    what: "قطعی کردن سند",
    onDone: showPostOutcome,
  });
  // A message that may already have gone out cannot be repeated without the risk of a duplicate,
  // so this sheet also carries a doubt text that tells the user to ask the recipient first.
  const texting = useActionSheet({
    mutation: useSendVoucherSms(),
    what: "ارسال پیامک",
    onDone: ({ message }) => showActionSuccess("رسید پیامک شد", message),
  });
  // Unlike the other two, this mutation takes an object, because the reason from the sheet has to
  // travel with the voucher's id.
  const reversing = useActionSheet({
    mutation: useReverseVoucher(),
    what: "برگشت سند",
    destructive: true,
    onDone: ({ message }) => showActionSuccess("سند برگشت خورد", message),
  });

  // The three buttons are built in any case, and the status and rights decide below which are
  // used. For a posted voucher, a user with both rights gets no primary button, then the text
  // message if canSendVoucherSms allows it, then the reversal.
  const post = {
    key: "post",
    label: "قطعی کردن",
    hint: "سند در حساب‌ها ثبت می‌شود",
    onPress: posting.open,
  };
  const text = { key: "sms", label: "ارسال رسید پیامکی", onPress: texting.open };
  const reverse = { key: "reverse", label: "برگشت سند", destructive: true, onPress: reversing.open };
  return (
    <>
      <DocumentActions
        primary={status === "DRAFT" && mayRecord ? post : null}
        secondary={[
          ...(mayRecord && canSendVoucherSms(voucher) ? [text] : []),
          ...(status === "POSTED" && mayReverse ? [reverse] : []),
        ]}
      />
      <ConfirmSheet
        {...posting.sheet}
        title="قطعی کردن سند"
        description={`${title} به مبلغ کامل ثبت می‌شود و به فاکتورهای باز ${partyName} تخصیص می‌یابد. اگر مبلغ از سقف تأیید بیشتر باشد، برای تأیید فرستاده می‌شود.`}
        confirmLabel="قطعی شود"
        error={posting.error}
        onConfirm={() => posting.submit(id)}
      />
      <ConfirmSheet
        {...texting.sheet}
        title="ارسال رسید پیامکی"
        description={`رسید این ${directionLabel} برای ${partyName} به شمارهٔ موبایل ثبت‌شده‌اش پیامک شود؟`}
        confirmLabel="پیامک شود"
        error={texting.error}
        doubt="معلوم نشد پیامک رفت یا نه؛ پیش از ارسال دوباره از گیرنده بپرسید."
        onConfirm={() => texting.submit(id)}
      />
      <ReasonConfirmSheet
        {...reversing.sheet}
        title="برگشت سند"
        description={`${title} برگشت می‌خورد: یک سند حسابداری معکوس ثبت می‌شود${
          parseMoney(allocated) > 0 ? " و تسویهٔ فاکتورهایش آزاد می‌شود" : ""
        }. این کار برگشت‌پذیر نیست.`}
        confirmLabel="برگشت بخورد"
        suggestions={REVERSE_REASON_SUGGESTIONS}
        error={reversing.error}
        onConfirm={(reason) => reversing.submit({ voucherId: id, reason })}
      />
    </>
  );
}
