/*
 * Renders a money value as one line of text: sign, digits, unit and an optional label.
 * `useAmountTexts` formats the magnitude and picks the unit, while `signOf` decides the sign
 * separately from the tone, so the digits themselves are formatted without one. The tone also
 * selects the colour, and the size sets the fonts, with only "hero" shrinking for long figures.
 * Screen readers get their own label, built from the same parts.
 */
import { memo } from "react";
import type { StyleProp, TextStyle } from "react-native";
import {
  type AmountTone,
  compactMoney,
  type FinanceMoneyValue,
  isMoneyValue,
  moneyTone,
  parseMoney,
  toneSign,
} from "@/domain/accounting/money-values";
import { usePriceFormatter } from "@/money/price-formatter";
import { Text } from "@/ui/text";
import { EQUAL_DIGITS, FONT } from "@/ui/theme/fonts";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * `unit` is the font size of the unit and the label; in "lg" and "hero" they are smaller than the
 * digits.
 */
const SIZE = {
  sm: { fontSize: 13, lineHeight: 20, unit: 13 },
  md: { fontSize: 15, lineHeight: 24, unit: 15 },
  lg: { fontSize: 20, lineHeight: 30, unit: 14 },
  hero: { fontSize: 34, lineHeight: 48, unit: 16 },
};

/** A figure that is cut loses its first digits, so a long one gets smaller. Measured on the narrowest phones. */
const heroFontSize = (number: string, words: string) =>
  Math.min(SIZE.hero.fontSize, (290 - 9 * words.length) / (0.6 * number.length));

const FACE = { regular: FONT.num, medium: FONT.numMedium, bold: FONT.numBold };

/** Equal digits stand wide apart in the app's face; closer together they still line up. */
const tightened = (fontSize: number) => ({ letterSpacing: fontSize * -0.06 });

/**
 * `satisfies` makes the type check fail if a tone is added without a colour.
 */
const COLOR = {
  in: "moneyIn",
  out: "moneyOut",
  neutral: "mutedForeground",
  plain: "foreground",
} as const satisfies Record<AmountTone, ThemeRole>;

/**
 * An invisible mark between sign and digits that affects only how text of mixed direction is
 * ordered. It is left out of the spoken label and of the length that sets the hero size.
 */
const LEFT_TO_RIGHT_MARK = "\u200e";

type FinanceAmountProps = {
  value: FinanceMoneyValue;
  /** By default the sign of the value decides. */
  tone?: AmountTone | "auto";
  /** A word after the amount, such as "طلب". It takes the place of the sign. */
  label?: string;
  /**
   * Has no effect beside a `label`, which removes the sign, or with the tone "plain", which shows
   * one for negative values only.
   */
  showSign?: boolean;
  /** In millions or more. */
  compact?: boolean;
  size?: keyof typeof SIZE;
  weight?: keyof typeof FACE;
  align?: "left" | "center" | "right";
  /** In place of what is no amount. */
  fallback?: string;
  numberOfLines?: number;
  style?: StyleProp<TextStyle>;
};

/** An amount of the books in the business currency. */
export const FinanceAmount = memo(function FinanceAmount({
  value,
  tone: chosenTone = "auto",
  label,
  showSign = true,
  compact = false,
  size = "md",
  weight = size === "lg" || size === "hero" ? "bold" : "medium",
  align = "right",
  fallback = "—",
  numberOfLines = 1,
  style,
}: FinanceAmountProps) {
  const { colors } = useTheme();
  const texts = useAmountTexts(value, compact, fallback);
  const tone = chosenTone === "auto" ? moneyTone(value) : chosenTone;
  const sign = label ? "" : signOf(tone, value, showSign);
  const unit = texts.number === fallback ? "" : texts.unit;
  const color = colors[COLOR[tone]];
  const { unit: unitSize, lineHeight, fontSize: fullSize } = SIZE[size];
  // With 13 characters of sign and digits and 6 of words, the hero size is (290 - 54) / 7.8, about
  // 30; with 10 characters the result is above 34 and is capped there. The line height stays the
  // same, so the card does not jump.
  const fontSize = size === "hero" ? heroFontSize(sign + texts.number, `${unit} ${label ?? ""}`) : fullSize;
  // Nested text inherits the tightened spacing of the digits, so it is set back to 0 for words.
  const small = { color, fontSize: unitSize, letterSpacing: 0 };
  return (
    <Text
      accessibilityLabel={[label, sign === "−" && "منفی", texts.number, unit].filter(Boolean).join(" ")}
      numberOfLines={numberOfLines}
      style={[
        { fontSize, lineHeight },
        EQUAL_DIGITS,
        tightened(fontSize),
        { color, fontFamily: FACE[weight], textAlign: align },
        style,
      ]}
    >
      {sign ? `${sign}${LEFT_TO_RIGHT_MARK}` : ""}
      {texts.number}
      {unit ? (
        <Text
          style={[small, { fontFamily: size === "hero" ? FACE.medium : FACE[weight] }]}
        >{` ${unit}`}</Text>
      ) : null}
      {label ? <Text style={[small, { fontFamily: FACE.medium }]}>{` ${label}`}</Text> : null}
    </Text>
  );
});

/**
 * For "plain", -5 gets the sign of "out" even if `showSign` is false, and 5 gets none, because the
 * colour does not tell them apart.
 */
function signOf(tone: AmountTone, value: FinanceMoneyValue, showSign: boolean): string {
  if (tone === "plain") return parseMoney(value) < 0 ? toneSign("out") : "";
  return showSign ? toneSign(tone) : "";
}

function useAmountTexts(value: FinanceMoneyValue, compact: boolean, fallback: string) {
  // The hook must run before the early return below, so that hooks are called in the same order on
  // every render.
  const { formatPrice, businessCurrencySymbol } = usePriceFormatter();
  if (!isMoneyValue(value)) return { number: fallback, unit: "" };
  const size = Math.abs(parseMoney(value));
  if (!compact) {
    const number = formatPrice(size, undefined, { withSymbol: false, maximumFractionDigits: 0 });
    return { number, unit: businessCurrencySymbol };
  }
  // The scale word goes into the unit, in the small font, and the digits keep at most one decimal.
  // `filter` drops an empty scale, which would otherwise leave a leading space.
  const short = compactMoney(size);
  return {
    number: formatPrice(short.value, undefined, { withSymbol: false, maximumFractionDigits: 1 }),
    unit: [short.scale, businessCurrencySymbol].filter(Boolean).join(" "),
  };
}
