/** The text of a voice message that the assistant hears instead of reading. */
export const NATIVE_VOICE_PLACEHOLDER = "پیام صوتی";

export function withScannedBarcodes(text: string, barcodes: readonly string[] = []): string {
  if (barcodes.length === 0) return text;
  const line = `بارکدهای اسکن‌شده: ${barcodes.join("، ")}`;
  return text ? `${text}\n\n${line}` : line;
}

/** A message is never empty: without words it asks for what comes with it. */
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
