import { FONT } from "@/ui/theme/fonts";

/** The style of an input for phone, card and postal numbers: they run from the left, in Persian digits. */
export const NUMBER_INPUT = { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.num } as const;
