/*
 * Sums up the proposed products in the chat and leads to the sheet that edits them. The summary is
 * built from the drafts merged with the stored changes, so it follows what the user enters in the
 * sheet. Skipping is offered only if the block has a label for it.
 */
import type { ProductDraftsBlockProps } from "@/domain/assistant/block-props";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { withImpact } from "@/ui/haptic";
import { useGoalChatStore } from "../../goals/goal-chat-store";
import { BlockActions, BlockButton } from "../kit/block-button";
import { BlockCard, BlockError, BlockHint, BlockTitle } from "../kit/block-card";
import type { InlineBlockProps } from "../kit/block-views";
import { useBlockAnswer } from "../kit/use-block-answer";
import { useBlockDraft } from "../kit/use-block-draft";
import { type ProductDraftChanges, type ProductDraftRow, productDraftRows } from "./product-draft-rows";

const NAMED = 3;

/** Summarises the products that the assistant proposes, and opens the sheet where the user completes them. */
export function ProductDraftsBlock({ block, messageId, chatId }: InlineBlockProps<ProductDraftsBlockProps>) {
  const { title, drafts, skipLabel } = block.props;
  // Read under the same block id that the sheet writes to; this component never changes the draft.
  const [changes] = useBlockDraft<ProductDraftChanges>(block.id);
  const openSheet = useGoalChatStore((state) => state.openSheet);
  const { isSubmitting, error, skip } = useBlockAnswer(block.id, chatId);
  return (
    <BlockCard>
      <BlockTitle>{title}</BlockTitle>
      <BlockHint>{summaryOf(productDraftRows(drafts, changes))}</BlockHint>
      <BlockError message={error} />
      <BlockActions>
        <BlockButton
          label="تکمیل محصول‌ها"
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

/**
 * The count covers all rows, but only those with a name are listed. With five rows, four of them
 * named, the text says five and lists the first three names.
 */
function summaryOf(rows: ProductDraftRow[]): string {
  const names = rows.map(({ name }) => name.trim()).filter(Boolean);
  // Blank names are filtered out first, so rows without a single name give the instruction instead
  // of an empty list.
  if (names.length === 0) return "نام، قیمت و موجودی محصول‌ها را وارد کن.";
  return `${convertEnglishToPersian(String(rows.length))} محصول: ${names.slice(0, NAMED).join("، ")}`;
}
