/*
 * Shows a customer's payment receipt and collects the decision about it. The sheet has two bodies,
 * the picture with its facts and the form for a rejection reason, and its main button sends
 * "ACCEPT" from the first and "REJECT" from the second. The component can stay mounted while the
 * sheet is closed or the receipt changes, so it resets its local state itself during render.
 * Saving is left to the parent, which receives the decision through `onSubmit` and reports
 * progress through `isSaving`.
 */
import { useState } from "react";
import { View } from "react-native";
import type { OrderPaymentReceipt } from "@/domain/orders/records";
import { ImageZoomViewer } from "@/media/pictures/image-zoom-viewer";
import { PriceText } from "@/money/price-text";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";
import { InfoRow } from "@/ui/section-card";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { joinNames } from "../customer-name";
import { orderDateTime } from "../order-dates";
import { ReceiptImage } from "../receipt-image";
import { useReceiptImageSource } from "../use-receipt-image-source";
import { RECEIPT_REJECT_REASON_MAX, ReceiptRejection } from "./receipt-rejection";

/**
 * The union ties `reason` to "REJECT", so an accepted receipt has none and a rejection does not
 * compile without it. That the reason is not blank is checked in `submit`.
 */
export type ReceiptDecision = { receiptId: number } & (
  | { action: "ACCEPT" }
  | { action: "REJECT"; reason: string }
);

type PaymentReceiptSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  orderId: number;
  receipt: OrderPaymentReceipt | null;
  formatPrice: (amount: number) => string;
  isSaving: boolean;
  onSubmit: (decision: ReceiptDecision) => void;
};

/**
 * A source that is not listed here, or a missing one, is shown as the customer.
 */
const SOURCES: Record<string, string> = { STORE_WEBSITE: "فروشگاه اینترنتی", STORE_BOT: "ربات فروش" };

/** The customer's picture of a bank transfer. Staff accept it as a payment, or reject it with a reason. */
export function PaymentReceiptSheet(props: PaymentReceiptSheetProps) {
  const { isOpen, onOpenChange, orderId, receipt, formatPrice, isSaving, onSubmit } = props;
  const [isRejecting, setIsRejecting] = useState(false);
  const [reason, setReason] = useState("");
  // A reason that was typed but not sent is kept until a decision is sent, also for the order's other receipts.
  const [isEdited, setIsEdited] = useState(false);
  const [lacksReason, setLacksReason] = useState(false);
  const [isEnlarged, setIsEnlarged] = useState(false);
  // Loaded once and shared by the framed picture and the full-screen viewer.
  const source = useReceiptImageSource(orderId, receipt?.id);

  // Identifies what is on display: null while closed, otherwise the receipt's id. "none" keeps an
  // open sheet without a receipt distinct from a closed one.
  const showing = isOpen ? (receipt?.id ?? "none") : null;
  const [shown, setShown] = useState<typeof showing>(null);
  // Setting state during render makes React render again at once, before children appear with the
  // previous receipt's state. The comparison is essential: on the second pass both values are
  // equal, which ends the loop.
  if (showing !== shown) {
    setShown(showing);
    // Closing only updates `shown`, so the body does not switch back while the sheet disappears.
    // Opening receipt 7 again is still a change, from null to 7, and therefore resets the form.
    if (showing !== null) {
      setIsRejecting(false);
      setLacksReason(false);
      // `decide` clears `isEdited` but leaves the text in place, so a reason that was sent is
      // removed here at the next opening.
      if (!isEdited) setReason("");
    }
  }

  // In any other status the main button gets no label and the body says that the receipt was
  // already reviewed.
  const isOpenForDecision = receipt?.status === "PENDING_REVIEW";
  const decide = (decision: ReceiptDecision) => {
    haptic.impact();
    onSubmit(decision);
    setIsEdited(false);
  };
  // The check of `isSaving` prevents a second decision while one is being saved. The reason is
  // trimmed first, so one made only of spaces counts as missing: the field is marked, and nothing
  // is sent.
  const submit = () => {
    if (!receipt || isSaving) return;
    if (!isRejecting) return decide({ receiptId: receipt.id, action: "ACCEPT" });
    const given = reason.trim();
    if (given) return decide({ receiptId: receipt.id, action: "REJECT", reason: given });
    setLacksReason(true);
    haptic.error();
  };

  // `||` rather than `??`, so that an empty method name also falls back to card-to-card transfer.
  const method = receipt?.paymentMethod?.name || "کارت‌به‌کارت";
  const amount = formatPrice(receipt?.amount ?? 0);
  const submitLabel = isRejecting ? "ثبت رد رسید" : "تایید و ثبت پرداخت";
  return (
    <>
      <AppSheet
        isOpen={isOpen}
        onClose={() => onOpenChange(false)}
        titleContent={<Title text={isRejecting ? "رد رسید پرداخت" : "بررسی رسید پرداخت"} />}
        primaryLabel={isSaving ? "..." : isOpenForDecision ? submitLabel : undefined}
        primaryDisabled={isSaving}
        onPrimaryPress={submit}
      >
        <View className="items-center gap-0.5">
          <PriceText className="text-[22px] text-money-in" unitClassName="text-money-in">
            {amount}
          </PriceText>
          <Text className="text-center text-[13px] text-muted-foreground">
            {`${method} · ${SOURCES[receipt?.source ?? ""] ?? "مشتری"}`}
          </Text>
        </View>
        {isRejecting ? (
          <ReceiptRejection
            reason={reason}
            lacksReason={lacksReason}
            onChange={(text) => {
              // Cuts pasted text to the limit as well as typed text. Any change also removes the
              // missing-reason mark, which returns only with another failed submit.
              setReason(text.slice(0, RECEIPT_REJECT_REASON_MAX));
              setIsEdited(true);
              setLacksReason(false);
            }}
            onBack={() => setIsRejecting(false)}
          />
        ) : (
          <>
            <ReceiptImage
              waitingText="در حال آماده‌سازی تصویر..."
              failedText="تصویر رسید بارگیری نشد"
              key={receipt?.id}
              source={source}
              recyclingKey={String(receipt?.id)}
              onEnlarge={() => setIsEnlarged(true)}
            />
            <ReceiptFacts receipt={receipt} />
            <Decision
              isOpen={isOpenForDecision}
              isSaving={isSaving}
              onReject={() => {
                // Only switches to the reason form; the rejection is sent later by the main
                // button. Going back from the form keeps the typed reason.
                haptic.destructiveArm();
                setIsRejecting(true);
              }}
            />
          </>
        )}
      </AppSheet>
      <ImageZoomViewer
        visible={isEnlarged}
        onClose={() => setIsEnlarged(false)}
        source={source}
        accessibilityLabel="تصویر رسید پرداخت"
        caption={`${method} · ${amount}`}
      />
    </>
  );
}

