import type { ChoiceBlockProps } from "@/domain/assistant/block-props";
import { haptic } from "@/ui/haptic";
import { BlockActions, BlockButton } from "../kit/block-button";
import { BlockCard, BlockError, BlockHint, BlockTitle } from "../kit/block-card";
import type { InlineBlockProps } from "../kit/block-views";
import { SelectableRow } from "../kit/selectable-row";
import { useBlockAnswer } from "../kit/use-block-answer";
import { useBlockDraft } from "../kit/use-block-draft";

const NONE: string[] = [];

export function ChoiceBlock({ block, chatId }: InlineBlockProps<ChoiceBlockProps>) {
  const { title, options, multiple, submitLabel, skipLabel, pendingHint } = block.props;
  const [{ selected = NONE }, patch] = useBlockDraft<{ selected: string[] }>(block.id);
  const { isSubmitting, error, submit, skip } = useBlockAnswer(block.id, chatId);
  /** Without a submit button, tapping an option sends it as the answer. */
  const hasSubmit = multiple || Boolean(submitLabel);

  const choose = (value: string) => {
    haptic.selection();
    if (!hasSubmit) void submit({ values: [value] });
    else if (!multiple) patch({ selected: [value] });
    else if (selected.includes(value)) patch({ selected: selected.filter((one) => one !== value) });
    else patch({ selected: [...selected, value] });
  };

  return (
    <BlockCard>
      <BlockTitle>{title}</BlockTitle>
      {options.map(({ value, label, description }) => (
        <SelectableRow
          key={value}
          label={label}
          description={description}
          selected={selected.includes(value)}
          disabled={isSubmitting}
          onPress={() => choose(value)}
        />
      ))}
      {isSubmitting && pendingHint ? <BlockHint>{pendingHint}</BlockHint> : null}
      <BlockError message={error} />
      {hasSubmit || skipLabel ? (
        <BlockActions>
          {hasSubmit ? (
            <BlockButton
              label={submitLabel || "ثبت انتخاب"}
              disabled={selected.length === 0}
              loading={isSubmitting}
              onPress={() => submit({ values: selected })}
            />
          ) : null}
          {skipLabel ? (
            <BlockButton variant="secondary" label={skipLabel} disabled={isSubmitting} onPress={skip} />
          ) : null}
        </BlockActions>
      ) : null}
    </BlockCard>
  );
}
