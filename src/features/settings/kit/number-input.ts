import { FONT } from "@/ui/theme/fonts";

/** Input style for phone, card, account and postal numbers: left to right, in Persian digits. */
export const NUMBER_INPUT = { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.num } as const;
