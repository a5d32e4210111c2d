/*
 * Lets the user add invoice lines by speaking. A recorded note is sent to the service, its reply
 * becomes draft lines with the shop's prices and usual tax rate, and the lines go to the parent
 * through `onAdd`. The sheet closes only after lines were added; after a failure or an empty
 * result it stays open with the note.
 */
import { useState } from "react";
import type { InvoiceDraftLine } from "@/domain/invoices/draft-lines";
import { faNumber } from "@/domain/text/fa-number";
import { useVoiceRecording } from "@/media/sound/use-voice-recording";
import { VoiceNoteField } from "@/media/sound/voice-note-field";
import type { VoiceNote } from "@/media/sound/voice-recorder";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { useStillOpen } from "@/ui/sheet/use-still-open";
import { Toast } from "@/ui/toast";
import { useInvoiceVoiceLines } from "../voice-lines";
import { spokenLines } from "./spoken-lines";

type VoiceLinesSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  /**
   * Null while the shop's rate is unknown; the added lines then carry no rate of their own.
   */
  usualTaxRate: number | null;
  onAdd: (lines: InvoiceDraftLine[]) => void;
};

export function VoiceLinesSheet({ isOpen, ...lines }: VoiceLinesSheetProps) {
  return (
    <AppSheet isOpen={isOpen} onClose={lines.onClose} title="افزودن با صدا" scrolls={false}>
      <VoiceLines isOpen={isOpen} {...lines} />
    </AppSheet>
  );
}

function VoiceLines({ isOpen, onClose, usualTaxRate, onAdd }: VoiceLinesSheetProps) {
  const recording = useVoiceRecording();
  const [note, setNote] = useState<VoiceNote | null>(null);
  const reading = useInvoiceVoiceLines();
  // A function, not a value: the `isOpen` that a running submit sees comes from the render in
  // which it started.
  const isStillOpen = useStillOpen(isOpen);
  const { submit, isSubmitting } = useSubmitOnce(async (voiceUri: string) => {
    const { payload } = await reading.mutateAsync({ voiceUri });
    const lines = await spokenLines(payload, usualTaxRate);
    // If the user has closed the sheet in the meantime, do not add lines to the invoice unnoticed.
    if (!isStillOpen()) return;
    // Also reached when the service recognized entries but none had a name, since `spokenLines`
    // drops those.
    if (lines.length === 0) {
      haptic.warning();
      Toast.show({ type: "warning", text1: "ردیفی شنیده نشد", text2: "نام کالا و تعداد را شمرده بگویید" });
      return;
    }
    haptic.success();
    onAdd(lines);
    onClose();
    // After `spokenLines`, 0 means that neither the voice note nor the catalog gave a price.
    // Prices of 0, 500 and 0 report two lines.
    const unpriced = lines.filter(({ unitPrice }) => unitPrice === 0).length;
    if (unpriced > 0) {
      Toast.show({ type: "warning", text1: `${faNumber(unpriced)} ردیف قیمت ندارد؛ قیمت را وارد کنید.` });
    }
  });
  return (
    <SheetBody
      footer={
        <SheetFooterActions
          primaryLabel="افزودن به فاکتور"
          primaryDisabled={!note}
          isSaving={isSubmitting}
          // The mutation has already shown the error. The voice note is kept for a retry.
          onPrimaryPress={() => note && submit(note.uri).catch(() => haptic.error())}
        />
      }
    >
      <VoiceNoteField
        recording={recording}
        note={note}
        onChange={setNote}
        prompt="کالاها، تعداد و قیمت هر کدام را بگویید"
      />
    </SheetBody>
  );
}
