/*
 * Handles a step that was refused over the customer's credit limit. The caller passes a failed
 * step's error to `noteRefusal`, which makes `CreditOverrideField` appear, and reads `ready` and
 * `value` before the step is sent again.
 */
import { useState } from "react";
import { codeOf } from "@/core/http/reply";
import { FieldLabel, SheetTextInput } from "../money-sheet/fields";
import { CREDIT_LIMIT_EXCEEDED } from "../order-errors";
import { Note } from "./order-widgets";

/**
 * Counted after trimming, so two letters with spaces around them are still too short.
 */
const MIN_REASON_LENGTH = 3;

/**
 * For steps that the service rejects because of the customer's credit limit. Users who may override the limit
 * (`mayPass`) can then enter a reason and send the step again.
 */
export function useCreditOverride(mayPass: boolean) {
  // Nothing here sets this back to false, so the reason stays required for later tries as well.
  const [needed, setNeeded] = useState(false);
  const [reason, setReason] = useState("");
  const written = reason.trim();
  return {
    needed,
    blocked: needed && !mayPass,
    reason,
    setReason,
    // Other errors change nothing here, so the caller still has to show them.
    noteRefusal: (error: unknown) => {
      if (codeOf(error) === CREDIT_LIMIT_EXCEEDED) setNeeded(true);
    },
    ready: !needed || (mayPass && written.length >= MIN_REASON_LENGTH),
    value: needed && mayPass ? written : undefined,
  };
}

/**
 * Shows nothing before a refusal, then either a warning for users who may not override the limit
 * or the field for the reason.
 */
export function CreditOverrideField({ override }: { override: ReturnType<typeof useCreditOverride> }) {
  const { needed, blocked, reason, setReason } = override;
  if (!needed) return null;
  if (blocked) {
    return (
      <Note tone="warning">
        سقف اعتبار این مشتری پر است و شما مجوز عبور از آن را ندارید؛ از مدیری با مجوز «مدیریت اشخاص» بخواهید
        این گام را ثبت کند.
      </Note>
    );
  }
  return (
    <>
      <Note>سقف اعتبار این مشتری پر است. برای ثبت، دلیل عبور از سقف را بنویسید.</Note>
      <FieldLabel>دلیل عبور از سقف *</FieldLabel>
      <SheetTextInput
        value={reason}
        onChangeText={setReason}
        placeholder="مثلاً مشتری قدیمی و خوش‌حساب"
        accessibilityLabel="دلیل عبور از سقف اعتبار"
      />
    </>
  );
}
