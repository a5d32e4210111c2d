/*
 * Offers prompts as scrolling rows of chips, one with fixed defaults and one with texts passed in,
 * and hands the chosen prompt to `onSelect` without sending anything itself. Passed texts are
 * first reduced to distinct, non-empty strings, and their row disappears if none remain.
 */
import { Pressable, View } from "react-native";
import { withSelection } from "@/ui/haptic";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";

/**
 * `chip` is the short label on the button; `prompt` is the full sentence given to `onSelect`.
 */
const DEFAULT_PROMPTS = [
  { id: "1", chip: "ثبت محصول", prompt: "می‌خواهم یک محصول جدید ثبت کنم" },
  { id: "2", chip: "گزارش فروش", prompt: "گزارش فروش امروز را نمایش بده" },
  { id: "3", chip: "لیست محصولات", prompt: "لیست محصولات را نمایش بده" },
  { id: "4", chip: "لیست سفارشات جدید", prompt: "لیست سفارشات جدید را نمایش بده" },
  { id: "5", chip: "موجودی انبار", prompt: "موجودی انبار را نمایش بده" },
];

type SuggestionChipsProps = { onSelect: (prompt: string) => void; disabled?: boolean };

/** Default prompts for the most common requests. */
export const SuggestionChips = ({ onSelect, disabled = false }: SuggestionChipsProps) => (
  <SideScroll gap={8}>
    {DEFAULT_PROMPTS.map(({ id, chip, prompt }) => (
      <PromptChip key={id} text={chip} disabled={disabled} onPress={() => onSelect(prompt)} />
    ))}
  </SideScroll>
);

type SuggestedPromptsRowProps = {
  suggestions?: readonly unknown[];
  disabled?: boolean;
  onSelect?: (prompt: string) => void;
};

/** Follow-up prompts that the assistant has suggested. */
export function SuggestedPromptsRow({
  suggestions = [],
  disabled = false,
  onSelect,
}: SuggestedPromptsRowProps) {
  // Duplicates must be gone before rendering, because each text also serves as its chip's React
  // key.
  const texts = distinctTexts(suggestions);
  if (texts.length === 0) return null;
  return (
    <SideScroll gap={8}>
      {texts.map((text) => (
        <PromptChip
          key={text}
          text={text}
          disabled={disabled}
          isDimmed={disabled}
          onPress={() => onSelect?.(text)}
        />
      ))}
    </SideScroll>
  );
}

/**
 * Anything that is not a string becomes empty and is filtered out with the blanks: [" a ", "a", 5,
 * ""] gives ["a"]. The order of first appearance is kept.
 */
const distinctTexts = (values: readonly unknown[]): string[] => [
  ...new Set(values.map((value) => (typeof value === "string" ? value.trim() : "")).filter(Boolean)),
];

/**
 * `disabled` blocks presses and `isDimmed` just changes the look, so the default chips keep full
 * opacity while disabled.
 */
type PromptChipProps = { text: string; disabled: boolean; isDimmed?: boolean; onPress: () => void };

/**
 * The pressable is one spacing unit taller than the visible pill, and its negative margins take
 * half a unit back on each side, so the larger touch area does not make the row taller.
 */
const PromptChip = ({ text, disabled, isDimmed = false, onPress }: PromptChipProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={text}
    aria-disabled={disabled}
    disabled={disabled}
    onPress={withSelection(onPress)}
    className="-my-0.5 h-10 justify-center active:opacity-60"
  >
    <View
      className="h-9 justify-center rounded-full border border-border bg-surface px-3.5"
      style={isDimmed && { opacity: 0.55 }}
    >
      <Text className="text-[13px]">{text}</Text>
    </View>
  </Pressable>
);
