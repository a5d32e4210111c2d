/*
 * Asks for a reason and sends it with the rejection of a receipt. The outer component decides when
 * the form starts afresh; the form holds the text, which both the chips and the field write to.
 * `useStepSubmit` runs the request and gives the sheet its saving state and error.
 */
import { useState } from "react";
import { View } from "react-native";
import type { Reply } from "@/core/http/reply";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { useOpening } from "@/ui/sheet/use-opening";
import { DepositSheetShell } from "../money-sheet/deposit-sheet-shell";
import { FieldLabel, SheetTextInput } from "../money-sheet/fields";
import { Note } from "./order-widgets";
import { type StepSheet, useStepSubmit } from "./use-step-submit";

/**
 * A chosen sentence becomes the message to the customer word for word. Each one is also a React
 * key, so they must differ.
 */
const REASONS = ["مبلغ رسید با مبلغ سفارش مطابقت ندارد", "تصویر رسید خوانا نیست", "واریزی در حساب دیده نشد"];
/**
 * Applies to the trimmed text: " ab " counts as 2 and keeps the button disabled.
 */
const MIN_REASON_LENGTH = 3;

type ProofRejectSheetProps = StepSheet & { reject: (reason: string) => Promise<Reply<unknown>> };

/** Asks for the reason why a payment proof is rejected. This text is sent to the customer. */
export function ProofRejectSheet(props: ProofRejectSheetProps) {
  const opening = useOpening(props.isOpen);
  // When the key changes, React mounts a new form, so no reason or error is left from an earlier
  // opening.
  return <RejectForm key={opening} {...props} />;
}

function RejectForm({ reject, ...sheet }: ProofRejectSheetProps) {
  // Keeps the text untrimmed, so spaces can be typed. A chip is selected only while the text
  // equals its sentence exactly, so editing the sentence deselects it.
  const [reason, setReason] = useState("");
  const written = reason.trim();
  const request = useStepSubmit({
    ...sheet,
    send: () => reject(written),
    doneText: "رسید رد شد",
    failedText: "رد انجام نشد",
    isDestructive: true,
  });
  return (
    <DepositSheetShell
      {...sheet}
      title="رد رسید کارت‌به‌کارت"
      tone="danger"
      primaryLabel="رد رسید"
      onPrimary={request.submit}
      primaryDisabled={written.length < MIN_REASON_LENGTH}
      isSaving={request.isSaving}
      error={request.error}
    >
      <Note>دلیل رد با پیامک به مشتری فرستاده می‌شود تا رسید درست را بفرستد.</Note>
      <View className="flex-row-reverse flex-wrap gap-2">
        {REASONS.map((text) => (
          <ChoiceChip key={text} label={text} selected={reason === text} onPress={() => setReason(text)} />
        ))}
      </View>
      <FieldLabel>دلیل رد *</FieldLabel>
      <SheetTextInput
        value={reason}
        onChangeText={setReason}
        placeholder="مثلاً مبلغ واریزی کمتر است"
        accessibilityLabel="دلیل رد رسید"
      />
    </DepositSheetShell>
  );
}
