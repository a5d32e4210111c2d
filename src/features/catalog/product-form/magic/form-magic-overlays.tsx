import { ConfirmDialog } from "@/ui/confirm-dialog";
import { ProductMagicReviewSheet } from "../../magic/review-sheet";
import { ProductMagicVoiceButton } from "../../magic/voice/voice-button";
import type { FormMagic } from "./use-form-magic";

type FormMagicOverlaysProps = {
  magic: FormMagic;
  /** Something else in the form has to end first. */
  isBlocked: boolean;
  /** A sheet of the form hands over what it was opened with, and would undo what is accepted now. */
  isSheetOpen: boolean;
};

/** The microphone over the form, the review of what was proposed, and the questions before anything is lost. */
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
