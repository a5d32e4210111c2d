import { FONT } from "@/ui/theme/fonts";

/** Input style for phone numbers, card numbers, IBANs and postal codes: left to right, in Persian digits. */
export const NUMBER_INPUT = { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.num } as const;
