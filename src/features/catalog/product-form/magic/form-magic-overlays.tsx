import { ConfirmDialog } from "@/ui/confirm-dialog";
import { ProductMagicReviewSheet } from "../../magic/review-sheet";
import { ProductMagicVoiceButton } from "../../magic/voice/voice-button";
import type { FormMagic } from "./use-form-magic";

type FormMagicOverlaysProps = {
  magic: FormMagic;
  /** True while the form is being saved or images are being uploaded. */
  isBlocked: boolean;
  /**
   * True while one of the form's sheets is open. The review is then hidden, because the sheet may later write its old
   * values to the form and so undo accepted proposals.
   */
  isSheetOpen: boolean;
};

/** The microphone button, the sheet to review proposals, and the dialogs that ask before anything is discarded. */
export function FormMagicOverlays({ magic, isBlocked, isSheetOpen }: FormMagicOverlaysProps) {
  const { session, held, isReviewOpen, isRunning, isApplying, hasMaterial } = magic;
  const restart = () => {
    session.drop();
    if (hasMaterial) session.start().catch(() => {});
  };
  return (
    <>
      <ProductMagicVoiceButton
        disabled={isBlocked || isApplying || held !== null}
        processing={isRunning}
        onVoiceReady={session.start}
        onRecordingChange={magic.setRecording}
      />
      <ProductMagicReviewSheet
        isOpen={held !== null && isReviewOpen && !isSheetOpen}
        onOpenChange={session.showReview}
        rows={held?.review.rows ?? []}
        selectedIds={held?.selectedIds ?? []}
        onSelectionChange={session.select}
        onApply={() => void session.apply()}
        errors={magic.isStale ? [magic.banner] : held?.errors}
        busy={isApplying}
        source={held?.source}
        webSources={held?.webSources}
      />
      <ConfirmDialog
        open={held !== null && held.destructiveLabels.length > 0}
        onOpenChange={session.keepAsItIs}
        title="اعمال تغییرهای حذفی"
        description={[
          "این موارد از فرم حذف می‌شوند:",
          ...(held?.destructiveLabels ?? []),
          "تا پیش از ذخیره محصول، تغییرها فقط در فرم هستند.",
        ].join("\n")}
        confirmLabel="حذف و اعمال"
        cancelLabel="بازگشت"
        confirmTone="danger"
        dismissible={false}
        onConfirm={() => void session.apply({ isConfirmed: true })}
      />
      <ConfirmDialog
        open={held !== null && magic.isRestartAsked}
        onOpenChange={magic.setRestartAsked}
        title="پیشنهادها از نو ساخته شوند؟"
        description={
          hasMaterial
            ? "پیشنهادهای فعلی پاک و دوباره ساخته می‌شوند. اطلاعات فرم حفظ می‌شود."
            : "پیشنهادهای فعلی پاک می‌شوند تا دوباره ضبط کنید. اطلاعات فرم حفظ می‌شود."
        }
        confirmLabel="شروع دوباره"
        cancelLabel="بازگشت"
        confirmTone="danger"
        dismissible={false}
        onConfirm={restart}
      />
    </>
  );
}
