/** Each weight is a separate font family. The FaNum families draw every digit as a Persian one. */
export const FONT = {
  regular: "IRANYekanX-Regular",
  medium: "IRANYekanX-Medium",
  bold: "IRANYekanX-Bold",
  num: "IRANYekanXFaNum-Regular",
  numMedium: "IRANYekanXFaNum-Medium",
  numBold: "IRANYekanXFaNum-Bold",
  mono: "SpaceMono",
} as const;

/** Digits of equal width, so that columns line up and a number does not jitter while it changes. */
export const EQUAL_DIGITS = { fontVariant: ["tabular-nums" as const] };

export const appFonts = {
  [FONT.regular]: require("vazirmatn/fonts/ttf/Vazirmatn-Regular.ttf"),
  [FONT.medium]: require("vazirmatn/fonts/ttf/Vazirmatn-Medium.ttf"),
  [FONT.bold]: require("vazirmatn/fonts/ttf/Vazirmatn-Bold.ttf"),
  [FONT.num]: require("vazirmatn/misc/Farsi-Digits/fonts/ttf/Vazirmatn-FD-Regular.ttf"),
  [FONT.numMedium]: require("vazirmatn/misc/Farsi-Digits/fonts/ttf/Vazirmatn-FD-Medium.ttf"),
  [FONT.numBold]: require("vazirmatn/misc/Farsi-Digits/fonts/ttf/Vazirmatn-FD-Bold.ttf"),
  [FONT.mono]: require("@expo-google-fonts/space-mono/400Regular/SpaceMono_400Regular.ttf"),
};
