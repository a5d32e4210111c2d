/*
 * Lists palettes as rows, one of which can be selected, and submits the value of that row. Unlike
 * a form, it needs no sheet: choosing and submitting both happen on the card. A press stores the
 * choice in the block's draft; until then the proposal from `proposedOf` counts as selected, so
 * the user can submit without pressing a row.
 */
import { View } from "react-native";
import type { PaletteBlockProps, PaletteOption } from "@/domain/assistant/block-props";
import { withSelection } from "@/ui/haptic";
import { BlockButton, NATURAL_SIZE } from "../kit/block-button";
import { BlockCard, BlockError, BlockHint, BlockTitle } from "../kit/block-card";
import type { InlineBlockProps } from "../kit/block-views";
import { SelectableRow } from "../kit/selectable-row";
import { useBlockAnswer } from "../kit/use-block-answer";
import { useBlockDraft } from "../kit/use-block-draft";
import { ColorSwatches, ToneStrip } from "./color-swatches";

/** Lets the user choose the colours of the shop's site. */
export function PaletteBlock({ block, chatId }: InlineBlockProps<PaletteBlockProps>) {
  const { title, options, submitLabel, pendingHint } = block.props;
  const [draft, patch] = useBlockDraft<{ value: string }>(block.id);
  const { isSubmitting, error, submit } = useBlockAnswer(block.id, chatId);
  // The user's choice wins over the proposal, which is not written to the draft until its row is
  // pressed.
  const selected = draft.value ?? proposedOf(options);
  return (
    <BlockCard>
      <BlockTitle>{title}</BlockTitle>
      <View className="gap-2">
        {options.map((option) => (
          <SelectableRow
            key={option.value}
            label={option.label}
            description={reasonFor(option)}
            leading={
              option.tones?.length ? (
                <ToneStrip tones={option.tones} />
              ) : (
                <ColorSwatches colors={[option.primary, option.secondary]} />
              )
            }
            selected={option.value === selected}
            disabled={isSubmitting}
            onPress={withSelection(() => patch({ value: option.value }))}
          />
        ))}
      </View>
      {isSubmitting && pendingHint ? <BlockHint>{pendingHint}</BlockHint> : null}
      <BlockError message={error} />
      <BlockButton
        label={submitLabel}
        disabled={!selected}
        loading={isSubmitting}
        style={NATURAL_SIZE}
        onPress={() => submit({ value: selected })}
      />
    </BlockCard>
  );
}

/**
 * Returns the value of the first suggested option, or else of a sole option. With two options and
 * no suggestion the result is undefined, and the submit button stays disabled until a row is
 * pressed.
 */
function proposedOf(options: readonly PaletteOption[]): string | undefined {
  const proposed = options.find(({ suggested }) => suggested);
  return (proposed ?? (options.length === 1 ? options[0] : undefined))?.value;
}

function reasonFor({ fromLogo, suggested }: PaletteOption): string | undefined {
  // Comes first, so an option that is both suggested and taken from the logo gives the logo as its
  // reason.
  if (fromLogo) return "از روی لوگوی شما";
  return suggested ? "پیشنهاد ما برای فروشگاهت" : undefined;
}
