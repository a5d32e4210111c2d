import { toLatinDigits } from "@/domain/text/digits";

/** The banks to choose from. The name of any other bank is typed. */
export const COMMON_IRANIAN_BANKS: readonly string[] = [
  "ملی",
  "ملت",
  "صادرات",
  "تجارت",
  "سپه",
  "پاسارگاد",
  "سامان",
  "پارسیان",
  "کشاورزی",
  "مسکن",
  "رفاه",
  "اقتصاد نوین",
];

export function normalizeChequeNumber(text: string): string {
  return toLatinDigits(text).trim().replace(/\s+/g, " ");
}

/** Removes the separators, because people write the 16 digits in groups. */
export function normalizeSayadId(text: string): string {
  return toLatinDigits(text).replace(/[\s\-_/]/g, "");
}

export function sayadIdError(text: string): string | null {
  return /^(\d{16})?$/.test(normalizeSayadId(text)) ? null : "شناسهٔ صیاد باید دقیقاً ۱۶ رقم باشد.";
}
