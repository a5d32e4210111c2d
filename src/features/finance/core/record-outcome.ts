import { toPersianNumber } from "@/domain/dates/finance-labels";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

/** Converts the digits in a message from the server to Persian ones. */
export const serverMessage = toPersianNumber;

export function recordErrorMessage(error: unknown, fallback: string): string {
  return error instanceof Error && error.message ? serverMessage(error.message) : fallback;
}

export function showRecordError(message: string) {
  haptic.error();
  Toast.show({ type: "error", text1: "ثبت نشد", text2: message });
}
