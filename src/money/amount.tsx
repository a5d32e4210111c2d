import { memo, useCallback } from "react";
import { type StyleProp, type TextStyle, useWindowDimensions } from "react-native";
import {
  type AmountTone,
  compactMoney,
  type FinanceMoneyValue,
  moneyTone,
  parseMoney,
} from "@/domain/accounting/money-values";
import { NO_BREAK_SPACE } from "@/domain/money/format";
import { isolateLtr } from "@/domain/text/persian";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import type { ThemeRole } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";
import { usePriceFormatter } from "./price-formatter";

export type AmountOptions = {
  /**
   * Code of the amount's currency. If no exchange rate is needed, the amount is converted to the business currency, or
   * to that of the surrounding `MoneyScope`.
   */
  currency?: string | null;
  /** "minus", the default, shows a sign only on negative amounts. */
  sign?: "minus" | "always" | "never";
  /** Abbreviates amounts from a million up: "۱٫۳ میلیون". */
  short?: boolean;
};

export type AmountText = { text: string; sign: string; digits: string; unit: string };

const UNREADABLE: AmountText = { text: "—", sign: "", digits: "—", unit: "" };

/**
 * Returns a function that formats amounts. A value that is not a number becomes "—". Until the business currency is
 * known, an amount has a currency label only if its `currency` differs from the assumed business currency.
 */
export function useAmountText() {
  const { formatPrice, convertAmount } = usePriceFormatter();
  return useCallback(
    (
      value: FinanceMoneyValue,
      { currency, sign = "minus", short = false }: AmountOptions = {},
    ): AmountText => {
      const amount = parseMoney(value);
      if (Number.isNaN(amount)) return UNREADABLE;
      const converted = convertAmount(Math.abs(amount), currency);
      const size = converted ?? Math.abs(amount);
      const { value: shown, scale } = short ? compactMoney(size) : { value: size, scale: "" };
      const [digits, ...label] = formatPrice(shown, converted === null ? currency : undefined, {
        ...(short && { minimumFractionDigits: 0, maximumFractionDigits: 1 }),
      }).split(NO_BREAK_SPACE);
      const unit = [scale, ...label].filter(Boolean).join(" ");
      const mark = signOf(amount, sign);
      // Isolate the sign and digits as one left-to-right text, or the sign would appear to the right of the digits.
      const figure = mark ? isolateLtr(mark + digits) : digits;
      return { text: unit ? figure + NO_BREAK_SPACE + unit : figure, sign: mark, digits, unit };
    },
    [formatPrice, convertAmount],
  );
}

function signOf(amount: number, sign: AmountOptions["sign"]): string {
  if (sign === "never" || amount === 0) return "";
  if (amount < 0) return "−";
  return sign === "always" ? "+" : "";
}

const SIZE = {
  sm: { fontSize: 13, lineHeight: 20, unit: 13 },
  md: { fontSize: 15, lineHeight: 24, unit: 15 },
  lg: { fontSize: 20, lineHeight: 30, unit: 14 },
  hero: { fontSize: 34, lineHeight: 48, unit: 16 },
};

/** Average width of a digit or letter, as a fraction of the font size. */
const LETTER_WIDTH = 0.5;

/** Returns a font size at which even hundreds of billions fit on one line of a small phone's screen. */
const heroFontSize = (figure: string, fontScale: number) =>
  Math.min(SIZE.hero.fontSize, 256 / (0.54 * figure.length * fontScale));

const FACE = { regular: FONT.num, medium: FONT.numMedium, bold: FONT.numBold };

const COLOR = {
  in: "moneyIn",
  out: "moneyOut",
  neutral: "mutedForeground",
  plain: "foreground",
} as const satisfies Record<AmountTone, ThemeRole>;

export type AmountProps = {
  value: FinanceMoneyValue;
  /** By default the sign of the value decides. */
  tone?: AmountTone | "auto";
  /** A word after the amount, such as "طلب". It takes the place of the sign. */
  label?: string;
  /** Abbreviates amounts from a million up: "۱٫۳ میلیون". */
  compact?: boolean;
  size?: keyof typeof SIZE;
  weight?: keyof typeof FACE;
  align?: "left" | "center" | "right";
  /** Available width in points. If the text is wider, the unit and the label go on a line below the digits. */
  room?: number;
  style?: StyleProp<TextStyle>;
};

type WrittenAmount = Pick<AmountProps, "value" | "tone" | "label" | "compact">;

function write(
  amountText: ReturnType<typeof useAmountText>,
  { value, tone: chosenTone = "auto", label, compact = false }: WrittenAmount,
) {
  const tone = chosenTone === "auto" ? moneyTone(value) : chosenTone;
  const text = amountText(directed(value, tone), {
    sign: label ? "never" : tone === "in" || tone === "out" ? "always" : "minus",
    short: compact,
  });
  const heard = [label, text.sign === "−" && "منفی", text.digits, text.unit].filter(Boolean).join(" ");
  return { ...text, tone, heard };
}

/** Returns a function that formats an amount for screen readers, for the label of a button that contains the amount. */
export function useSpokenAmount() {
  const amountText = useAmountText();
  return (amount: WrittenAmount) => write(amountText, amount).heard;
}

/** An amount with its unit, which goes below the digits if there is no `room` beside them. */
export const Amount = memo(function Amount({
  size = "md",
  weight = size === "lg" || size === "hero" ? "bold" : "medium",
  align = "right",
  room = Number.POSITIVE_INFINITY,
  style,
  ...amount
}: AmountProps) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const { sign, digits, unit, tone, heard } = write(useAmountText(), amount);
  const figure = sign ? isolateLtr(sign + digits) : digits;
  const color = colors[COLOR[tone]];
  const { unit: unitSize, lineHeight, fontSize } = SIZE[size];
  const words = [unit, amount.label].filter(Boolean).join(" ");
  const isLong = LETTER_WIDTH * fontSize * fontScale * (sign + digits + words).length > room;
  return (
    <Text
      accessibilityLabel={heard}
      style={[
        { fontSize: size === "hero" ? heroFontSize(sign + digits, fontScale) : fontSize, lineHeight },
        { color, fontFamily: FACE[weight], textAlign: align },
        style,
      ]}
    >
      {figure}
      {words ? (
        <Text style={{ color, fontSize: unitSize, fontFamily: size === "hero" ? FACE.medium : FACE[weight] }}>
          {(isLong ? "\n" : " ") + words}
        </Text>
      ) : null}
    </Text>
  );
});

/** Returns the value with the sign that `tone` implies, because a document for money out may hold a positive amount. */
function directed(value: FinanceMoneyValue, tone: AmountTone): FinanceMoneyValue {
  if (tone !== "in" && tone !== "out") return value;
  const size = Math.abs(parseMoney(value));
  return tone === "out" ? -size : size;
}
