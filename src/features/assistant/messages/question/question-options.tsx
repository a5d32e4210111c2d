import { ScrollView, useWindowDimensions } from "react-native";
import type { ChatInteraction } from "@/domain/assistant/interaction";
import { matches } from "@/domain/text/search";
import { Text } from "@/ui/text";
import { QuestionOption } from "./question-option";

type QuestionOptionsProps = {
  interaction: ChatInteraction;
  /** The composer's text. Undefined if the question is shown in a message instead of above the composer. */
  filter?: string;
  selected: string[];
  disabled: boolean;
  onChoose: (value: string) => void;
};

export function QuestionOptions({ interaction, filter, selected, disabled, onChoose }: QuestionOptionsProps) {
  const { kind, options = [], allowFreeText } = interaction;
  // 198 points cut the fifth option in half, so that users see that there are more.
  const maxHeight = Math.min(198, useWindowDimensions().height * 0.3);
  const shown = options.filter(({ label }) => matches(filter, label));
  const rows = shown.map((option) => (
    <QuestionOption
      key={option.value}
      option={option}
      isMultiple={kind === "multi_choice"}
      isSelected={selected.includes(option.value)}
      disabled={disabled}
      onPress={() => onChoose(option.value)}
    />
  ));
  if (filter === undefined) return rows;
  return (
    <ScrollView bounces={false} keyboardShouldPersistTaps="handled" style={{ maxHeight }}>
      {rows.length > 0 ? (
        rows
      ) : (
        <Text className="py-2 text-[13px] text-muted-foreground">
          {allowFreeText ? "موردی پیدا نشد. پاسخ خودتان را بفرستید." : "موردی پیدا نشد."}
        </Text>
      )}
    </ScrollView>
  );
}
