/*
 * Shows the finished site's design in the chat with two answers: accept it, or ask for another. If
 * the preview can open, a button asks the goal chat store for the sheet, and otherwise a fallback
 * takes its place. The answers don't depend on the preview having been opened.
 */
import type { SitePreviewBlockProps } from "@/domain/assistant/block-props";
import { withImpact } from "@/ui/haptic";
import { useGoalChatStore } from "../../goals/goal-chat-store";
import { BlockActions, BlockButton, NATURAL_SIZE } from "../kit/block-button";
import { BlockCard, BlockError, BlockHint, BlockTitle } from "../kit/block-card";
import type { InlineBlockProps } from "../kit/block-views";
import { useBlockAnswer } from "../kit/use-block-answer";
import { canOpenPreview } from "./can-open-preview";
import { PreviewFallback } from "./preview-fallback";

/** Lets the user preview the finished site, and accept it or ask for another design. */
export function SitePreviewBlock({ block, messageId, chatId }: InlineBlockProps<SitePreviewBlockProps>) {
  const { title, designName, acceptLabel, otherLabel } = block.props;
  // The sheet is identified by chat, message and block ids alone; the preview's props aren't
  // passed along.
  const openSheet = useGoalChatStore((state) => state.openSheet);
  // Both answers share one submission: while it runs, the accept button shows loading and the
  // other is disabled, whichever of the two was pressed.
  const { isSubmitting, error, submit } = useBlockAnswer(block.id, chatId);
  return (
    <BlockCard>
      <BlockTitle>{title}</BlockTitle>
      {canOpenPreview(block.props) ? (
        <>
          <BlockHint>{`طرح «${designName}»`}</BlockHint>
          <BlockButton
            variant="secondary"
            label="دیدن پیش‌نمایش"
            style={NATURAL_SIZE}
            onPress={withImpact(() => openSheet({ chatId, messageId, blockId: block.id }))}
          />
        </>
      ) : (
        <PreviewFallback chatId={chatId} props={block.props} />
      )}
      <BlockError message={error} />
      <BlockActions>
        <BlockButton
          label={acceptLabel}
          loading={isSubmitting}
          onPress={() => submit({ decision: "accept" })}
        />
        <BlockButton
          variant="secondary"
          label={otherLabel}
          disabled={isSubmitting}
          onPress={() => submit({ decision: "other" })}
        />
      </BlockActions>
    </BlockCard>
  );
}
