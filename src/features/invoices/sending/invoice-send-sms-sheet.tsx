/*
 * Asks for a mobile number and sends the invoice to it by SMS. The field starts with the buyer's
 * own number, and what the user types takes its place. Sending goes through `useSubmitOnce`, and
 * closing the sheet forgets the typed text. A counter of closings links the two: a send that
 * finishes late closes the sheet only if it was not closed in the meantime.
 */
import { useRef, useState } from "react";
import { buyerMobile } from "@/domain/invoices/buyer";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { typedMobile } from "@/domain/text/pasted";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { useSendInvoiceSms } from "../api";
import { SheetNotice } from "./sheet-notice";

/**
 * Matches exactly eleven ASCII digits: "09123456789" passes, "9123456789" does not. Persian digits
 * do not match either.
 */
const MOBILE = /^09[0-9]{9}$/;

type InvoiceSendSmsSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  invoice: InvoiceRecord;
};

export function InvoiceSendSmsSheet({ isOpen, onOpenChange, invoice }: InvoiceSendSmsSheetProps) {
  const sms = useSendInvoiceSms();
  // Null means that nothing has been typed, so the prefill shows. A cleared field holds "" and
  // stays empty, because `??` replaces only null and undefined.
  const [typed, setTyped] = useState<string | null>(null);
  const prefill = buyerMobile(invoice) ?? "";
  const mobile = typed ?? prefill;
  const isValid = MOBILE.test(mobile);
  // An empty field shows no error, though the send button is still disabled.
  const error = mobile && !isValid ? "شماره موبایل باید ۱۱ رقم و با ۰۹ شروع شود" : undefined;

  // A ref, so that a send in progress reads the current count and not the one from its own render.
  const opening = useRef(0);
  const close = () => {
    opening.current += 1;
    setTyped(null);
    onOpenChange(false);
  };
  const { submit, isSubmitting } = useSubmitOnce(async () => {
    if (!isValid) return haptic.error();
    // If a send starts at 0 and the user closes and reopens the sheet, the count is 1 when it
    // succeeds, and the reopened sheet is left alone.
    const startedIn = opening.current;
    await sms.mutateAsync({ id: invoice.id, mobile });
    haptic.success();
    if (opening.current === startedIn) close();
  });
  const send = () => {
    // The mutation has already shown the error. The sheet stays open with what was typed.
    submit().catch(() => {});
  };

  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title="ارسال پیامک فاکتور"
      primaryLabel={isSubmitting ? "در حال ارسال…" : "ارسال"}
      primaryAccessibilityLabel="ارسال پیامک فاکتور"
      primaryDisabled={!isValid || isSubmitting}
      onPrimaryPress={send}
    >
      <SheetField label="شماره موبایل مشتری" error={error}>
        <SheetInput
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          value={mobile}
          onChangeText={(text) => setTyped(typedMobile(text))}
          placeholder="۰۹۱۲۳۴۵۶۷۸۹"
          autoFocus={!prefill}
          invalid={Boolean(error)}
          style={{ textAlign: "left", writingDirection: "ltr" }}
        />
      </SheetField>
      <SheetNotice text="پیامک شامل شماره فاکتور، مبلغ و لینک مشاهده آن است و از اعتبار پیامکی کسب‌وکار کم می‌شود." />
    </AppSheet>
  );
}
