/** The text of a voice message that has no transcript because the assistant listens to the recording itself. */
export const NATIVE_VOICE_PLACEHOLDER = "پیام صوتی";

export function withScannedBarcodes(text: string, barcodes: readonly string[] = []): string {
  if (barcodes.length === 0) return text;
  const line = `بارکدهای اسکن‌شده: ${barcodes.join("، ")}`;
  return text ? `${text}\n\n${line}` : line;
}

/** If the user typed nothing, the text asks the assistant to look at the barcodes or attachments. */
export function composeMessageContent(
  text: string,
  { barcodes = [], attachmentCount = 0 }: { barcodes?: readonly string[]; attachmentCount?: number } = {},
): string {
  const asked =
    (barcodes.length > 0 && "لطفاً این بارکدها را بررسی کن.") ||
    (attachmentCount > 0 && "لطفاً فایل‌های ضمیمه را بررسی کن.") ||
    "";
  return withScannedBarcodes(text.trim() || asked, barcodes);
}