/** Right-aligned, because the main button's long label leaves no room in the middle. */
const Title = ({ text }: { text: string }) => (
  <Text
    accessibilityRole="header"
    numberOfLines={1}
    maxFontSizeMultiplier={1}
    className="w-full font-medium text-[15px] leading-[24px]"
  >
    {text}
  </Text>
);

/**
 * The empty object allows destructuring while there is no receipt. A sender without a usable name
 * is shown as the customer, and the review time and reason appear only if present.
 */
function ReceiptFacts({ receipt }: { receipt: OrderPaymentReceipt | null }) {
  const { submittedByUser: sender, submittedAt, reviewedAt, rejectReason } = receipt ?? {};
  return (
    <View className="gap-2 rounded-xl bg-surface p-3">
      <InfoRow label="ارسال‌کننده" value={joinNames(sender?.firstName, sender?.lastName) || "مشتری"} />
      <InfoRow label="زمان ارسال" value={orderDateTime(submittedAt)} />
      {reviewedAt ? <InfoRow label="زمان بررسی" value={orderDateTime(reviewedAt)} /> : null}
      {rejectReason ? <InfoRow label="دلیل رد" value={rejectReason} /> : null}
    </View>
  );
}

type DecisionProps = { isOpen: boolean; isSaving: boolean; onReject: () => void };

/**
 * `isOpen` means here that the receipt still awaits a decision, not that the sheet is visible.
 * Only the reject button is in the body, because accepting is done with the sheet's main button.
 */
function Decision({ isOpen, isSaving, onReject }: DecisionProps) {
  if (!isOpen) {
    return (
      <Text className="text-[12px] text-muted-foreground">این رسید قبلا بررسی شده و قابل تغییر نیست.</Text>
    );
  }
  return (
    <>
      <Text className="text-[12px] text-muted-foreground">
        با تایید، این مبلغ به‌عنوان پرداخت‌شده ثبت می‌شود و سفارش قابل ارسال می‌گردد.
      </Text>
      <AppButton
        variant="remove"
        label="رد رسید"
        accessibilityLabel="رد کردن رسید پرداخت"
        disabled={isSaving}
        onPress={onReject}
      />
    </>
  );
}
