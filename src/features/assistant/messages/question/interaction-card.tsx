/*
 * Asks one question and sends its answer through `onSubmit`, or shows the answer once there is
 * one. The kind decides the controls: two buttons for a yes or no, otherwise a list of options.
 * Without a composer, choices are collected in `selected` and sent with a button. With one, a
 * single choice is sent as soon as it is pressed, and only multiple choices wait for the button.
 */
import { useState } from "react";
import { TextInput, View } from "react-native";
import type { ChatInteraction, InteractionAnswer } from "@/domain/assistant/interaction";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { useSheetInputStyle } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { AnsweredQuestion } from "./answered-question";
import { QuestionOptions } from "./question-options";

/** The composer below an open question. Its text filters the question's options, or explains a yes or no. */
export type QuestionComposer = { text: string; clear: () => void };

type InteractionCardProps = {
  interaction: ChatInteraction;
  /** Set once the question is answered. */
  answer?: InteractionAnswer | null;
  /**
   * Blocks sending, and also hides the "send again" label, so that an error is shown without an
   * offer to retry.
   */
  disabled?: boolean;
  /** Why the last answer was not sent, or was rejected. */
  errorMessage?: string;
  /** Returns or resolves to false if the answer was not sent. */
  onSubmit: (answer: InteractionAnswer) => unknown;
  composer?: QuestionComposer;
  /**
   * Receives the whole new selection, not just the option that was pressed. A choice that is sent
   * at once is not reported.
   */
  onSelectionChange?: (selectedValues: string[]) => void;
};

/** A question that the assistant asks before it goes on. */
export function InteractionCard({
  interaction,
  answer,
  disabled = false,
  errorMessage,
  onSubmit,
  composer,
  onSelectionChange,
}: InteractionCardProps) {
  const { kind, question, allowFreeText = false, confirmLabel, declineLabel } = interaction;
  const [selected, setSelected] = useState<string[]>([]);
  const [note, setNote] = useState("");
  // Must come after the `useState` calls, since the same card goes from open to answered and its
  // hooks have to keep their order.
  if (answer) return <AnsweredQuestion interaction={interaction} answer={answer} />;

  const isConfirm = kind === "confirm";
  const isMultiple = kind === "multi_choice";

  const submit = async (selectedValues: string[]) => {
    if (disabled) return;
    haptic.impact();
    // The composer's text counts as an answer only for a yes or no. For options it is a filter and
    // is not sent. The note field is absent beside a composer, so `note` is then empty.
    const freeText = (composer && isConfirm && allowFreeText ? composer.text : note).trim();
    // Empty text leaves `freeText` out of the answer altogether.
    const result = await onSubmit({ kind, selectedValues, ...(freeText && { freeText }) });
    // Only an explicit false counts as not sent, and the composer then keeps its text. After a yes
    // or no it is cleared only if its text was part of the answer, so an unrelated draft survives.
    if (result !== false && (!isConfirm || freeText)) composer?.clear();
  };
  const choose = (value: string) => {
    if (composer && !isMultiple) return void submit([value]);
    haptic.selection();
    const others = selected.filter((chosen) => chosen !== value);
    // With "a" and "b" selected, pressing "a" leaves "b", because `others` became shorter.
    // Pressing "c" gives all three, in the order they were chosen. A single choice replaces the
    // last one.
    const next = isMultiple ? (others.length < selected.length ? others : [...selected, value]) : [value];
    setSelected(next);
    onSelectionChange?.(next);
  };
  return (
    <View
      className={cn(
        "gap-3 border border-border bg-surface",
        composer ? "rounded-2xl p-3 shadow-overlay" : "rounded-3xl p-4",
      )}
    >
      <Text className="font-medium text-[15px]">{question}</Text>
      {isConfirm ? (
        <View className="flex-row-reverse gap-2">
          <AppButton
            variant="action"
            className="min-h-12 flex-1"
            label={confirmLabel || "بله، انجام شود"}
            disabled={disabled}
            onPress={() => void submit(["accept"])}
          />
          <AppButton
            variant="secondary"
            className="min-h-12 flex-1"
            label={declineLabel || "نه"}
            disabled={disabled}
            onPress={() => void submit(["decline"])}
          />
        </View>
      ) : (
        <QuestionOptions
          interaction={interaction}
          filter={composer?.text}
          selected={selected}
          disabled={disabled}
          onChoose={choose}
        />
      )}
      {allowFreeText && !composer ? <NoteField text={note} disabled={disabled} onChange={setNote} /> : null}
      {!isConfirm && (isMultiple || !composer) ? (
        <AppButton
          variant={selected.length > 0 ? "primary" : "secondary"}
          className="min-h-12"
          label={errorMessage && !disabled ? "ارسال دوباره" : "تأیید انتخاب"}
          disabled={disabled || selected.length === 0}
          onPress={() => void submit(selected)}
        />
      ) : null}
      {errorMessage ? (
        <Text accessibilityRole="alert" className="text-[13px] text-warning-text">
          {errorMessage}
        </Text>
      ) : null}
    </View>
  );
}

type NoteFieldProps = { text: string; disabled: boolean; onChange: (text: string) => void };

function NoteField({ text, disabled, onChange }: NoteFieldProps) {
  const { colors } = useTheme();
  const style = useSheetInputStyle();
  return (
    <TextInput
      multiline
      value={text}
      editable={!disabled}
      onChangeText={onChange}
      placeholder="توضیح بیشتر (اختیاری)"
      accessibilityLabel="توضیح بیشتر (اختیاری)"
      placeholderTextColor={colors.mutedForeground}
      style={[style, SEVERAL_LINES]}
    />
  );
}

/**
 * `textAlignVertical` applies to Android, where the text would otherwise not start at the top of
 * the tall field.
 */
const SEVERAL_LINES = { minHeight: 72, textAlignVertical: "top" } as const;
