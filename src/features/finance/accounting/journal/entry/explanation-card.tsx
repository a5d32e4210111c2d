/*
 * Turns the state of the explanation query into one of four results: a retry row, nothing, a card
 * with placeholder bars, or a card with the text as paragraphs. The order of the checks matters,
 * because a failed, an empty and a waiting query can all lack text.
 */
import Lightbulb from "lucide-react-native/icons/lightbulb";
import { View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Bar } from "@/ui/list/skeleton";
import { Text } from "@/ui/text";
import { serverMessage } from "../../../core/record-outcome";
import { FinanceInlineRetry, hasFailed } from "../../../kit/inline-retry";
import type { useJournalExplanation } from "../api";

type ExplanationCardProps = { explanation: ReturnType<typeof useJournalExplanation> };

/** The service's explanation of the entry, for users who are not accountants. */
export function ExplanationCard({ explanation }: ExplanationCardProps) {
  const { data: text, isPending } = explanation;
  // Checked before the text is, since a failed request without text would otherwise pass for an
  // empty explanation and disappear without a retry.
  if (hasFailed(explanation)) {
    return <FinanceInlineRetry query={explanation} message="توضیح سند بارگذاری نشد" className="mx-4" />;
  }
  // Blank lines are dropped: "A\n\n B " becomes "A" and "B". Missing text gives an empty list.
  const paragraphs = (text ?? "")
    .split("\n")
    .map((line) => line.trim())
    .filter(Boolean);
  // The list is also empty during loading, so without the `isPending` test the placeholder bars
  // would never show.
  if (!isPending && paragraphs.length === 0) return null;
  return (
    <View accessibilityRole="summary" className="mx-4 gap-2 rounded-2xl bg-accent-soft p-4">
      <View className="flex-row-reverse items-center gap-2">
        <Icon as={Lightbulb} size={ICON_SIZE.sm} color="accentSoftForeground" />
        <Text className="font-bold text-accent-soft-foreground">این سند یعنی…</Text>
      </View>
      {isPending ? (
        <View className="items-end gap-2 py-1">
          <Bar className="h-3.5 w-full" />
          <Bar className="h-3.5 w-4/5" />
        </View>
      ) : (
        paragraphs.map((paragraph, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the same paragraph may occur twice.
          <Text key={index}>{serverMessage(paragraph)}</Text>
        ))
      )}
    </View>
  );
}
