/*
 * Shows a question that has its answer, with nothing left to press. The chosen values appear as
 * chips with their labels, and the free text appears below them. With chips the text gets a prefix
 * that marks it as a note, without chips it stands alone as the answer, and if both are missing a
 * short line says that nothing was chosen.
 */
import Check from "lucide-react-native/icons/check";
import { View } from "react-native";
import type { ChatInteraction, InteractionAnswer } from "@/domain/assistant/interaction";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type AnsweredQuestionProps = { interaction: ChatInteraction; answer: InteractionAnswer };

export function AnsweredQuestion({ interaction, answer }: AnsweredQuestionProps) {
  const { selectedValues, freeText } = answer;
  const hasChips = selectedValues.length > 0;
  return (
    <View className="gap-1.5">
      <Text className="text-[12px] text-muted-foreground">{interaction.question}</Text>
      {hasChips ? (
        <View className="flex-row-reverse flex-wrap gap-1.5">
          {selectedValues.map((value) => (
            <View
              key={value}
              className="max-w-full flex-row-reverse items-center gap-1 rounded-full bg-accent-soft px-3 py-1"
            >
              <Icon as={Check} size={12} color="accentSoftForeground" />
              <Text className="shrink font-medium text-[12px] text-accent-soft-foreground">
                {labelOf(interaction, value)}
              </Text>
            </View>
          ))}
        </View>
      ) : null}
      {hasChips || freeText ? null : <Text className="text-[13px] text-muted-foreground">بدون انتخاب</Text>}
      {freeText ? <Text className="text-[13px]">{hasChips ? `توضیح: ${freeText}` : freeText}</Text> : null}
    </View>
  );
}

function labelOf({ kind, options, confirmLabel, declineLabel }: ChatInteraction, value: string): string {
  // A value that is no longer among the options is shown as it is.
  if (kind !== "confirm") return options?.find((option) => option.value === value)?.label ?? value;
  // For a yes or no question, any value other than "accept" reads as declined.
  return value === "accept" ? confirmLabel || "تأیید شد" : declineLabel || "رد شد";
}
