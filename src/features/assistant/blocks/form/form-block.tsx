/*
 * Follows a form's progress from the chat without holding any of it: the draft, the submission
 * state and the error come from the store that the sheet also uses. The main button only hands the
 * block's ids to that store, which opens the sheet. Skipping goes through `useBlockAnswer`, which
 * asks first when the draft has content.
 */
import type { FormBlockProps } from "@/domain/assistant/block-props";
import { withImpact } from "@/ui/haptic";
import { useGoalChatStore } from "../../goals/goal-chat-store";
import { BlockActions, BlockButton } from "../kit/block-button";
import { BlockCard, BlockError, BlockHint, BlockTitle } from "../kit/block-card";
import type { InlineBlockProps } from "../kit/block-views";
import { useBlockAnswer } from "../kit/use-block-answer";

/** A form's card in the chat. The form itself opens in a sheet. */
export function FormBlock({ block, messageId, chatId }: InlineBlockProps<FormBlockProps>) {
  const { title, description, skipLabel } = block.props;
  // Tests whether a draft exists, not what it holds: `{ city: null }` counts as begun here,
  // although `skip` treats it as empty.
  const isBegun = useGoalChatStore(({ drafts }) => drafts[block.id] !== undefined);
  const openSheet = useGoalChatStore((state) => state.openSheet);
  const { isSubmitting, error, skip } = useBlockAnswer(block.id, chatId);
  return (
    <BlockCard>
      <BlockTitle>{title}</BlockTitle>
      {description ? <BlockHint>{description}</BlockHint> : null}
      <BlockError message={error} />
      <BlockActions>
        <BlockButton
          label={isBegun ? "ادامهٔ فرم" : "باز کردن فرم"}
          disabled={isSubmitting}
          onPress={withImpact(() => openSheet({ chatId, messageId, blockId: block.id }))}
        />
        {skipLabel ? (
          <BlockButton variant="secondary" label={skipLabel} loading={isSubmitting} onPress={skip} />
        ) : null}
      </BlockActions>
    </BlockCard>
  );
}
