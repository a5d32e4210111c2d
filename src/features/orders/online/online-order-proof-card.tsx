/*
 * Shows a customer's payment receipt with its facts and, while it awaits review, the buttons that
 * decide on it. `OnlineOrderProofCard` handles the display and the enlarged picture; `ProofReview`
 * owns the decision and exists only if the user may review and the status is still pending.
 * Accepting happens directly from the button, whereas rejecting goes through a sheet that asks for
 * a reason. Both use the same mutation, so its success state covers either decision.
 */
import { useState } from "react";
import { View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { PROOF_STATUS } from "@/domain/orders/online-order";
import type { PaymentProof } from "@/domain/orders/online-order-records";
import { ImageZoomViewer } from "@/media/pictures/image-zoom-viewer";
import { useAmountText } from "@/money/amount";
import { AppButton } from "@/ui/app-button";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic, withImpact } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { ReceiptImage } from "../receipt-image";
import { useReviewOnlineProof } from "./api";
import { InfoRow, InlineError, Note, ToneChip } from "./order-widgets";
import { ProofRejectSheet } from "./proof-reject-sheet";
import { useProofImageSource } from "./use-proof-image-source";

type OnlineOrderProofCardProps = {
  proof: PaymentProof;
  /** The order's currency, used if the proof has none. */
  currency: string;
  canReview: boolean;
  canSeeImage: boolean;
};

/** A customer's proof of payment, which staff can accept or reject. */
export function OnlineOrderProofCard({ proof, currency, canReview, canSeeImage }: OnlineOrderProofCardProps) {
  const { id, status, paymentMethod, payerReference, reviewNote } = proof;
  // An empty currency counts as none because of `||`, so the order's currency applies then too.
  const amount = useAmountText()(proof.amount, { currency: proof.currency || currency }).text;
  // The hook cannot be called conditionally, so a null id tells it that there is no picture to
  // load for this user.
  const source = useProofImageSource(canSeeImage ? id : null);
  const [isEnlarged, setIsEnlarged] = useState(false);
  // A status that the table does not know is shown under its raw name in a neutral tone, so that
  // it does not break the card.
  const chip = PROOF_STATUS[status] ?? { label: status, tone: "neutral" };
  return (
    <View className="gap-3 rounded-xl bg-surface-secondary p-3">
      {canSeeImage ? (
        <ReceiptImage
          source={source}
          waitingText="در حال دریافت تصویر رسید"
          failedText="تصویر رسید دریافت نشد"
          onEnlarge={() => setIsEnlarged(true)}
          className="h-[180px]"
        />
      ) : null}
      <InfoRow label="مبلغ" value={amount} />
      <InfoRow label="وضعیت" value={<ToneChip {...chip} />} />
      <InfoRow label="کارت مقصد" value={paymentMethod?.name || "—"} />
      {payerReference ? <InfoRow label="شمارهٔ پیگیری" value={payerReference} isCode /> : null}
      {reviewNote ? <Note>{reviewNote}</Note> : null}
      {canReview && status === "PENDING_REVIEW" ? <ProofReview proofId={id} /> : null}
      <ImageZoomViewer
        visible={isEnlarged}
        onClose={() => setIsEnlarged(false)}
        source={source}
        accessibilityLabel="تصویر رسید پرداخت"
        caption={`${paymentMethod?.name || "کارت‌به‌کارت"} · ${amount}`}
      />
    </View>
  );
}

/**
 * The buttons to accept or reject a proof of payment. Once a decision is saved, they stay disabled until the refetched
 * order shows the result.
 */
function ProofReview({ proofId }: { proofId: string }) {
  const [isRejecting, setIsRejecting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // `isSuccess` turns true after an accepted or a rejected proof and stays so until the mutation
  // is used again. It closes the gap between the saved decision and the refetched order, in which
  // `isSubmitting` is already false but the status still reads as pending. A failed attempt leaves
  // it false, so the user can try again.
  const { mutateAsync, isSuccess: isAnswered } = useReviewOnlineProof();
  const { submit: accept, isSubmitting } = useSubmitOnce(async () => {
    // Removes the message of an earlier attempt, which would otherwise stay visible during the new
    // one.
    setError(null);
    try {
      const { message } = await mutateAsync({ proofId, action: "ACCEPT" });
      haptic.success();
      Toast.show({ type: "success", text1: "انجام شد", text2: message || "رسید تأیید شد" });
    } catch (failure) {
      haptic.error();
      // Only failures of accepting end up here. The promise of a rejection is returned to
      // `ProofRejectSheet`, so its failure reaches that sheet and not this error line.
      setError(getUserFacingErrorMessage(failure, "تأیید انجام نشد"));
    }
  });
  return (
    <>
      <View className="flex-row-reverse gap-3">
        <AppButton
          variant="remove"
          label="رد رسید"
          disabled={isSubmitting || isAnswered}
          onPress={withImpact(() => setIsRejecting(true))}
          className="flex-1"
        />
        <AppButton
          label="تأیید رسید"
          onPress={() => void accept()}
          disabled={isAnswered}
          loading={isSubmitting}
          className="flex-1"
        />
      </View>
      <InlineError message={error} />
      <ProofRejectSheet
        isOpen={isRejecting}
        onOpenChange={setIsRejecting}
        reject={(reason) => mutateAsync({ proofId, action: "REJECT", reason })}
      />
    </>
  );
}
